#pragma once

#include "client/elements/EffectLine.h"
#include "client/game/history/Deeds.h"

#include <optional>

namespace ulvar {

/// One thing that has happened in a game, in words.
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
    /// Its place in the game's history.
    int Number = 0;
    /// -1: it concerns everybody.
    int Seat = -1;
    /// Who did it, and where that player comes from.
    QString Name;
    int Kind = -1;
    /// "%1 built a mine": %1 stands for the name.
    QString Text;
    /// For where there is one row only: "%1 built a mine in sector 4".
    QString ShortText;
    /// What the second row says, with signs: "Sector 4 <hex-12> <planet-swamp>".
    QString Details;
    /// What was built, gained or paid.
    QList<EffectPart> Signs;
    /// Those of them that the text leaves out. What was built, for example, is in it.
    QList<EffectPart> Unsaid() const { return Signs.mid(!Signs.isEmpty() && Signs[0].Number.isEmpty() ? 1 : 0); }
    /// A new round begins.
    bool IsRound = false;

    bool operator==(const HistoryLine&) const = default;
};

/// Nothing for what nobody needs to know.
std::optional<HistoryLine> LineFor(const Game& game, const Deed& deed);

}  // namespace ulvar
