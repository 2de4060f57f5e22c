#pragma once

#include "client/elements/EffectLine.h"
#include "client/game/history/Deeds.h"

#include <optional>

namespace ulvar {

struct HistoryLine {
    Q_GADGET
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString shortText MEMBER ShortText)
    Q_PROPERTY(QString details MEMBER Details)
    Q_PROPERTY(QList<ulvar::EffectPart> signs MEMBER Signs)
    Q_PROPERTY(QList<ulvar::EffectPart> unsaid READ Unsaid)
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(int kind MEMBER Kind)
    Q_PROPERTY(bool isRound MEMBER IsRound)

public:
    /// The place in the game's history where the line's deed begins.
    int Number = 0;
    /// The player's seat, or -1 when the line concerns everybody.
    int Seat = -1;
    /// The player's name and home planet.
    QString Name;
    int Kind = -1;
    /// The text of the line. %1 stands for the name: "%1 built a mine".
    QString Text;
    /// The text where there is only one row: "%1 built a mine in sector 4".
    QString ShortText;
    /// The text of the second row, with signs: "Sector 4 <hex-12> <planet-swamp>".
    QString Details;
    /// The signs for what was built, gained or paid.
    QList<EffectPart> Signs;
    /// The signs that the text leaves out. What was built, for example, is in the text already.
    QList<EffectPart> Unsaid() const { return Signs.mid(!Signs.isEmpty() && Signs[0].Number.isEmpty() ? 1 : 0); }
    bool IsRound = false;

    bool operator==(const HistoryLine&) const = default;
};

/// The log's line about a deed, or nothing for a deed that nobody needs to know of.
std::optional<HistoryLine> LineFor(const Game& game, const Deed& deed);

}  // namespace ulvar
