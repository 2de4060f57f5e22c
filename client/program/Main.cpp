/*
 * Starts the client, or passes the request on to a copy that already runs. The command line is
 * read once Qt's application exists, and the hosts it names are set before Program is made,
 * because Program's constructor prepares the backend's address. A first copy then listens for
 * later starts while application.Run() turns the frames.
 */
#include "client/core/ScreenSaver.h"
#include "client/foundation/dialogs/Message.h"
#include "client/online/hub/BackendAddress.h"
#include "client/online/news/GameOpener.h"
#include "client/program/Program.h"
#include "client/program/SecondStart.h"
#include "client/stage/ClientApplication.h"
#include "client/stage/WindowSize.h"
#include "publisher/core/PublisherAddress.h"

#include <QCommandLineParser>
#include <QDir>
#include <iostream>

int main(int argc, char** argv) {
    ulvar::ClientApplication application(argc, argv);
    if (QDir(":/signs").isEmpty() || QDir(":/texts").isEmpty()) {
        std::cerr << "Ulvar was built without its signs and texts. Remove the folder build and start again.\n";
        return EXIT_FAILURE;
    }
    QCommandLineParser parser;
    parser.addHelpOption();
    parser.addOptions(
        {{"game", "Opens this online game.", "ID"},
         {"online", "Plays online there, for example on localhost:5100.", "HOST"},
         {"publisher", "Shows the publisher's other games from there, for example from localhost:5200.", "HOST"}});
    parser.process(QCoreApplication::arguments());
    if (parser.isSet("online")) ulvar::BackendAddress::Use(parser.value("online"));
    if (parser.isSet("publisher")) ulvar::UsePublisherAt(parser.value("publisher"));
    std::optional<QString> game;
    if (parser.isSet("game")) game = parser.value("game");
    if (application.RunsElsewhere()) {
        // The program that runs stays on its own platform.
        const bool isForAnother = parser.isSet("online") || parser.isSet("publisher");
        // With a host given, && stops before HandOver: the running copy hears nothing, and the
        // user gets the message and a failing exit code.
        return !isForAnother && ulvar::HandOver(game) ? EXIT_SUCCESS : ulvar::SayThatItRuns(application);
    }

    // A later start that names no game sends an empty id, which only brings the window to the
    // front.
    const ulvar::LaterStarts laterStarts([](const QString& gameId) {
        ulvar::WindowSize::BringToFront(ulvar::Scene::Instance().Window());
        if (!gameId.isEmpty()) ulvar::OpenGameFromOutside(gameId);
    });
    ulvar::KeepScreenOn();
    ulvar::Program program;
    program.Foundation.Input.EnableControllerInput();
    if (!application.SavesProgress()) {
        // Single-shot, so the notice comes at the first return to the menu and not at later ones.
        QObject::connect(
            &program.Menu.Screen, &ulvar::MenuScreenManager::returned, &program.Menu.Screen,
            [] { ulvar::ShowMessage(ulvar::Translate("Notifications/ProgressNotSaved")); }, Qt::SingleShotConnection);
    }
    if (game) ulvar::OpenGameFromOutside(*game);
    return application.Run();
}
