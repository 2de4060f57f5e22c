#include "tests/platform/Crowd.h"
#include "tests/platform/MadeUpPeople.h"
#include "tests/platform/PlatformServer.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QJsonDocument>
#include <QUrlQuery>
#include <iostream>

namespace ulvar {
namespace {

struct FaultOption {
    const char* Name;
    const char* Text;
    int Faults::*Number;
};

const FaultOption faultOptions[]{{"lost", "Share of pushed messages that never arrive, in percent.", &Faults::Lost},
                                 {"doubled", "Share that arrives twice.", &Faults::Doubled},
                                 {"mixed", "Share that arrives after later ones.", &Faults::Mixed},
                                 {"cut", "Share of calls during which the line breaks.", &Faults::Cut},
                                 {"delay", "Milliseconds that anything takes at most.", &Faults::Milliseconds},
                                 {"ahead", "Seconds by which the platform's clock is fast.", &Faults::SecondsAhead},
                                 {"refuse", "Turns everybody away with this status.", &Faults::RefusesWith},
                                 {"silent", "1 to answer nothing.", &Faults::Silent}};

/// The same faults while it runs: curl 'http://127.0.0.1:5100/faults?cut=10&silent=1'
WebAnswer ChangeFaults(Faults& faults, const QByteArray& query) {
    const QUrlQuery values(QString::fromUtf8(query));
    for (const FaultOption& option : faultOptions)
        if (values.hasQueryItem(option.Name)) faults.*option.Number = values.queryItemValue(option.Name).toInt();
    return {.Body = "done\n", .Type = "text/plain"};
}

}  // namespace
}  // namespace ulvar

int main(int argc, char** argv) {
    QCoreApplication application(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription(
        "A platform on this machine, to play online games on. People sign in with the "
        "e-mail addresses and passwords that it tells.");
    parser.addHelpOption();
    parser.addOptions({{"port", "Where it listens.", "N", "5100"},
                       {"people", "Accounts to begin with.", "N", "4"},
                       {"friends", "Friends of the first account among made-up people.", "N", "6"},
                       {"lines", "What it has written with one of them.", "N", "5"},
                       {"crowd", "Strangers who are online.", "N", "0"},
                       {"lobbies", "Lobbies that they have opened, at most three each.", "N", "0"},
                       {"chat", "Lines that they have written to everybody.", "N", "0"},
                       {"odd", "Some of all that has nasty names, and settings that can't be read."}});
    for (const auto& option : ulvar::faultOptions) parser.addOption({option.Name, option.Text, "N", "0"});
    parser.process(application);

    ulvar::PlatformServer platform(parser.value("port").toUShort());
    for (const auto& option : ulvar::faultOptions) platform.Faults.*option.Number = parser.value(option.Name).toInt();
    platform.Routes["/faults"] = [&](const ulvar::WebCall& call) {
        return ulvar::ChangeFaults(platform.Faults, call.Query);
    };
    platform.OnReport = [](const ulvar::Guid&, const ulvar::ReportBugSignal& report) {
        std::cout << "A report: " << report.BugReport.value_or("") << std::endl;
    };

    std::cout << "Play there: build/ulvar --online localhost:" << parser.value("port").toStdString()
              << "\n\nHub:       " << platform.HubUrl().toStdString() << "\nTokens:    " << platform.Url().toStdString()
              << "/connect/token\nAccounts:  " << platform.Url().toStdString() << '\n';
    for (int number = 1; number <= parser.value("people").toInt(); ++number) {
        const std::string name = "person" + std::to_string(number);
        const ulvar::Account* account =
            platform.People.Register(QString::fromStdString(name + "@example.org"), QString::fromStdString(name), name);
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
