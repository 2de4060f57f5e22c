#pragma once

#include "client/game/actions/ChoiceKind.h"
#include "rules/model/Game.h"
#include "rules/model/HistoryEntries.h"

namespace ulvar {

struct LineWriter;

/// What the log makes of one kind of entry in a game's history.
struct EntryKind {
    enum Role {
        /// What the rules do by themselves. It belongs to what the player did just before.
        Aside,
        /// Something paid or gained. It belongs there, too, unless the player has chosen it, or others were first.
        Amounts,
        /// Something that a player does.
        Deed,
        /// It concerns everybody.
        Event,
    };

    ActionType Action;
    EntryKind::Role Role = Aside;
    /// The words for it, and its sign.
    const char* Term = nullptr;
    const char* Sign = nullptr;
    /// Adds what differs from one to the next. False when there is nothing to tell.
    bool (*Tell)(LineWriter&, const GameHistoryEntry&) = nullptr;
    /// Whether it only completes what the player did just before.
    bool (*Completes)(const GameHistoryEntry& deed) = nullptr;
};

const EntryKind& EntryKindOf(const GameHistoryEntry& entry);

template <typename Entry>
const Entry* Is(const GameHistoryEntry& entry) {
    return dynamic_cast<const Entry*>(&entry);
}

/// What a player chose from the list of all choices.
Enumerated ChoiceIn(const GameHistoryEntry& entry);
/// What that is. A special action that isn't used up is an exchange of its faction's.
ChoiceKind KindOfChoice(const GameHistoryEntry& entry);
/// The player has taken an action, and nothing has only come about.
bool IsChosen(const GameHistoryEntry& entry);
/// The player has only named a faction for the auction.
bool IsNomination(const GameHistoryEntry& entry);
/// A step in research is paid for before it is taken.
bool PaysForResearch(const GameHistoryEntry& entry);

}  // namespace ulvar
