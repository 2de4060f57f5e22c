#pragma once

#include "client/core/Manager.h"
#include "client/foundation/transitions/Tween.h"
#include "client/stage/Scene.h"

#include <QtQml/qqmlregistration.h>
#include <map>

namespace ulvar {

/// Shows one scene at a time, and covers the screen while it changes. `Fade` draws the cover and blocks clicks
/// meanwhile.
///
///     scenes.AddScene("Hub", {{SceneLayer::Screens, "Ulvar.Hub", "HubScreen", {}}});
///     scenes.DisplayScene("Hub");
class SceneTransitionManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(double cover READ Cover NOTIFY changed)
    Q_PROPERTY(bool transitioning READ IsTransitioning NOTIFY changed)

public:
    /// Which part of the change is animated. With `None`, the old scene stays until the new one is ready.
    enum class TransitionType { None, FadeOut, FadeIn, FadeOutIn };
    Q_ENUM(TransitionType)

    void AddScene(const QString& name, std::vector<ScenePart> parts);
    void PreLoadScene(const QString& name);
    /// Shows a scene instead of the current one. Does nothing while another change is running.
    void DisplayScene(const QString& name, TransitionType type = TransitionType::FadeOutIn, double seconds = 1);

    bool IsCurrentScene(const QString& name) const { return current_ == name; }
    bool IsTransitioning() const { return isTransitioning_; }
    /// How opaque the cover is, from 0 to 1.
    double Cover() const { return cover_; }

Q_SIGNALS:
    void sceneWillLoad(const QString& name);
    void sceneDidLoad(const QString& name);
    void sceneWillUnload(const QString& name);
    void sceneDidUnload(const QString& name);

private:
    struct LoadedScene {
        std::vector<ScenePart> Parts;
        std::unique_ptr<SceneLoading> Loading;
        std::vector<QPointer<QQuickItem>> Items;
    };

    void Load(const QString& name);
    void Fade(double from, double to, double seconds, const FrameLoop::Action& end);
    /// Activates the scene as soon as it has been made, and then calls `end`.
    void BringIn(const QString& name, const FrameLoop::Action& end);
    void Activate(const QString& name);
    void SetCover(double cover);

    std::map<QString, LoadedScene> scenes_;
    QString current_;
    bool isTransitioning_ = false;
    double cover_ = 0;
};

}  // namespace ulvar
