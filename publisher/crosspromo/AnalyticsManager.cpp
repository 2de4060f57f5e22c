/*
 * Builds the analytics events and hands them to the listeners. The public methods collect the
 * values of one event, and `Tell` adds its name and the headers, logs it and queues the signal.
 * The current screen, the time of the last event about screens and two counters carry over from
 * one such event to the next.
 */
#include "publisher/crosspromo/AnalyticsManager.h"

#include "client/core/ToQString.h"
#include "publisher/core/Introduction.h"
#include "publisher/core/PublisherLog.h"

#include <QGuiApplication>
#include <QMetaMethod>
#include <QScreen>
#include <cmath>

namespace ulvar {

namespace {

QString FirstParty() {
    switch (Introduction::StoreChannel()) {
    case rest::Channel::appstore: return "AppStore";
    case rest::Channel::googleplay: return "GooglePlay";
    default: return "Steam";
    }
}

/// The time rounded to milliseconds.
double Rounded(double seconds) { return std::nearbyint(seconds * 1000) / 1000; }

}  // namespace

AnalyticsManager::AnalyticsManager(IEventManager& events) : events_(events), since_(FrameLoop::Instance().Now()) {
    SetHeader(AnalyticsHeader::environment, "test");
    SetHeader(AnalyticsHeader::first_party, FirstParty());
    SetHeader(AnalyticsHeader::is_trial, false);
    // Without a screen the size is invalid, and the header reads "-1x-1".
    const QScreen* screen = QGuiApplication::primaryScreen();
    const QSize size = screen ? screen->size() : QSize();
    SetHeader(AnalyticsHeader::screen_resolution, QString("%1x%2").arg(size.width()).arg(size.height()));
}

void AnalyticsManager::SetHeader(AnalyticsHeader header, const QVariant& value) {
    headers_[QString::fromStdString(NameOf(header))] = value;
}

void AnalyticsManager::SetContext(const QString& context) {
    context_ = context;
    screenCountContext_ = 1;
}

// `screen` must not refer to `screen_` itself, because the exchange empties that before assigning
// to it; `NavigateOnScreen` passes a copy for this reason. It also means that an action on the
// same screen raises the counters, restarts the time and names that screen as both previous and
// current.
void AnalyticsManager::SetCurrentScreen(const QString& screen, const QString& navigationAction,
                                        const rest::ShowcaseProduct* product) {
    const double now = FrameLoop::Instance().Now();
    QVariantMap event{{"screen_previous", std::exchange(screen_, screen)},
                      {"screen_current", screen},
                      {"screen_previous_nav_action", navigationAction},
                      {"screen_count", screenCount_++},
                      {"time_screen_previous_sec", Rounded(now - std::exchange(since_, now))}};
    if (product) event["product_name"] = ToQString(product->name);
    if (!context_.isEmpty()) {
        event["context"] = context_;
        event["screen_count_context"] = screenCountContext_++;
    }
    Tell("screen_display", std::move(event));
}

void AnalyticsManager::TrackAdDisplay(AdType type, bool isSkippable, bool isSkipped, double seconds) {
    Tell("ad_display", {{"ad_type", QString::fromStdString(NameOf(type)).toLower()},
                        {"is_skippable", isSkippable},
                        {"is_skipped", isSkipped},
                        {"time_sec", Rounded(seconds)}});
}

void AnalyticsManager::Tell(const QString& metricName, QVariantMap event) {
    event["metric_name"] = metricName;
    // Headers replace values of the same name that the event already has.
    event.insert(headers_);
    PublisherLog::Write(Severity::Debug, "AnalyticsManager", metricName + " Event", QJsonObject::fromVariantMap(event));
    // The log entry is written in any case, but without a listener nothing is queued.
    if (!isSignalConnected(QMetaMethod::fromSignal(&AnalyticsManager::analyticsEvent))) return;
    events_.QueueEvent([this](const QVariantMap& told) { Q_EMIT analyticsEvent(told); }, event);
}

}  // namespace ulvar
