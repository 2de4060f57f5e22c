#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/stage/ClientApplication.h"

/// Every piece of the interface, to be tried by hand.
int main(int argc, char** argv) {
    ulvar::ClientApplication application(argc, argv);
    ulvar::InputTypeHelper inputType;
    const ulvar::FocusManager focus;
    inputType.EnableControllerInput();
    ulvar::Scene::Instance().Add({ulvar::SceneLayer::Screens, "Ulvar.Pieces", "Gallery", {}});
    return application.Run();
}
