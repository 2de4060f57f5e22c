#include "client/foundation/widgets/DesktopViewManager.h"

#include "client/core/Preferences.h"
#include "client/ports/foundation/Media.h"
#include "client/stage/Scene.h"

namespace ulvar {

namespace {

constexpr auto ViewPreference = "DesktopViewEnabled";

/// The room for which the screens of each arrangement are made.
constexpr QSizeF DesktopResolution(1920, 1080);
constexpr QSizeF MobileResolution(1280, 720);

QString LayoutName(bool desktopView) { return desktopView ? "Desktop" : "Mobile"; }

}  // namespace

DesktopViewManager::DesktopViewManager() : desktopViewEnabled_(Prefs().GetInt(ViewPreference, OnDesktop()) == 1) {
    FrameLoop::Instance().EveryFrame(FrameStage::Early, this, [this](double) { UpdateView(); });
}

bool DesktopViewManager::OnDesktop() {
#if defined(Q_OS_ANDROID) || defined(Q_OS_IOS)
    return false;
#else
    return true;
#endif
}

void DesktopViewManager::toggleClicked(bool enabled) {
    ports::SoundManager::Instance().Play("Click");
    ToggleDesktopView(enabled);
}

void DesktopViewManager::add(Tweener* panel) {
    panels_.push_back(panel);
    if (shown_) panel->GoToTransition(LayoutName(*shown_));
}

void DesktopViewManager::UpdateView() {
    Scene* scene = Scene::InstanceOrNull();
    if (shown_ == desktopViewEnabled_ && (!scene || scene->Canvas() == canvas_)) return;
    shown_ = desktopViewEnabled_;
    Prefs().SetInt(ViewPreference, desktopViewEnabled_);
    if (scene) {
        scene->Theme().setProperty("compact", !desktopViewEnabled_);
        scene->SetReferenceResolution(desktopViewEnabled_ ? DesktopResolution : MobileResolution);
        canvas_ = scene->Canvas();
    }
    for (const QPointer<Tweener>& panel : panels_) {
        if (panel) panel->GoToTransition(LayoutName(desktopViewEnabled_));
    }
    Q_EMIT stateChanged(desktopViewEnabled_);
}

}  // namespace ulvar
