#include "publisher/core/StringCipher.h"
#include "tests/platform/FaultOptions.h"
#include "tests/publisher/PublisherServer.h"

#include <QCommandLineParser>
#include <QGuiApplication>
#include <iostream>

namespace {

/// Without showing it on the command line, where others can see it.
int Encipher(const QString& passPhrase) {
    std::string secret;
    std::cerr << "The client's secret: " << std::flush;
    std::getline(std::cin, secret);
    std::cout << ulvar::StringCipher::Encrypt(QString::fromStdString(secret), passPhrase).toStdString() << '\n';
    return EXIT_SUCCESS;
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
                       {"nonsense", "1 to answer with the page of some proxy.", "N", "0"}});
    for (const auto& option : ulvar::faultOptions) parser.addOption(option.ForParser());
    parser.process(application);
    if (parser.isSet("encipher")) return Encipher(parser.value("encipher"));

    ulvar::PublisherServer publisher(parser.value("port").toUShort());
    for (const auto& option : ulvar::faultOptions) publisher.Faults.*option.Number = parser.value(option.Name).toInt();
    publisher.TalksNonsense = parser.value("nonsense").toInt();
    publisher.Routes["/faults"] = [&](const ulvar::WebCall& call) {
        const QUrlQuery values(QString::fromUtf8(call.Query));
        if (values.hasQueryItem("nonsense")) publisher.TalksNonsense = values.queryItemValue("nonsense").toInt();
        return ulvar::ChangeFaults(publisher.Faults, call.Query);
    };
    publisher.OnEmail = [](const QString& email, const QString& text) {
        std::cout << "An e-mail to " << email.toStdString() << ": " << text.toStdString() << std::endl;
    };
    publisher.Register("mira@example.org", "mira_k", "mira_k");
    std::cout << "See its games: build/ulvar --publisher " << publisher.Host().toStdString()
              << "\nSigns in:      mira_k or mira@example.org, password mira_k" << std::endl;
    return application.exec();
}
