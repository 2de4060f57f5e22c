/*
 * Starts and reopens games from the menu. Local games and scenarios turn seats and settings into a
 * Lifecycle::NewGame, which is displayed at once; a custom game is ordered from the platform and
 * appears in the list of running games. The online paths first play the transition to the loading
 * screen, then wait for an answer and check again before they touch the screen, because another
 * game may have been opened meanwhile. Failures that need a message go through
 * TellOverRunningGames.
 */
#include "client/menu/start/GameStarts.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/lifecycle/OntoScreen.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/Message.h"
#include "client/menu/newgame/GameSettings.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/Calls.h"
#include "client/stage/FrameLoop.h"
#include "rules/engine/GameLogicController.h"
#include "rules/model/Json.h"

#include <algorithm>
#include <random>

namespace ulvar {

namespace {

constexpr int LocalTurnMinutes = 3600;
constexpr int CustomTurnMinutes = 1440;
constexpr double LongestOrderSeconds = 15;

void ShuffleIfWanted(std::vector<GameStarts::Seat>& seats) {
    // Whole seats are shuffled, so each player keeps the faction and the account.
    if (GameSettings::IsShuffled()) std::ranges::shuffle(seats, std::mt19937(std::random_device()()));
}

std::vector<Faction> FactionsOf(const std::vector<GameStarts::Seat>& seats) {
    std::vector<Faction> factions;
    for (const GameStarts::Seat& seat : seats) factions.push_back(seat.Faction);
    return factions;
}

void Start(const std::vector<GameStarts::Seat>& seats, const UlvarAdditionalData& settings) {
    Lifecycle::NewGame game{.Local = true,
                            .GameType = GameType::Local,
                            .GameId = Guid::NewGuid(),
                            .TurnTimeInMinutes = LocalTurnMinutes,
                            .AdditionalGameData = std::make_shared<UlvarAdditionalData>(settings)};
    for (const GameStarts::Seat& seat : seats) {
        PlayerIdNamePic player;
        player.Id = Guid::NewGuid();
        player.Name = seat.Player.Name.toStdString();
        player.isAI = seat.Player.IsComputer;
        (player.isAI ? game.AiPlayers : game.LocalPlayers).push_back(player.Id);
        // The id is copied above, before the player is moved from. This list keeps the order of
        // all seats, while the two lists of ids part computers from people.
        game.PlayerIdNamePics.push_back(std::move(player));
    }
    Lifecycle::DisplayStartGame(game);
}

bool IsGameOnScreen() { return !GameHolder::Instance().CurrentGameGuid().IsEmpty(); }

/// Opens the curtain before the menu, and shows `person` a message over the list of running games. If a game has been
/// opened or somebody else has signed in meanwhile, there is no message.
void TellOverRunningGames(const QString& text, const Guid& person = OwnId()) {
    if (IsGameOnScreen()) return;
    ports::TransitionQueueManager::Instance().Play("MenuStart").Always([text, person] {
        // A caller that has waited passes the id it kept at the start, because the default would
        // be whoever is signed in by then.
        if (IsGameOnScreen() || person != OwnId()) return;
        ShowMessage(text);
        ports::MenuScreen().RunningClicked();
    });
}

}  // namespace

void GameStarts::StartLocal(std::vector<Seat> seats, bool fixedSeats) {
    if (!fixedSeats) ShuffleIfWanted(seats);
    // Factions are read after the shuffle, so that their order matches the seats.
    UlvarAdditionalData settings = GameSettings::Read(FactionsOf(seats));
    if (const auto seed = GameSettings::TakeSeed()) settings.RandomSeed = *seed;
    Start(seats, settings);
}

void GameStarts::StartScenario(const std::vector<Seat>& seats, ChallengeType scenario, int stars) {
    // The settings are filled from scratch and not by GameSettings::Read, so the choices for
    // ordinary games don't enter. The number of sectors follows the players the scenario asks for,
    // not the number of seats.
    const int players = GameLogicController::NumberOfPlayersInChallenge(scenario);
    UlvarAdditionalData settings;
    settings.GameType = GameType::Local;
    settings.OptionalRules.emplace(static_cast<std::size_t>(OptionalRuleOptions::COUNT));
    settings.NumSectors = GameLogicController::UsualNumberOfSectors(players);
    settings.Challenge = scenario;
    settings.ChallengeStars = stars;
    Start(seats, settings);
}

Promise<> GameStarts::StartCustom(std::vector<Seat> seats) {
    const Deferred<> ordered;
    ShuffleIfWanted(seats);
    std::vector<FriendInfo> players;
    for (const Seat& seat : seats) players.push_back(seat.Account);
    const UlvarAdditionalData settings = GameSettings::Read(FactionsOf(seats));
    ports::TransitionQueueManager::Instance().Play("ToLoadingScreen").Always([=, person = OwnId()] {
        OrderCustomGame(players, settings)
            .Done([ordered](const Guid& gameId) {
                // The order has succeeded even if another game is on the screen by now. Only the
                // way to the list is left out then.
                ordered.Resolve();
                if (IsGameOnScreen()) return;
                ports::TransitionQueueManager::Instance().Play("MenuStart");
                ports::MenuScreen().RunningClicked(gameId);
            })
            // The platform may have made the game although the answer was lost. Then the game is in the list.
            .Fail([=] {
                ordered.Reject();
                // Has to come before the call below, which opens the list.
                ports::OnlinePlayManager::Instance().OpenNextAtGamesOf(GameType::Casual);
                TellOverRunningGames(Translate("Menu/CustomGameFailed"), person);
            });
    });
    return ordered;
}

Promise<Guid> GameStarts::OrderCustomGame(std::vector<FriendInfo> players, const UlvarAdditionalData& settings) {
    CustomGameDescription order;
    order.Invitees = std::move(players);
    order.SerializedAdditionalGameData = ToJson(settings);
    order.TurnTimeInMinutes = CustomTurnMinutes;

    const Deferred<Guid> answer;
    // The timer isn't stopped by an answer, so it fires after a success too and relies on the
    // first outcome being final. An answer that takes longer than 15 seconds comes after the
    // caller has been told of a failure.
    FrameLoop::Instance().After(LongestOrderSeconds, nullptr, [answer] { answer.Reject(); });
    ports::Platform::Instance()
        .Call(GameCalls::CustomGame, CustomGameSignal(std::move(order)))
        .Done([answer](const GuidSignal& game) { game.Guid.IsEmpty() ? answer.Reject() : answer.Resolve(game.Guid); })
        .Fail([answer] { answer.Reject(); });
    return answer;
}

void GameStarts::ReopenLocal(const Guid& gameId, const QString& file) {
    // A game that could not be saved is still in memory.
    const GameData* open = file == SavedGames::NameOf(gameId) ? GameHolder::Instance().Find(gameId) : nullptr;
    // A file with another name than the game's own is opened from SavedGames, even if the game is
    // in memory.
    const GamePtr game = open ? open->Data : SavedGames::Instance().Open(file);
    game ? Lifecycle::DisplayReloadGame(game, true) : TellOverRunningGames(Translate("Menu/GameUnreadable"));
}

Promise<> GameStarts::ReopenOnline(const Guid& gameId) {
    // Taken before the transition and asked again after each wait. Once it says no, this call
    // leaves the screen alone.
    const auto isAwaited = OntoScreen::Await();
    const Promise<> closed = ports::TransitionQueueManager::Instance().Play("ToLoadingScreen");
    return closed.Then([isAwaited, gameId, person = OwnId()]() -> Promise<> {
        if (!isAwaited()) return Rejected();
        const Promise<GamePtr> download = ports::GameByTurnstepDownloader::Instance().GetGame(gameId);
        return CoverUntil(download)
            .Done([isAwaited](const GamePtr& game) {
                if (isAwaited()) Lifecycle::DisplayReloadGame(game, false);
            })
            .Fail([=] {
                if (!isAwaited()) return;
                // The cover can fail without the download having been rejected. Then there is no
                // reason to tell, and only the menu comes back.
                if (download.IsRejected())
                    return TellOverRunningGames(PushedNews::WhyNotLoaded(gameId, "Menu/GameUnavailable"), person);
                ports::TransitionQueueManager::Instance().Play("MenuStart");
            });
    });
}

}  // namespace ulvar
