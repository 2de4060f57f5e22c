#include "publisher/core/SceneTransitionManager.h"

#include "publisher/core/PublisherLog.h"

namespace ulvar {

void SceneTransitionManager::AddScene(const QString& name, std::vector<ScenePart> parts) {
    scenes_[name].Parts = std::move(parts);
}

void SceneTransitionManager::PreLoadScene(const QString& name) {
    if (isTransitioning_)
        return PublisherLog::Write(Severity::Warning, "SceneTransitionManager",
                                   "Pre loading a scene during a transition is not supported");
    Load(name);
}

void SceneTransitionManager::Load(const QString& name) {
    LoadedScene& scene = scenes_.at(name);
    if (scene.Loading || current_ == name) return;
    Q_EMIT sceneWillLoad(name);
    scene.Loading = std::make_unique<SceneLoading>(scene.Parts);
}

void SceneTransitionManager::DisplayScene(const QString& name, TransitionType type, double seconds) {
    if (isTransitioning_)
        return PublisherLog::Write(Severity::Warning, "SceneTransitionManager",
                                   "Displaying a scene during a transition is not supported");
    Load(name);
    isTransitioning_ = true;
    const bool fadesOut = type == TransitionType::FadeOut || type == TransitionType::FadeOutIn;
    const bool fadesIn = type == TransitionType::FadeIn || type == TransitionType::FadeOutIn;
    const double part = fadesOut && fadesIn ? seconds / 2 : seconds;
    const auto end = [this] {
        isTransitioning_ = false;
        SetCover(0);
    };
    const auto uncover = [=, this] { fadesIn ? Fade(1, 0, part, end) : end(); };
    const auto bringIn = [=, this] { BringIn(name, uncover); };
    if (fadesOut) return Fade(0, 1, part, bringIn);
    SetCover(fadesIn ? 1 : 0);
    bringIn();
}

void SceneTransitionManager::Fade(double from, double to, double seconds, const FrameLoop::Action& end) {
    SetCover(from);
    Tween(
        seconds, QEasingCurve::Linear, this, [=, this](double way) { SetCover(from + (to - from) * way); }, end);
}

void SceneTransitionManager::SetCover(double cover) {
    cover_ = cover;
    Q_EMIT changed();
}

void SceneTransitionManager::BringIn(const QString& name, const FrameLoop::Action& end) {
    const std::unique_ptr<SceneLoading>& loading = scenes_.at(name).Loading;
    if (loading && loading->Progress() < 1) {
        FrameLoop::Instance().NextFrame(this, [=, this] { BringIn(name, end); });
        return;
    }
    if (loading) Activate(name);
    end();
}

void SceneTransitionManager::Activate(const QString& name) {
    LoadedScene& scene = scenes_.at(name);
    scene.Items = scene.Loading->Activate();
    scene.Loading.reset();
    Q_EMIT sceneDidLoad(name);

    const QString previous = std::exchange(current_, name);
    if (previous.isEmpty()) return;
    Q_EMIT sceneWillUnload(previous);
    for (const QPointer<QQuickItem>& item : std::exchange(scenes_.at(previous).Items, {}))
        if (item) item->deleteLater();
    Q_EMIT sceneDidUnload(previous);
}

}  // namespace ulvar
