#include "client/foundation/transitions/LoadScene.h"

#include "client/stage/FrameLoop.h"

namespace ulvar {

Promise<> LoadScene(std::vector<ScenePart> scene) {
    const Deferred<> loaded;
    const auto loading = std::make_shared<SceneLoading>(std::move(scene));
    QQuickItem* screen = &Scene::Instance().Add({SceneLayer::Blocker, "Ulvar.Foundation", "LoadingScreen", {}});
    FrameLoop::Instance().EveryFrame(FrameStage::Update, screen, [=](double) {
        screen->setProperty("progress", loading->Progress());
        if (loading->Progress() < 1) return;
        // People see the full bar for one frame.
        FrameLoop::Instance().NextFrame(screen, [=] {
            delete screen;
            loading->Activate();
            loaded.Resolve();
        });
    });
    return loaded;
}

}  // namespace ulvar
