#pragma once

#include "publisher/core/EventManager.h"
#include "publisher/rest/Showcase.h"

#include <QVariantMap>

namespace ulvar {

/// What every event carries.
ULVAR_ENUM(AnalyticsHeader, playfab_id, first_party, environment, time_session, time_session_gameplay, is_trial,
           screen_resolution)
ULVAR_ENUM(AdType, Banner, Interstitial, Video)

/// Tells whoever listens what people do on the pages with the publisher's other games. It sends nothing itself, and
/// without a listener events only reach the log of developers.
///
///     connect(&analytics, &AnalyticsManager::analyticsEvent, this, [](const QVariantMap& event) { ... });
class AnalyticsManager : public QObject {
    Q_OBJECT

public:
    static constexpr const char* NoScreen = "not_applicable";

    explicit AnalyticsManager(IEventManager& events);

    /// For the events from now on.
    void SetHeader(AnalyticsHeader header, const QVariant& value);
    /// What the next screens belong to, counted from 1; nothing ends it.
    void SetContext(const QString& context);

    /// People have come to this screen by that action, perhaps about a game.
    void SetCurrentScreen(const QString& screen, const QString& navigationAction,
                          const rest::ShowcaseProduct* product = nullptr);
    /// An action that leads nowhere else.
    void NavigateOnScreen(const QString& navigationAction, const rest::ShowcaseProduct* product = nullptr) {
        SetCurrentScreen(QString(screen_), navigationAction, product);
    }
    void TrackAdDisplay(AdType type, bool isSkippable, bool isSkipped, double seconds);

Q_SIGNALS:
    /// In the next frame. The kind of event stands under "metric_name".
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
