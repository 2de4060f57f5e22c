/*
 * Registers two scenes with a transition manager and shows them in turn, with a blocker part that
 * gets the same manager. Which scene comes next is not stored here but asked of the manager. Its
 * four signals add lines to one text, which starts anew with each change.
 */
#pragma once

#include "client/foundation/transitions/LoadScene.h"
#include "publisher/core/SceneTransitionManager.h"

namespace ulvar {

/// Two scenes that take turns, and what is announced of them.
class SceneSample : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString announcements MEMBER announcements_ NOTIFY changed)

public:
    SceneSample() {
        const QVariant manager = QVariant::fromValue(&scenes_);
        for (const char* name : {"Day", "Night"})
            scenes_.AddScene(
                name, {{SceneLayer::Panels, "Ulvar.Pieces", "SampleScene", {{"manager", manager}, {"name", name}}}});
        Scene::Instance().Add({SceneLayer::Blocker, "Ulvar.Publisher", "Fade", {{"manager", manager}}});

        // Makes one handler per signal. The handlers outlive this constructor, so they copy the
        // pointer to the words, which are literals and last as long as the program.
        const auto announce = [this](const char* what) {
            return [this, what](const QString& name) {
                announcements_ += name + ' ' + what + '\n';
                Q_EMIT changed();
            };
        };
        connect(&scenes_, &SceneTransitionManager::sceneWillLoad, this, announce("will load"));
        connect(&scenes_, &SceneTransitionManager::sceneDidLoad, this, announce("did load"));
        connect(&scenes_, &SceneTransitionManager::sceneWillUnload, this, announce("will unload"));
        connect(&scenes_, &SceneTransitionManager::sceneDidUnload, this, announce("did unload"));
    }

    Q_INVOKABLE void change(int type) {
        // Cleared before the change starts, or its first announcements would be lost.
        announcements_.clear();
        // The cast checks nothing, so QML has to pass the number of an existing transition type.
        scenes_.DisplayScene(Next(), static_cast<SceneTransitionManager::TransitionType>(type), 1);
    }
    Q_INVOKABLE void makeAhead() { scenes_.PreLoadScene(Next()); }
    /// One that takes no turns, behind a screen that shows how far it has come.
    Q_INVOKABLE void load() {
        const QVariant manager = QVariant::fromValue(&scenes_);
        LoadScene({{SceneLayer::Panels, "Ulvar.Pieces", "SampleScene", {{"manager", manager}, {"name", "Guest"}}}});
    }

private:
    // Day follows whenever it is not current, so the start needs no case of its own.
    QString Next() const { return scenes_.IsCurrentScene("Day") ? "Night" : "Day"; }

    SceneTransitionManager scenes_;
    QString announcements_;
};

}  // namespace ulvar
