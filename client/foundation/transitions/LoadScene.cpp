/*
 * Asks a function for the progress in every frame and shows it on a screen that blocks the others.
 * LoadScene waits in this way for its parts and activates them after the bar is gone.
 */
#include "client/foundation/transitions/LoadScene.h"

#include "client/stage/FrameLoop.h"

namespace ulvar {

Promise<> ShowProgress(std::function<double()> progress) {
    const Deferred<> loaded;
    QQuickItem* screen = &Scene::Instance().Add({SceneLayer::Blocker, "Ulvar.Foundation", "LoadingScreen", {}});
    FrameLoop::Instance().EveryFrame(FrameStage::Update, screen, [=](double) {
        const double now = progress();
        screen->setProperty("progress", now);
        if (now < 1) return;
        // The full bar is shown for one frame.
        FrameLoop::Instance().NextFrame(screen, [=] {
            // The screen goes first, so whatever follows the promise no longer finds it.
            delete screen;
            loaded.Resolve();
        });
    });
    return loaded;
}

Promise<> LoadScene(std::vector<ScenePart> scene) {
    // Shared by both functions below, so it lives until it is activated.
    const auto loading = std::make_shared<SceneLoading>(std::move(scene));
    return ShowProgress([loading] { return loading->Progress(); }).Then([loading] {
        loading->Activate();
        return Resolved();
    });
}

}  // namespace ulvar
