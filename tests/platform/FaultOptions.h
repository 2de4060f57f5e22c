#pragma once

#include "tests/platform/PlatformServer.h"

#include <QCommandLineOption>
#include <QUrlQuery>

/// The faults of a server on this machine, for its command line and while it runs.
namespace ulvar {

struct FaultOption {
    const char* Name;
    const char* Text;
    int Faults::*Number;
    /// Concerns every request over the web too.
    bool IsOfWeb = false;

    QCommandLineOption ForParser() const { return {Name, Text, "N", "0"}; }
};

inline const FaultOption faultOptions[]{
    {"lost", "Share of pushed messages that never arrive, in percent.", &Faults::Lost},
    {"doubled", "Share that arrives twice.", &Faults::Doubled},
    {"mixed", "Share that arrives after later ones.", &Faults::Mixed},
    {"cut", "Share of calls during which the line breaks, in percent.", &Faults::Cut, true},
    {"unanswered", "Share of calls that are carried out, but never answered.", &Faults::Unanswered},
    {"failing", "Share of calls that end with an error, carried out or not, in percent.", &Faults::Failing},
    {"delay", "Milliseconds that anything takes at most.", &Faults::Milliseconds, true},
    {"ahead", "Seconds by which the platform's clock is fast.", &Faults::SecondsAhead},
    {"refuse", "Turns everybody away with this status.", &Faults::RefusesWith, true},
    {"silent", "1 to answer nothing.", &Faults::Silent, true}};

/// The same faults while it runs: curl 'http://127.0.0.1:5100/faults?cut=10&silent=1'
inline WebAnswer ChangeFaults(Faults& faults, const QByteArray& query) {
    const QUrlQuery values(QString::fromUtf8(query));
    for (const FaultOption& option : faultOptions)
        if (values.hasQueryItem(option.Name)) faults.*option.Number = values.queryItemValue(option.Name).toInt();
    return {.Body = "done\n", .Type = "text/plain"};
}

}  // namespace ulvar
