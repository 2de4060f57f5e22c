#include "client/stage/ClientApplication.h"

/// Every piece of the interface, to be tried by hand.
int main(int argc, char** argv) {
    ulvar::ClientApplication application(argc, argv);
    ulvar::Scene::Instance().Add({ulvar::SceneLayer::Screens, "Ulvar.Pieces", "Stage", {}});
    return application.Run();
}
