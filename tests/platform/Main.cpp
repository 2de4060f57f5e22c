#include "tests/platform/Crowd.h"
#include "tests/platform/FaultOptions.h"
#include "tests/platform/MadeUpPeople.h"
#include "tests/platform/PlatformServer.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <iostream>

int main(int argc, char** argv) {
    QCoreApplication application(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription(
        "A platform on this machine, to play online games on. People sign in with the "
        "e-mail addresses and passwords that it tells.");
    parser.addHelpOption();
    parser.addOptions({{"port", "Where it listens.", "N", "5100"},
                       {"people", "Accounts to begin with.", "N", "4"},
                       {"administrators", "How many of them are that.", "N", "0"},
                       {"friends", "Friends of the first account among made-up people.", "N", "6"},
                       {"lines", "What it has written with one of them.", "N", "5"},
                       {"crowd", "Strangers who are online.", "N", "0"},
                       {"lobbies", "Lobbies that they have opened, at most three each.", "N", "0"},
                       {"chat", "Lines that they have written to everybody.", "N", "0"},
                       {"fill", "Computer players take the places that are left when a tournament starts."},
                       {"odd", "Some of all that has nasty names, and settings that can't be read."}});
    for (const auto& option : ulvar::faultOptions) parser.addOption(option.ForParser());
    parser.process(application);

    ulvar::PlatformServer platform(parser.value("port").toUShort());
    for (const auto& option : ulvar::faultOptions) platform.Faults.*option.Number = parser.value(option.Name).toInt();
    platform.Routes["/faults"] = [&](const ulvar::WebCall& call) {
        return ulvar::ChangeFaults(platform.Faults, call.Query);
    };
    platform.FillsTournaments = parser.isSet("fill");
    platform.OnReport = [](const ulvar::Guid&, const ulvar::ReportBugSignal& report) {
        std::cout << "A report: " << report.BugReport.value_or("") << std::endl;
    };

    std::cout << "Play there: build/ulvar --online localhost:" << parser.value("port").toStdString()
              << "\n\nHub:       " << platform.HubUrl().toStdString() << "\nTokens:    " << platform.Url().toStdString()
              << "/connect/token\nAccounts:  " << platform.Url().toStdString() << '\n';
    for (int number = 1; number <= parser.value("people").toInt(); ++number) {
        const std::string name = "person" + std::to_string(number);
        ulvar::Account* account =
            platform.People.Register(QString::fromStdString(name + "@example.org"), QString::fromStdString(name), name);
        account->IsAdministrator = number <= parser.value("administrators").toInt();
        if (number == 1)
            ulvar::MakeUpPeople(platform, account->Profile.HalvexId, parser.value("friends").toInt(),
                                parser.value("lines").toInt());
        std::cout << "Signs in:  " << name << "@example.org, password " << name << '\n';
    }
    ulvar::Gather(platform, {.People = parser.value("crowd").toInt(),
                             .Lobbies = parser.value("lobbies").toInt(),
                             .Lines = parser.value("chat").toInt(),
                             .IsOdd = parser.isSet("odd")});
    std::cout << std::flush;
    return application.exec();
}
