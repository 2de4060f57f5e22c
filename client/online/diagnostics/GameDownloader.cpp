/*
 * Fetches games from the platform or from a player's report, and either keeps them on this device
 * as local games or shows them at once. Typed text becomes an id through ReadId, and an empty id
 * ends the request before anything is sent. The answers arrive later in callbacks, which store the
 * game through Keep, display its last turn or turn it into a replay. Requests about the game on
 * screen take it from GameHolder instead.
 */
#include "client/online/diagnostics/GameDownloader.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/core/Db.h"
#include "client/core/Numbers.h"
#include "client/core/Options.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/Web.h"
#include "client/stage/FrameLoop.h"
#include "rules/model/Game.h"

namespace ulvar {

namespace {

/// The id in the text, in full or in the short form of the log. Empty when the text is no id.
Guid ReadId(const QString& text) {
    if (const std::optional<Guid> id = Guid::Parse(text.trimmed().toStdString())) return *id;
    // FromShortText reports bad text by throwing. That becomes a log entry and an empty id, so
    // callers need only test IsEmpty().
    try {
        return FromShortText(text.trimmed());
    } catch (const std::invalid_argument& error) {
        Db::LogError(error.what());
        return {};
    }
}

GameReplayData ReplayOf(const Game& game) {
    // The game must have its NetworkGameInfos, as value() throws without them.
    const NetworkGameInfos& infos = game.NetworkGameInfos.value();
    GameReplayData replay;
    replay.GameId = game.Id;
    replay.PlayerOrder = game.PlayerGuidsSorted;
    replay.AdditionalGameData = infos.AdditionalGameData;
    replay.GameStartTime = game.MetaGameInfos.GameStartDate;
    replay.GameEndTime = FrameLoop::UtcNow();
    replay.Version = infos.Version;
    replay.TurnSteps = game.TurnSteps;
    for (const auto& [id, player] : game.Players) {
        ReplayPlayerInfo info{.Name = player.Name,
                              .AvatarElements = player.AvatarElements,
                              .AvatarRank = player.AvatarRank,
                              .ProfilePic = player.ImageUrl,
                              .Elo = -1};
        // A player without an entry keeps an Elo of -1, and a missing list counts as an empty one.
        // If an account has several entries, the last one counts.
        for (const MatchResult& result : infos.EloMatchResults.value_or(std::vector<MatchResult>())) {
            if (result.AccountId == id) info.Elo = result.RankingPoints;
        }
        replay.PlayerDict.Set(id, std::move(info));
    }
    return replay;
}

void Show(const GameReplayData& replay) {
    // The callback holds its own copy, because the caller's replay may be part of a reply that is
    // gone when the transition ends.
    ports::TransitionQueueManager::Instance().Play("ToLoadingScreen").Always([replay] {
        Lifecycle::DisplayReplayGame(replay);
    });
}

}  // namespace

void GameDownloader::Keep(const GamePtr& game) {
    // The type is set before Save, so the stored game is already a local one.
    game->MetaGameInfos.GameType = GameType::Local;
    SavedGames::Instance().Save(*game);
    ports::OnlinePlayManager::Instance().AddGameForDebugging(game);
}

void GameDownloader::fetch(const QString& text) {
    const Guid id = ReadId(text);
    if (!id.IsEmpty()) ports::GameByTurnstepDownloader::Instance().GetGame(id).Done(this, Keep);
}

void GameDownloader::fetchRanked(const QString& text) {
    const Guid id = ReadId(text);
    if (id.IsEmpty()) return;
    // Unlike fetch, this stores nothing: the type is changed on the downloaded game, which goes
    // straight to the display.
    ports::GameByTurnstepDownloader::Instance().GetGame(id).Done(this, [](const GamePtr& game) {
        game->MetaGameInfos.GameType = GameType::Ranked;
        Lifecycle::DisplayLastTurnOf(game);
    });
}

void GameDownloader::showLastTurn() {
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    // The download goes by the platform's id, so a local game is passed over.
    if (current && !current->IsLocal)
        ports::GameByTurnstepDownloader::Instance().GetGame(current->Data->Id).Done(this, Lifecycle::DisplayLastTurnOf);
}

void GameDownloader::fetchReported(const QString& text) {
    const Guid id = ReadId(text);
    if (id.IsEmpty()) return;
    const QString address = Options<ConnectionOptions>().IdentitySettings.AccountApi + "/api/GameBug/GameAsJson?id=";
    // The id is sent in its full form, even if the text held the short one.
    ports::Web::Instance()
        .Send({.Url = address + QString::fromStdString(id.ToString())})
        .Fail(this, [](const WebReply& reply) { Db::LogError(reply.Error); })
        .Done(this, [](const WebReply& reply) {
            // A body that can't be parsed throws, and the exception must not leave the callback. A
            // body that parses but has an empty Id holds no game, so it isn't kept.
            try {
                const auto game = std::make_shared<Game>(FromJson<Game>(reply.Body.toStdString()));
                game->Id.IsEmpty() ? Db::LogError("No game came with this report") : Keep(game);
            } catch (...) {
                Db::LogException("The game of a report cannot be read", std::current_exception());
            }
        });
}

void GameDownloader::showReplay(const QString& text) {
    const Guid id = ReadId(text);
    if (id.IsEmpty()) return;
    ports::Platform::Instance()
        .Call(SocialCalls::ConcreteReplay, GuidSignal(id))
        .Done(this, [this, id](const GameReplayDataSignal& reply) {
            // A reply without a replay, or with an empty GameId in it, means that none is stored.
            // The game is then downloaded by the same id, and ReplayOf builds a replay from its
            // turn steps.
            if (reply.Replay && !reply.Replay->GameId.IsEmpty()) return Show(*reply.Replay);
            ports::GameByTurnstepDownloader::Instance().GetGame(id).Done(
                this, [](const GamePtr& game) { Show(ReplayOf(*game)); });
        });
}

void GameDownloader::copyGameOnScreen() {
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    if (!current) return;
    const GamePtr copy = CopyToPlayOn(*current->Data);
    // Changes the copy, so that an online game on screen keeps its own type.
    copy->MetaGameInfos.GameType = GameType::Local;
    SavedGames::Instance().Save(*copy);
}

void GameDownloader::deleteLocalGames() {
    // Goes by the names in SavedGames, so games the user has saved go too, not only the copies
    // made here.
    for (const QString& name : SavedGames::Instance().Names()) SavedGames::Instance().Remove(name);
}

}  // namespace ulvar
