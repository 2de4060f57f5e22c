/*
 * Carries the choice of a faction from the game's request to the answer, and keeps the panel
 * usable for reading when nobody is asked. DoSelectFaction stores the asked player in playerId_,
 * and as long as that id is set, ShowInBar can offer the faction in selected_. Taps on the ring or
 * a page change selected_ and renew the offer; Choose then empties the id and sends the answer.
 * The flag isOnlyInfo_ freezes the ring while the panel merely describes a faction. The lists for
 * the ring are worked out anew from the shown game at each reading.
 */
#include "client/game/factions/FactionSelectorManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/display/Advice.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/game/players/PlayerRecord.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Players.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

namespace {

// Goes through the seats in order and returns the first match, or nullptr. The pointer leads into
// the game, so the caller has to keep the game alive while using it.
const Player* WhoPlays(const Game& game, Faction faction) {
    for (const Guid& seat : game.PlayerGuidsSorted) {
        const Player& player = game.Players[seat];
        if (ChosenFaction(game, player) == faction) return &player;
    }
    return nullptr;
}

// Factions are numbered in pairs by home planet: kind 3 has factions 6 and 7. The even one is
// looked up first, so it decides if both have a player.
const Player* WhoLivesOn(const Game& game, int kind) {
    const Player* first = WhoPlays(game, static_cast<Faction>(2 * kind));
    return first ? first : WhoPlays(game, static_cast<Faction>(2 * kind + 1));
}

/// Joins names as in "Tomas", "Tomas and Juno" or "Tomas, Juno and Okon". The names are escaped, because the action bar
/// reads mark-up.
QString ListOf(const QStringList& names) {
    // For an empty list, value(0) gives an empty string where an index would be out of range.
    if (names.size() < 2) return names.value(0).toHtmlEscaped();
    // Both parts go into a single arg call. With two calls in a row, a name that contains "%2"
    // would be taken for a placeholder.
    return Translate("Generic/And")
        .arg(TranslateJoined("Generic/List", names.first(names.size() - 1)).toHtmlEscaped(),
             names.back().toHtmlEscaped());
}

/// Says which players have chosen a faction, and which come after this one.
QString OrderOfChoice(const Game& game, const Guid& chooser) {
    // The split depends on whether a player has a faction yet, not on the seat relative to the
    // chooser. Both lists keep the order of the seats, and an empty one adds no sentence.
    QStringList before;
    QStringList after;
    for (const Guid& seat : game.PlayerGuidsSorted) {
        const Player& player = game.Players[seat];
        if (seat != chooser)
            (ChosenFaction(game, player) == Faction::None ? after : before).push_back(NameOnScreen(game, player));
    }
    QStringList sentences;
    if (!before.isEmpty()) sentences << Translate("Factions/ChooseBeforeYou").arg(ListOf(before));
    if (!after.isEmpty()) sentences << Translate("Factions/ChooseAfterYou").arg(ListOf(after));
    return TranslateJoined("Generic/Sentences", sentences);
}

}  // namespace

void ExplainBidding() {
    CloseHelp();
    ports::DialogPanelManager::Instance().ShowMessage(
        {.Title = Translate("Factions/BiddingRules"), .Text = Translate("Help/BiddingRules"), .DisplayOnly = true});
}

// Needs a current game with at least one available faction. The id and the flag are set before
// selectFaction, because that method does nothing in info mode and ShowInBar offers nothing
// without an asked player.
void FactionSelectorManager::DoSelectFaction(const Guid& playerId) {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    playerId_ = playerId;
    isOnlyInfo_ = false;
    selectFaction(+game.AvailableFactions.at(0));

    ports::ActionBar& bar = ports::ActionBar::Instance();
    ports::PutQuestion(Translate(Question()));
    for (const Faction faction : game.AvailableFactions) {
        const FactionProfile& profile = ProfileOf(faction);
        // With the history panel in view, a press takes the faction at once. Elsewhere it only
        // opens the faction's page, and the player still has to press the commit button from
        // ShowInBar. The faction is captured by value, as the press comes long after the loop.
        const auto press = [this, faction] {
            if (ports::HistoryPanelManager::Instance().InView()) return Choose(faction);
            // The player reads about factions on another page.
            ShowPage(faction);
        };
        bar.AddAction({.Text = profile.Name, .Act = press, .Sign = profile.Sign});
    }
    bar.ShowChoicesOn(this);
    // While the panel was closed, the ShowInBar inside selectFaction returned early. Opening the
    // panel here is what puts the first faction into the bar.
    Show();
}

// Returns the key of a text, which DoSelectFaction translates. It is also read as a property,
// possibly with no game present, and then gives the usual question.
QString FactionSelectorManager::Question() const {
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    const bool isAuction = current && current->Data->OptionalRules[OptionalRuleOptions::FactionAuction];
    return isAuction ? "Help/SelectFactionForAuctionTitle" : "CallToAction/SelectFaction";
}

// An ordinary opening ends info mode. If the base class refuses to open, the action bar stays as
// it was.
bool FactionSelectorManager::Show() {
    isOnlyInfo_ = false;
    Redraw();
    if (!GamePanel::Show()) return false;
    ShowInBar();
    return true;
}

// The asked player is kept, so the question stays open and a later Show offers the faction again.
// Reset is what drops it.
void FactionSelectorManager::Hide() {
    GamePanel::Hide();
    ports::ActionBar::Instance().ClearSelection(this);
}

void FactionSelectorManager::Reset() {
    GamePanel::Reset();
    playerId_ = {};
}

// The faction is set first, because Show draws it and offers it in the bar.
void FactionSelectorManager::ShowPage(Faction faction) {
    selected_ = faction;
    Show();
}

// The order matters: Show inside ShowPage clears the flag and may fill the bar, so the flag is set
// and the bar emptied afterwards.
void FactionSelectorManager::ShowFactionInfo(Faction faction) {
    ShowPage(faction);
    isOnlyInfo_ = true;
    ports::ActionBar::Instance().ClearSelection(this);
}

/// Offers the chosen faction in the action bar. It is never committed by itself, because a tap only looks around.
void FactionSelectorManager::ShowInBar() {
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    if (playerId_.IsEmpty() || !current || !Shown()) return;
    const Game& game = *current->Data;
    const FactionProfile& profile = ProfileOf(selected_);
    // A faction that isn't available can still be looked at. Its commit button is then disabled
    // and gives the reason.
    const bool isFree = Contains(game.AvailableFactions, selected_);
    // The commit button keeps its own copy of the faction, so a later change of selected_ can't
    // alter what an existing button takes.
    ports::ActionBar::Selection selection{
        .Title = profile.Name,
        .Text = isFree ? OrderOfChoice(game, playerId_) : Translate("Factions/NotOnOffer"),
        .Commit = {.Text = Translate("Factions/Play").arg(profile.Name),
                   .Act = [this, faction = selected_] { Choose(faction); },
                   .Enabled = isFree,
                   .WhyNot = Translate("Factions/NotOnOffer")},
        .ComesBack = true,
        .AlwaysAsks = true};
    // An auction changes the wording and adds the rules as an extra choice. The commit itself
    // still goes through Choose.
    if (game.OptionalRules[OptionalRuleOptions::FactionAuction]) {
        selection.Commit.Text = Translate("Factions/Offer").arg(profile.Name);
        selection.Choices = {{.Text = Translate("Factions/BiddingRules"), .Act = ExplainBidding, .Sign = "help"}};
    }
    ports::ActionBar::Instance().Select(this, selection);
}

void FactionSelectorManager::Choose(Faction faction) {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    // Taking the id out at once makes a second press harmless: it finds an empty id and sends
    // nothing.
    const Guid playerId = std::exchange(playerId_, {});
    // The answer is the position in the list of available factions, not the faction's number. With
    // 6, 3 and 10 available, taking faction 10 sends 2.
    const int index = IndexOf(game.AvailableFactions, faction);
    if (playerId.IsEmpty() || index < 0) return;
    // This also closes the board of a faction, which the next player at this device hasn't opened.
    ports::GamePanelManager::Instance().HideAll(ports::GamePanelManager::Group::Full);
    ports::EndQuestion();
    MessageManager::Instance().RequestCompleteInteger(playerId, index, game.Id);
}

// The ring

void FactionSelectorManager::TurnTo(PlanetType home) {
    // Planets outside the ring are ignored, and so is the call while the panel is open, which
    // keeps the page that the player is reading. Planet 3 selects faction 6.
    if (+home < HomeKinds && !Shown()) selected_ = static_cast<Faction>(2 * +home);
}

void FactionSelectorManager::selectPlanet(int kind) {
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    // A tap on the planet that is already chosen changes nothing. Otherwise it would throw a
    // player who reads about the second faction back to the first.
    if (isOnlyInfo_ || !current || kind == +HomePlanetOf(selected_)) return;
    const auto first = static_cast<Faction>(2 * kind);
    const auto second = static_cast<Faction>(2 * kind + 1);
    const std::vector<Faction>& offered = current->Data->AvailableFactions;
    // The second faction is preselected only if it alone is on offer. For kind 2, that is faction
    // 5 when 4 is gone; with both or neither on offer it is 4.
    selectFaction(+(Contains(offered, second) && !Contains(offered, first) ? second : first));
}

void FactionSelectorManager::selectFaction(int faction) {
    if (isOnlyInfo_) return;
    selected_ = static_cast<Faction>(faction);
    ports::MenuScreenManager::Instance().ShowPlanet(+HomePlanetOf(selected_));
    ShowInBar();
    Redraw();
}

// Like the two lists below, this has one entry per home planet in the order of their numbers, or
// none at all without a shown game.
QList<bool> FactionSelectorManager::FreePlanets() const {
    const std::shared_ptr<const Game> game = ShownGame();
    QList<bool> free;
    for (int kind = 0; game && kind < HomeKinds; kind++) {
        free.push_back(std::ranges::any_of(game->AvailableFactions,
                                           [&](Faction faction) { return +HomePlanetOf(faction) == kind; }));
    }
    return free;
}

QList<int> FactionSelectorManager::SeatsOfPlanets() const {
    const std::shared_ptr<const Game> game = ShownGame();
    QList<int> seats;
    for (int kind = 0; game && kind < HomeKinds; kind++) {
        const Player* player = WhoLivesOn(*game, kind);
        // The seat is the position in PlayerGuidsSorted, and -1 marks a planet without a player.
        seats.push_back(player ? IndexOf(game->PlayerGuidsSorted, player->Id) : -1);
    }
    return seats;
}

QStringList FactionSelectorManager::NamesAtPlanets() const {
    const std::shared_ptr<const Game> game = ShownGame();
    QStringList names;
    for (int kind = 0; game && kind < HomeKinds; kind++) {
        const Player* player = WhoLivesOn(*game, kind);
        // A planet without a player gets an empty name, so that the index still matches the
        // planet.
        names.push_back(player ? NameOnScreen(*game, *player) : QString());
    }
    return names;
}

// The faction board

void FactionSelectorManager::viewBoard() {
    // The preview works for any selected faction, whether or not somebody plays it.
    ports::FactionBoardPanelManager& board = ports::FactionBoardPanelManager::Instance();
    board.SetSelectedPlayerId(ports::PlayerInfoManager::Instance().FocusPlayer());
    board.Preview(selected_);
}

// The panel doesn't store whose board it came from, but finds the player again by the faction. If
// nobody has it, there is no board to return to and the panel just closes.
void FactionSelectorManager::backToBoard() {
    const std::shared_ptr<const Game> game = ShownGame();
    const Player* player = game ? WhoPlays(*game, selected_) : nullptr;
    if (!player) return Hide();
    ports::FactionBoardPanelManager& board = ports::FactionBoardPanelManager::Instance();
    board.SetSelectedPlayerId(player->Id);
    board.Show();
}

}  // namespace ulvar
