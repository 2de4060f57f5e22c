#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/game/history/HistoryPanelManager.h"
#include "client/game/panels/GamePanelManager.h"
#include "client/game/players/PlayerInfoManager.h"
#include "client/ports/online/PushedMessages.h"
#include "tests/client/support/GameRoomTest.h"
#include "tests/client/support/PlayedGame.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/GameFixtures.h"

namespace ulvar {
namespace {

class HistoryTest : public ScreenTest {
protected:
    HistoryTest() { scene.Window().resize(1920, 1080); }

    Game& Open(GamePtr game) {
        GameData& entry = games.SetGame(std::move(game));
        entry.IsLocal = true;
        entry.LocalPlayers = {entry.Data->PlayerGuidsSorted.front()};
        games.SetCurrentGameGuid(entry.Data->Id);
        players.LinkToGame(entry.Data);
        history.LinkToGame(entry.Data);
        return *entry.Data;
    }

    ports::LPManager messages;
    GameHolder games;
    Dispatcher dispatcher;
    GamePanelManager panels;
    PlayerInfoManager players;
    HistoryPanelManager history;
};

TEST_F(HistoryTest, TheLogTellsEverythingInWords) {
    Open(std::make_shared<Game>(GameFixture("round-4")));
    Show("Ulvar.Game", "GameLog",
         {{"manager", QVariant::fromValue(&history)}, {"x", 16}, {"y", 720}, {"width", 316}, {"height", 344}});
    SavePicture("log");

    const auto said = [](const HistoryLine& line) {
        QString text = line.ShortText;
        for (const EffectPart& sign : line.Signs) text += ' ' + sign.Sign + sign.Number;
        return text.replace("%1", line.Name).toStdString();
    };
    const Game& game = Open(std::make_shared<Game>(GameFixture("round-4")));
    std::string lines;
    for (int i = 8; i < 14; i++) lines += said(*LineFor(game, i)) + '\n';
    EXPECT_EQ(lines,
              "Okon researched track-science\n"
              "Mira formed a federation federation\n"
              "Mira formed a federation points8 qic\n"
              "Tomas passed booster\n"
              "Juno built a lab in sector 7 research-lab\n"
              "Okon charged power power-gain2\n");

    // What a deed costs and brings stands in its own line, each once.
    const Game& played = Open(PlayedUpTo(4, 7));
    const struct {
        int entry;
        int line;
        const char* said;
        const char* details;
    } cases[] = {
        {89, 86, "Player 3 took a QIC action qic2 right points4", "<qic>&nbsp;2&nbsp; <right>&nbsp; <points>&nbsp;4"},
        {145, 143, "Player 4 burnt power burn3", "<burn>&nbsp;3"},
        {153, 150, "Player 4 passed booster points2",
         "2 credits, and a free terraforming step, gained <points>&nbsp;2"},
        {133, 132, "Player 1 researched track-navigation qic1", "gained <qic>&nbsp;1, paid <knowledge>&nbsp;4"},
        {316, 314, "Player 2 charged power power-gain3 points−2", "<power-gain>&nbsp;3, paid <points>&nbsp;2"},
    };
    for (const auto& test : cases) {
        const std::optional<HistoryLine> line = LineFor(played, test.entry);
        ASSERT_TRUE(line) << test.said;
        EXPECT_EQ(line->Number, test.line) << test.said;
        EXPECT_EQ(said(*line), test.said);
        EXPECT_EQ(line->Details.toStdString(), test.details);
    }

    // A missing term would be a warning, and fail the test.
    for (const int seed : {1, 2, 3}) {
        const Game& whole = Open(PlayedUpTo(Game::LastRound + 1, seed));
        int rounds = 0;
        for (int i = 0; i < static_cast<int>(whole.GameHistory.size()); i++) {
            const std::optional<HistoryLine> line = LineFor(whole, i);
            if (!line) continue;
            rounds += line->IsRound;
            EXPECT_FALSE(line->Text.isEmpty() || line->ShortText.isEmpty()) << i;
        }
        EXPECT_EQ(rounds, 6);
    }
}

QStringList TextsIn(const QQuickItem& item) {
    QStringList texts;
    if (!item.isVisible()) return texts;
    if (item.inherits("QQuickText")) texts << item.property("text").toString();
    for (const QQuickItem* child : item.childItems()) texts << TextsIn(*child);
    return texts;
}

TEST_F(HistoryTest, PhonesShowAllThatWasGained) {
    scene.Theme().setProperty("compact", true);
    const Game& game = Open(PlayedUpTo(5, 7));
    QQuickItem& log = Show("Ulvar.Game", "GameLog", {{"manager", QVariant::fromValue(&history)}});
    log.setSize({216, 400});
    loop.RunFor(0.2);
    SavePicture("log-mobile");

    std::optional<HistoryLine> income;
    for (auto i = static_cast<int>(game.GameHistory.size()) - 1; !income || !income->Text.contains("income"); i--) {
        income = LineFor(game, i);
    }
    QStringList expected{"income"};
    for (const EffectPart& gain : income->Signs) expected << gain.Number;
    ASSERT_GT(expected.size(), 4);
    const QStringList texts = TextsIn(log);
    EXPECT_EQ(texts.mid(texts.indexOf("income"), expected.size()), expected);
    scene.Theme().setProperty("compact", false);
}

TEST_F(HistoryTest, TheScreenGoesBackInTime) {
    const Game& game = Open(PlayedUpTo(3, 7));
    Show("Ulvar.Game", "PlayerStrips", {{"manager", QVariant::fromValue(&players)}, {"x", 16}, {"y", 16}})
        .setWidth(316);
    Show("Ulvar.Game", "HistoryPanel", {{"manager", QVariant::fromValue(&history)}});
    history.Show();
    loop.RunFor(1);
    SavePicture("history-now");
    const auto credits = [&] { return players.strip(0)->Stocks()[0]; };
    const auto creditsIn = [&](const Game& moment) {
        return moment.Players[moment.PlayerGuidsSorted[0]].Resources[Resource::Credits];
    };
    EXPECT_EQ(credits(), creditsIn(game));

    Click("Stop2");
    loop.RunFor(1);
    SavePicture("history-round-2");
    EXPECT_TRUE(Find("As the round began"));
    EXPECT_EQ(ShownGame(), game.SavePoints->at(2));
    EXPECT_EQ(credits(), creditsIn(*game.SavePoints->at(2)));
    Click("Earlier");
    Click("Earlier");
    EXPECT_TRUE(Find("As the game began"));

    Click("Stop5");
    EXPECT_EQ(ShownGame().get(), &game);
    EXPECT_EQ(credits(), creditsIn(game));
    Click("Stop1");
    history.Hide();
    loop.RunFor(1);
    EXPECT_EQ(ShownGame().get(), &game);
    EXPECT_EQ(credits(), creditsIn(game));
}

TEST_F(GameRoomTest, AnEarlierMomentCanOnlyBeLookedAt) {
    const Game& game = Open("round-4");
    Current().SavePoints = {std::make_shared<Game>(game, false, false)};
    const auto open = [this] {
        QStringList names;
        for (const ActionCell& cell : room.SharedActions.Power() + room.SharedActions.Qic()) {
            if (cell.Open) names << cell.Name;
        }
        return names;
    };
    loop.RunFor(0.2);
    const QStringList possible = open();
    ASSERT_FALSE(possible.isEmpty());
    room.History.Show();
    room.Exchange.Show();
    room.History.goTo(0);
    EXPECT_FALSE(room.Exchange.Shown());
    ASSERT_NE(ShownGame().get(), &game);
    loop.RunFor(0.2);
    EXPECT_EQ(open(), QStringList());
    const Player& me = game.Players[game.PlayerGuidsSorted[0]];
    for (const QString& name : possible) room.SharedActions.open(name);
    loop.RunFor(0.5);
    EXPECT_FALSE(me.TakenMainAction);

    // Beside the time line a tap only explains, too.
    room.History.goTo(1);
    for (int track = 0; track < +ResearchArea::COUNT; track++) room.Research.chooseTrack(track);
    for (const QString& name : possible) room.SharedActions.open(name);
    loop.RunFor(0.5);
    EXPECT_FALSE(me.TakenMainAction);
    Click("Confirm");
    loop.RunFor(0.5);
    EXPECT_TRUE(me.TakenMainAction);
}

}  // namespace
}  // namespace ulvar
