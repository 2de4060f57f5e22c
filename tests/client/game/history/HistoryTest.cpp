/*
 * Checks how the recorded history of a game becomes the lines of a log, and how the screen goes
 * back to earlier moments. Deeds reads the entries and works out what was paid and gained, then
 * LineFor makes a line of a deed or leaves it out. Some tests hold this against whole games played
 * from fixed seeds, others against entries written by hand. The rest show the log, the history
 * panel or the whole room and look at texts, places and the shown game. A game has to be opened
 * before its lines are asked for, because what a line tells also depends on who is local in the
 * current game.
 */
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/BuiltInFile.h"
#include "client/elements/Effect.h"
#include "client/game/history/EntryKinds.h"
#include "client/game/history/HistoryPanelManager.h"
#include "client/game/panels/ActionBarManager.h"
#include "client/game/panels/GamePanelManager.h"
#include "client/game/players/PlayerInfoManager.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/actions/StepTable.h"
#include "rules/board/MapController.h"
#include "rules/engine/GameLogicController.h"
#include "rules/protocol/StoredGame.h"
#include "rules/protocol/ZipHelper.h"
#include "tests/client/support/GameRoomTest.h"
#include "tests/client/support/PlayedGame.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/GameFixtures.h"

#include <QRegularExpression>
#include <set>

namespace ulvar {
namespace {

class HistoryTest : public ScreenTest {
protected:
    HistoryTest() { scene.Window().resize(1920, 1080); }

    // Hands the game over, makes it the current one and links both managers to it. The first seat
    // becomes the one local player, which decides whose secret bids can be read.
    Game& Open(GamePtr game) {
        GameData& entry = games.SetGame(std::move(game));
        entry.IsLocal = true;
        entry.LocalPlayers = {entry.Data->PlayerGuidsSorted.front()};
        games.SetCurrentGameGuid(entry.Data->Id);
        players.LinkToGame(entry.Data);
        history.LinkToGame(entry.Data);
        return *entry.Data;
    }

    // Reads the whole history in one go. Deeds without a line are skipped, so a place in the
    // result is not a place in the history; for that there is the line's Number.
    static std::vector<HistoryLine> LinesOf(const Game& game) {
        Deeds deeds;
        deeds.Read(game, game.GameHistory.size());
        std::vector<HistoryLine> lines;
        for (const Deed& deed : deeds.All()) {
            if (const std::optional<HistoryLine> line = LineFor(game, deed)) lines.push_back(*line);
        }
        return lines;
    }

    ports::LPManager messages;
    GameHolder games;
    Dispatcher dispatcher;
    GamePanelManager panels;
    PlayerInfoManager players;
    HistoryPanelManager history;
    ActionBarManager bar;
};

/// What a line says that its player gained, less what was paid, by the signs' names.
std::map<QString, int> BalanceOf(const HistoryLine& line) {
    std::map<QString, int> balance;
    // An arrow means that what stands before it was paid, so counting starts below zero and turns
    // at the arrow. "<qic> 2 <right> <points> 4" gives qic -2 and points +4. Without an arrow
    // gains come first, and "paid" turns the sign: "gained <qic> 1, paid <knowledge> 4" gives +1
    // and -4.
    const bool isTrade = line.Details.contains("<right>");
    int sign = isTrade ? -1 : 1;
    // Signs without a number, such as a planet's, do not match and so do not count.
    static const QRegularExpression part("paid|<right>|<([a-z-]+)>&nbsp;(\\d+)");
    for (const QRegularExpressionMatch& match : part.globalMatch(line.Details)) {
        if (match.captured() == "paid") {
            sign = -1;
        } else if (match.captured() == "<right>") {
            sign = 1;
        } else {
            // A sign that is new to the map starts at 0, and one named twice adds up.
            balance[match.captured(1)] += sign * match.captured(2).toInt();
        }
    }
    // The details do not name the step on the track, so it is taken from the line's first sign.
    if (line.Text.contains("researched")) balance[line.Signs[0].Sign]++;
    return balance;
}

/// From one round's beginning to the next, the lines account for everything that anybody has won or lost.
TEST_F(HistoryTest, TheLogAddsUp) {
    // Brings a player's stocks under the same names that BalanceOf uses, so that both can be
    // compared one by one. Resources after QIC are left out.
    const auto stocksOf = [](const Player& player) {
        std::map<QString, int> stocks{{"points", static_cast<int>(player.Score)}};
        for (int resource = 0; resource <= +Resource::QIC; resource++) {
            stocks[SignOf(static_cast<Resource>(resource))] = player.Resources[resource];
        }
        for (int track = 0; track < +ResearchArea::COUNT; track++) {
            stocks[SignOf(static_cast<ResearchArea>(track))] = player.ResearchLevels[track];
        }
        return stocks;
    };
    std::vector<GamePtr> all;
    for (int seed = 1; seed <= 12; seed++) all.push_back(PlayedUpTo(Game::LastRound + 1, seed));
    // The games from which the lessons start, which tools/tutorial_games makes.
    for (int chapter = 1; chapter <= 6; chapter++) {
        const QByteArray packed = ReadBuiltIn(QStringLiteral(":/games/Tutorial_%1.game").arg(chapter));
        // The built-in games are packed, so they are unzipped to text before they are loaded.
        all.push_back(std::make_shared<Game>(LoadGame(ZipHelper::UnzipText({packed.begin(), packed.end()}))));
    }
    for (std::size_t number = 0; number < all.size(); number++) {
        const Game& game = Open(all[number]);
        const std::vector<HistoryLine> lines = LinesOf(game);
        // Kept for one game at a time. A planet's conversion that is told twice with the same
        // details fails at the second insert.
        std::set<QString> converted;
        for (const HistoryLine& line : lines) {
            const bool isConversion = line.Text == "A Transdim planet became a Vessa planet";
            EXPECT_TRUE(!isConversion || converted.insert(line.Details).second) << line.Details.toStdString();
            EXPECT_TRUE(line.Text != "%1 started a Vessa project" || line.Details.contains("<planet-transdim>"));
            EXPECT_FALSE(line.Text == "%1: income" && line.Details.contains("paid")) << line.Details.toStdString();
        }
        // What is told before the first round's heading belongs to the setup and is not added up.
        auto line = std::ranges::find(lines, true, &HistoryLine::IsRound);
        // A finished game can have an index past the last round, which has no save point of its
        // own.
        const int lastRound = std::min(game.CurrentRoundIndex, Game::LastRound);
        for (int round = 0; round <= lastRound; round++) {
            // Sums by seat, then by sign, begun anew for each round so that an error shows in the
            // round where it happened.
            std::map<int, std::map<QString, int>> sums;
            // Steps off the round's heading and stops at the next one, where the following pass
            // begins.
            for (++line; line != lines.end() && !line->IsRound; ++line) {
                for (const auto& [sign, amount] : BalanceOf(*line)) sums[line->Seat][sign] += amount;
            }
            // Save point 0 is the game's beginning, so a round starts at its index plus one. Round
            // 0 lies between save points 1 and 2; the last round ends with the game itself.
            const Game& start = *game.SavePoints->at(round + 1);
            const Game& end = round < lastRound ? *game.SavePoints->at(round + 2) : game;
            for (int seat = 0; seat < std::ssize(game.PlayerGuidsSorted); seat++) {
                const Guid& player = game.PlayerGuidsSorted[seat];
                const auto before = stocksOf(start.Players[player]);
                for (const auto& [sign, amount] : stocksOf(end.Players[player])) {
                    // A sign that no line mentioned reads as 0 here, so a change that the log
                    // keeps silent about fails too.
                    EXPECT_EQ(sums[seat][sign], amount - before.at(sign))
                        << "game " << number << ", round " << round + 1 << ", seat " << seat << ", "
                        << sign.toStdString();
                }
            }
        }
    }
}

/// Exchanges something before most payments, whether or not that is needed.
struct Exchanger : ComputerPlayer {
    // Answers the question about exchanging before a purchase with an exchange of knowledge, and
    // leaves all else to the random player.
    AIActionHolder Decide(Game& game, const Question& question) override {
        const auto& stocks = game.Players[question.PlayerId].Resources;
        // A price in knowledge is left alone, since this exchange would use up the very thing that
        // is needed.
        const bool needsAll = !question.Price.empty() && question.Price[0].Resource == Resource::Knowledge;
        // Both limits also bring the exchanging to an end when the same question comes again:
        // knowledge runs out or the credits reach 30.
        const bool canExchange = !needsAll && stocks[Resource::Knowledge] > 0 && stocks[Resource::Credits] < 30;
        if (question.Kind != QuestionKind::ExchangeBeforeBuying || !canExchange) return random.Decide(game, question);
        return {.ActionIdentifier = MoveKind::RequestCompleteEnumList, .Arguments = {+Enumerated::Exch1k1c}};
    }
    RandomPlayer random;
};

/// Whoever reads the log line by line always knows what people had by then. And what the round's tile rewards has its
/// points.
TEST_F(HistoryTest, DeedsStandInTheirOrderWithTheirRewards) {
    using Goods = std::array<int, 4>;
    // The order must match the numbers of these four resources, because the running account below
    // is indexed by the resource itself.
    const auto goodsIn = [](const auto& resources) {
        return Goods{resources[Resource::Credits], resources[Resource::Ore], resources[Resource::Knowledge],
                     resources[Resource::QIC]};
    };
    int rewards = 0;
    for (int seed = 1; seed <= 12; seed++) {
        const GamePtr game = PlayedUpTo(Game::LastRound + 1, seed, Exchanger());
        // All stocks that a player is known to have had: those at the end and those noted before
        // an entry. The account kept from the log has to meet one of them after each deed that is
        // checked.
        std::map<Guid, std::set<Goods>> held;
        for (const auto& [id, player] : game->Players) held[id].insert(goodsIn(player.Resources));
        for (const auto& entry : game->GameHistory) {
            // Not each entry has noted the stocks before it.
            if (entry->Before) held[entry->ActivePlayer].insert(goodsIn(entry->Before->Resources));
        }
        Deeds deeds;
        deeds.Read(*game, game->GameHistory.size());
        std::map<Guid, Goods> goods;
        // Stays empty until the first round starts, so that deeds of the setup are passed over.
        const RoundScoring* tile = nullptr;
        for (const Deed& deed : deeds.All()) {
            const GameHistoryEntry& main = *game->GameHistory[deed.Main];
            if (const auto* round = Is<RoundStartHistoryEntry>(main)) {
                tile = game->AllRoundScorings[game->RoundScorings[round->NewRoundIndex]].get();
                // The account starts afresh from the save point with each round, so a mistake does
                // not spill over into later rounds.
                for (const auto& [id, player] : game->SavePoints->at(round->NewRoundIndex + 1)->Players)
                    goods[id] = goodsIn(player.Resources);
            }
            if (!tile) continue;
            int points = 0;
            for (const auto& [resource, amount] : deed.Paid) {
                // Goods has four places, so resources after QIC must not be used as an index.
                if (resource <= Resource::QIC) goods[main.ActivePlayer][+resource] -= amount;
            }
            for (const auto& [resource, amount] : deed.Gained) {
                if (resource <= Resource::QIC) goods[main.ActivePlayer][+resource] += amount;
                if (resource == Resource::Score) points += amount;
            }
            // Several exchanges can pay for one thing.
            if (KindOfChoice(main) == ChoiceKind::Exchange) continue;
            // If someone with 7 credits and 2 ore pays 2 and 1, then 5 and 1 must be stocks that
            // really occurred. A price told too early or too late gives a mixture that nobody had.
            EXPECT_TRUE(held[main.ActivePlayer].contains(goods[main.ActivePlayer]))
                << "game " << seed << ", entry " << deed.Main;
            if (!Contains(tile->TriggerActionTypes, main.Action->Type)) continue;
            // At least the tile's points, because the deed can bring others besides.
            EXPECT_GE(points, tile->ScoreAmount) << "game " << seed << ", entry " << deed.Main;
            rewards++;
        }
    }
    // Keeps the test from passing merely because no deed met its round's tile.
    EXPECT_GT(rewards, 50);
}

TEST_F(HistoryTest, TheLogTellsEverythingInWords) {
    Open(std::make_shared<Game>(GameFixture("round-4")));
    Show("Ulvar.Game", "GameLog",
         {{"manager", QVariant::fromValue(&history)}, {"x", 16}, {"y", 720}, {"width", 316}, {"height", 344}});
    SavePicture("log");

    // Puts a line into plain text: the short text with the name filled in, then each sign followed
    // by its number, as in "power-gain2".
    const auto said = [](const HistoryLine& line) {
        QString text = line.ShortText;
        for (const EffectPart& sign : line.Signs) text += ' ' + sign.Sign + sign.Number;
        return text.replace("%1", line.Name).toStdString();
    };
    const Game& game = Open(std::make_shared<Game>(GameFixture("round-4")));
    std::string lines;
    for (const HistoryLine& line : LinesOf(game)) {
        // The earlier entries are left out, so the expected text starts with entry 8.
        if (line.Number >= 8) lines += said(line) + '\n';
    }
    EXPECT_EQ(lines,
              "Okon researched track-science\n"
              "Mira formed a federation federation\n"
              "Tomas took a round booster booster\n"
              "Juno built a lab in sector 7 research-lab\n"
              "Okon charged power power-gain2\n");

    // What a deed costs and brings stands in its own line, each once.
    const Game& played = Open(PlayedUpTo(4, 7));
    // The numbers are places in the history of the game with seed 7. If the rules record another
    // entry or the random player decides differently, they shift and have to be looked up again.
    // The minus in "points−2" is the typographic one, not a hyphen.
    const struct {
        int line;
        const char* said;
        const char* details;
    } cases[] = {
        {86, "Player 3 took a QIC action qic2 right points4", "<qic>&nbsp;2&nbsp; <right>&nbsp; <points>&nbsp;4"},
        {143, "Player 4 burnt power burn3", "paid <power-token>&nbsp;3"},
        {150, "Player 4 passed booster points2",
         "gained <points>&nbsp;2, new booster: 2 credits, and a free terraforming step"},
        {131, "Player 1 researched track-navigation qic1", "gained <qic>&nbsp;1, paid <knowledge>&nbsp;4"},
        {314, "Player 2 charged power power-gain3 points−2", "<power-gain>&nbsp;3, paid <points>&nbsp;2"},
    };
    const std::vector<HistoryLine> log = LinesOf(played);
    for (const auto& test : cases) {
        const auto line = std::ranges::find(log, test.line, &HistoryLine::Number);
        // Asserted, because the line is read right after it.
        ASSERT_NE(line, log.end()) << test.said;
        EXPECT_EQ(said(*line), test.said);
        EXPECT_EQ(line->Details.toStdString(), test.details);
    }

    // A missing term would be a warning, and fail the test.
    for (const int seed : {1, 2, 3}) {
        const Game& whole = Open(PlayedUpTo(Game::LastRound + 1, seed));
        int rounds = 0;
        for (const HistoryLine& line : LinesOf(whole)) {
            // A heading counts as 1, any other line as 0, so the sum is the number of rounds.
            rounds += line.IsRound;
            EXPECT_FALSE(line.Text.isEmpty() || line.ShortText.isEmpty()) << line.Number;
        }
        EXPECT_EQ(rounds, 6);
    }
}

TEST(EntryKindsTest, WhateverPlayersAreAskedHasARow) {
    using enum ActionType;
    // What these choose is told by other entries.
    const std::set untold{Optional,  SelectAction, RotateSector, UseBrainstoneOnPowerSpend, UseBrainstoneAsTokenLost,
                          PlayerTurn};
    // Goes through the whole enumeration, so a type added later is checked without a change here.
    for (int i = 0; i < static_cast<int>(NumMembers<ActionType>()); i++) {
        const auto type = static_cast<ActionType>(i);
        GameHistoryEntry entry;
        // The kind of action does not matter. It merely carries the type that is set on it next.
        entry.Action = std::make_shared<PassAction>();
        entry.Action->Type = type;
        // Needs a row in the step table for each type, as the result is used unchecked. A type
        // counts as asked if its row has something to ask with.
        const bool isAsked = ActionController::FindSteps(type)->ask && !untold.contains(type);
        EXPECT_TRUE(!isAsked || EntryKindOf(entry).Role != EntryRole::Aside)
            << NameOf(type) << " needs one in EntryKinds.cpp";
    }
}

/// What was exchanged to pay for a building is told apart from the building's own price.
TEST_F(HistoryTest, AnExchangeCostsOnlyWhatWasExchanged) {
    int exchanges = 0;
    for (int seed = 1; seed <= 4; seed++) {
        for (const HistoryLine& line : LinesOf(Open(PlayedUpTo(Game::LastRound + 1, seed, Exchanger())))) {
            // Where the arrow stands among the signs tells how many things were paid.
            const auto right = std::ranges::find(line.Signs, "right", &EffectPart::Sign);
            if (!line.Text.contains("exchanged") || right == line.Signs.end()) continue;
            exchanges++;
            // Place 1 means that a single sign comes before the arrow. If the building's price had
            // slipped in, there would be more.
            EXPECT_EQ(right - line.Signs.begin(), 1) << seed << ": " << line.Details.toStdString();
        }
    }
    // Ensures that enough exchanges were there for the check to mean something.
    EXPECT_GT(exchanges, 10);
}

/// The brainstone goes to the Vessa area like any other token.
TEST_F(HistoryTest, TheBrainstoneIsPartOfAPrice) {
    Game game = GameFixture("round-4");
    Player& player = game.Players[game.PlayerGuidsSorted[0]];
    player.Resources[Resource::Power1] = 5;
    player.Resources[Resource::PowerVessa] = 0;
    player.BrainstoneLocation = 0;
    const auto project = std::make_shared<StartVessaProjectHistoryEntry>();
    project->ActivePlayer = player.Id;
    project->Action = player.StartVessaProjectAction;
    project->Completed = true;
    // Noted before the tokens are moved, as the price is the difference between these stocks and
    // the later ones.
    project->Before = Stocks::Of(player);
    // Moves all five ordinary tokens at once: 5 and 0 become 0 and 5.
    std::swap(player.Resources[Resource::Power1], player.Resources[Resource::PowerVessa]);
    player.BrainstoneLocation = Player::BrainstoneInVessaArea;
    game.GameHistory = {project};

    Deeds deeds;
    deeds.Read(game, 1);
    // Five tokens and the brainstone make 6.
    EXPECT_EQ(deeds.All().at(0).Paid, (ResourceList{{Resource::PowerVessa, 6}}));
    EXPECT_EQ(deeds.All().at(0).Gained, ResourceList());
}

/// A game whose history is written by hand.
class WrittenHistoryTest : public HistoryTest {
protected:
    // The game below is already opened when this runs, since members are set up before the
    // constructor's body.
    WrittenHistoryTest() { game.GameHistory.clear(); }

    // Adds a completed entry of the first seat and notes that player's stocks as they are now. To
    // give an entry a cost, change the stocks after adding it. The reference stays good when more
    // entries follow, because the history holds pointers.
    template <typename Entry>
    Entry& Add(ActionPtr action) {
        const auto entry = std::make_shared<Entry>();
        entry->ActivePlayer = game.PlayerGuidsSorted[0];
        entry->Action = std::move(action);
        entry->Before = Stocks::Of(game.Players[entry->ActivePlayer]);
        entry->Completed = true;
        game.GameHistory.push_back(entry);
        return *entry;
    }

    Game& game = Open(std::make_shared<Game>(GameFixture("round-4")));
};

TEST_F(WrittenHistoryTest, AnActionIsToldWithItsHelpAndAlsoWhenItBringsNothing) {
    const auto build = std::make_shared<BuildMineAction>();
    build->FreeSteps = 1;
    Add<BuildMineHistoryEntry>(build).Coordinate = MapController::GetCoordinate(175);
    const auto gain = std::make_shared<GainResourceAction>();
    // Such an action uses up its place even if nothing is gained, so it has to be told all the
    // same.
    gain->Exhaustable = true;
    Add<GainResourceHistoryEntry>(gain);
    // Computer players decline what they have no place for.
    Add<PlaceSpaceStationHistoryEntry>(std::make_shared<PlaceSpaceStationAction>()).Coordinate =
        MapController::GetCoordinate(-1);

    // The institute goes to hex 175, which the line has to tell as sector 4.
    Add<SwapPlanetaryInstituteHistoryEntry>(std::make_shared<SwapPlanetaryInstituteAction>()).Coordinate =
        MapController::GetCoordinate(175);

    const std::vector<HistoryLine> lines = LinesOf(game);
    // Four entries but three lines: the declined space station at hex -1 is not told.
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[0].Signs, (QList<EffectPart>{{"mine", {}}, {"terraform-step", "1"}}));
    EXPECT_TRUE(lines[0].Details.endsWith("used <terraform-step>&nbsp;1")) << lines[0].Details.toStdString();
    EXPECT_EQ(lines[1].Text, "%1 took a special action");
    EXPECT_EQ(lines[2].ShortText.toStdString(), "%1 moved the institute to sector 4");
}

/// With tokens that count twice, 3 power takes two of them.
TEST_F(WrittenHistoryTest, AnExchangeCostsWhatItsTokensWereWorth) {
    Player& player = game.Players[game.PlayerGuidsSorted[0]];
    // Adds the entry first and moves the tokens afterwards, so that the noted stocks are those
    // before the payment. The entry says 3 power in both cases; only the stocks show how many
    // tokens went.
    const auto exchange = [&](int tokens) {
        const auto payment = std::make_shared<SpendResourceAction>();
        payment->EnumeratedId = Enumerated::Exch3pw1o;
        Add<SpendResourceHistoryEntry>(payment).resourceAndAmounts = {{Resource::PowerAmount, 3}};
        player.Resources[Resource::Power3] -= tokens;
        player.Resources[Resource::Power1] += tokens;
    };
    player.Resources[Resource::Power3] = 6;
    exchange(3);
    // Stands between the two exchanges so that they stay two deeds, the first and the last.
    Add<GameHistoryEntry>(std::make_shared<PassAction>());
    player.SpendPowerValue = 2;
    exchange(2);
    Deeds deeds;
    deeds.Read(game, game.GameHistory.size());
    EXPECT_EQ(deeds.All().front().Paid, (ResourceList{{Resource::PowerAmount, 3}}));
    // Two tokens worth 2 each make 4, although the entry says 3. The first exchange moved three
    // tokens and cost 3.
    EXPECT_EQ(deeds.All().back().Paid, (ResourceList{{Resource::PowerAmount, 4}}));
}

TEST_F(WrittenHistoryTest, PeopleReadTheirOwnBidsUnlessTheyShareTheDevice) {
    auto& bid = Add<FactionBidHistoryEntry>(std::make_shared<FactionBidAction>());
    bid.Factions = {Faction::Zivav, Faction::Revorov};
    bid.Bids = {7, 2};
    // A reference to the current game's list, so changing it changes who is sitting at this
    // device.
    std::vector<Guid>& people = games.CurrentGame().LocalPlayers;
    const auto details = [&] { return LinesOf(game).at(0).Details; };
    EXPECT_EQ(details(), "Zivav 7, Revorov 2");
    // With two people at one device, the line stays but its bids are left blank.
    people.push_back(game.PlayerGuidsSorted[1]);
    EXPECT_EQ(details(), "");
    // Now just the other player is local, and the bid has no line at all.
    people.erase(people.begin());
    EXPECT_TRUE(LinesOf(game).empty()) << "others' bids are secret";

    auto& end = Add<ResolveAuctionHistoryEntry>(std::make_shared<ResolveAuctionAction>());
    end.FactionOrder = {Faction::Zivav, Faction::Revorov};
    // The three lists belong together by place: the first faction goes to the first player here
    // for the first bid, so Zivav goes to Tomas for 8.
    end.PlayerOrder = {game.PlayerGuidsSorted[1], game.PlayerGuidsSorted[0]};
    end.FinalBids = {8, 3};
    // The bid of the first seat still has no line, so the auction's result is the first one.
    EXPECT_EQ(details(), "Zivav: Tomas (8), Revorov: Mira (3)") << "everybody reads who won, and for how much";
}

/// Some factions have exchanges of their own.
TEST_F(HistoryTest, WhatAFactionCanExchangeIsAnExchange) {
    int exchanges = 0;
    for (const int seed : {1, 2, 3, 4, 5, 6}) {
        const Game& game = Open(PlayedUpTo(Game::LastRound + 1, seed));
        for (const HistoryLine& line : LinesOf(game)) {
            // A line's number is the place of its entry in the history.
            const ActionPtr& action = game.GameHistory[line.Number]->Action;
            const bool isOwn = action->EnumeratedId == Enumerated::PlayerFactionExhaustableAction;
            // A faction's action that can be used up is a special action and is told differently,
            // so it is left out.
            if (!isOwn || action->Exhaustable) continue;
            EXPECT_EQ(line.Text, "%1 exchanged");
            // What is paid, the arrow and what is gained.
            EXPECT_EQ(line.Signs.size(), 3) << line.Details.toStdString();
            exchanges++;
        }
    }
    EXPECT_GT(exchanges, 0);
}

/// Each line says from the first what it says in the end, but for prices and gains that are still to come.
TEST_F(HistoryTest, NoLineChangesItsMind) {
    const Game& game = Open(PlayedUpTo(Game::LastRound + 1, 3));
    // The lines as they stand when the whole history is known, by their numbers.
    std::map<int, HistoryLine> final;
    for (const HistoryLine& line : LinesOf(game)) final[line.Number] = line;
    std::map<int, HistoryLine> told;
    Deeds deeds;
    // Lets the history grow by one entry at a time, from none to all, with the same Deeds, as
    // during a game.
    for (std::size_t shown = 0; shown <= game.GameHistory.size(); shown++) {
        // Read gives the places of the deeds to be told anew, which can include older ones that a
        // later entry has added to.
        for (const std::size_t place : deeds.Read(game, shown)) {
            const std::optional<HistoryLine> line = LineFor(game, deeds.All()[place]);
            if (!line) continue;
            // The words must be final from the start. Details may still grow, so the line is
            // overwritten with its latest state.
            EXPECT_EQ(line->Text, final[line->Number].Text) << shown;
            told[line->Number] = *line;
        }
    }
    // If Read failed to report a changed deed, an old line would be left here and differ from the
    // final one.
    EXPECT_TRUE(told == final);
}

// Collects the texts from parent to child in the order of the children. Hidden items are skipped
// with all that is in them.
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

    const std::vector<HistoryLine> lines = LinesOf(game);
    // Searched from the end, because the newest income stands highest in the log and its text is
    // met first there.
    const auto income = std::find_if(lines.rbegin(), lines.rend(),
                                     [](const HistoryLine& line) { return line.Text.contains("income"); });
    QStringList expected{"income"};
    for (const EffectPart& gain : income->Signs) expected << gain.Number;
    // The word and at least four gains, so that the row is full enough to be a real trial of the
    // narrow log.
    ASSERT_GT(expected.size(), 4);
    const QStringList texts = TextsIn(log);
    // Takes as many texts from the first "income" on as are expected, so a number that was dropped
    // or moved shows up.
    EXPECT_EQ(texts.mid(texts.indexOf("income"), expected.size()), expected);
    scene.Theme().setProperty("compact", false);
}

// Looks for a text or picture that is shortened or sticks out to the left or right. Heights are
// not looked at.
bool IsCutOff(const QQuickItem& item, const QRectF& room) {
    if (!item.isVisible()) return false;
    const QRectF place = item.mapRectToScene({{}, item.size()});
    if (item.inherits("QQuickText") || item.inherits("QQuickImage")) {
        // A text can be wider than its item, so the width of its content counts. For a picture it
        // is the item's own.
        const double most = item.inherits("QQuickText") ? item.property("contentWidth").toDouble() : place.width();
        // One pixel too many is allowed for rounding. In a room from 0 to 216, content that ends
        // at 217 still passes and at 218 does not.
        return item.property("truncated").toBool() || place.x() < room.x() || place.x() + most > room.right() + 1;
    }
    return std::ranges::any_of(item.childItems(), [&](const QQuickItem* child) { return IsCutOff(*child, room); });
}

TEST_F(HistoryTest, AllIsReadHoweverLongTheNames) {
    const Game& game = Open(PlayedUpTo(Game::LastRound + 1, 7));
    for (const auto& [id, player] : game.Players) games.CurrentGame().Data->Players[id].Name = "Bartholomew";
    // Linked again after the names were changed, so that the log is made with the long ones.
    history.LinkToGame(games.CurrentGame().Data);
    for (const bool isSmall : {false, true}) {
        scene.Theme().setProperty("compact", isSmall);
        QQuickItem& log = Show("Ulvar.Game", "GameLog", {{"manager", QVariant::fromValue(&history)}});
        // High enough for the whole game
        log.setSize({isSmall ? 216.0 : 316.0, 30000});
        loop.RunFor(0.5);
        SavePicture(isSmall ? "log-long-mobile" : "log-long");
        EXPECT_FALSE(IsCutOff(log, log.mapRectToScene({{}, log.size()}))) << isSmall;
        // Put out of sight before the next pass shows a log of its own in the same window.
        log.setVisible(false);
    }
    scene.Theme().setProperty("compact", false);
}

TEST_F(HistoryTest, SignsStayWithTheirNumbers) {
    Open(PlayedUpTo(Game::LastRound + 1, 7));
    QQuickItem& log = Show("Ulvar.Game", "GameLog", {{"manager", QVariant::fromValue(&history)}, {"detailed", true}});
    // High enough that no row is left out for being out of sight.
    log.setSize({316, 30000});
    loop.RunFor(0.5);
    SavePicture("log-detailed");
    // A std::function, since it calls itself for the children.
    const std::function<void(const QQuickItem&)> check = [&](const QQuickItem& item) {
        const QString text = item.property("text").toString();
        // Picks out the texts in which a picture is tied to a number. If such a text wrapped, the
        // sign and its number could part.
        if (item.inherits("QQuickText") && text.contains(QRegularExpression("<img[^>]*>&nbsp;[0-9]"))) {
            EXPECT_EQ(item.property("lineCount"), 1) << text.toStdString();
        }
        for (const QQuickItem* child : item.childItems()) check(*child);
    };
    check(log);
}

TEST_F(HistoryTest, TheScreenGoesBackInTime) {
    const Game& game = Open(PlayedUpTo(3, 7));
    // The strips are shown as well, because they have to follow the moment that the history panel
    // goes to.
    Show("Ulvar.Game", "PlayerStrips", {{"manager", QVariant::fromValue(&players)}, {"x", 16}, {"y", 16}})
        .setWidth(316);
    Show("Ulvar.Game", "HistoryPanel",
         {{"manager", QVariant::fromValue(&history)}, {"actionBar", QVariant::fromValue(&bar)}});
    history.Show();
    loop.RunFor(1);
    SavePicture("history-now");
    const auto credits = [&] { return players.strip(0)->Stocks()[0]; };
    const auto creditsIn = [&](const Game& moment) {
        return moment.Players[moment.PlayerGuidsSorted[0]].Resources[Resource::Credits];
    };
    EXPECT_EQ(credits(), creditsIn(game));
    // The newest line is the first row of the model.
    const auto newest = [&] { return history.Lines()->index(0, 0).data(Qt::UserRole).value<HistoryLine>().Text; };
    const QString lastDeed = newest();
    const int lines = history.Lines()->rowCount();

    Click("Stop2");
    loop.RunFor(1);
    SavePicture("history-round-2");
    EXPECT_TRUE(Find("As the round began"));
    // A stop has the number of its save point.
    EXPECT_EQ(ShownGame(), game.SavePoints->at(2));
    EXPECT_EQ(credits(), creditsIn(*game.SavePoints->at(2)));
    // Two steps back from stop 2 lead to stop 0, the beginning of the game.
    Click("Earlier");
    Click("Earlier");
    EXPECT_TRUE(Find("As the game began"));
    loop.RunFor(0.1);
    EXPECT_EQ(newest(), lastDeed) << "the log holds the whole game";
    EXPECT_EQ(history.Lines()->rowCount(), lines);

    // This game has save points 0 to 4, so stop 5 is the present.
    Click("Stop5");
    // Measured at the present, where the bar's words differ from those of an earlier moment. The
    // button must not move with them.
    const QPoint place = Middle("Earlier");
    Click("Earlier");
    loop.RunFor(0.1);
    EXPECT_EQ(Middle("Earlier"), place) << "people press it again and again";
    Click("Stop5");
    EXPECT_EQ(ShownGame().get(), &game);
    EXPECT_EQ(credits(), creditsIn(game));

    // Both places are taken before dragging, since the knob moves along.
    const QPoint knob = Middle("Stop5");
    const QPoint roundTwo = Middle("Stop2");
    Drag(knob, roundTwo);
    // The button is still held down here, so the stop changes during the drag and not on release.
    EXPECT_EQ(history.Stop(), 2) << "the knob follows the pointer";
    Release(roundTwo);
    EXPECT_EQ(history.Stop(), 2);
    history.Hide();
    loop.RunFor(1);
    EXPECT_EQ(ShownGame().get(), &game);
    EXPECT_EQ(credits(), creditsIn(game));
}

TEST_F(GameRoomTest, TheLogWaitsForWhatIsStillToBeShown) {
    Game& game = Open("round-4");
    const auto told = [this] { return room.History.Lines()->rowCount(); };
    const int before = told();
    Dispatcher::Instance().SetMessagePlaybackPause(true);  // as while something moves
    // Passing changes the game at once, but the messages about it wait while playback is paused.
    GameLogicController::RequestCompleteEnumList(game, game.PlayerGuidsSorted[0], MessageManager::Instance(),
                                                 {Enumerated::Pass});
    // Even a direct update must not tell what the players have yet to see.
    room.History.UpdateView();
    loop.RunFor(0.5);
    EXPECT_EQ(told(), before);
    Dispatcher::Instance().SetMessagePlaybackPause(false);
    loop.RunFor(0.5);
    EXPECT_GT(told(), before);
}

TEST_F(GameRoomTest, AnExchangeIsToldAsAWhole) {
    speed.Length = 1;
    Open("round-4");
    // The exchange starts at one, and two presses of plus make it three.
    for (const char* button : {"Exchange", "Exch1pw1c", "plus", "plus", "ConfirmExchange"}) {
        Click(button);
        loop.RunFor(0.3);
    }
    std::set<std::string> told;
    // Looks at the newest line in each frame and collects all versions of it. A line that first
    // told of one power and then grew to three would leave more than one entry in the set.
    for (int frame = 0; frame < 300; frame++) {
        loop.RunFrame();
        const HistoryLine newest = room.History.Lines()->index(0, 0).data(Qt::UserRole).value<HistoryLine>();
        if (newest.Text.contains("exchanged")) told.insert(newest.Details.toStdString());
    }
    EXPECT_EQ(told, std::set<std::string>{"<power>&nbsp;3&nbsp; <right>&nbsp; <credits>&nbsp;3"});
}

TEST_F(GameRoomTest, WhatCanBeChosenNowIsNotLitInThePast) {
    const Game& game = Open("round-4");
    // A copy of the present as the one save point, so stop 0 is the past and stop 1 the present.
    // Both hold the same things, so any difference comes from going back.
    Current().SavePoints = {std::make_shared<Game>(game, false, false)};
    board.DoSelectStartPlanet(game.PlayerGuidsSorted[0]);
    loop.RunFor(0.5);
    // Kept to compare with later: coming back has to bring the very same rings again.
    const Rings offered = board.GetRings();
    ASSERT_FALSE(offered.empty());
    room.History.Show();
    // In the past neither rings nor veil may be left, though the question itself is still open.
    room.History.goTo(0);
    loop.RunFor(0.2);
    EXPECT_TRUE(board.GetRings().empty());
    EXPECT_EQ(board.VeilStrength(), 0);
    room.History.Hide();
    loop.RunFor(0.2);
    EXPECT_EQ(board.GetRings(), offered);
    EXPECT_EQ(board.VeilStrength(), 1);
}

TEST_F(GameRoomTest, AnEarlierMomentCanOnlyBeLookedAt) {
    const Game& game = Open("round-4");
    Current().SavePoints = {std::make_shared<Game>(game, false, false)};
    // Names the shared actions that can be taken at the moment, those for power and those for QIC.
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
    // Opened on purpose, because going to an earlier moment has to close it.
    room.Exchange.Show();
    room.History.goTo(0);
    EXPECT_FALSE(room.Exchange.Shown());
    ASSERT_NE(ShownGame().get(), &game);
    loop.RunFor(0.2);
    EXPECT_EQ(open(), QStringList());
    const Player& me = game.Players[game.PlayerGuidsSorted[0]];
    // Presses what was possible in the present. The real game must not be changed by it.
    for (const QString& name : possible) room.SharedActions.open(name);
    loop.RunFor(0.5);
    EXPECT_FALSE(me.TakenMainAction);

    // What lies over the log asks as always.
    room.History.goTo(1);
    room.Research.Show();
    // Choosing a track or an action merely prepares it. The main action counts as taken after
    // Confirm, which is checked before and after.
    for (int track = 0; track < +ResearchArea::COUNT; track++) room.Research.chooseTrack(track);
    for (const QString& name : possible) room.SharedActions.open(name);
    loop.RunFor(0.5);
    EXPECT_FALSE(me.TakenMainAction);
    Click("Confirm");
    loop.RunFor(0.5);
    EXPECT_TRUE(me.TakenMainAction);
}

/// The action bar describes what people press, also while other panels lie over the bar.
class DescriptionTest : public GameRoomTest, public testing::WithParamInterface<bool> {
protected:
    // The parameter chooses the screen: true is the mobile one.
    DescriptionTest() : GameRoomTest(GetParam()) {}

    // Runs the loop, then expects the description to have words that are complete, that end more
    // than 8 above the window's lower edge and that no other surface covers.
    void ExpectToRead(const std::string& where) {
        loop.RunFor(0.5);
        SavePicture(QString::fromStdString("description " + where + (GetParam() ? " mobile" : "")));
        const QQuickItem& words = *Find("description");
        EXPECT_FALSE(words.property("text").toString().isEmpty()) << where;
        EXPECT_FALSE(words.property("truncated").toBool()) << where;
        // The lower left corner of the text in the scene gives its bottom edge.
        EXPECT_LT(words.mapToScene({0, words.height()}).y(), scene.Window().height() - 8) << where;
        EXPECT_FALSE(Surfaces(scene.Window()).IsBelowAnother(words)) << where;
    }
};
INSTANTIATE_TEST_SUITE_P(OnEachScreen, DescriptionTest, testing::Bool());

TEST_P(DescriptionTest, IsReadInReplaysAndAtEarlierMoments) {
    Open(PlayedUpTo(5, 7));
    room.Dialog.Hide();  // The first time there is help.
    // The past comes first. Its history is hidden before the replay starts, so that the two do not
    // mix.
    for (const bool isReplay : {false, true}) {
        if (isReplay) {
            room.History.Hide();
            Current().MetaGameInfos.GameType = GameType::Replay;
            room.Replay.ToggleControls(true);
        } else {
            room.History.Show();
            room.History.goTo(2);
        }
        const std::string where = isReplay ? "in a replay: " : "in the past: ";
        room.Research.Show();
        loop.RunFor(0.5);
        Click("FreeTile0");
        ExpectToRead(where + "tile");
        Click("CloseDescription");
        room.Research.Hide();
        loop.RunFor(0.5);
        EXPECT_FALSE(scene.Find("description"));
        // Without a description, the bar goes back to telling which moment is shown.
        EXPECT_TRUE(Find(isReplay ? "ReplayState" : "As the round began"));

        room.SharedActions.open("Act3qRescoreFed");
        ExpectToRead(where + "action");
        room.SharedActions.Hide();
        Click("Face1");
        loop.RunFor(0.5);
        room.FactionBoard.choose(room.FactionBoard.Board().Abilities.at(0).Name);
        ExpectToRead(where + "ability");
        room.FactionBoard.Hide();
        room.Replay.pause();
        // "words " has 6 characters, so 215 / 6 gives 35 repeats and a text of 210.
        constexpr int longest = 215;
        room.Bar.Select(this, {.Title = "Title", .Text = QString("words ").repeated(longest / 6), .Cancel = [] {}});
        ExpectToRead(where + "longest");
    }
}

/// Only the rows in sight are made, and their heights come with them.
class LongLogTest : public GameRoomTest, public testing::WithParamInterface<bool> {
protected:
    // The same small window for both kinds of screen, so that the log is longer than what is in
    // sight.
    LongLogTest() : GameRoomTest(GetParam()) { scene.Window().resize(1366, 768); }
};
INSTANTIATE_TEST_SUITE_P(OfAWholeGame, LongLogTest, testing::Bool());

TEST_P(LongLogTest, IsReadToItsEndAndOpensAtItsNewest) {
    // Plays until the first seat has its turn in the last round but one, so the log is long and
    // the person at the screen can act. The action can be missing, so it is checked before its
    // type is read.
    const GamePtr game = PlayedUntil(
        [](const Game& state) {
            const ActionPtr& asked = state.RoundDescription.ActionToComplete;
            return state.CurrentRoundIndex == Game::LastRound - 1 && asked && asked->Type == ActionType::PlayerTurn &&
                   state.AwaitingInputFromPlayers.front() == state.PlayerGuidsSorted[0];
        },
        7);
    // While a game is played, new lines come above the first one.
    const auto history = game->GameHistory;
    // Opened with half of its history. The other half is put back into the same game, which the
    // room shares through the pointer, and then told as new lines.
    game->GameHistory.resize(history.size() / 2);
    Open(game);
    game->GameHistory = history;
    room.History.TellUpTo(history.size());
    loop.RunFrame();
    // Fewer rows might fit the window, and then both ends would be reached without scrolling.
    ASSERT_GE(room.History.Lines()->rowCount(), 60);
    // Opens the log and expects its newest line in sight, which is the upper end. It then gives
    // the log the focus so that keys and stick scroll it.
    const auto open = [this] {
        Press(Qt::Key_U);
        loop.RunFor(1);
        QQuickItem* log = scene.Find("LogLines");
        EXPECT_TRUE(log->property("atYBeginning").toBool());
        focus.GoTo(log);
        return log;
    };
    // Holds the stick for one frame and lets it go, so a call is a single push.
    const auto push = [this](double up) {
        inputType.Pad().Stick = {0, up};
        loop.RunFrame();
        inputType.Pad().Stick = {};
        loop.RunFor(0.2);
    };
    Press(Qt::Key_Tab);
    const QQuickItem* log = open();
    // The ways alternate between the two ends, so each has the whole log to cross. The last one
    // stops at the oldest line, so opening the log again really has to bring back the newest.
    const std::pair<std::function<void()>, const char*> ways[] = {{[&] { Press(Qt::Key_Down); }, "atYEnd"},
                                                                  {[&] { Press(Qt::Key_Up); }, "atYBeginning"},
                                                                  {[&] { push(-1); }, "atYEnd"},
                                                                  {[&] { push(1); }, "atYBeginning"},
                                                                  {[&] { push(-1); }, "atYEnd"}};
    for (const auto& [go, end] : ways) {
        // Ends after 300 presses, so a log that is stuck fails in the check below instead of
        // hanging.
        for (int i = 0; i < 300 && !log->property(end).toBool(); i++) go();
        EXPECT_TRUE(log->property(end).toBool()) << end;
        SavePicture(QString("log-") + end);
    }
    // Closes the log. The call that follows presses the same key to open it again.
    Press(Qt::Key_U);
    loop.RunFor(1);
    open();
}

}  // namespace
}  // namespace ulvar
