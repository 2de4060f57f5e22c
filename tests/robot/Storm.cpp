/*
 * Spoils the lines of a platform at random for a while. Begin() starts the gusts and the timer
 * that ends them, Strike() hits one peer or the whole platform at each gust, and End() stops the
 * timers and clears the faults. The timers need a running event loop.
 */
#include "tests/robot/Storm.h"

namespace ulvar {

namespace {

// Clients live about ten times as fast as the clock.
constexpr int MillisecondsBetweenGusts = 300;
constexpr int MillisecondsOfTrouble = 1500;
constexpr int MillisecondsOfStorm = 10'000;
constexpr int LatestAnswer = 1000;

}  // namespace

Storm::Storm(PlatformServer& platform, int seed) : platform_(platform), luck_(static_cast<unsigned>(seed)) {
    gusts_.setInterval(MillisecondsBetweenGusts);
    QObject::connect(&gusts_, &QTimer::timeout, &platform, [this] { Strike(); });
    trouble_.setSingleShot(true);
    trouble_.setInterval(MillisecondsOfTrouble);
    QObject::connect(&trouble_, &QTimer::timeout, &platform, [this] { platform_.Faults = {}; });
    calm_.setSingleShot(true);
    calm_.setInterval(MillisecondsOfStorm);
    QObject::connect(&calm_, &QTimer::timeout, &platform, [this] { End(); });
}

void Storm::Begin() {
    gusts_.start();
    calm_.start();
}

void Storm::End() {
    for (QTimer* timer : {&gusts_, &trouble_, &calm_}) timer->stop();
    platform_.Faults = {};
}

// Of 20 kinds, one delays the answers and one turns everybody away. The other 18 fall evenly on
// the three ways to end a single peer's line, six to each.
void Storm::Strike() {
    const auto& peers = platform_.Peers();
    if (peers.empty()) return;
    HubPeer& peer = *peers[luck_() % peers.size()];
    const unsigned kind = luck_() % 20;
    if (kind == 0) {
        Trouble(&Faults::Milliseconds, LatestAnswer);
    } else if (kind == 1) {
        // The refusal is set before the lines are cut, so that whoever comes back at once meets
        // it.
        Trouble(&Faults::RefusesWith, 503);
        platform_.CutAll();
    } else {
        constexpr void (HubPeer::*ends[])(){&HubPeer::Cut, &HubPeer::CutInNextMessage, &HubPeer::Leave};
        (peer.*ends[kind % 3])();
    }
}

// Another trouble starts the timer anew, so faults that overlap end together, 1500 milliseconds
// after the last one.
void Storm::Trouble(int Faults::*fault, int strength) {
    platform_.Faults.*fault = strength;
    trouble_.start();
}

}  // namespace ulvar
