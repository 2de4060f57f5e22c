#pragma once

#include "client/game/history/Deeds.h"
#include "client/game/history/HistoryLine.h"

namespace ulvar {

/// Puts a line of the log together, piece by piece.
struct LineWriter {
    const ulvar::Game& Game;
    const ulvar::Player& Player;
    const ulvar::Deed& Deed;
    HistoryLine Line;
    /// What it brings beside resources.
    QList<EffectPart> Others;

    void Say(const QString& text) { Line.Text = Line.ShortText = text; }
    /// What is special about the entry. False when there is nothing to tell.
    bool Add(const GameHistoryEntry& entry);
    void Show(const QString& sign) { Line.Signs = {{sign, {}}}; }
    /// False when there is no such place.
    bool At(const std::optional<Coordinate>& coordinate);
    /// At the player's buildings among these, sector by sector.
    void Around(const std::vector<Coordinate>& coordinates);
    /// What is paid, and what that brings.
    void Trade(QList<EffectPart> others);
    /// Adds the player, and what all has cost and brought. Signs stand in one row, words and signs in two.
    void Close();

    static QString Term(const char* name);

private:
    void AddDetail(const QString& detail);
};

}  // namespace ulvar
