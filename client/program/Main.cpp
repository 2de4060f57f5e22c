#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/stage/ClientApplication.h"

int main(int argc, char** argv) {
    ulvar::ClientApplication application(argc, argv);
    ulvar::InputTypeHelper inputType;
    const ulvar::FocusManager focus;
    inputType.EnableControllerInput();
    return application.Run();
}
