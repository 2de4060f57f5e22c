#pragma once

#include "client/game/history/Deeds.h"
#include "client/game/history/HistoryLine.h"

namespace ulvar {

struct LineWriter {
    const ulvar::Game& Game;
    const ulvar::Player& Player;
    const ulvar::Deed& Deed;
    HistoryLine Line;
    /// What the deed brings beside resources.
    QList<EffectPart> Others;

    void Say(const QString& text) { Line.Text = Line.ShortText = text; }
    /// Adds what is special about an entry. Returns false when there is nothing to tell.
    bool Add(const GameHistoryEntry& entry);
    void Show(const QString& sign) { Line.Signs = {{sign, {}}}; }
    /// Adds a place, in the words of the term `sentence`, with the planet that is there now, unless another one is
    /// given. Returns false when there is no such place.
    bool At(const std::optional<Coordinate>& coordinate, const char* sentence = "InSector",
            std::optional<PlanetType> planet = {});
    /// Adds the places of the player's buildings among these hexes, sector by sector.
    void Around(const std::vector<Coordinate>& coordinates);
    /// Adds the signs for what the player pays. Close() adds what that brings, and `others` beside it.
    void Trade(QList<EffectPart> others);
    /// Finishes the line: adds the player, and everything that the deed has cost and brought.
    void Close();

    static QString Term(const char* name);

private:
    void AddDetail(const QString& detail);
};

}  // namespace ulvar
