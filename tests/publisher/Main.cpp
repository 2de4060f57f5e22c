/*
 * Runs the made-up publisher as a program of its own, with three ways through main. --encipher
 * turns a secret from the standard input into the text that the options take, --try sends each
 * request of EveryCall to a publisher that already runs, and without either a PublisherServer with
 * two accounts listens until the event loop ends. The first two return before the server is
 * created, so they take no port and can be used beside a running one.
 */
#include "client/online/web/WebClient.h"
#include "publisher/core/PublisherAddress.h"
#include "publisher/core/PublisherRoom.h"
#include "publisher/core/StringCipher.h"
#include "tests/platform/FaultOptions.h"
#include "tests/publisher/EveryCall.h"
#include "tests/publisher/PublisherServer.h"

#include <QCommandLineParser>
#include <QGuiApplication>
#include <QTemporaryDir>
#include <iostream>

namespace {

/// Without showing it on the command line, where others can see it.
int Encipher(const QString& passPhrase) {
    std::string secret;
    // Goes to the error stream, so that the standard output holds the result alone and can be
    // piped.
    std::cerr << "The client's secret: " << std::flush;
    std::getline(std::cin, secret);
    std::cout << ulvar::StringCipher::Encrypt(QString::fromStdString(secret), passPhrase).toStdString() << '\n';
    return EXIT_SUCCESS;
}

/// The way of somebody who has never used the program.
int TryEveryCall(const QString& host) {
    // Declared first, so the folder is removed after the client's objects are gone. The
    // environment is changed before any of them exists.
    const QTemporaryDir folder;
    qputenv("XDG_DATA_HOME", folder.path().toUtf8());
    qunsetenv("DBUS_SESSION_BUS_ADDRESS");
    ulvar::FrameLoop loop;
    ulvar::WebClient web;
    ulvar::UsePublisherAt(host);
    ulvar::PublisherRoom room;
    loop.RunByItself();
    // Runs the event loop until the promise has ended either way; a rejected one counts as a
    // failure.
    const auto works = [](const ulvar::Promise<>& end) {
        while (!end.IsFulfilled()) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        return end.IsResolved();
    };

    // Routes of "me" refuse a token without a person, so signing in comes first. Each call waits
    // for the one before, since the order of the list is what lets them succeed, and a failure
    // doesn't stop the rest.
    int failures = works(room.Gate.SignIn("mira_k", "mira_k")) ? 0 : 1;
    for (const ulvar::SampleCall& call : ulvar::EveryCall(1001, 1002)) {
        const bool hasWorked = works(call.Send());
        failures += hasWorked ? 0 : 1;
        std::cout << (hasWorked ? "works  " : "FAILS  ") << call.Expected.toStdString() << std::endl;
    }
    return failures == 0 ? EXIT_SUCCESS : EXIT_FAILURE;
}

}  // namespace

int main(int argc, char** argv) {
    // Pictures are drawn, but nothing is shown.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication application(argc, argv);
    QCommandLineParser parser;
    parser.setApplicationDescription("A publisher on this machine, with made-up games and accounts.");
    parser.addHelpOption();
    parser.addOptions({{"port", "Where it listens.", "N", "5200"},
                       {"encipher", "Asks for a client's secret, and writes it as the options take it.", "PASS PHRASE"},
                       {"try", "Sends every request that the client knows to another one of these.", "HOST"},
                       {"nonsense", "1 to answer with the page of some proxy.", "N", "0"}});
    for (const auto& option : ulvar::faultOptions)
        if (option.IsOfWeb) parser.addOption(option.ForParser());
    parser.process(application);
    if (parser.isSet("encipher")) return Encipher(parser.value("encipher"));
    if (parser.isSet("try")) return TryEveryCall(parser.value("try"));

    ulvar::PublisherServer publisher(parser.value("port").toUShort());
    for (const auto& option : ulvar::faultOptions)
        if (option.IsOfWeb) publisher.Faults.*option.Number = parser.value(option.Name).toInt();
    publisher.TalksNonsense = parser.value("nonsense").toInt();
    // AnswerWeb calls this before any fault applies. ?nonsense=0 ends the proxy's page, and a
    // query without that item leaves the setting alone.
    publisher.Routes["/faults"] = [&](const ulvar::WebCall& call) {
        const QUrlQuery values(QString::fromUtf8(call.Query));
        if (values.hasQueryItem("nonsense")) publisher.TalksNonsense = values.queryItemValue("nonsense").toInt();
        return ulvar::ChangeFaults(publisher.Faults, call.Query);
    };
    publisher.OnEmail = [](const QString& email, const QString& text) {
        std::cout << "An e-mail to " << email.toStdString() << ": " << text.toStdString() << std::endl;
    };
    // The order gives mira_k the number 1001 and old joe 1002, which TryEveryCall uses.
    publisher.Register("mira@example.org", "mira_k", "mira_k");
    publisher.Register("joe@example.org", "old joe", "old joe");
    std::cout << "See its games: build/ulvar --publisher " << publisher.Host().toStdString()
              << "\nSigns in:      mira_k or mira@example.org, password mira_k" << std::endl;
    return application.exec();
}
