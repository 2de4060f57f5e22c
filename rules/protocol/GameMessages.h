/*
 * Defines the messages that report what happens to an online game: ended turns, seats taken over,
 * time limits, results, custom games and a user's list of games. Each type passes itself and a
 * Home value to MessageOf, and lists its own fields for the record under HalvexMessageBase. A new
 * field therefore has to be added to the record line as well, and a new message type to the
 * GameMessages list at the end. Most constructors only take the fields that identify the event;
 * the others keep their defaults until the sender assigns them.
 */
#pragma once

#include "rules/base/TypeNamed.h"
#include "rules/protocol/MessageOf.h"

/// What becomes of online games beside the players' answers.
namespace ulvar {

// The declaration is enough for the TypeNamed field further down, so the game's definition need
// not be included for it.
struct Game;

// Part of a game's recorded stream

struct NotifyEndTurnMessage : MessageOf<NotifyEndTurnMessage, Home::General> {
    Guid PlayerId;
    // The constructor does not take this, so it stays false unless the sender sets it afterwards.
    // The same goes for the other messages that have it.
    bool Persistent = false;

    NotifyEndTurnMessage() = default;
    explicit NotifyEndTurnMessage(const Guid& playerId) : PlayerId(playerId) {}
    ULVAR_DERIVED_RECORD(NotifyEndTurnMessage, HalvexMessageBase, PlayerId, Persistent)
};

/// A computer player takes over the seat.
struct NotifyAiTakeOverMessage : MessageOf<NotifyAiTakeOverMessage, Home::General> {
    Guid PlayerId;
    bool Persistent = false;

    NotifyAiTakeOverMessage() = default;
    explicit NotifyAiTakeOverMessage(const Guid& playerId) : PlayerId(playerId) {}
    ULVAR_DERIVED_RECORD(NotifyAiTakeOverMessage, HalvexMessageBase, PlayerId, Persistent)
};

// The Guid is that of the player who gives up; unlike the two messages before, this one has its
// home in Home::Streams.
struct NotifySurrenderActionStreamMessage : MessageOf<NotifySurrenderActionStreamMessage, Home::Streams> {
    Guid SurrenderId;
    bool Persistent = false;

    NotifySurrenderActionStreamMessage() = default;
    explicit NotifySurrenderActionStreamMessage(const Guid& surrenderId) : SurrenderId(surrenderId) {}
    ULVAR_DERIVED_RECORD(NotifySurrenderActionStreamMessage, HalvexMessageBase, SurrenderId, Persistent)
};

// Time and results

/// Each player's due time and remaining time.
struct NotifyGameTurnTimeInfo : MessageOf<NotifyGameTurnTimeInfo, Home::General> {
    std::optional<Dictionary<Guid, TimeSpan>> Quotas;
    std::optional<Dictionary<Guid, DateTime>> PlayerDueTimes;
    /// The current player's due time.
    std::int64_t NextTurntimeInTicks = 0;

    NotifyGameTurnTimeInfo() = default;
    // NextTurntimeInTicks is read from the member PlayerDueTimes because the parameter dueTimes
    // has already been moved from. This relies on the member being declared before
    // NextTurntimeInTicks, since members are initialized in the order of declaration. With due
    // times of 5000 ticks for A and 9000 for B, and B as the current player, it becomes 9000.
    NotifyGameTurnTimeInfo(Dictionary<Guid, TimeSpan> quotas, Dictionary<Guid, DateTime> dueTimes,
                           const Guid& currentPlayer)
        : Quotas(std::move(quotas)),
          PlayerDueTimes(std::move(dueTimes)),
          NextTurntimeInTicks((*PlayerDueTimes)[currentPlayer].Ticks) {}
    ULVAR_DERIVED_RECORD(NotifyGameTurnTimeInfo, HalvexMessageBase, Quotas, PlayerDueTimes, NextTurntimeInTicks)
};

/// The game ended because a player's time ran out.
struct NotifyEndGameBecauseOfTimeOutStreamMessage
    : MessageOf<NotifyEndGameBecauseOfTimeOutStreamMessage, Home::Streams> {
    // An int, whereas the messages above name players by Guid, so a player's id cannot be put
    // here. The default 0 looks the same as a winner that was set to 0.
    int WinnerId = 0;
    bool Persistent = false;

    NotifyEndGameBecauseOfTimeOutStreamMessage() = default;
    explicit NotifyEndGameBecauseOfTimeOutStreamMessage(int winnerId) : WinnerId(winnerId) {}
    ULVAR_DERIVED_RECORD(NotifyEndGameBecauseOfTimeOutStreamMessage, HalvexMessageBase, WinnerId, Persistent)
};

struct NotifyEndOfGameRanking : MessageOf<NotifyEndOfGameRanking, Home::General> {
    // Both name lists start present and empty, so names can be added at once. EloRanks starts
    // absent and has to be created before anything is put into it.
    std::optional<std::vector<std::string>> WinnerPlayers{std::in_place};
    std::optional<std::vector<std::string>> OtherPlayers{std::in_place};
    std::optional<std::vector<MatchResult>> EloRanks;
    bool UnrankedBecauseTooShort = false;
    bool Persistent = false;
    // A field of its own beside the GamePrefix of the base, which it hides; setting one leaves the
    // other unchanged.
    Text GamePrefix;
    ULVAR_DERIVED_RECORD(NotifyEndOfGameRanking, HalvexMessageBase, WinnerPlayers, OtherPlayers, EloRanks,
                         UnrankedBecauseTooShort, Persistent, GamePrefix)
};

// Custom games

struct NotifyCustomTwoPlayerGameCreated : MessageOf<NotifyCustomTwoPlayerGameCreated, Home::Platform> {
    std::optional<std::vector<PlayerIdNamePic>> PlayerIdNamePics;
    std::shared_ptr<IAdditionalGameData> AdditionalGameData;
    // The creator's name and picture are copied out of the player list by the constructor, so a
    // receiver can show them without searching. A change to the list afterwards does not update
    // them.
    Guid CreatorID;
    Text CreatorName;
    Text CreatorPicture;
    // The first listed player who is not the creator. If there were several others, only that one
    // would be named.
    Text InviteeName;
    // Not set by the constructor that announces a game.
    Text Error;

    NotifyCustomTwoPlayerGameCreated() = default;
    /// Throws when the creator or everybody else is missing among the players.
    NotifyCustomTwoPlayerGameCreated(std::string gamePrefix, const Guid& gameId, const Guid& creatorId,
                                     std::vector<PlayerIdNamePic> allPlayers,
                                     std::shared_ptr<IAdditionalGameData> settings);
    ULVAR_DERIVED_RECORD(NotifyCustomTwoPlayerGameCreated, HalvexMessageBase, PlayerIdNamePics, AdditionalGameData,
                         CreatorID, CreatorName, CreatorPicture, InviteeName, Error)
};

// Has no constructor that takes values, so the sender fills every field. Answer is false until
// then.
struct NotifyCustomTwoplayerGameAnswerStremMessage
    : MessageOf<NotifyCustomTwoplayerGameAnswerStremMessage, Home::Streams> {
    Guid CreatorID;
    Text CreatorName;
    Text InviteeName;
    Text Error;
    bool Answer = false;
    Text AcceptorName;
    ULVAR_DERIVED_RECORD(NotifyCustomTwoplayerGameAnswerStremMessage, HalvexMessageBase, CreatorID, CreatorName,
                         InviteeName, Error, Answer, AcceptorName)
};

// A user's games and clients

/// The categories of a user's list of games.
ULVAR_ENUM(NotifyGameType, UseenEnded, MyTurn, OtherTurn)

/// One entry of a user's list of games, and how many each category holds.
struct NotifyMyGamesListEntryMessage : MessageOf<NotifyMyGamesListEntryMessage, Home::Streams> {
    // The ulvar:: prefix is needed because the field has the same name as its type.
    ulvar::NotifyGameType NotifyGameType{};
    Text GameAsJson;
    Guid StreamId;
    // The three totals are plain numbers that nothing here derives from the entry; the sender has
    // to count and set them all.
    int TotalCurrentCount = 0;
    int TotalOtherCount = 0;
    int TotalUnseenCount = 0;
    ULVAR_DERIVED_RECORD(NotifyMyGamesListEntryMessage, HalvexMessageBase, NotifyGameType, GameAsJson, StreamId,
                         TotalCurrentCount, TotalOtherCount, TotalUnseenCount)
};

/// The same with the game as a record.
struct NotifyMyGamesListEntryMessage2 : MessageOf<NotifyMyGamesListEntryMessage2, Home::Streams> {
    ulvar::NotifyGameType NotifyGameType{};
    // Takes the place of GameAsJson in the message above; the remaining fields are the same, so a
    // change to one message probably concerns both.
    TypeNamed<ulvar::Game> Game;
    Guid StreamId;
    int TotalCurrentCount = 0;
    int TotalOtherCount = 0;
    int TotalUnseenCount = 0;
    ULVAR_DERIVED_RECORD(NotifyMyGamesListEntryMessage2, HalvexMessageBase, NotifyGameType, Game, StreamId,
                         TotalCurrentCount, TotalOtherCount, TotalUnseenCount)
};

struct NotifyClientLoadedAGameMessage : MessageOf<NotifyClientLoadedAGameMessage, Home::General> {
    Guid SessionId;
    Text GamePrefix;
    ULVAR_DERIVED_RECORD(NotifyClientLoadedAGameMessage, HalvexMessageBase, SessionId, GamePrefix)
};

// Has no field that says which client connected.
struct NotifyOtherClientConnectedAsObserver : MessageOf<NotifyOtherClientConnectedAsObserver, Home::General> {
    bool Persistent = false;
    ULVAR_DERIVED_RECORD(NotifyOtherClientConnectedAsObserver, HalvexMessageBase, Persistent)
};

/// Every kind of message above.
using GameMessages =
    TypeList<NotifyEndTurnMessage, NotifyAiTakeOverMessage, NotifySurrenderActionStreamMessage, NotifyGameTurnTimeInfo,
             NotifyEndGameBecauseOfTimeOutStreamMessage, NotifyEndOfGameRanking, NotifyCustomTwoPlayerGameCreated,
             NotifyCustomTwoplayerGameAnswerStremMessage, NotifyMyGamesListEntryMessage, NotifyMyGamesListEntryMessage2,
             NotifyClientLoadedAGameMessage, NotifyOtherClientConnectedAsObserver>;

}  // namespace ulvar
