/*
 * Answers the calls about games: playing, listing, inviting, and the chats and notes beside them.
 * A call that moves a game on finds its HostedGame, changes it and hands it to GoOnWith, which
 * sends out what the game has queued and has PlayComputers look for a computer's turn; that turn
 * ends in GoOnWith again, until no computer has to move. Games holds the games themselves, while
 * archive marks, chats and notes live in memory shared by the handlers that use them.
 */
#include "rules/base/HalvexConstants.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/SocialMessages.h"
#include "server/BackendGameLogicController.h"
#include "tests/platform/PlatformServer.h"

#include <QPointer>

namespace ulvar {

// Has to follow every change to a game, or its messages stay queued and computers do not move. The
// game is captured by reference and must still exist when the timer fires.
void PlatformServer::GoOnWith(HostedGame& game) {
    std::map<Guid, std::vector<std::string>> messages;
    // One push for each receiver, with their messages in the order in which the game queued them:
    // A1, B1, A2 becomes A1 and A2 for A, and B1 for B.
    for (const HostedGame::Push& push : game.TakePushes()) messages[push.Receiver].push_back(push.Message);
    for (const auto& [receiver, texts] : messages) Push(receiver, texts);
    // Even with no delay this waits for the event loop, so the handler that called can finish its
    // reply before a computer moves. It also keeps a row of computer turns from nesting ever
    // deeper.
    QTimer::singleShot(0, this, [&game, this] { PlayComputers(game); });
}

// Plays one computer turn at most; GoOnWith brings the next.
void PlatformServer::PlayComputers(HostedGame& game) {
    // Several calls may reach GoOnWith while a computer is still thinking. Without this check the
    // same turn would be thought out, and played, twice.
    if (thinking_.contains(&game)) return;
    const auto think = game.ThinkAboutComputerTurn();
    if (!think) return;
    const auto play = [&game, this](const HostedGame::ComputerTurn& turn) {
        // The mark must be gone before the next PlayComputers, or that one would return at once
        // and the following computer would never move. When nothing is thought aside there is no
        // mark, and erasing does nothing.
        thinking_.erase(&game);
        game.PlayComputerTurn(turn);
        GoOnWith(game);
    };
    if (!ThinksAside) return play(think());
    thinking_.insert(&game);
    // The capture turn = think() is evaluated on the thinking thread, and only the finished turn
    // is handed back to the server's own thread. So the slow part blocks nobody, and play changes
    // the game and thinking_ where the other handlers do.
    thinkers_.start([=, this] { QMetaObject::invokeMethod(this, [play, turn = think()] { play(turn); }); });
}

// For use before a new game is created, as a game that exists already counts: with MaxOpenGames
// running ones this throws.
void PlatformServer::RequireRoomForGame(const Guid& account) const {
    if (std::ssize(Games.RunningGamesOf(account)) >= HalvexConstants::MaxOpenGames)
        throw std::runtime_error("Nobody plays more games at a time");
}

void PlatformServer::AddGameCalls() {
    // For commands that need nothing but the game and the player. The member pointer names the
    // method that performs them, which returns the number for the reply.
    const auto command = [this](const HubCall<GuidSignal, GameCommandReplySignal>& call,
                                int (HostedGame::*perform)(const Guid& account)) {
        On(call, [=, this](const Guid& account, const GuidSignal& signal) {
            HostedGame& game = Games.Find(signal.Guid);
            GameCommandReplySignal reply;
            reply.CurrentMessageSequence = (game.*perform)(account);
            GoOnWith(game);
            return reply;
        });
    };
    command(GameCalls::SurrenderGame, &HostedGame::Surrender);
    command(GameCalls::EndGameBecauseOfDueTime, &HostedGame::EndGameBecauseOfDueTime);

    On(GameCalls::EndTurn, [this](const Guid& account, const EndTurnSignal& turn) {
        HostedGame& game = Games.Find(turn.GameId);
        GameCommandReplySignal reply;
        // The sequence is taken before GoOnWith, so it belongs to this turn and not to the
        // computer turns that follow it.
        reply.CurrentMessageSequence = game.EndTurn(account, turn.Signals.value(), turn.S);
        GoOnWith(game);
        return reply;
    });
    On(GameCalls::RequestGameMessages, [this](const Guid& account, const IntegerSignal& first) {
        HostedGame& game = Games.Find(first.GameId);
        // The reply is empty; what the game queues in return goes out as pushes through GoOnWith.
        game.RequestGameMessages(account, static_cast<int>(first.Integer));
        GoOnWith(game);
        return EmptySignal();
    });
    On(GameCalls::GameAsTurnSteps, [this](const Guid&, const GuidSignal& signal) {
        GameAsTurnStepsReplySignal reply;
        reply.GameAsTurnSteps = Games.Find(signal.Guid).Stored();
        return reply;
    });
    On(GameCalls::SendOfflineActions, [this](const Guid& account, const SendOfflineActionsSignal& signal) {
        Games.Find(signal.GameId)
            .SaveOfflineActions(account, signal.S,
                                FromJson<std::vector<AIActionHolder>>(*signal.SerializedAiActionHolderList));
        return EmptySignal();
    });

    // Lists

    const auto archived = std::make_shared<std::set<std::pair<Guid, Guid>>>();
    On(GameCalls::ArchiveGame, [archived](const Guid& account, const GuidSignal& game) {
        archived->insert({account, game.Guid});
        return EmptySignal();
    });
    On(GameCalls::MyGamesCompact, [this, archived](const Guid& account, const EmptySignal&) {
        MyGamesCompactReplySignal reply({}, {}, {}, Games.UtcNow());
        reply.UserId = account;
        for (const Guid& id : Games.GamesOf(account)) {
            const Game& game = Games.Find(id).State();
            const bool isReady = Contains(*game.NetworkGameInfos->Ready, account);
            // The order of the questions matters: an ended game is listed as ended even if the
            // player never accepted it, and only a game still open and not accepted is an
            // invitation.
            auto& list = game.MetaGameInfos.GameEnded ? reply.UnarchivedEndedGames
                         : isReady                    ? reply.RunningGames
                                                      : reply.Invites;
            if (!archived->contains({account, id}))
                list->push_back(BackendGameLogicController::CreateCompactGame(game));
        }
        return reply;
    });
    On(GameCalls::CompactGame, [this](const Guid&, const GuidSignal& signal) {
        return CompactGameReplySignal(BackendGameLogicController::CreateCompactGame(Games.Find(signal.Guid).State()));
    });
    // The running games that wait for this player, be it for input or for the end of a turn. Games
    // the player has not accepted are left out, as they are still invitations. The three calls
    // below share it, so the count and the lists agree.
    const auto awaiting = [this](const Guid& account) {
        std::vector<Guid> ids = Games.RunningGamesOf(account);
        std::erase_if(ids, [&](const Guid& id) {
            const Game& game = Games.Find(id).State();
            const bool isAwaited =
                Contains(game.AwaitingInputFromPlayers, account) || Contains(game.AwaitingEndTurnFromPlayers, account);
            return !isAwaited || !Contains(*game.NetworkGameInfos->Ready, account);
        });
        return ids;
    };
    On(GameCalls::MyRunningGamesWithMyTurnCount,
       [=](const Guid& account, const EmptySignal&) { return IntegerSignal(std::ssize(awaiting(account))); });
    On(GameCalls::MyRunningGamesIdWhereItsMyTurn, [=](const Guid& account, const EmptySignal&) {
        std::vector<GameEtagPointer> games;
        for (const Guid& id : awaiting(account)) games.push_back({.GameId = id});
        return ListSignal<GameEtagPointer>(games);
    });
    On(GameCalls::GetNextGame, [=, this](const Guid& account, const GuidSignal& current) {
        CompactGameReplySignal reply;
        // Each match replaces the one before: if A, B and C wait and B is current, the reply holds
        // C. If only the current game waits, CompactGame stays as it was made.
        for (const Guid& id : awaiting(account))
            if (id != current.Guid)
                reply.CompactGame = BackendGameLogicController::CreateCompactGame(Games.Find(id).State());
        return reply;
    });

    // Whole games

    const auto wholeGames = [this](const Guid& account, const std::vector<Guid>& ids) {
        MyGamesReplySignal reply({}, {}, Games.UtcNow(), account);
        for (const Guid& id : ids) {
            const Game& game = Games.Find(id).State();
            auto& list = game.MetaGameInfos.GameEnded ? reply.UnarchivedEndedGames : reply.Games;
            // With what it takes to create the game anew.
            NetworkGameInfos infos = NetworkGameInfos::WithSettingsOf(*game.NetworkGameInfos);
            infos.Version = game.NetworkGameInfos->Version;
            // The settings go onto a fresh copy, so the hosted game keeps its own
            // NetworkGameInfos.
            list->emplace_back(std::make_shared<Game>(game, true, false))->NetworkGameInfos = infos;
        }
        return reply;
    };
    On(GameCalls::MyGames,
       [=, this](const Guid& account, const EmptySignal&) { return wholeGames(account, Games.GamesOf(account)); });
    On(GameCalls::MultipleGames,
       [=](const Guid& account, const ListSignal<Guid>& games) { return wholeGames(account, games.Values.value()); });
    On(GameCalls::MyGamesStreamingWithoutSerialization,
       [=](const Guid& account, const GuidSignal& game) { return wholeGames(account, {game.Guid}); });
    On(GameCalls::MyGamesAsTurnSteps, [this](const Guid& account, const EmptySignal&) {
        MyGamesAsTurnStepsReply reply({}, {}, {}, Games.UtcNow(), account);
        for (const Guid& id : Games.GamesOf(account)) {
            const HostedGame& host = Games.Find(id);
            const auto isComputer = [](const auto& seat) { return seat.second.IsAI; };
            // Ended is asked first, so an ended game with a computer player is listed with the
            // ended ones and not with those of computers.
            auto& list = host.State().MetaGameInfos.GameEnded                    ? reply.UnarchivedEndedGames
                         : std::ranges::any_of(host.State().Players, isComputer) ? reply.GamesWithPlayerIsAi
                                                                                 : reply.Games;
            list->push_back(host.Stored());
        }
        return reply;
    });

    On(GameCalls::GetAdditionalGameDataAsJson, [this](const Guid&, const EmptySignal& signal) {
        return StringSignal(
            ToJson(BackendGameLogicController::GetAdditionalGameData(Games.Find(signal.GameId).State())));
    });
    // Every name ends in an error. The return type has to be written out, as a lambda that only
    // throws would otherwise return void.
    On(GameCalls::GetGameSetting, [](const Guid&, const StringSignal& name) -> StringSignal {
        throw std::runtime_error("There is no setting " + name.String.value_or(""));
    });

    // Invitations

    On(GameCalls::SetReady, [this](const Guid& account, const GuidSignal& game) {
        Games.Find(game.Guid).SetReady(account);
        GoOnWith(Games.Find(game.Guid));
        return EmptySignal();
    });
    On(GameCalls::CustomGame, [this](const Guid& account, const CustomGameSignal& signal) {
        // Comes first, so that a refused creator leaves no game and no invitations behind.
        RequireRoomForGame(account);
        const HalvexAccountInfo& creator = People.Find(account)->Profile;
        HostedGame& game = Games.StartCustomGame({.Id = account,
                                                  .Name = creator.DisplayName,
                                                  .AvatarElements = creator.AvatarElements,
                                                  .AvatarRank = creator.AvatarRank,
                                                  .ImageUrl = creator.ProfilePicUrl},
                                                 signal.CustomGameDescription.value());
        const auto settings = game.Stored().AdditionalGameData;
        for (const Guid& invited : game.State().PlayerGuidsSorted) {
            // Leaves out the creator and seats without an account, such as computers, who could
            // not receive anything. The invitations go out before GoOnWith, so people hear of the
            // game before they get its messages.
            if (invited == account || !People.Find(invited)) continue;
            NotifyCustomTwoPlayerGameCreated invitation("ulvar", game.State().Id, account,
                                                        settings->SortedPlayerNamePairs.value(), settings);
            invitation.GameId = game.State().Id;
            Push(invited, invitation);
        }
        GoOnWith(game);
        return GuidSignal(game.State().Id);
    });
    On(GameCalls::CustomGameReply, [this](const Guid& account, const CustomGameReplySignal& signal) {
        HostedGame& game = Games.Find(signal.GameId);
        // A copy, because after a refusal has called the game off, the loop below still needs to
        // know whom to tell.
        const std::vector<Guid> players = game.State().PlayerGuidsSorted;
        // Strangers and those who have already accepted are turned away alike, so nobody can
        // accept twice or refuse after accepting.
        if (!Contains(players, account) || Contains(*game.State().NetworkGameInfos->Ready, account))
            throw std::runtime_error("Nobody has asked");
        // The others play on with the computer that has taken the seat.
        if (game.State().Players[account].IsAI) throw std::runtime_error("A computer has this seat");
        // One refusal calls the game off for everybody. From here on the game may be used only if
        // the answer was yes, which is why GoOnWith depends on it.
        signal.Accept ? game.SetReady(account) : Games.CallOff(signal.GameId);
        NotifyCustomTwoplayerGameAnswerStremMessage answer;
        answer.Answer = signal.Accept;
        answer.AcceptorName = People.Find(account)->Profile.DisplayName;
        answer.GameId = signal.GameId;
        for (const Guid& player : players)
            if (player != account) Push(player, answer);
        if (signal.Accept) GoOnWith(game);
        return EmptySignal();
    });

    // What belongs to a game and does not change it

    // Its pictures never change.
    On(GameCalls::GetChangedFiles,
       [](const Guid&, const ListSignal<FileAndTime>&) { return ListSignal<Text>(std::vector<Text>{}); });
    const auto chats = std::make_shared<std::map<Guid, ChatThread>>();
    On(GameCalls::ChatInGame, [=, this](const Guid& account, const ChatInGameSignal& signal) {
        ChatThreadMessage line = signal.ChatThreadMessage.value();
        // Sender and time are set here, whatever the signal says about them.
        line.Sender = account;
        line.TimeUTC = Games.UtcNow();
        (*chats)[signal.GameId].AddChatMessage(line);
        NotifyNewChatMessage news;
        news.Msg = line;
        news.TargetType = ChatTargetType::Game;
        news.GameId = signal.GameId;
        // The sender gets the line too, unlike in a chat between friends, where only the other one
        // does.
        for (const Guid& player : Games.Find(signal.GameId).State().PlayerGuidsSorted) Push(player, news);
        return EmptySignal();
    });
    On(GameCalls::RequestChatThreadForGame, [=](const Guid&, const GuidSignal& game) {
        ChatThreadSignal reply;
        // A game in which nobody has written yet gets an empty thread here.
        reply.ChatThread = (*chats)[game.Guid];
        return reply;
    });
    // By account and game, so each player reads only their own notes. A missing text is stored as
    // an empty one, and a game without notes answers with an empty text.
    const auto notes = std::make_shared<std::map<std::pair<Guid, Guid>, std::string>>();
    On(GameCalls::SetNotesForGame, [=](const Guid& account, const StringSignal& text) {
        (*notes)[{account, text.GameId}] = text.String.value_or("");
        return EmptySignal();
    });
    On(GameCalls::GetNotesForGame, [=](const Guid& account, const EmptySignal& signal) {
        return StringSignal((*notes)[{account, signal.GameId}]);
    });
}

}  // namespace ulvar
