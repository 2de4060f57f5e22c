#pragma once

#include "publisher/core/EventManager.h"
#include "publisher/rest/Showcase.h"

#include <QVariantMap>

namespace ulvar {

/// Values that are the same for all events. Each is in them once it has been set.
ULVAR_ENUM(AnalyticsHeader, playfab_id, first_party, environment, time_session, time_session_gameplay, is_trial,
           screen_resolution)
ULVAR_ENUM(AdType, Banner, Interstitial, Video)

/// Emits an event for each step of the user between the publisher's other games, and for each advertisement that was
/// shown. It sends nothing over the network. Developers also find the events in their log.
///
///     connect(&analytics, &AnalyticsManager::analyticsEvent, this, [](const QVariantMap& event) { ... });
class AnalyticsManager : public QObject {
    Q_OBJECT

public:
    static constexpr const char* NoScreen = "not_applicable";

    explicit AnalyticsManager(IEventManager& events);

    /// Sets a value that all later events contain.
    void SetHeader(AnalyticsHeader header, const QVariant& value);
    /// Sets the area to which the next screens belong, and counts its screens from 1. An empty text ends the area.
    void SetContext(const QString& context);

    /// Emits an event: the user has come to this screen by that action, perhaps for a game.
    void SetCurrentScreen(const QString& screen, const QString& navigationAction,
                          const rest::ShowcaseProduct* product = nullptr);
    /// Emits an event for an action that doesn't lead to another screen.
    void NavigateOnScreen(const QString& navigationAction, const rest::ShowcaseProduct* product = nullptr) {
        SetCurrentScreen(QString(screen_), navigationAction, product);
    }
    void TrackAdDisplay(AdType type, bool isSkippable, bool isSkipped, double seconds);

Q_SIGNALS:
    /// An event, at the next frame. Its type is the value of "metric_name".
    void analyticsEvent(const QVariantMap& event);

private:
    void Tell(const QString& metricName, QVariantMap event);

    IEventManager& events_;
    QVariantMap headers_;
    double since_;
    QString screen_ = NoScreen;
    QString context_;
    uint screenCount_ = 1;
    uint screenCountContext_ = 1;
};

}  // namespace ulvar
