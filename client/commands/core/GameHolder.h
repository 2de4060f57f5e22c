#pragma once

#include "client/core/Singleton.h"
#include "client/ports/Games.h"

#include <map>

namespace ulvar {

/// A game that is open on this device.
struct GameData {
    GamePtr Data;
    /// Played on this device only, without the platform.
    bool IsLocal = false;
    /// The seats that people on this device play.
    std::vector<Guid> LocalPlayers;
    /// The seats that the computer plays in a local game.
    std::vector<Guid> AiPlayers;
    /// It stands at an earlier moment: what the others have done since is still to be shown.
    bool IsEarlier = false;
};

/// All open games, and which of them is on screen:
///
///     GameData& current = GameHolder::Instance().CurrentGame();
///     if (Contains(current.LocalPlayers, playerId)) ...
class GameHolder : public Singleton<GameHolder> {
public:
    /// Entries stay where they are while others come and go.
    std::map<Guid, GameData> Games;

    /// Nobody's while no game is on screen.
    const Guid& CurrentGameGuid() const { return current_; }
    /// Puts a game on screen, or none. A local game that is left has its place on the disk; one that the disk has
    /// refused stays here, at its undo point. An online game that is over has its place on the platform.
    void SetCurrentGameGuid(const Guid& gameId);

    /// The game on screen. Throws when there is none.
    GameData& CurrentGame();
    /// The same, or nothing, also while nobody holds any games.
    static GameData* CurrentGameOrNull();
    /// The game that people play: while they plan moves on a copy of it, the copy is on screen. Nothing without one.
    static GameData* PlayedGameOrNull();
    /// An open game, or nothing.
    GameData* Find(const Guid& gameId);

    /// Local games that people have left and the disk has refused. They end with the program.
    std::vector<GamePtr> LeftUnsaved() const;
    /// By now there may be room for them.
    void SaveLeft();

    /// Opens the game, or puts it in the place of an open one with its id, whose seats stay.
    GameData& SetGame(GamePtr game);

private:
    void LeaveGame();

    Guid current_;
};

/// What the views of the game show: the game on screen, or the earlier moment of it that people have chosen in the
/// history. Nothing without a game. They never change it, and keep it no longer than a call.
std::shared_ptr<const Game> ShownGame();

/// Played on the platform, ranked, casual or in a tournament.
bool IsPlayedOnline(const Game& game);

/// The game waits for the player's answer, or for the end of the player's turn.
bool IsAwaited(const Game& game, const Guid& playerId);

/// A copy with its history, on which play can go on: an undo point, or what undo returns to.
GamePtr CopyToPlayOn(const Game& game);

}  // namespace ulvar
