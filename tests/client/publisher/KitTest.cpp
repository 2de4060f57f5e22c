/*
 * Checks the publisher's small tools: event queue, log, analytics, state machine, random numbers,
 * list and word helpers, movements and scene changes. Time is moved by hand: where a test has a
 * loop, RunFrame and RunFor advance its clock, so delays and movements can be checked at chosen
 * moments. Results are gathered by lambdas in local strings and lists and compared after the
 * frames that produce them. The log's level and test mode outlast a call, so whoever changes them
 * has to put them back.
 */
#include "publisher/core/Hexadecimal.h"
#include "publisher/core/Introduction.h"
#include "publisher/core/Lists.h"
#include "publisher/core/PublisherLog.h"
#include "publisher/core/Random.h"
#include "publisher/core/SceneTransitionManager.h"
#include "publisher/core/StateMachine.h"
#include "publisher/core/TimeInWords.h"
#include "publisher/crosspromo/AnalyticsManager.h"
#include "publisher/crosspromo/Easing.h"
#include "tests/client/support/ClientTest.h"

#include <thread>

namespace ulvar {
namespace {

class PublisherKitTest : public ClientTest {};

TEST_F(PublisherKitTest, EventsComeInOrderAndNextFrame) {
    EventManager events;
    std::string order;
    const auto add = [&](const char* text) { order += text; };
    // Queuing on another thread, joined before the first check, shows that QueueEvent itself runs
    // nothing: order stays empty until this thread runs a frame.
    std::thread([&] {
        events.QueueEvent(add, "a");
        events.QueueEvent([&] {
            events.QueueEvent(add, "d");
            // The fault ends the frame after a and is logged rather than leaving RunFrame. The
            // third event stays queued, and d was queued behind it, so the next frame adds c1 and
            // then d.
            throw std::runtime_error("A fault");
        });
        events.QueueEvent([&](const std::string& one, int two) { order += one + std::to_string(two); },
                          std::string("c"), 1);
    }).join();
    EXPECT_EQ(order, "");
    loop.RunFrame();
    EXPECT_EQ(order, "a") << "a fault ends the frame";
    EXPECT_TRUE(std::ranges::any_of(Db::RecentEntries(), [](const ConsoleLogEntry& entry) {
        return entry.Condition.starts_with("[Error][EventManager] There was an error when calling the function ") &&
               entry.Condition.find("EventsComeInOrderAndNextFrame") != std::string::npos;
    }));
    loop.RunFrame();
    EXPECT_EQ(order, "ac1d");
    InstantEventManager().QueueEvent(add, "e");
    EXPECT_EQ(order, "ac1de");
}

TEST(PublisherLogTest, WritesWhatIsSevereEnoughAndNoSecret) {
    // Logs a marker first, so that the marker is the last entry if Write drops its record. Trace
    // therefore gives "Log nothing".
    const auto write = [](Severity severity, const QJsonObject& details = {}) {
        Db::LogInfo("nothing");
        PublisherLog::Write(severity, "Shop", "Sold", details);
        const ConsoleLogEntry entry = Db::RecentEntries().back();
        return entry.Type + ' ' + entry.Condition;
    };
    EXPECT_EQ(write(Severity::Trace), "Log nothing");
    EXPECT_EQ(write(Severity::Debug), "Log [Debug][Shop] Sold");
    PublisherLog::LogLevel = Severity::Info;
    EXPECT_EQ(write(Severity::Debug), "Log nothing");
    PublisherLog::LogLevel = Severity::Debug;
    EXPECT_EQ(write(Severity::Info), "Log [Info][Shop] Sold");
    EXPECT_EQ(write(Severity::Notice), "Warning [Notice][Shop] Sold");
    EXPECT_EQ(write(Severity::Warning), "Warning [Warning][Shop] Sold");
    EXPECT_EQ(write(Severity::Error), "Error [Error][Shop] Sold");
    // In test mode even Fatal is written as a mere warning.
    PublisherLog::EnableTestMode = true;
    EXPECT_EQ(write(Severity::Fatal), "Warning [Fatal][Shop] Sold");
    PublisherLog::EnableTestMode = false;

    // Secrets go by their key, in nested objects and arrays too: the second buyer is left as an
    // empty object. An array of objects becomes an object keyed by position, while plain numbers
    // stay an array. Within text, the query of the address and the mail address are cut.
    const QJsonArray buyers{QJsonObject{{"id", 1}, {"accessToken", "x"}}, QJsonObject{{"Password", "x"}}};
    EXPECT_EQ(write(Severity::Info, {{"api_key", "x"},
                                     {"buyers", buyers},
                                     {"client", QJsonObject{{"client_secret", "x"}, {"paid", true}}},
                                     {"numbers", QJsonArray{1, 2}},
                                     {"url", "https://shop.test/buy?code=x"},
                                     {"who", "by mira@example.org"}}),
              R"(Log [Info][Shop] Sold {"buyers":{"0":{"id":1},"1":{}},"client":{"paid":true},"numbers":[1,2],)"
              R"("url":"https://shop.test/buy","who":"by "})");

    try {
        try {
            throw std::out_of_range("no such shelf");
        } catch (...) {
            std::throw_with_nested(std::runtime_error("not sold"));
        }
    } catch (const std::exception& error) {
        PublisherLog::WriteException(error, "Shop", Severity::Warning);
    }
    const std::string line = Db::RecentEntries().back().Condition;
    EXPECT_TRUE(line.starts_with(R"([Warning][Shop] Inner Exception {"inner_message":"no such shelf",)")) << line;
    EXPECT_NE(line.find(R"("inner_type":"std::out_of_range","message":"not sold")"), std::string::npos) << line;
}

TEST(PublisherLogTest, DumpsARecordAsDeepAsAsked) {
    const rest::ShowcaseProduct game{
        .id = 7, .name = "Nine Kettles", .tile = rest::ShowcaseTile{.width = 2}, .awards = {{.name = "Cup"}}};
    const QJsonObject all = PublisherLog::Dump(game, {"URL", "tile.h"});
    EXPECT_EQ(all["name"], "Nine Kettles");
    EXPECT_FALSE(all.contains("icon_url"));
    EXPECT_EQ(all["tile"], (QJsonObject{{"width", 2}}));
    EXPECT_EQ(all["awards"], (QJsonObject{{"0", QJsonObject{{"name", "Cup"}}}}));
    // Depth 2 gives the product's own values but not those inside tile. QJsonValue::isNull is
    // false for a missing key, so width is still listed, with null in place of its value.
    const QJsonObject flat = PublisherLog::Dump(game, {}, 2);
    EXPECT_EQ(flat["id"], 7);
    EXPECT_TRUE(flat["tile"]["width"].isNull());
    EXPECT_EQ(PublisherLog::Dump(QJsonDocument(QJsonArray{1, 2})), (QJsonObject{{"array", QJsonArray{1, 2}}}));
}

TEST_F(PublisherKitTest, AnalyticsTellWherePeopleGo) {
    EventManager events;
    AnalyticsManager analytics(events);
    std::vector<QVariantMap> told;
    // Nobody is connected yet, so told never gets this one, but the first event it does get
    // already has a screen_count of 2.
    analytics.NavigateOnScreen("nobody listens");
    QObject::connect(&analytics, &AnalyticsManager::analyticsEvent,
                     [&](const QVariantMap& event) { told.push_back(event); });

    const rest::ShowcaseProduct game{.name = "Nine Kettles"};
    analytics.SetContext("crosspromo_more_games");
    analytics.SetCurrentScreen("more_games", "click_show_more_games");
    // These 1.23456 seconds pass between the first two screens and are told as 1.235, rounded to
    // three places.
    loop.RunFrame(1.23456);
    analytics.SetCurrentScreen("game_details", "click_tile", &game);
    analytics.SetCurrentScreen("more_games", "click_back", &game);
    analytics.SetCurrentScreen("home_screen", "click_close");
    analytics.SetContext({});
    analytics.NavigateOnScreen("click_play_now", &game);
    analytics.TrackAdDisplay(AdType::Interstitial, false, false, 2.5);
    loop.RunFrame();

    ASSERT_EQ(told.size(), 6u);
    for (uint i = 0; i < 4; i++) {
        EXPECT_EQ(told[i]["screen_count_context"], i + 1);
        EXPECT_EQ(told[i]["screen_count"], i + 2);
        EXPECT_EQ(told[i]["metric_name"], "screen_display");
    }
    EXPECT_EQ(told[1]["time_screen_previous_sec"], 1.235);
    EXPECT_EQ(told[1]["screen_previous"], "more_games");
    EXPECT_EQ(told[1]["product_name"], "Nine Kettles");
    EXPECT_FALSE(told[0].contains("product_name"));
    EXPECT_FALSE(told[4].contains("context"));
    EXPECT_EQ(told[4]["screen_current"], "home_screen");
    EXPECT_EQ(told[5]["ad_type"], "interstitial");
    EXPECT_EQ(told[5]["first_party"], "Steam");
}

TEST_F(PublisherKitTest, AMachineChangesOnceInEachUpdate) {
    StateMachine machine("Test");
    std::string steps;
    // Makes a state that writes its name with + on entering, a dot on each update and - on
    // leaving. The steps run after add has returned, so they hold the name by value.
    const auto add = [&](const char* name) {
        const auto step = [&steps, name](const char* what) {
            return [&steps, name, what] { steps += std::string(name) + what; };
        };
        return machine.AddActionState({name, step("+"), step("."), step("- ")});
    };
    const ActionStatePtr a = add("a");
    const ActionStatePtr b = add("b");
    machine.AddTransition(a, b, 1.0);
    // Has no source state, so it also leads from b back to a. It doesn't fire while a is the
    // current state.
    machine.AddTransition(a, [] { return true; });
    EXPECT_THROW(machine.Update(), std::logic_error);
    // Start makes a the current state without running its entering step, hence no a+ before the
    // first dot.
    machine.Start(a);
    machine.Update();
    EXPECT_EQ(steps, "a.") << "it is there already";
    loop.RunFor(1.1);
    // An update runs the current state's step and then one change at most. This one adds "a.a-
    // b+"; although the way back to a is open at once, "b.b- a+" has to wait for the next update.
    machine.Update();
    EXPECT_TRUE(machine.FirstUpdate);
    EXPECT_EQ(machine.PreviousState, a);
    machine.Update();
    EXPECT_EQ(steps, "a.a.a- b+b.b- a+");
    EXPECT_FALSE(machine.PreviousState);
    machine.Enabled = false;
    machine.Update();
    EXPECT_EQ(steps, "a.a.a- b+b.b- a+");
}

TEST(PublisherToolsTest, FollowFromWhatTheyAreGiven) {
    LCGRandomGenerator random(0);
    for (const std::uint32_t expected : {1013904223u, 1196435762u, 3519870697u}) EXPECT_EQ(random.Rand(), expected);
    std::vector<int> cards{1, 2, 3, 4, 5};
    random.SetSeed(0);
    random.Shuffle(cards);
    EXPECT_EQ(cards, (std::vector<int>{5, 1, 2, 3, 4}));
    EXPECT_THROW(random.RandomIndex(std::vector<int>()), std::out_of_range);

    RandomManagerTarnvik source;
    RandomManager::Init(source);
    SystemRandomGenerator system(7);
    TarnvikRandomGenerator shared(7);
    for (RandomGenerator* each : {static_cast<RandomGenerator*>(&system), static_cast<RandomGenerator*>(&shared)}) {
        const std::uint32_t first = each->Rand();
        EXPECT_NE(each->Rand(), first);
        each->SetSeed(7);
        EXPECT_EQ(each->Rand(), first);
    }
    for (int i = 0; i < 1000; i++) {
        const int drawn = source.GetValue(-2, 3);
        ASSERT_TRUE(drawn >= -2 && drawn < 3);
    }

    // Keeps what is in just one of the lists: 3 is in both and drops out, and the double 2 comes
    // once.
    EXPECT_EQ(Diff<int>({1, 2, 2, 3}, {3, 4}), (std::vector<int>{1, 2, 4}));
    // The result doesn't go below -1, so it isn't -3 here.
    EXPECT_EQ(Max({-5, -3}), -1);
    EXPECT_EQ(Max({2, 7, 3}), 7);
    EXPECT_EQ(ToHex(255), "ff");
    // Text is read as an unsigned 64-bit decimal number. This is the largest; one more throws, as
    // do a sign, hex digits and empty text.
    EXPECT_EQ(ToHex("18446744073709551615"), "ffffffffffffffff");
    for (const char* text : {"", "-1", "ff", "18446744073709551616"}) EXPECT_THROW(ToHex(text), std::invalid_argument);
    const struct {
        double Seconds;
        const char* Words;
    } spans[]{
        {15 * 24 * 3600, "2 weeks 1 day"}, {90, "1 minute 30 seconds"}, {7199.9996, "2 hours"}, {0.9, ""}, {-90, ""}};
    // Parts that are zero are left out, and a negative span has no words. 7199.9996 seconds count
    // as 2 hours, yet 0.9 isn't rounded up to a second.
    for (const auto& [seconds, words] : spans)
        EXPECT_EQ(TimeInWords({static_cast<std::int64_t>(seconds * TimeSpan::TicksPerSecond)}), words);

    // Some codes differ from today's ISO 639 ones: Indonesian is in and not id, Hebrew iw and not
    // he, Belarusian by and not be, Croatian sh and not hr. Hindi and Chinese fall back to
    // English.
    const std::pair<QLocale::Language, const char*> languages[]{
        {QLocale::English, "en"},         {QLocale::Hindi, "en"},    {QLocale::Indonesian, "in"},
        {QLocale::Belarusian, "by"},      {QLocale::Hebrew, "iw"},   {QLocale::Vietnamese, "vi"},
        {QLocale::NorwegianBokmal, "no"}, {QLocale::Croatian, "sh"}, {QLocale::Chinese, "en"}};
    for (const auto& [language, code] : languages) EXPECT_EQ(Introduction::LanguageCode(language), code);
}

TEST_F(PublisherKitTest, ThingsMoveFromWhereTheyArePut) {
    QQuickItem item;
    item.setPosition({10, 20});
    // Puts the item at the given place at once and moves it back to where it stood. Halfway x is
    // (110 + 10) / 2 = 60.
    Easing::MoveFrom(item, {110, 20}, {1});
    EXPECT_EQ(item.position(), QPointF(110, 20));
    loop.RunFor(0.5);
    EXPECT_NEAR(item.x(), 60, 2);
    loop.RunFor(0.6);
    EXPECT_EQ(item.position(), QPointF(10, 20));

    // The first point bends the path and the second ends it. Halfway, a quadratic curve weighs
    // start, bend and end by 1/4, 1/2 and 1/4: x is 2.5 + 55 + 2.5 = 60, y is 5 + 10 + 30 = 45.
    Easing::CurveTo(item, {110, 20}, {10, 120}, {1});
    loop.RunFor(0.5);
    EXPECT_NEAR(item.x(), 60, 2);
    EXPECT_NEAR(item.y(), 45, 2);
    loop.RunFor(0.6);
    Easing::Shake(item, {5, 0}, 0.5);
    loop.RunFrame();
    EXPECT_LE(std::abs(item.x() - 10), 5);
    EXPECT_EQ(item.y(), 120);
    loop.RunFor(0.6);
    EXPECT_EQ(item.position(), QPointF(10, 120));

    QQuickItem goal;
    // The goal is followed, not just read at the start: it moves during the second half, and the
    // item still ends at its new place plus the offset, (200, 120).
    Easing::MoveAfter(item, goal, {0, 20}, {1});
    loop.RunFor(0.5);
    EXPECT_NEAR(item.x(), 5, 1);
    goal.setPosition({200, 100});
    loop.RunFor(0.6);
    EXPECT_EQ(item.position(), QPointF(200, 120));

    Easing::Bounce(item);
    loop.RunFor(0.1);
    EXPECT_GT(item.scale(), 1.1);
    loop.RunFor(0.2);
    EXPECT_EQ(item.scale(), 1);

    auto gone = std::make_unique<QQuickItem>();
    bool hasEnded = false;
    Easing::ScaleTo(*gone, 2, {0.5, Easing::CurveOf(99), [&] { hasEnded = true; }});
    // The item goes in mid-movement. The end is reported all the same, so that whoever waits for
    // it can go on.
    gone.reset();
    loop.RunFor(0.6);
    EXPECT_TRUE(hasEnded);

    // Loop and Wave depend on the clock. Taking off the part of the 4-second period that has
    // already passed gives a known phase: at 0.25, Loop from 5 to 1 is 5 - 4 * 0.25 = 4, and Wave,
    // which starts in the middle, is at its top.
    const double offset = std::fmod(loop.Now() / 4, 1);
    EXPECT_NEAR(Easing::Loop(4, 5, 1, 0.25 - offset), 4, 1e-6);
    EXPECT_NEAR(Easing::Wave(4, 0, 10, -offset), 5, 1e-6);
    EXPECT_NEAR(Easing::Wave(4, 0, 10, 0.25 - offset), 10, 1e-6);
    const QPointF quarter = Easing::Loop(4, QPointF(5, 0), QPointF(1, 8), 0.25 - offset);
    EXPECT_NEAR(quarter.x(), 4, 1e-6);
    EXPECT_NEAR(quarter.y(), 2, 1e-6);
}

// Each scene is one label with the scene's name, so Find tells which is loaded. The manager's four
// signals are noted in news, each with its own sign.
class SceneTransitionTest : public ClientTest {
protected:
    SceneTransitionTest() {
        for (const char* name : {"Day", "Night"})
            scenes.AddScene(
                name, {{SceneLayer::Screens, "Ulvar.Foundation", "Label", {{"objectName", name}, {"text", name}}}});
        const auto note = [this](const char* what) {
            return [this, what](const QString& name) { news += what + name.toStdString() + ' '; };
        };
        QObject::connect(&scenes, &SceneTransitionManager::sceneWillLoad, note(">"));
        QObject::connect(&scenes, &SceneTransitionManager::sceneDidLoad, note("+"));
        QObject::connect(&scenes, &SceneTransitionManager::sceneWillUnload, note("<"));
        QObject::connect(&scenes, &SceneTransitionManager::sceneDidUnload, note("-"));
    }
    Scene scene;
    SceneTransitionManager scenes;
    std::string news;
};

TEST_F(SceneTransitionTest, CoversTheChangeAsAsked) {
    using enum SceneTransitionManager::TransitionType;
    scenes.DisplayScene("Day", None);
    loop.RunFor(0.2);
    EXPECT_TRUE(scenes.IsCurrentScene("Day"));
    // Changes last 1 second. FadeOutIn covers in the first half and uncovers in the second, so a
    // tenth of a second already gives 0.2.
    const struct {
        SceneTransitionManager::TransitionType Type;
        /// After a tenth, half and nine tenths of a second.
        std::array<double, 3> Covers;
    } cases[]{{FadeOutIn, {0.2, 1, 0.2}}, {FadeOut, {0.1, 0.5, 0.9}}, {FadeIn, {0.9, 0.5, 0.1}}, {None, {0, 0, 0}}};
    for (const auto& [type, covers] : cases) {
        const bool isDay = scenes.IsCurrentScene("Day");
        news.clear();
        scenes.DisplayScene(isDay ? "Night" : "Day", type, 1);
        // Asked for right after the first change, this one is ignored: news lists a single change.
        scenes.DisplayScene(isDay ? "Day" : "Night");
        for (std::size_t i = 0; i < covers.size(); i++) {
            loop.RunFor(i == 0 ? 0.1 : 0.4);
            EXPECT_NEAR(scenes.Cover(), covers[i], 0.15) << static_cast<int>(type) << ' ' << i;
            EXPECT_EQ(scenes.IsTransitioning(), type != None);
        }
        loop.RunFor(0.4);
        EXPECT_FALSE(scenes.IsTransitioning());
        EXPECT_EQ(scenes.Cover(), 0);
        EXPECT_EQ(news, isDay ? ">Night +Night <Day -Day " : ">Day +Day <Night -Night ");
        // Objects under deleteLater go when this event is delivered; until then Find could still
        // meet the old label.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        EXPECT_FALSE(scene.Find(isDay ? "Day" : "Night"));
        EXPECT_TRUE(scene.Find(isDay ? "Night" : "Day"));
    }
}

}  // namespace
}  // namespace ulvar
