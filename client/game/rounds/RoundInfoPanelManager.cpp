/*
 * Draws a picture of the rounds from the game on show, and lets the player read about a round, a
 * booster or a final scoring and take a booster. Renew stores what Draw returns in shown_, and the
 * getters read from there. Two states run side by side: ask_ holds what the player may do with a
 * booster now, and chosen_ holds the part that is marked. Start sets the first and Choose the
 * second, while Drop clears both. Pass and Take end the matter by sending an answer to the game.
 */
#include "client/game/rounds/RoundInfoPanelManager.h"

#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/PlayerNames.h"
#include "client/elements/Words.h"
#include "client/game/end/Standings.h"
#include "client/game/panels/Watching.h"
#include "client/game/players/PlayerRecord.h"
#include "client/ports/game/History.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/board/MapController.h"

#include <optional>

namespace ulvar {

namespace {

using HighlightType = ports::GamePanel::HighlightType;

// The panel knows boosters by id, but answers to the game carry their place in RoundBoosters. With
// the ids 7, 2 and 5 in the list, booster 2 gives 1, and an id that isn't there gives -1.
int IndexOf(const Game& game, int booster) {
    const auto found = std::ranges::find(game.RoundBoosters, booster, &RoundBooster::Id);
    return found == game.RoundBoosters.end() ? -1 : static_cast<int>(found - game.RoundBoosters.begin());
}

// A booster that isn't in this game counts as taken. The test for a negative index has to come
// first, because -1 cast to size_t would point far outside the list.
bool IsFree(const Game& game, int booster) {
    const int index = IndexOf(game, booster);
    return index >= 0 && game.RoundBoosters[static_cast<std::size_t>(index)].Owner.IsEmpty();
}

// The seat is the place in PlayerGuidsSorted, so it stays the same when the order of turns
// changes.
TurnPlace PlaceOf(const Game& game, const Guid& id) {
    const auto seat = std::ranges::find(game.PlayerGuidsSorted, id) - game.PlayerGuidsSorted.begin();
    return {KindOf(game.Players[id]), static_cast<int>(seat), Contains(game.AwaitingInputFromPlayers, id),
            game.Players[id].HasPassed};
}

/// The players in the order of the next round, as far as it is known: in the order of passing, or around the table from
/// the player who passed first. The last round has it, too, because it shows who has passed.
std::vector<Guid> NextOrder(const Game& game) {
    // With the optional rule, the list holds just those who have passed so far. Without it, the
    // first pass settles the whole order: if C is the first to pass at a table of A, B, C and D,
    // the result is C, D, A, B, with those who are still playing included.
    std::vector<Guid> order = game.PassedPlayerOrder;
    if (order.empty() || game.OptionalRules[OptionalRuleOptions::PassingPlayerOrder]) return order;
    order = game.PlayerGuidsSorted;
    // front() needs at least one player who has passed, which the early return above guarantees.
    std::ranges::rotate(order, std::ranges::find(order, game.PassedPlayerOrder.front()));
    return order;
}

/// Where the player can choose a booster: the right column, unless the log covers it, and the panel of the rounds.
struct ShownBoosters : ports::GamePanel {
    bool Shown() const override {
        return !ports::HistoryPanelManager::Instance().Shown() || ports::RoundInfoPanelManager::Instance().InView();
    }
};

bool IsOver(const Game& game) { return game.GamePhase == GamePhase::EndPhase; }

// LastRound is an index that counts from 0, while the result counts from 1. With a LastRound of 5,
// the last round gives 6 and the end of the game 7. The first test relies on the order of the
// phases in their enum.
int RoundOf(const Game& game) {
    if (game.GamePhase < GamePhase::IncomePhase) return 0;
    return IsOver(game) ? Game::LastRound + 2 : game.CurrentRoundIndex + 1;
}

/// What a round rewards in this game. Scenarios change the amounts, and one of them gives power.
Effect RewardOf(const Game& game, int round) {
    // Two lookups: the game stores a number for each round, and that number is the place of the
    // scoring in AllRoundScorings.
    const int scoring = game.RoundScorings.at(static_cast<std::size_t>(round));
    Effect effect = EffectOf(*game.AllRoundScorings.at(static_cast<std::size_t>(scoring)));
    // The last round keeps its usual reward even in this scenario.
    const bool inPower = game.CurrentChallenge == ChallengeType::AllHailTheBugKing && round < Game::LastRound;
    // This changes the sign of the first gain and leaves its amount alone.
    if (inPower) effect[0].Gain[0].Sign = SignOf(Resource::PowerAmount);
    return effect;
}

BuiltCounts CountsOf(const Game& game, const Player& player) {
    const auto& held = player.Resources;
    BuiltCounts counts{.Kind = KindOf(player), .Name = NameOnScreen(game, player)};
    // The order is fixed, because the list carries no names. Both academies share one entry, so a
    // player with one of each shows 2.
    counts.Buildings = {held[Resource::Mines],
                        held[Resource::TradingStations],
                        held[Resource::ResearchLabs],
                        held[Resource::PlanetaryInstitute],
                        held[Resource::Academy1] + held[Resource::Academy2],
                        held[Resource::Vessaformer]};
    // The place in the list is the number of the planet type, so a type without settled planets
    // still needs its entry of 0.
    for (int kind = 0; kind < +PlanetType::COUNT; kind++) {
        const auto type = static_cast<PlanetType>(kind);
        counts.Planets.push_back(MapController::NumberOfPlanetsOfType(game.Map, player, type, true));
    }
    return counts;
}

}  // namespace

// What the panel shows

bool RoundInfoPanelManager::Renew() { return Replace(shown_, Draw()); }

// Without a game that is laid out, the result is an empty picture with round 0, for which Title
// speaks of the setup.
RoundInfoPanelManager::Picture RoundInfoPanelManager::Draw() const {
    const auto game = ShownGame();
    if (!game || !IsLaidOut(*game)) return {};
    Picture picture{.Round = RoundOf(*game)};
    if (chosen_.first == Part::Round) picture.ChosenRound = chosen_.second;
    for (int round = 0; round <= Game::LastRound; round++) picture.Rewards.push_back({RewardOf(*game, round)});

    // After the end there is no next round. The empty list makes the loop below keep all players
    // in Order, although they have passed.
    const std::vector<Guid> next = IsOver(*game) ? std::vector<Guid>() : NextOrder(*game);
    for (const Guid& id : game->CurrentPlayerOrder) {
        // A player who passes leaves this list. If A is the first to pass among A, B and C, Order
        // becomes B, C. Next then holds A, B, C, or just A under the optional rule for the order
        // of passing.
        if (next.empty() || !game->Players[id].HasPassed) picture.Order.push_back(PlaceOf(*game, id));
    }
    for (const Guid& id : next) picture.Next.push_back(PlaceOf(*game, id));

    for (const RoundBooster& booster : game->RoundBoosters) {
        RoundBoosterEntry entry{.Booster = booster.Id, .Chosen = chosen_ == std::pair(Part::Booster, booster.Id)};
        // Find gives null for a booster without an owner. Holders then stays empty, and
        // FreeBoosters goes by that.
        if (const Player* owner = game->Players.Find(booster.Owner)) entry.Holders = {KindOf(*owner)};
        if (booster.Owner.IsEmpty() && IsPresent(*game)) entry.Highlight = HighlightLevel();
        picture.Boosters.push_back(entry);
    }

    // The standings are worked out once for all final scorings, and not before the first mines are
    // placed. Until then Places stays empty, which FinalsNote takes as a sign to say nothing.
    std::optional<Standings> standings;
    if (game->GamePhase >= GamePhase::InitialMinePlacementPhase) standings.emplace(*game);
    for (std::size_t i = 0; i < game->EndScorings.size(); i++) {
        const int scoring = game->EndScorings[i];
        FinalScoringEntry entry{.Name = Words::FinalScoring(scoring),
                                .Sign = SignOf(static_cast<SpecificEndScoring>(scoring)),
                                .Chosen = chosen_ == std::pair(Part::Final, static_cast<int>(i))};
        if (standings) {
            for (const Standings::Place& place : standings->FinalScorings[i]) {
                const Player* player = game->Players.Find(place.PlayerId);
                entry.Places.push_back({player ? KindOf(*player) : -1, place.Value, place.Points});
            }
        }
        picture.Finals.push_back(entry);
    }
    for (const Guid& seat : game->PlayerGuidsSorted) picture.Counts.push_back(CountsOf(*game, game->Players[seat]));
    return picture;
}

// With a LastRound of 5, round 6 still shows its number, and 7 means that the game is over.
QString RoundInfoPanelManager::Title() const {
    if (Round() == 0) return Translate("Specific/Setup");
    return Round() > Game::LastRound + 1 ? Translate("Specific/GameOver")
                                         : Translate("Specific/RoundNumber").arg(Round());
}

// Boosters() returns a copy, so removing entries here leaves shown_ as it is.
QList<RoundBoosterEntry> RoundInfoPanelManager::FreeBoosters() const {
    QList<RoundBoosterEntry> boosters = Boosters();
    boosters.removeIf([](const RoundBoosterEntry& entry) { return !entry.Holders.isEmpty(); });
    return boosters;
}

// The order of the tests matters, because the number after the end also passes the test for the
// last round. With a LastRound of 5, 7 gives no note and 6 gives the one for the last round.
QString RoundInfoPanelManager::BoosterNote() const {
    if (Round() > Game::LastRound + 1) return {};
    if (Round() > Game::LastRound) return Translate("RoundBoosters/LastRound");
    if (IsAsked()) return Translate("RoundBoosters/ChooseOne");
    return Translate(Round() == 0 ? "RoundBoosters/ChosenLater" : "RoundBoosters/TakeOne");
}

// The first entry speaks for all, since Draw fills the places of every final scoring or of none. A
// moment from the history takes precedence over the state of the round.
QString RoundInfoPanelManager::FinalsNote() const {
    if (Finals().isEmpty() || Finals()[0].Places.isEmpty()) return {};
    if (ports::HistoryPanelManager::Instance().Moment()) return Translate("Scoring/IfOverThen");
    return Translate(Round() > Game::LastRound + 1 ? "Scoring/Final" : "Scoring/IfOverNow");
}

// What the player can choose

void RoundInfoPanelManager::Drop() {
    // playerId_ and gameId_ keep their values here. Take relies on that when it sends its answer
    // after this call.
    ask_ = Ask::Nothing;
    chosen_ = {};
    ports::Bar().ClearSelection(this);
    SetHighlight(HighlightType::None, false);
    UpdateView();
}

// Drop has to come first, because it would set the new ask_ back to Nothing. The game's id is
// stored now, so that a later answer goes to the game that asked.
void RoundInfoPanelManager::Start(Ask ask, const Guid& playerId) {
    Drop();
    ask_ = ask;
    playerId_ = playerId;
    gameId_ = MessageManager::Instance().GameId();
}

void RoundInfoPanelManager::DoAnyAction(const Guid& playerId) {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    // In the last round a pass brings no booster, so this panel doesn't offer it. Start runs even
    // then, to clear what an earlier turn left behind.
    const bool canPass = !game.Players[playerId].TakenMainAction && game.CurrentRoundIndex < Game::LastRound;
    Start(canPass ? Ask::FreeTurn : Ask::Nothing, playerId);
    if (canPass) SetHighlight(HighlightType::Glow, true);
}

void RoundInfoPanelManager::AnyActionDone() { Drop(); }

void RoundInfoPanelManager::DoSelectRoundBooster(const Guid& playerId) {
    // A player who closes the panel finds the boosters in the right column.
    Show();
    Start(Ask::Booster, playerId);
    ports::PutQuestion(Translate("CallToAction/SelectRoundBooster"));
    // The bar receives the address of this object, so it has to outlive the call.
    static const ShownBoosters boosters;
    ports::Bar().ShowChoicesOn(&boosters);
    for (const RoundBooster& booster : GameHolder::Instance().CurrentGame().Data->RoundBoosters) {
        if (!booster.Owner.IsEmpty()) continue;
        ports::Bar().AddAction({.Text = Words::Booster(booster.Id),
                                .Act = [this, id = booster.Id] { Take(id); },
                                .Name = "Booster" + QString::number(booster.Id)});
    }
    // This has to follow Start, whose Drop turns the highlight off.
    SetHighlight(HighlightType::Pulse, true);
}

// Closing the panel removes the mark but leaves ask_ alone, so a pending question stays open.
void RoundInfoPanelManager::Hide() {
    GamePanel::Hide();
    if (chosen_.first != Part::None) Choose();
}

void RoundInfoPanelManager::Reset() {
    GamePanel::Reset();
    Drop();
}

// Called without arguments, this removes the mark. It also clears the selection in the bar, so
// callers must call Select after it, not before.
void RoundInfoPanelManager::Choose(Part part, int which) {
    ports::Bar().ClearSelection(this);
    chosen_ = {part, which};
    // At once, because the focus begins at the chosen booster when a click there has opened this panel.
    if (Renew()) Q_EMIT changed();
}

// The round counts from 0 here and from 1 in the title, so 2 appears as round 3. A lesson can
// refuse the choice before anything changes, and it hears about the scoring, not the round.
void RoundInfoPanelManager::chooseRound(int round) {
    const auto game = ShownGame();
    if (!game) return;
    const int scoring = game->RoundScorings.at(static_cast<std::size_t>(round));
    if (!ports::Lessons().Allows(Step::SelectRoundScoring, scoring)) return;
    Choose(Part::Round, round);
    ports::Bar().Select(this, {.Title = Translate("Specific/RoundNumber").arg(round + 1),
                               .Text = Words::AboutRoundScoring(scoring, RewardOf(*game, round)),
                               .Cancel = [this] { Choose(); }});
    ports::Lessons().Happened(Step::SelectRoundScoring, scoring);
}

// The mark goes by the place in the list, while the texts and the lesson go by the number of the
// scoring found there.
void RoundInfoPanelManager::chooseFinal(int index) {
    const auto game = ShownGame();
    if (!game) return;
    const int scoring = game->EndScorings.at(static_cast<std::size_t>(index));
    if (!ports::Lessons().Allows(Step::SelectEndScoring, scoring)) return;
    Choose(Part::Final, index);
    QStringList sentences{Words::AboutFinalScoring(scoring), Translate("Scoring/FinalPoints")};
    if (game->PlayerGuidsSorted.size() == 2) sentences << Translate("Scoring/Rival");
    ports::Bar().Select(this, {.Title = Words::FinalScoring(scoring),
                               .Text = TranslateJoined("Generic/Sentences", sentences),
                               .Cancel = [this] { Choose(); }});
    ports::Lessons().Happened(Step::SelectEndScoring, scoring);
}

void RoundInfoPanelManager::chooseBooster(int booster) {
    const auto game = ShownGame();
    if (!game || !ports::Lessons().Allows(Step::SelectRoundBooster, booster)) return;
    Choose(Part::Booster, booster);
    ports::ActionBar::Selection selection{.Title = Words::Booster(booster),
                                          .Text = Words::AboutBooster(booster, WatchingPlayer(*game))};
    selection.Cancel = [this] { Choose(); };
    const auto chosen = std::ranges::find(game->RoundBoosters, booster, &RoundBooster::Id);
    const Player* owner = chosen == game->RoundBoosters.end() ? nullptr : game->Players.Find(chosen->Owner);
    // The name is escaped, so that characters with a meaning in HTML appear as they were typed.
    if (owner) selection.Note = Translate("RoundBoosters/Held").arg(NameOnScreen(*game, *owner).toHtmlEscaped());
    // Without a button the booster can just be read about. That is the case when the player may
    // not act, looks at another moment of the game, or taps a booster that someone holds.
    if (ask_ != Ask::Nothing && IsPresent(*game) && IsFree(*game, booster)) {
        selection.Commit = IsAsked() ? ports::ActionBar::Button{.Text = Translate("RoundBoosters/Take"),
                                                                .Act = [this, booster] { Take(booster); }}
                                     : ports::ActionBar::Button{.Text = Translate("RoundBoosters/PassAndTake"),
                                                                .Act = [this, booster] { Pass(booster); },
                                                                .Sign = "pass"};
    }
    ports::Bar().Select(this, selection);
    ports::Lessons().Happened(Step::SelectRoundBooster, booster);
}

void RoundInfoPanelManager::Pass(int booster) {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    // Checked again here, because the booster may have been taken between the choice and the press
    // of the button.
    if (!ports::Lessons().Allows(Step::ConfirmRoundBooster) || !IsFree(game, booster)) return;
    // These values are copied before AnyActionDone, so the answers don't depend on what that call
    // changes.
    const Guid playerId = playerId_;
    const Guid gameId = gameId_;
    const int index = IndexOf(game, booster);
    ports::GamePanelManager::Instance().AnyActionDone();
    // The game first learns that the player passes, and then which booster goes with it. The two
    // answers must keep this order.
    MessageManager::Instance().RequestCompleteEnumList(playerId, {Enumerated::Pass}, gameId);
    MessageManager::Instance().RequestCompleteInteger(playerId, index, gameId);
    Hide();
    ports::Lessons().Happened(Step::ConfirmRoundBooster);
}

void RoundInfoPanelManager::Take(int booster) {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    // Drop below ends the question, so a second press stops at IsAsked and sends nothing.
    if (!IsAsked() || !ports::Lessons().Allows(Step::ConfirmRoundBooster) || !IsFree(game, booster)) return;
    const Guid playerId = playerId_;
    const int index = IndexOf(game, booster);
    // The question is cleared before the answer goes out, so that this can't wipe a new question
    // that the answer brings about.
    Drop();
    Hide();
    ports::EndQuestion();
    MessageManager::Instance().RequestCompleteInteger(playerId, index, gameId_);
    ports::Lessons().Happened(Step::ConfirmRoundBooster);
}

}  // namespace ulvar
