/*
 * Shows the tutorial's pages in a scene, clicks on them by their labels and compares what the
 * managers behind them then hold. A page gets its manager as a property, and the manager has to be
 * opened before the page has something to show. Finished games reach the scenarios through
 * RewardsManager, which writes to a temporary folder, while Menu takes the place of the real start
 * of a game. After clicks that move something, the loop runs on before a picture is taken.
 */
#include "client/core/Texts.h"
#include "client/ports/menu/Options.h"
#include "client/ports/online/Web.h"
#include "client/tutorial/TutorialRoom.h"
#include "client/tutorial/scenarios/Scenarios.h"
#include "tests/client/support/ScreenTest.h"

#include <QTemporaryDir>

namespace ulvar {
namespace {

class PagesTest : public ScreenTest {
protected:
    // Notes what would be started. Scenario and level do not come as arguments but lie in the
    // preferences, so they are read at the moment of the call.
    struct Menu : ports::MenuScreenManager {
        void StartLocalPlay(const std::vector<MenuPlayer>& players, bool fixedSeats) override {
            started = players;
            level = Prefs().GetInt("ScenarioStars", 0);
            scenario = Prefs().GetInt("Scenario", 0);
        }
        std::vector<MenuPlayer> started;
        int level = 0;
        int scenario = 0;
    };

    PagesTest() { scene.SetReferenceResolution({1920, 1080}); }

    // Hands in a won game with a single player, which is enough for stars and best scores. The
    // flag decides the win, and the points count for the score.
    void Win(ChallengeType scenario, int level, int points) {
        const auto game = std::make_shared<Game>();
        game->Id = Guid::NewGuid();
        game->MetaGameInfos.GameType = GameType::Local;
        game->CurrentChallenge = scenario;
        game->CurrentChallengeStars = level;
        const Guid id = Guid::NewGuid();
        game->Players.Set(id, {}).ScoreDetail.TotalScore = points;
        rewards.ProcessGame(game, true);
    }

    Menu menu;
    // Stands before rewards, which takes its path on construction and must be gone before the
    // folder is deleted.
    QTemporaryDir folder;
    RewardsManager rewards{folder.path()};
};

TEST_F(PagesTest, AScenarioIsChosenAndStartedAsHardAsItIsOpen) {
    ScenariosManager scenarios(rewards);
    Win(ChallengeType::TheSpiceMustFlow, 1, 90);
    Win(ChallengeType::Fahrenheit451, 1, 104);
    // Level 2 is left out on purpose: the row still shows 3 stars, and the best scores below keep
    // a dash in the second place.
    Win(ChallengeType::Fahrenheit451, 3, 118);
    const QVariantMap manager{{"manager", QVariant::fromValue(&scenarios)}};
    const QQuickItem* page = &Show("Ulvar.Tutorial", "ScenariosPage", manager);
    Show("Ulvar.Tutorial", "ScenarioRewards", manager);
    scenarios.Open();
    scenarios.Page()->Enter();
    loop.RunFor(1);
    SavePicture("scenarios");
    EXPECT_EQ(scenarios.Rows()[0].Stars, 1);
    EXPECT_EQ(scenarios.Rows()[1].Stars, 3);
    EXPECT_EQ(scenarios.Rows()[1].Earned, (QList{false, true})) << "two levels bring the portrait";

    Click("The ring");
    loop.RunFor(1);
    SavePicture("scenarios-ring");
    EXPECT_EQ(scenarios.Level(), 1);
    // Without a win in this scenario, the first level is as far as it goes.
    EXPECT_FALSE(scenarios.CanIncrease());
    Win(ChallengeType::RingWorld, 3, 95);
    scenarios.Open();
    EXPECT_EQ(scenarios.Level(), 4) << "a new star leads on to the next level";
    Click("The long heat");
    EXPECT_EQ(scenarios.Level(), 4);
    EXPECT_EQ(scenarios.BestScores(), QStringList({"104", "–", "118", "–"}));
    loop.RunFor(1);
    SavePicture("scenarios-fourth-level");
    // From level 4 down to 2. Opening again must keep that choice, as no new star has been won
    // since.
    Click("Easier");
    Click("Easier");
    scenarios.Open();
    EXPECT_EQ(scenarios.Level(), 2) << "as it was left";
    Click("Harder");
    EXPECT_EQ(scenarios.Level(), 3);
    EXPECT_FALSE(scenarios.CanIncrease());
    EXPECT_FALSE(scenarios.IsNextLocked());
    Click("Easier");
    Click("Play");
    EXPECT_EQ(menu.level, 2);
    EXPECT_EQ(menu.scenario, +ChallengeType::Fahrenheit451);
    // Has to stop the test when it fails, since the next line reads the fourth player: one person
    // and three computers.
    ASSERT_EQ(menu.started.size(), 4u);
    EXPECT_EQ(menu.started[3].Name, "Lark (Normal)");

    Click("Reward0");
    loop.RunFor(1);
    SavePicture("scenarios-rewards");
    Click("CloseRewards");

    // The profile explains what another scenario brings.
    ports::ScenariosManager::Instance().ShowRewardsOf(+ChallengeType::RingWorld);
    loop.RunFor(1);
    Find(R"(Win "The ring" at two levels of difficulty, and you can use this portrait.)");
    Click("CloseRewards");
    Click("Play");
    EXPECT_EQ(menu.level, 2);
    EXPECT_EQ(menu.scenario, +ChallengeType::Fahrenheit451) << "the chosen scenario stays";

    // Phones show results and rewards in place of the aim.
    scene.Window().resize(1280, 720);
    scene.SetReferenceResolution(scene.Window().size());
    scene.Theme().setProperty("compact", true);
    // The old page goes first, so that Find and Click cannot meet its items in place of those on
    // the new one.
    delete page;
    page = &Show("Ulvar.Tutorial", "ScenariosPage", manager);
    loop.RunFor(1);
    const QImage whole = SavePicture("scenarios-mobile");
    QQuickItem* bestScores = Find("BestScores");
    // The button is made invisible and the picture taken again. If both pictures are equal,
    // something else is drawn over it. It must be visible again before it is clicked.
    bestScores->setOpacity(0);
    EXPECT_NE(Picture(), whole) << "something covers the way to the best scores";
    bestScores->setOpacity(1);
    Click("BestScores");
    loop.RunFor(1);
    SavePicture("scenarios-mobile-results");
    // Height of a part's upper edge in the scene, so parts with different parents can be compared;
    // a greater value lies further down.
    const auto top = [&](const char* part) { return Find(part)->mapToScene({}).y(); };
    EXPECT_GT(top("Your best scores"), top("You against 3 computers"));
    Click("The ring");
    EXPECT_FALSE(Find("BestScores")->property("current").toBool()) << "people read what the next one is about";
}

TEST_F(PagesTest, EveryScenarioTellsItsAimAtEachLevel) {
    for (const Scenario& scenario : Scenarios::All())
        for (int level = 1; level <= 4; level++) {
            // A percent sign left over would be a placeholder that nobody filled, and the minimum
            // length catches a text that is missing.
            const QString text = Scenarios::Description(scenario.Challenge, level);
            EXPECT_FALSE(text.contains('%')) << text.toStdString();
            EXPECT_GT(text.size(), 40) << text.toStdString();
        }
}

TEST_F(PagesTest, LearnLeadsToChaptersControlsAndAnswers) {
    LearnManager learn;
    Show("Ulvar.Tutorial", "LearnPage", {{"manager", QVariant::fromValue(&learn)}});
    learn.Open();
    learn.Page()->Enter();
    loop.RunFor(1);
    SavePicture("learn");
    bool isOpen = false;
    // Action 0 belongs to the first entry, Factions; the click has to run it.
    learn.SetAction(0, [&] { isOpen = true; });
    Click("Factions");
    EXPECT_TRUE(isOpen);
    Click("Controls");
    loop.RunFor(0.5);
    SavePicture("learn-controls");
    Click("Questions");
    // The question can be clicked once its section has been opened.
    Click("How do I win?");
    loop.RunFor(0.5);
    SavePicture("learn-questions");
}

TEST_F(PagesTest, VideosPlayOverTheScreenAndOtherLinksOpenElsewhere) {
    struct Lock : ports::ParentalLockManager {
        void Init(const std::function<void()>&) override { asked++; }
        int asked = 0;
    } lock;
    struct Web : ports::Web {
        Promise<WebReply> Send(const WebRequest& request) override {
            address = request.Url;
            // The reply is never given, so the player stays in its waiting state for the picture.
            return Deferred<WebReply>();
        }
        QString address;
    } web;
    VideoPlayerManager videos;
    scene.SetReferenceResolution({1000, 500});
    scene.Window().resize(1000, 500);
    Show("Ulvar.Tutorial", "VideoFrame", {{"manager", QVariant::fromValue(&videos)}});

    // Not a video, so it goes past the player: the parental lock is asked and the frame stays
    // closed.
    videos.Show("https://videos.test/rules.pdf", false);
    EXPECT_EQ(lock.asked, 1);
    EXPECT_FALSE(videos.Panel()->IsShown());

    videos.Show("https://videos.test/federations.mp4", false);
    loop.RunFor(1);
    EXPECT_EQ(web.address, "https://videos.test/federations.mp4");
    // Still the one question from the document before; a video in the frame needs no permission.
    EXPECT_EQ(lock.asked, 1);
    SavePicture("video-waiting");
    const QQuickItem* frame = Find("CloseVideo")->parentItem();
    // The window is 500 high and the frame 480. The width is no whole number and is therefore
    // compared with a tolerance.
    EXPECT_NEAR(frame->width(), 837.8, 0.1);
    EXPECT_EQ(frame->height(), 480);
    Click("CloseVideo");
    // The frame needs time to go, so it is checked after a second.
    loop.RunFor(1);
    EXPECT_FALSE(videos.Panel()->IsShown());
}

}  // namespace
}  // namespace ulvar
