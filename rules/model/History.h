#pragma once

#include "rules/model/ActionRecords.h"

namespace ulvar {

struct Game;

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

    virtual ~GameHistoryEntry() = default;

    /// Opens an entry for the action and completes the one before. The caller appends it to the game's history.
    static std::shared_ptr<GameHistoryEntry> CreateHistory(Game& game, const ActionPtr& action, const Guid& playerId);
    static std::shared_ptr<GameHistoryEntry> CopyHistory(const GameHistoryEntry& copyFrom);

    void ProcessInteger(const Game& game, int integer);
    void ProcessIntegerList(const Game& game, const std::vector<int>& integerList);
    void ProcessBoolean(const Game& game, bool boolean);

    ULVAR_RECORD(GameHistoryEntry, ActivePlayer, BooleanReply, BooleanSet, IntegerListReply, IntegerReply, Action,
                 Completed, Overwritten)

protected:
    /// Completes the entry with an answer.
    void Complete();

    virtual void InterpretInteger(const Game&, int) {}
    virtual void InterpretIntegerList(const Game&, const std::vector<int>&) {}
};

}  // namespace ulvar
