/*
 * Defines the payloads by which games travel between client and platform: a turn's answers, single
 * games, a user's lists of games, and replays. Games come in several forms, from compact summaries
 * through turn steps to the full Game, and each form has its own reply types. Constructors move
 * their arguments into the fields and check nothing. Lists and records are optionals, so an absent
 * list differs from an empty one; the constructors that take lists make them present even when
 * they are empty.
 */
#pragma once

#include "rules/protocol/AnswerSignals.h"
#include "rules/protocol/OnlineGames.h"

/// Payloads of calls about games. In replies ServerTime is the platform's universal time and UserId the account that
/// the reply is for; ended games are listed until the user archives them.
namespace ulvar {

// Declared only, since the replies below refer to a game through TypeNamed or a shared pointer.
struct Game;

// The end of a turn, and decisions given ahead of one

/// The answers of one turn in the order in which they were given.
struct EndTurnSignal : HalvexBaseSignal {
    static constexpr bool LacksNoRecord = true;
    // Pointers to the base let answers of different kinds share one list. Copying the signal
    // copies the pointers, so both copies refer to the same answers. The order must be kept, as it
    // is the order of play.
    std::optional<std::vector<std::shared_ptr<HalvexBaseSignal>>> Signals;

    EndTurnSignal() = default;
    explicit EndTurnSignal(std::vector<std::shared_ptr<HalvexBaseSignal>> signals) : Signals(std::move(signals)) {}
    ULVAR_DERIVED_RECORD(EndTurnSignal, HalvexBaseSignal, Signals)
};

/// Moves as the JSON text of their list.
struct SendOfflineActionsSignal : HalvexBaseSignal {
    Text SerializedAiActionHolderList;

    SendOfflineActionsSignal() = default;
    // The text is stored as it comes; whether it is a valid list shows only when somebody parses
    // it.
    explicit SendOfflineActionsSignal(std::string serializedAiActionHolderList)
        : SerializedAiActionHolderList(std::move(serializedAiActionHolderList)) {}
    ULVAR_DERIVED_RECORD(SendOfflineActionsSignal, HalvexBaseSignal, SerializedAiActionHolderList)
};

/// The number of the game's last recorded message after the command.
struct GameCommandReplySignal : HalvexBaseSignal {
    int CurrentMessageSequence = 0;
    ULVAR_DERIVED_RECORD(GameCommandReplySignal, HalvexBaseSignal, CurrentMessageSequence)
};

// One game

struct CompactGameReplySignal : HalvexBaseSignal {
    std::optional<ulvar::CompactGame> CompactGame;

    CompactGameReplySignal() = default;
    explicit CompactGameReplySignal(ulvar::CompactGame compactGame) : CompactGame(std::move(compactGame)) {}
    ULVAR_DERIVED_RECORD(CompactGameReplySignal, HalvexBaseSignal, CompactGame)
};

struct GameAsTurnStepsReplySignal : HalvexBaseSignal {
    std::optional<TurnStepAdditionalDataTuple> GameAsTurnSteps;
    ULVAR_DERIVED_RECORD(GameAsTurnStepsReplySignal, HalvexBaseSignal, GameAsTurnSteps)
};

// Beyond the turn steps that GameAsTurnStepsReplySignal carries, this also tells the session, the
// platform's time and the account.
struct GameAsTurnStepsReply : HalvexBaseSignal {
    Guid SessionId;
    std::optional<TurnStepAdditionalDataTuple> Game;
    DateTime ServerTime;
    Guid UserId;

    GameAsTurnStepsReply() = default;
    // SessionId is not among the parameters and keeps its default until the caller assigns it.
    GameAsTurnStepsReply(TurnStepAdditionalDataTuple game, DateTime utcNow, const Guid& userId)
        : Game(std::move(game)), ServerTime(utcNow), UserId(userId) {}
    ULVAR_DERIVED_RECORD(GameAsTurnStepsReply, HalvexBaseSignal, SessionId, Game, ServerTime, UserId)
};

struct GameReplySignal : HalvexBaseSignal {
    TypeNamed<ulvar::Game> Game;

    GameReplySignal() = default;
    // The parameter type is written ulvar::Game because Game alone means the field inside this
    // struct.
    explicit GameReplySignal(std::shared_ptr<ulvar::Game> game) : Game(std::move(game)) {}
    ULVAR_DERIVED_RECORD(GameReplySignal, HalvexBaseSignal, Game)
};

struct GameSignal : HalvexBaseSignal {
    Guid SessionId;

    GameSignal() = default;
    // Both ids are Guids, so swapping them would compile; the session comes first. GameId is a
    // field of the base and can therefore only be assigned in the body.
    GameSignal(const Guid& sessionId, const Guid& gameId) : SessionId(sessionId) { GameId = gameId; }
    ULVAR_DERIVED_RECORD(GameSignal, HalvexBaseSignal, SessionId)
};

struct GameNotificationsSignal : HalvexBaseSignal {
    Text ETag;
    // One text for all messages, so a reader has to parse it before it can handle a single one.
    Text SerializedMessages;
    ULVAR_DERIVED_RECORD(GameNotificationsSignal, HalvexBaseSignal, ETag, SerializedMessages)
};

// A user's games

struct MyGamesAsTurnStepsReply : HalvexBaseSignal {
    std::optional<std::vector<TurnStepAdditionalDataTuple>> Games;
    /// Running games in which a computer player sits.
    std::optional<std::vector<TurnStepAdditionalDataTuple>> GamesWithPlayerIsAi;
    std::optional<std::vector<TurnStepAdditionalDataTuple>> UnarchivedEndedGames;
    DateTime ServerTime;
    Guid UserId;

    MyGamesAsTurnStepsReply() = default;
    // The order of the parameters differs from that of the fields: ended games come second here
    // and games with a computer player third. All three lists have the same type, so the compiler
    // does not notice a mix-up.
    MyGamesAsTurnStepsReply(std::vector<TurnStepAdditionalDataTuple> games,
                            std::vector<TurnStepAdditionalDataTuple> unarchivedEnded,
                            std::vector<TurnStepAdditionalDataTuple> runningGamesWithPlayerIsAi, DateTime utcNow,
                            const Guid& userId)
        : Games(std::move(games)),
          GamesWithPlayerIsAi(std::move(runningGamesWithPlayerIsAi)),
          UnarchivedEndedGames(std::move(unarchivedEnded)),
          ServerTime(utcNow),
          UserId(userId) {}
    ULVAR_DERIVED_RECORD(MyGamesAsTurnStepsReply, HalvexBaseSignal, Games, GamesWithPlayerIsAi, UnarchivedEndedGames,
                         ServerTime, UserId)
};

struct MyGamesCompactReplySignal : HalvexBaseSignal {
    std::optional<std::vector<CompactGame>> RunningGames;
    std::optional<std::vector<CompactGame>> Invites;
    std::optional<std::vector<CompactGame>> UnarchivedEndedGames;
    DateTime ServerTime;
    Guid UserId;

    MyGamesCompactReplySignal() = default;
    // Invites come second and ended games third, again with one type for all the lists. There is
    // no parameter for the account, so UserId has to be assigned separately.
    MyGamesCompactReplySignal(std::vector<CompactGame> runningGames, std::vector<CompactGame> invites,
                              std::vector<CompactGame> unarchivedEndedGames, DateTime utcNow)
        : RunningGames(std::move(runningGames)),
          Invites(std::move(invites)),
          UnarchivedEndedGames(std::move(unarchivedEndedGames)),
          ServerTime(utcNow) {}
    ULVAR_DERIVED_RECORD(MyGamesCompactReplySignal, HalvexBaseSignal, RunningGames, Invites, UnarchivedEndedGames,
                         ServerTime, UserId)
};

struct MyGamesReplySignal : HalvexBaseSignal {
    // Game needs no prefix here, since this struct has no field of that name.
    std::optional<std::vector<TypeNamed<Game>>> Games;
    std::optional<std::vector<TypeNamed<Game>>> UnarchivedEndedGames;
    DateTime ServerTime;
    Guid UserId;

    MyGamesReplySignal() = default;
    MyGamesReplySignal(std::vector<TypeNamed<Game>> games, std::vector<TypeNamed<Game>> unarchivedEnded,
                       DateTime utcNow, const Guid& userId)
        : Games(std::move(games)),
          UnarchivedEndedGames(std::move(unarchivedEnded)),
          ServerTime(utcNow),
          UserId(userId) {}
    ULVAR_DERIVED_RECORD(MyGamesReplySignal, HalvexBaseSignal, Games, UnarchivedEndedGames, ServerTime, UserId)
};

struct SerializedGamesReply : HalvexBaseSignal {
    std::optional<ulvar::SerializedGamesHolder> SerializedGamesHolder;
    // A plain number, whereas the other replies give their time as a DateTime; zero until it is
    // set.
    std::int64_t ServerTimeUTC = 0;
    ULVAR_DERIVED_RECORD(SerializedGamesReply, HalvexBaseSignal, SerializedGamesHolder, ServerTimeUTC)
};

// Replays

struct GameReplayDataSignal : HalvexBaseSignal {
    std::optional<GameReplayData> Replay;
    ULVAR_DERIVED_RECORD(GameReplayDataSignal, HalvexBaseSignal, Replay)
};

// Uses the same record as GameReplayDataSignal, but for a list of replays.
struct ReplaysSignal : HalvexBaseSignal {
    std::optional<std::vector<GameReplayData>> Replays;
    ULVAR_DERIVED_RECORD(ReplaysSignal, HalvexBaseSignal, Replays)
};

struct RemoveReplayFromAccountSignal : HalvexBaseSignal {
    Text GamePrefix;
    Guid ReplayId;

    RemoveReplayFromAccountSignal() = default;
    // The replay is named by its game prefix together with its id, as in the next payload.
    RemoveReplayFromAccountSignal(std::string gamePrefix, const Guid& replayId)
        : GamePrefix(std::move(gamePrefix)), ReplayId(replayId) {}
    ULVAR_DERIVED_RECORD(RemoveReplayFromAccountSignal, HalvexBaseSignal, GamePrefix, ReplayId)
};

// Serves two settings, and no field says which of them is meant; that has to follow from the call
// it is sent with.
struct SetReplayFavouriteOrPublicSignal : HalvexBaseSignal {
    bool Value = false;
    Text GamePrefix;
    Guid ReplayId;

    SetReplayFavouriteOrPublicSignal() = default;
    // The value comes last here although it is the first field.
    SetReplayFavouriteOrPublicSignal(std::string gamePrefix, const Guid& replayId, bool value)
        : Value(value), GamePrefix(std::move(gamePrefix)), ReplayId(replayId) {}
    ULVAR_DERIVED_RECORD(SetReplayFavouriteOrPublicSignal, HalvexBaseSignal, Value, GamePrefix, ReplayId)
};

}  // namespace ulvar
