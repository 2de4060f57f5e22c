/*
 * Reports the user as online in two independent ways: AppearIn counts down frame time for another
 * game, while Presence runs a timer from each connection until it finds the hub offline.
 */
#include "client/online/hub/Presence.h"

#include "client/core/ParameterHolder.h"
#include "client/online/hub/CoreHub.h"
#include "client/online/news/NewMessageReceiver.h"
#include "client/ports/online/Calls.h"

namespace ulvar {

FrameTask AppearIn(const QString& gamePrefix, CoreHub& hub) {
    return FrameLoop::Instance().EveryFrame(
        FrameStage::Update, &hub, [=, &hub, wait = Presence::SecondsBetweenReports](double seconds) mutable {
            // The first report comes after one whole interval. An interval that ends offline is
            // skipped, not made up for.
            wait -= seconds;
            if (wait > 0) return;
            wait += Presence::SecondsBetweenReports;
            if (hub.IsOnline()) hub.Call(SocialCalls::ReportOnline, StringSignal(gamePrefix.toStdString()));
        });
}

Presence::Presence(CoreHub& hub) : hub_(hub) { connect(&hub, &CoreHub::connected, this, &Presence::Report); }

void Presence::Report() {
    // A new connection may come while the timer still runs. Without this, two chains of reports
    // would go on.
    reporting_.Cancel();
    if (!hub_.IsOnline()) return;
    const double now = FrameLoop::Instance().Now();
    // After a report at 100 s with 30 s between reports, a reconnection at 110 s only sets a timer
    // of 20 s.
    if (now >= next_) {
        next_ = now + SecondsBetweenReports;
        hub_.Call(SocialCalls::ReportOnline, StringSignal(ParameterHolder::Prefix.toStdString()))
            .Fail([](const EmptySignal& reply) { Db::LogError(reply.Error.value_or("")); });
        NewMessageReceiver::AskForMissingMessages(false);
    }
    reporting_ = FrameLoop::Instance().After(next_ - now, this, [this] { Report(); });
}

}  // namespace ulvar
