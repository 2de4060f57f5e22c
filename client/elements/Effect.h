#pragma once

#include "client/elements/EffectLine.h"
#include "rules/model/Game.h"

namespace ulvar {

/// What an action, a tile or a token of the game does, as lines of signs and numbers. It is derived from the records of
/// the rules, so new content needs no new pictures.
using Effect = QList<EffectLine>;

Effect EffectOf(const ActionPtr& action);
Effect EffectOf(const TechTile& tile);
/// The effect of a tech tile in this game: some scenarios change it. Empty if the game doesn't have the tile.
Effect EffectOfTechTile(const Game& game, bool advanced, int id);
Effect EffectOf(const RoundBooster& booster);
Effect EffectOf(const Federation& token);
Effect EffectOf(const RoundScoring& scoring);
/// What a level of a research track gives. The last level of terraforming gives the federation token that lies there.
Effect EffectOf(ResearchArea track, int level);

/// The resources as signs, each with its number, also when that is 1. For prices and stocks.
QList<EffectPart> AmountsOf(const ResourceList& resources);
/// The resources as signs for what a player gains. Power has the sign for charging.
QList<EffectPart> GainsOf(const ResourceList& resources);

QString SignOf(Resource resource);
QString SignOf(PlanetType kind);
QString SignOf(Structure structure);
QString SignOf(ResearchArea track);
QString SignOf(SpecificEndScoring scoring);

/// Effects for QML, by the numbers that things have in the rules: `Effects.techTile(true, 4)`.
class Effects : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE static QList<ulvar::EffectLine> techTile(bool advanced, int id);
    Q_INVOKABLE static QList<ulvar::EffectLine> booster(int id);
    Q_INVOKABLE static QList<ulvar::EffectLine> federationToken(int id);
    /// The effect of a round's scoring as it is printed. Some scenarios change it.
    Q_INVOKABLE static QList<ulvar::EffectLine> roundScoring(int id);
    /// The effect of a research level. With `topTaken`, the last level's lost planet is left out, because it is taken.
    Q_INVOKABLE static QList<ulvar::EffectLine> research(int track, int level, bool topTaken = false);
    /// The most important part of a research level's effect, for small pictures.
    Q_INVOKABLE static QList<ulvar::EffectLine> researchInBrief(int track, int level, bool topTaken = false);
    /// Whether the sign has colours of its own, as those of resources and planets have. All others take a tint.
    Q_INVOKABLE static bool hasOwnColor(const QString& sign);
};

}  // namespace ulvar
