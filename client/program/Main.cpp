#include "client/program/Program.h"
#include "client/stage/ClientApplication.h"

#include <QDir>
#include <iostream>

int main(int argc, char** argv) {
    ulvar::ClientApplication application(argc, argv);
    if (QDir(":/signs").isEmpty() || QDir(":/texts").isEmpty()) {
        std::cerr << "Ulvar was built without its signs and texts. Remove the folder build and start again.\n";
        return EXIT_FAILURE;
    }
    ulvar::Program program;
    program.Foundation.Input.EnableControllerInput();
    return application.Run();
}
