/*
 * Starts a platform on this machine from command line options and keeps it running in the Qt event
 * loop. The options first configure the PlatformServer: its port, its computer players, its faults
 * and some extra web pages. Then accounts are registered one by one, the first gets a made-up
 * past, and a crowd of strangers joins. The callbacks refer to the local platform, which exists
 * until the event loop has ended.
 */
#include "tests/platform/Crowd.h"
#include "tests/platform/FaultOptions.h"
#include "tests/platform/MadeUpPeople.h"
#include "tests/platform/PlatformServer.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QElapsedTimer>
#include <iostream>

namespace {

// Each computer player gets a timer of its own, started here and copied into the clock that it
// reads. The clock runs in seconds: 1500 ms since the start read as 1.5.
std::shared_ptr<ulvar::ComputerPlayer> Thinker(int level) {
    QElapsedTimer timer;
    timer.start();
    return ulvar::BackendGameLogicController::CreateServerAI(
        level, [timer] { return static_cast<double>(timer.elapsed()) / 1000; });
}

/// Everybody with an account, and when they were last seen in which game.
ulvar::WebAnswer ListPeople(ulvar::Accounts& people) {
    QByteArray list;
    for (const auto& [id, person] : people.All()) {
        list += person.Email.toUtf8();
        for (const std::string& game : person.Profile.GetAllAvailableGamePrefixesWithLastOnline(
                 [](ulvar::DateTime time) { return time.ToString(); }))
            list += "  " + QByteArray::fromStdString(game);
        list += '\n';
    }
    return {.Body = list, .Type = "text/plain"};
}

/// What the Steam sessions tell about their players.
ulvar::WebAnswer ListSteamSessions(ulvar::PlatformServer& platform) {
    QByteArray list;
    // A game gives a line only if its Steam status has an entry for this player, so somebody in
    // two such games is listed twice and somebody in none not at all.
    for (const auto& [id, person] : platform.People.All())
        for (const ulvar::Guid& game : platform.Games.GamesOf(id))
            if (const std::string* status = platform.Games.Find(game).SteamStatus().Find(id))
                list +=
                    person.Email.toUtf8() + "  " + QByteArray::fromStdString(game.ToString() + "  " + *status) + '\n';
    return {.Body = list, .Type = "text/plain"};
}

}  // namespace

int main(int argc, char** argv) {
    QCoreApplication application(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription(
        "A platform on this machine, to play online games on. People sign in with the "
        "e-mail addresses and passwords that it tells.");
    parser.addHelpOption();
    parser.addOptions(
        {{"port", "Where it listens.", "N", "5100"},
         {"people", "Accounts to begin with.", "N", "4"},
         {"administrators", "How many of them are that.", "N", "0"},
         {"friends", "Friends of the first account among made-up people.", "N", "6"},
         {"lines", "What it has written with one of them.", "N", "5"},
         {"crowd", "Strangers who are online.", "N", "0"},
         {"lobbies", "Lobbies that they have opened, at most three each.", "N", "0"},
         {"chat", "Lines that they have written to everybody.", "N", "0"},
         {"fill", "Computer players take the places that are left when a tournament starts."},
         {"steam", "Games take place in Steam sessions; /steam lists what these tell."},
         {"think", "Computer players think, 1 to 16 seconds for a decision, instead of playing at random."},
         {"odd", "Some of all that has nasty names, and settings that can't be read."}});
    for (const auto& option : ulvar::faultOptions) parser.addOption(option.ForParser());
    parser.process(application);

    // toUShort gives 0 for what isn't a number from 0 to 65535, such as 70000.
    ulvar::PlatformServer platform(parser.value("port").toUShort(),
                                   parser.isSet("think") ? Thinker : ulvar::PlayAtRandom);
    // Each option names its field of Faults by a pointer to member, so a new entry in faultOptions
    // needs no change here. Text that isn't a whole number counts as 0.
    for (const auto& option : ulvar::faultOptions) platform.Faults.*option.Number = parser.value(option.Name).toInt();
    platform.Routes["/faults"] = [&](const ulvar::WebCall& call) {
        return ulvar::ChangeFaults(platform.Faults, call.Query);
    };
    platform.Routes["/people"] = [&](const ulvar::WebCall&) { return ListPeople(platform.People); };
    platform.Routes["/steam"] = [&](const ulvar::WebCall&) { return ListSteamSessions(platform); };
    platform.ThinksAside = parser.isSet("think");
    platform.FillsTournaments = parser.isSet("fill");
    platform.Games.UsesSteamSessions = parser.isSet("steam");
    platform.OnReport = [](const ulvar::Guid&, const ulvar::ReportBugSignal& report) {
        std::cout << "A report: " << report.BugReport.value_or("") << std::endl;
    };

    std::cout << "Play there: build/ulvar --online localhost:" << parser.value("port").toStdString()
              << "\n\nHub:       " << platform.HubUrl().toStdString() << "\nTokens:    " << platform.Url().toStdString()
              << "/connect/token\nAccounts:  " << platform.Url().toStdString()
              << "\nPeople:    " << platform.Url().toStdString() << "/people\n";
    for (int number = 1; number <= parser.value("people").toInt(); ++number) {
        const std::string name = "person" + std::to_string(number);
        ulvar::Account* account =
            platform.People.Register(QString::fromStdString(name + "@example.org"), QString::fromStdString(name), name);
        // The administrators are the first accounts: with 4 people and 2 administrators, person1
        // and person2.
        account->IsAdministrator = number <= parser.value("administrators").toInt();
        // The past is made up before this loop registers the second account. With --people 0
        // nobody gets one.
        if (number == 1)
            ulvar::MakeUpPeople(platform, account->Profile.HalvexId, parser.value("friends").toInt(),
                                parser.value("lines").toInt());
        std::cout << "Signs in:  " << name << "@example.org, password " << name << '\n';
    }
    ulvar::Gather(platform, {.People = parser.value("crowd").toInt(),
                             .Lobbies = parser.value("lobbies").toInt(),
                             .Lines = parser.value("chat").toInt(),
                             .IsOdd = parser.isSet("odd")});
    // exec doesn't return while the platform runs, so lines that end in a plain newline could stay
    // in the buffer when the output goes to a pipe or a file.
    std::cout << std::flush;
    return application.exec();
}
