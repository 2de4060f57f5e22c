#pragma once

#include "client/game/actions/ChoiceKind.h"
#include "rules/model/Game.h"
#include "rules/model/HistoryEntries.h"

namespace ulvar {

struct LineWriter;

enum class EntryRole {
    /// Something that the rules do by themselves. It belongs to the player's last deed.
    Aside,
    /// Something paid or gained. It belongs to the player's last deed, too, unless the player has chosen it, or other
    /// players have acted since.
    Amounts,
    /// Something that a player does.
    Deed,
    /// Something that concerns everybody.
    Event,
};

/// How the log treats one kind of entry in a game's history.
struct EntryKind {
    ActionType Action;
    EntryRole Role = EntryRole::Aside;
    /// The entry's text, as a key below "History/", and its sign.
    const char* Term = nullptr;
    const char* Sign = nullptr;
    /// Adds the details of an entry to its line. Returns false when there is nothing to tell.
    bool (*Tell)(LineWriter&, const GameHistoryEntry&) = nullptr;
    /// Whether an entry of this kind only completes the player's last deed.
    bool (*Completes)(const GameHistoryEntry& deed) = nullptr;
};

const EntryKind& EntryKindOf(const GameHistoryEntry& entry);

template <typename Entry>
const Entry* Is(const GameHistoryEntry& entry) {
    return dynamic_cast<const Entry*>(&entry);
}

/// What the player chose from the list of all choices.
Enumerated ChoiceIn(const GameHistoryEntry& entry);
/// The kind of the player's choice. A special action that isn't used up is an exchange of the player's faction.
ChoiceKind KindOfChoice(const GameHistoryEntry& entry);
/// Whether the player has chosen the action. Otherwise it has come about by itself.
bool IsChosen(const GameHistoryEntry& entry);
/// Whether the player has only named a faction for the auction.
bool IsNomination(const GameHistoryEntry& entry);
/// Whether the entry pays for a step in research. The payment comes before the step.
bool PaysForResearch(const GameHistoryEntry& entry);

}  // namespace ulvar
