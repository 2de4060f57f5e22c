/*
 * Tests the panels about factions without a whole room: the ring to choose from, the board of a
 * player, and the bids. The fixture owns the managers and the game holder and gives each panel its
 * manager; Open puts a game in place before a panel asks for it. Other tests need no screen and
 * compare boards and profiles with what the rules give. Where answers matter, they are either
 * carried out by the dispatcher or held back in its queues.
 */
#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Languages.h"
#include "client/core/Texts.h"
#include "client/game/factions/FactionBidPanelManager.h"
#include "client/game/factions/FactionBoardPanelManager.h"
#include "client/game/factions/FactionSelectorManager.h"
#include "client/game/panels/ActionBarManager.h"
#include "client/game/panels/GamePanelManager.h"
#include "client/game/players/PlayerInfoManager.h"
#include "client/ports/online/PushedMessages.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/FactionGame.h"
#include "tests/support/GameFixtures.h"

namespace ulvar {
namespace {

class FactionsTest : public ScreenTest {
protected:
    // The managers are members, so they exist before this body hands their addresses to the
    // panels.
    FactionsTest() {
        scene.Window().resize(1920, 1080);
        Add("PlayerStrips", players);
        Add("ActionBar", bar);
        Add("FactionSelector", choice);
        Add("FactionBoard", board);
        Add("FactionBidPanel", bids);
    }
    template <typename Manager>
    void Add(const char* element, Manager& manager) {
        Show("Ulvar.Game", element, {{"manager", QVariant::fromValue(&manager)}});
    }

    // Makes the fixture's first player the one at this device. The game is stored before it
    // becomes the current one, and the strips are linked last. The reference stays valid while the
    // holder keeps the entry.
    Game& Open(const std::string& fixture) {
        GameData& entry = games.SetGame(std::make_shared<Game>(GameFixture(fixture)));
        entry.IsLocal = true;
        entry.LocalPlayers = {entry.Data->PlayerGuidsSorted.front()};
        games.SetCurrentGameGuid(entry.Data->Id);
        players.LinkToGame(entry.Data);
        return *entry.Data;
    }

    ports::LPManager messages;
    GameHolder games;
    Dispatcher dispatcher;
    AutoReplyManager replies;
    MessageManager port;
    GamePanelManager panels;
    ActionBarManager bar;
    PlayerInfoManager players;
    FactionSelectorManager choice;
    FactionBoardPanelManager board;
    FactionBidPanelManager bids;
};

// Compares the order in which the kinds of buildings are listed. For Rarudir the last two change
// places.
TEST(FactionBoards, ShowWhatBuildingsGrowInto) {
    const auto kinds = [](Faction faction) {
        std::vector<int> numbers;
        for (const BuildingKind& kind : BuildingsOf(StartOf(faction))) numbers.push_back(kind.Kind);
        return numbers;
    };
    EXPECT_EQ(kinds(Faction::Zerura), (std::vector{0, 1, 2, 3, 4}));
    EXPECT_EQ(kinds(Faction::Rarudir), (std::vector{0, 1, 2, 4, 3}));
}

// The income written beside the buildings has to add up to the income in the player's summary, for
// each faction.
TEST(FactionBoards, AddUpToTheIncomeAboveThem) {
    for (int faction = 0; faction < +Faction::COUNT; faction++) {
        FactionGame game(static_cast<Faction>(faction), {{Resource::Mines, 2}, {Resource::ResearchLabs, 1}});
        const PlayerBoard board = BoardOf(game.game, game.player);
        std::map<QString, int> sum;
        const auto add = [&](const QList<EffectPart>& income) {
            // A part without a number stands for one: a sign with 2 and the same sign without a
            // number make 3.
            for (const EffectPart& part : income) sum[part.Sign] += part.Number.isEmpty() ? 1 : part.Number.toInt();
        };
        // What a kind brings by itself always counts, what a place brings only if something is
        // built there.
        for (const BuildingKind& kind : board.Buildings) {
            add(kind.Base);
            for (const BuildingPlace& place : kind.Places) {
                if (place.Built) add(place.Income);
            }
        }
        // The order has to match that of Income, because both are read with the same index. A
        // resource that no part has named gives 0.
        const char* const resources[] = {"credits", "ore", "knowledge", "qic", "power-token"};
        for (int i = 0; i < 5; i++) {
            EXPECT_EQ(sum[resources[i]], board.Player.Income[i].toInt())
                << resources[i] << " of " << NameOf(game.player.Faction);
        }
    }
}

TEST(FactionBoards, OfferASpecialActionWhereTheyDescribeIt) {
    for (int faction = 0; faction < +Faction::COUNT; faction++) {
        FactionGame game(static_cast<Faction>(faction));
        // These two get their action with the institute, so it has to be gained before the card
        // can offer one.
        const bool bringsAction = game.player.Faction == Faction::Dizav || game.player.Faction == Faction::Zerura;
        if (bringsAction) game.GainInstitute();
        // Works both ways: a card that promises something once per round needs an action, and one
        // that does not may not have any.
        for (const BoardThing& card : BoardOf(game.game, game.player).Abilities.first(2)) {
            EXPECT_EQ(card.SpecialAction != nullptr, card.Text.startsWith("Once per round"))
                << NameOf(game.player.Faction) << ": " << card.Text.toStdString();
        }
    }
}

TEST_F(FactionsTest, AFactionIsChosenOnTheRing) {
    const Game& game = Open("factions");
    choice.DoSelectFaction(game.PlayerGuidsSorted[0]);
    loop.RunFor(1);
    Click("Home4");  // Juno lives there.
    loop.RunFor(0.2);
    Click("Home2");  // The ring still turns.
    // The button for a faction that cannot be had stays on the page, but switched off.
    EXPECT_TRUE(Find("Play Vazerod")->property("off").toBool());
    loop.RunFor(1);
    Click("Home0");
    Click("Faction1");
    loop.RunFor(1);
    SavePicture("factions");
    EXPECT_TRUE(Find("Before you: Tomas and Juno. After you: Okon."));
    // Another choice takes over the bar and is cancelled. The open page must keep its own button
    // through that.
    bar.Select(this, {.Title = "A booster", .Cancel = [] {}});
    bar.Cancel();
    EXPECT_TRUE(Find("Play Derarid")) << "a description takes no button away";

    // The board of a player who has chosen, and the page of that faction
    board.SetSelectedPlayerId(game.PlayerGuidsSorted[1]);
    board.Show();
    loop.RunFor(1);
    Click("FactionInfo");
    loop.RunFor(1);
    EXPECT_TRUE(Find("Play Vavirud"));
    loop.RunFor(1);
    Click("Home0");
    Click("Faction1");

    // The board of this faction, and back
    Click("ViewBoard");
    loop.RunFor(1);
    EXPECT_TRUE(board.Shown() && board.IsPreview() && !choice.Shown());
    // Closes the topmost panel. From a preview that leads back to the ring, not out of the choice.
    EXPECT_TRUE(panels.CloseTop());
    loop.RunFor(1);
    EXPECT_TRUE(choice.Shown()) << "Escape goes one page back";
    Click("ViewBoard");
    loop.RunFor(1);
    Click("Revorov");
    loop.RunFor(1);
    EXPECT_TRUE(Find("Play Revorov")) << "a name leads to its page";
    // No click on the ring is needed here, because Derarid stands on the same page as Revorov.
    Click("Faction1");
    Click("ViewBoard");
    loop.RunFor(1);
    Click("FactionInfo");
    loop.RunFor(1);
    Click("Play Derarid");
    EXPECT_FALSE(choice.Shown());
    loop.RunFor(1);
    // The choice counts only once it has gone through the dispatcher into the game, which the
    // second above leaves time for.
    EXPECT_EQ(games.CurrentGame().Data->Players[game.PlayerGuidsSorted[0]].Faction, Faction::Derarid);
}

TEST_F(FactionsTest, TheBoardShowsWhatAPlayerHas) {
    Game& game = Open("round-4");
    const Guid mira = game.PlayerGuidsSorted[0];
    // Raises the mines alone. The board then writes 2 for them and leaves the other buildings
    // blank.
    game.Players[mira].StructurePowerLevels[Structure::Mine]++;
    players.strip(0)->open();
    loop.RunFor(1);
    SavePicture("faction-board");
    EXPECT_TRUE(Find("Satellites left: 22"));
    EXPECT_EQ(board.Board().Powers, QStringList({"2", "", "", "", ""}));
    // Joins the planets into one string, so that their order is checked along with the numbers.
    // The steps fall from 3 to 0 at the home planet and rise to 3 again.
    QString steps;
    for (const EffectPart& planet : board.Board().Steps) steps += planet.Sign + planet.Number + ' ';
    EXPECT_EQ(
        steps.toStdString(),
        "planet-swamp3 planet-titanium2 planet-ice1 planet-terra0 planet-oxide1 planet-volcanic2 planet-desert3 ");
    Click("OwnToken1");
    EXPECT_TRUE(Find("You gain 8 points and 1 QIC."));
    // The same call that opened the board closes it when it is open.
    players.strip(0)->open();
    EXPECT_FALSE(board.Shown());

    // The answers stay here: the game has asked for something else.
    dispatcher.SetMessagePlaybackPause(true);
    // Tells whether something was queued and empties the queues, so that the next answer is not
    // mistaken for this one. It stands first in the conditions below and therefore clears them
    // whatever the panel does.
    const auto hasAnswered = [&] {
        const bool answered = !dispatcher.AreQueuesEmpty();
        dispatcher.ClearQueues();
        return answered;
    };
    board.DoSelectStandardTechTile(mira);
    loop.RunFor(1);
    SavePicture("cover-tile");
    Click("OwnTile2");
    Click("Cover this tile");
    EXPECT_TRUE(hasAnswered() && !board.Shown());

    // Three factions are up for bids; raising the first counter and sending must leave an answer
    // and close the panel.
    bids.DoFactionBid(mira, {Faction::Derarid, Faction::Vavirud, Faction::Dizav});
    loop.RunFor(1);
    SavePicture("bids");
    Click("Counter0plus");
    Click("SendBids");
    EXPECT_TRUE(hasAnswered() && !bids.Shown());
}

TEST_F(FactionsTest, OnlyThePlayersPlanetIsOnThePageOfAPlayer) {
    const Game& game = Open("round-4");
    choice.Show();
    loop.RunFor(1);
    // Keeps the items of the full ring, since it is their visibility that is checked once the page
    // of a player is open. The index is the number of the planet, which is why HomePlanet can pick
    // its item.
    std::vector<const QQuickItem*> ring;
    for (int kind = 0; kind < HomeKinds; kind++) ring.push_back(Find("Home" + QString::number(kind)));
    const Player& player = game.Players[game.PlayerGuidsSorted[0]];
    board.SetSelectedPlayerId(player.Id);
    board.Show();
    loop.RunFor(1);
    Click("FactionInfo");
    loop.RunFor(1);
    SavePicture("faction-page");
    EXPECT_EQ(std::ranges::count_if(ring, &QQuickItem::isVisible), 1);
    EXPECT_TRUE(ring.at(+player.HomePlanet)->isVisible());
}

/// Credits, ore, knowledge and QIC each round, as the first buildings bring them.
TEST(FactionProfilesTest, IncomesFollowFromTheRules) {
    const std::pair<Faction, QList<int>> incomes[] = {
        {Faction::RezideRevedu, {5, 3, 1, 0}}, {Faction::Rurud, {0, 1, 1, 1}},   {Faction::Dizav, {0, 4, 1, 0}},
        {Faction::Zerura, {0, 3, 2, 0}},       {Faction::Rarudir, {0, 3, 0, 0}}, {Faction::Vevizo, {0, 3, 2, 0}},
        {Faction::Derarid, {0, 3, 1, 0}},      {Faction::Zerid, {0, 3, 1, 0}},   {Faction::Vavirud, {0, 3, 1, 0}},
    };
    for (const auto& [faction, income] : incomes) {
        EXPECT_EQ(ProfileOf(faction).Income, income) << NameOf(faction);
    }
    EXPECT_EQ(ProfileOf(Faction::ZizOvid).Vessaformers, 1);
    // The expected ending is 47 characters long, so a change to the sentence needs a change to
    // this number as well.
    EXPECT_EQ(ProfileOf(Faction::Derarid).Ability.right(47), "costs 2 credits and 1 ore, whatever the planet.");
}

TEST_F(FactionsTest, TheLongestAbilityFitsOnItsCard) {
    scene.SetReferenceResolution({1920, 1080});
    // The window is smaller than the reference resolution, so the card is tested at a reduced
    // size.
    scene.Window().resize(1366, 768);
    Open("round-4");
    for (const Language& language : Languages()) {
        SpokenLanguage::Instance().Change(language.Name);
        // Comes after the change of language, so that the board and the search below use the same
        // words.
        board.Preview(Faction::Rarudir);
        loop.RunFor(0.5);
        SavePicture("faction-abilities-" + language.Name);
        const QQuickItem& words = *Find(ProfileOf(Faction::Rarudir).Ability);
        // The height of the text itself is measured, together with where it begins, because words
        // can run out of their item without making it taller.
        EXPECT_LE(words.y() + words.property("contentHeight").toDouble(), Find("FactionAbility")->height())
            << language.Name.toStdString();
    }
}

TEST_F(FactionsTest, TheBoardOnPhonesCloses) {
    // The compact theme and the smaller window stand for a phone here.
    scene.Theme().setProperty("compact", true);
    scene.Window().resize(1280, 720);
    board.SetSelectedPlayerId(Open("round-4").PlayerGuidsSorted[0]);
    board.Show();
    loop.RunFor(0.5);
    Click("close");
    EXPECT_FALSE(board.Shown());
    // After closing, the board has to be able to open again, now as a preview without a player.
    board.Preview(Faction::RezideRevedu);
    loop.RunFor(0.5);
    SavePicture("faction-board-phone");
}

}  // namespace
}  // namespace ulvar
