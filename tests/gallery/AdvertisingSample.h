/*
 * Puts a banner, an interstitial and two dialogs of the publisher into the scene and writes down
 * the analytics events as text for QML. Events from the room's signal and calls through the
 * AnalyticsClient base both end in LogEvent, which adds a line. The publisher options are shared
 * with the rest of the program, so they are copied at the start and given back at the end.
 */
#pragma once

#include "client/core/Options.h"
#include "client/online/web/WebClient.h"
#include "publisher/core/PublisherAddress.h"
#include "publisher/core/PublisherRoom.h"
#include "publisher/crosspromo/AnalyticsClient.h"
#include "publisher/crosspromo/BannerManager.h"
#include "publisher/crosspromo/InterstitialManager.h"

namespace ulvar {

/// What the game itself never shows of the publisher's other games, and what the analytics hear of it.
class AdvertisingSample : public Manager, private AnalyticsClient {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::InterstitialManager* interstitial READ Interstitial CONSTANT)
    Q_PROPERTY(ulvar::BannerManager* banner READ Banner CONSTANT)
    Q_PROPERTY(QString events MEMBER events_ NOTIFY changed)

public:
    AdvertisingSample() {
        // An address that is already set is left alone.
        if (!HasPublisher()) UsePublisherAt("localhost:5200");
        // The scene gets a bare pointer to a member, which is valid only as long as this sample
        // lives.
        const auto show = [](SceneLayer layer, const char* element, auto& manager) {
            Scene::Instance().Add({layer, "Ulvar.Publisher", element, {{"manager", QVariant::fromValue(&manager)}}});
        };
        show(SceneLayer::Panels, "Banner", banner_);
        show(SceneLayer::Dialogs, "Interstitial", interstitial_);
        show(SceneLayer::Dialogs, "ProductDialog", room_.View);
        show(SceneLayer::Dialogs, "Screenshots", room_.View);
        connect(&room_.Analytics, &AnalyticsManager::analyticsEvent, this,
                [this](const QVariantMap& event) { LogEvent(event.value("metric_name").toString(), event); });
        // Comes after the connection, so that an event raised by this call is written down too.
        room_.Analytics.SetCurrentScreen("home_screen", AnalyticsManager::NoScreen);
    }
    ~AdvertisingSample() override { Options<PublisherOptions>() = before_; }

    InterstitialManager* Interstitial() { return &interstitial_; }
    BannerManager* Banner() { return &banner_; }

private:
    // Initialised before the body of the constructor runs, and so before the address can change.
    const PublisherOptions before_ = Options<PublisherOptions>();

    void LogEvent(const QString& metricName, const QVariantMap& event) override {
        // Values stand in the order of this list and without their keys, and missing ones leave no
        // gap. An event with only screen_current "home_screen" and time_sec 3 gives "home_screen,
        // 3".
        QStringList values;
        for (const char* key : {"screen_current", "screen_previous_nav_action", "product_name", "context",
                                "screen_count_context", "ad_type", "time_sec"})
            if (event.contains(key)) values += event.value(key).toString();
        events_ += metricName + ": " + values.join(", ") + '\n';
        Q_EMIT changed();
    }

    WebClient web_;
    PublisherRoom room_;
    // This and the banner take the room's view when they are made, so room_ has to be declared
    // before them.
    InterstitialManager interstitial_{room_.View};
    BannerManager banner_{room_.View};
    QString events_;
};

}  // namespace ulvar
