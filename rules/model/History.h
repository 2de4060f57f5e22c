#pragma once

#include "rules/base/Collections.h"
#include "rules/model/ActionRecords.h"

namespace ulvar {

struct Game;
struct Player;

/// What a player has at one moment, of all that comes and goes.
struct Stocks {
    /// From Credits to PowerVessa.
    EnumArray<Resource, int, +Resource::PowerVessa + 1> Resources;
    int BrainstoneLocation = 0;
    int Score = 0;

    static Stocks Of(const Player& player);
    bool operator==(const Stocks&) const = default;
    ULVAR_RECORD(Stocks, Resources, BrainstoneLocation, Score)
};

/// One thing that a player did or decided, as the history views show it. Most kinds of decision have a record of their
/// own that also keeps what the answer meant; they stand in HistoryEntries.h.
struct GameHistoryEntry {
    static constexpr int NoReply = -9;

    Guid ActivePlayer;
    bool BooleanReply = false;
    bool BooleanSet = false;
    std::optional<std::vector<int>> IntegerListReply;
    int IntegerReply = NoReply;
    ActionPtr Action;
    bool Completed = false;
    /// A second answer arrived after the entry was finished.
    bool Overwritten = false;
    /// What the player had when this began. Games that were stored long ago don't know it.
    std::optional<Stocks> Before;

    virtual ~GameHistoryEntry() = default;

    /// Opens an entry for the action and completes the one before. The caller appends it to the game's history.
    static std::shared_ptr<GameHistoryEntry> CreateHistory(Game& game, const ActionPtr& action, const Guid& playerId);
    static std::shared_ptr<GameHistoryEntry> CopyHistory(const GameHistoryEntry& copyFrom);

    void ProcessInteger(const Game& game, int integer);
    void ProcessIntegerList(const Game& game, const std::vector<int>& integerList);
    void ProcessBoolean(const Game& game, bool boolean);

    ULVAR_RECORD(GameHistoryEntry, ActivePlayer, BooleanReply, BooleanSet, IntegerListReply, IntegerReply, Action,
                 Completed, Overwritten, Before)

protected:
    /// Completes the entry with an answer.
    void Complete();

    virtual void InterpretInteger(const Game&, int) {}
    virtual void InterpretIntegerList(const Game&, const std::vector<int>&) {}
};

}  // namespace ulvar
