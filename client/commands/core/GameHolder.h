#pragma once

#include "client/core/Singleton.h"
#include "client/ports/Command.h"
#include "client/ports/Games.h"

#include <map>

namespace ulvar {

struct HalvexBaseSignal;

/// A player's answer, as the message that the platform gets.
using AnswerPtr = std::shared_ptr<HalvexBaseSignal>;

/// A game that is open on this device.
struct GameData {
    GamePtr Data;
    /// Whether the game is played on this device only, without the platform.
    bool IsLocal = false;
    /// The seats that people on this device play.
    std::vector<Guid> LocalPlayers;
    std::vector<Guid> AiPlayers;
    /// Whether the game stands at an earlier moment, and the moves since then are still to be shown.
    bool IsEarlier = false;
    /// The answers that go to the platform when the player ends the turn.
    std::vector<AnswerPtr> Unsent;
    /// The players' times that the platform sent last, while they still wait behind earlier moves.
    std::weak_ptr<ICommand> WaitingTimes;
};

/// All open games, and which of them is on screen:
///
///     GameData& current = GameHolder::Instance().CurrentGame();
///     if (Contains(current.LocalPlayers, playerId)) ...
class GameHolder : public Singleton<GameHolder> {
public:
    /// An entry keeps its address while other entries come and go.
    std::map<Guid, GameData> Games;

    /// The id of the game on screen, or an empty id without one.
    const Guid& CurrentGameGuid() const { return current_; }
    /// Puts a game on screen, or none. The game that was there is closed if stored elsewhere: a local game on the disk,
    /// an online game that is over on the platform. A local game that can't be saved stays open, at its undo point.
    void SetCurrentGameGuid(const Guid& gameId);

    /// The game on screen. Throws when there is none.
    GameData& CurrentGame();
    /// The game on screen, or nullptr when there is none. Can be called before a GameHolder exists.
    static GameData* CurrentGameOrNull();
    /// Whether this very copy of a game is on screen.
    static bool IsOnScreen(const GamePtr& copy);
    /// The game that is being played, or nullptr. During planning a copy is on screen, and this is the game behind it.
    static GameData* PlayedGameOrNull();
    GameData* Find(const Guid& gameId);

    /// Local games that were left and couldn't be saved. They are lost when the program ends.
    std::vector<GamePtr> LeftUnsaved() const;
    /// Saves all local games that aren't on the disk yet. False when the disk refuses one, which is lost when the
    /// program ends.
    bool SaveAll();

    /// Opens a game. If a game with the same id is open, the new one replaces it and keeps its seats and answers.
    GameData& SetGame(GamePtr game);

private:
    void LeaveGame();

    Guid current_;
};

/// The game that the views show: the game on screen, or the earlier moment of it that is chosen in the history. Nothing
/// without a game. A view must not keep the pointer after the call.
std::shared_ptr<const Game> ShownGame();

/// Whether the game is played on the platform: ranked, casual, or in a league or competition.
bool IsPlayedOnline(const Game& game);

/// Whether the player has to do something: answer a question of the game, or end the turn.
bool IsAwaited(const Game& game, const Guid& playerId);

/// A copy of the game with its history, on which play can go on. Undo points are such copies.
GamePtr CopyToPlayOn(const Game& game);

}  // namespace ulvar
