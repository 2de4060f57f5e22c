#pragma once

#include "client/elements/EffectLine.h"

namespace ulvar {

/// A text whose %1, %2 and so on are the numbers of what it speaks about, in the order in which its signs name them.
QString TextWithNumbers(const QString& term, const QList<EffectLine>& effect);

/// Signs in a text: "<ore> 2 <credits> 1". SignText shows them.
QString SignsInText(const QList<EffectPart>& parts);
/// "2 ore, 1 credits", for places without pictures.
QString AmountsInWords(const QList<EffectPart>& parts);
/// A text in which each sign has become its word.
QString WordsForSigns(const QString& text);

/// What the game's pieces are called and what they do, by the numbers of the rules. The numbers in these texts come
/// from the rules as well: `Words.techTile(true, 4)`.
class Words : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    /// What a tile gives, in a few words.
    Q_INVOKABLE static QString techTile(bool advanced, int id);
    /// The whole sentence about it.
    Q_INVOKABLE static QString aboutTechTile(bool advanced, int id);
    Q_INVOKABLE static QString booster(int id);
    Q_INVOKABLE static QString aboutBooster(int id);
    Q_INVOKABLE static QString federationToken(int id);
    Q_INVOKABLE static QString aboutFederationToken(int id);
    /// With what it gives in this game.
    static QString AboutRoundScoring(int id, const QList<EffectLine>& effect);
    Q_INVOKABLE static QString finalScoring(int id);
    Q_INVOKABLE static QString aboutFinalScoring(int id);
    Q_INVOKABLE static QString researchTrack(int track);
    /// What whoever reaches the level gets; of the last one, with `topTaken`, when its gift is gone.
    Q_INVOKABLE static QString aboutResearchLevel(int track, int level, bool topTaken = false);
};

}  // namespace ulvar
