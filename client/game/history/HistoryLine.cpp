/*
 * Builds the log's line for one deed: a LineWriter tells the main entry, then the entries that
 * complete it, and the result is empty where there is nothing to tell.
 */
#include "client/game/history/EntryKinds.h"
#include "client/game/history/LineWriter.h"

namespace ulvar {

std::optional<HistoryLine> LineFor(const Game& game, const Deed& deed) {
    const GameHistoryEntry& entry = *game.GameHistory.at(static_cast<std::size_t>(deed.Main));
    const EntryKind& kind = EntryKindOf(entry);
    const bool isEvent = kind.Role == EntryKind::Event;
    static const Player nobody;
    const Player* player = isEvent ? &nobody : game.Players.Find(entry.ActivePlayer);
    if (!player || kind.Role == EntryKind::Aside) return {};

    LineWriter writer{.Game = game, .Player = *player, .Deed = deed};
    writer.Line.Number = deed.Entries.front();
    if (kind.Term) writer.Say(writer.Term(kind.Term));
    if (!writer.Add(entry)) return {};
    if (isEvent) return writer.Line;
    for (const int number : deed.Entries) {
        const GameHistoryEntry& part = *game.GameHistory[number];
        // The result is ignored, so a part with nothing to tell doesn't cost the deed its line.
        if (EntryKindOf(part).Completes) writer.Add(part);
    }
    writer.Close();
    // Amounts that nobody chose, and accepted power, need signs to be worth a line. A chosen
    // action keeps its line without them.
    const bool cameAbout = kind.Role == EntryKind::Amounts ? !IsChosen(entry) : kind.Action == ActionType::AcceptPower;
    if (cameAbout && writer.Line.Signs.isEmpty()) return {};
    return writer.Line;
}

}  // namespace ulvar
