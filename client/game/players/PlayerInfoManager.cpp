/*
 * Ties the player strips to the seats of the game and decides when they may show new amounts.
 * LinkToGame deals out the seats from focus_ on, and UpdatePlayerSeatOrder turns the focus and
 * then links again. Requests to redraw are gathered until the end of the frame. Each Redraw tells
 * the strips whether queued displays will still move resources, and strips that have to wait for
 * those are redrawn by a check in every frame.
 */
#include "client/game/players/PlayerInfoManager.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/PlayerNames.h"
#include "client/elements/Words.h"
#include "client/foundation/dialogs/Message.h"
#include "client/foundation/transitions/Animations.h"
#include "client/ports/game/Factions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Planning.h"
#include "client/ports/identity/People.h"
#include "client/ports/tutorial/Tutorial.h"

#include <map>

namespace ulvar {

namespace {

// True if the command is of one of the listed types or derived from one. The fold stops at the
// first match.
template <typename... Commands>
bool IsOneOf(const ICommand& command) {
    return (dynamic_cast<const Commands*>(&command) || ...);
}

/// Whether the command moves resources. Until it has been shown, the game has amounts that the strips don't show yet.
bool MovesResources(const CommandPtr& command) {
    return IsOneOf<DisplayGainResourceCommand, DisplaySpendResourceCommand, DisplayLosingExcessResourcesCommand,
                   DisplayMovePowerCommand, DisplayBurnPowerCommand, DisplayBurnBrainstoneCommand,
                   DisplayMoveBrainstoneToVessaCommand, DisplaySpendBrainstoneCommand>(*command);
}

}  // namespace

PlayerInfoManager::PlayerInfoManager() {
    for (PlayerStrip*& strip : strips_) strip = new PlayerStrip(this);
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) {
        if (AreAnimationsSkipped()) std::ranges::for_each(strips_, &PlayerStrip::EndSteps);
        const bool isWaiting = std::ranges::any_of(strips_, &PlayerStrip::AwaitsRedraw);
        // With an empty queue, Redraw finds no resource move ahead, so the waiting strips are told
        // that nothing more will move.
        if (isWaiting && Dispatcher::Instance().QueuedDisplays().empty()) Redraw();
    });
}

// The seats go round from the focus: with three players and focus 2 the strips get seats 2, 0 and
// 1, and the fourth gets an empty id. With no players the remainder by count_ is never computed.
void PlayerInfoManager::LinkToGame(const GamePtr& game) {
    const std::vector<Guid>& seats = game->PlayerGuidsSorted;
    count_ = static_cast<int>(std::min(seats.size(), strips_.size()));
    // When the strips change places, the numbers go with the players, because some gains may still wait.
    std::map<Guid, PlayerStrip::Numbers> numbers;
    // All numbers are collected before the first SetPlayer, because a later strip may need those
    // of an earlier one.
    for (PlayerStrip* strip : strips_) numbers[strip->PlayerId()] = strip->LastNumbers();
    for (int i = 0; i < static_cast<int>(strips_.size()); i++) {
        const Guid id = i < count_ ? seats[(focus_ + i) % count_] : Guid();
        // Unused strips have put their numbers under the empty id, so an empty seat must not look
        // there. It starts without numbers, as does a player who had no strip.
        const auto known = id.IsEmpty() ? numbers.end() : numbers.find(id);
        strips_[i]->SetPlayer(id, known == numbers.end() ? std::nullopt : std::optional(known->second));
    }
    Redraw();
    Q_EMIT changed();
}

void PlayerInfoManager::Reset() {
    // LinkToGame keeps the focus, so without this the next game would begin from the seat of the
    // last one.
    focus_ = 0;
    count_ = 0;
    for (PlayerStrip* strip : strips_) strip->SetPlayer({});
    Q_EMIT changed();
}

void PlayerInfoManager::UpdatePlayerInfos() {
    // Three calls in one frame lead to one Redraw and one UpdateAll. The panels are updated at
    // once, the strips only when the frame ends.
    if (redraw_.IsWaiting()) return;
    redraw_ = FrameLoop::Instance().EndOfFrame(this, [this] { Redraw(); });
    // The panels are updated as well, because they tell about the players, too.
    ports::GamePanelManager::Instance().UpdateAll();
}

void PlayerInfoManager::Redraw() {
    const std::shared_ptr<const Game> game = ShownGame();
    if (!game) return;
    const Dispatcher* queues = Dispatcher::InstanceOrNull();
    // While a past moment is shown, the queued displays don't matter, because they belong to the
    // present game.
    const bool isPast = ports::HistoryPanelManager::Instance().Moment() != nullptr;
    const bool willMove = !isPast && queues && std::ranges::any_of(queues->QueuedDisplays(), MovesResources);
    for (PlayerStrip* strip : strips_) strip->Redraw(*game, willMove);
}

ports::PlayerInfoController* PlayerInfoManager::FindPlayerInfo(const Guid& playerId) {
    const auto strip = std::ranges::find(strips_, playerId, &PlayerStrip::PlayerId);
    // Unused strips have an empty id, so a search for one would otherwise find such a strip.
    return playerId.IsEmpty() || strip == strips_.end() ? nullptr : *strip;
}

Guid PlayerInfoManager::FocusPlayer() const { return strips_[0]->PlayerId(); }

void PlayerInfoManager::UpdatePlayerSeatOrder(const Guid& playerId) {
    const GameData& game = GameHolder::Instance().CurrentGame();
    const std::vector<Guid>& seats = game.Data->PlayerGuidsSorted;
    int focus = focus_;
    if (ports::TutorialManager::Instance().InTutorial()) {
        focus = ports::TutorialManager::Instance().FocusPlayerIndex();
    } else if (ports::PlanningModeManager::Instance().Planning()) {
        // The planner keeps the focus whoever is asked, because in the copy all seats count as
        // local and the next test would follow each of them.
        focus = IndexOf(seats, OwnId());
    } else if (Contains(game.LocalPlayers, playerId)) {
        focus = IndexOf(seats, playerId);
    }
    // An unchanged focus also leaves the panels open. A negative index means that the seat wasn't
    // found.
    if (focus == focus_ || focus < 0) return;
    // This has to be set before LinkToGame, which deals out the strips by it.
    focus_ = focus;
    // The next player at this device hasn't opened the panels over the board.
    if (game.LocalPlayers.size() > 1) ports::GamePanelManager::Instance().HideAll(ports::GamePanelManager::Group::Full);
    LinkToGame(game.Data);
}

void PlayerInfoManager::SetHomePlanet(PlanetType planetType) {
    ports::FactionSelectorManager::Instance().TurnTo(planetType);
}

void PlayerInfoManager::ShowMaxResources(const Guid& playerId, Resource resource) {
    const GameData& game = GameHolder::Instance().CurrentGame();
    // When power is lost, there is no token that can move up. Other resources are lost for lack of room.
    const QString term = resource == Resource::PowerAmount ? "Players/MaxPower" : "Players/MaxResources";
    const QString words = WordsForSigns('<' + SignOf(resource) + '>');
    // Only a person alone at the device is addressed directly. When several share it, the notice
    // names the player.
    const bool isOwn = game.LocalPlayers == std::vector{playerId};
    ShowNotice(isOwn ? Translate(term + "Own").arg(words)
                     : Translate(term).arg(NameOnScreen(*game.Data, game.Data->Players[playerId]), words));
}

}  // namespace ulvar
