#pragma once

#include "client/elements/EffectLine.h"
#include "rules/model/Game.h"

namespace ulvar {

/// What a thing of the game does, as the signs that spell it. It follows from the rules' own records, so new content
/// needs no new pictures.
using Effect = QList<EffectLine>;

Effect EffectOf(const ActionPtr& action);
Effect EffectOf(const TechTile& tile);
/// As the tile is in this game: some scenarios have stronger ones. Nothing where there is none.
Effect EffectOfTechTile(const Game& game, bool advanced, int id);
Effect EffectOf(const RoundBooster& booster);
Effect EffectOf(const Federation& token);
Effect EffectOf(const RoundScoring& scoring);
/// What whoever reaches the level gets. The top of the terraforming track gives the token that lies there.
Effect EffectOf(ResearchArea track, int level);

/// With its number always: prices and stocks name a 1 too.
QList<EffectPart> AmountsOf(const ResourceList& resources);
/// The same for what somebody gains: power is charged then.
QList<EffectPart> GainsOf(const ResourceList& resources);

QString SignOf(Resource resource);
QString SignOf(PlanetType kind);
QString SignOf(Structure structure);
QString SignOf(ResearchArea track);
QString SignOf(SpecificEndScoring scoring);

/// The same for QML, by the numbers of the rules: `Effects.techTile(true, 4)`.
class Effects : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE static QList<ulvar::EffectLine> techTile(bool advanced, int id);
    Q_INVOKABLE static QList<ulvar::EffectLine> booster(int id);
    Q_INVOKABLE static QList<ulvar::EffectLine> federationToken(int id);
    /// As it is printed: some scenarios reward otherwise.
    Q_INVOKABLE static QList<ulvar::EffectLine> roundScoring(int id);
    /// With `topTaken`, the last level has no lost planet any more.
    Q_INVOKABLE static QList<ulvar::EffectLine> research(int track, int level, bool topTaken = false);
    /// The one thing that matters most about the level, for small pictures.
    Q_INVOKABLE static QList<ulvar::EffectLine> researchInBrief(int track, int level, bool topTaken = false);
    /// Resources and planets have colours of their own; all other signs take one.
    Q_INVOKABLE static bool hasOwnColor(const QString& sign);
};

}  // namespace ulvar
