#pragma once

#include "client/elements/EffectLine.h"
#include "rules/model/Vocabulary.h"

#include <QStringList>

namespace ulvar {

struct Player;

/// A faction's description for players who choose one. Its resources and all numbers in its texts come from the rules.
struct FactionProfile {
    Q_GADGET
    Q_PROPERTY(int faction MEMBER Faction)
    Q_PROPERTY(int home MEMBER Home)
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(QString ability MEMBER Ability)
    Q_PROPERTY(QString abilitySign MEMBER AbilitySign)
    Q_PROPERTY(QString institute MEMBER Institute)
    Q_PROPERTY(QList<int> resources MEMBER Resources)
    Q_PROPERTY(QList<int> income MEMBER Income)
    Q_PROPERTY(QList<int> bowls MEMBER Bowls)
    Q_PROPERTY(QList<int> powerIncome MEMBER PowerIncome)
    Q_PROPERTY(int brainstone MEMBER Brainstone)
    Q_PROPERTY(int vessaformers MEMBER Vessaformers)
    Q_PROPERTY(int research MEMBER Research)
    Q_PROPERTY(QString firstSteps MEMBER FirstSteps)
    Q_PROPERTY(int economy MEMBER Economy)
    Q_PROPERTY(int science MEMBER Science)
    Q_PROPERTY(int expansion MEMBER Expansion)
    Q_PROPERTY(QString complexity MEMBER Complexity)
    Q_PROPERTY(QString expandsBy MEMBER ExpandsBy)
    Q_PROPERTY(QString expandsBySign MEMBER ExpandsBySign)
    Q_PROPERTY(QList<int> bestWith MEMBER BestWith)

public:
    int Faction = -1;
    /// The kind of its home planet.
    int Home = -1;
    QString Name;
    QString Sign;
    QString Ability;
    QString AbilitySign;
    QString Institute;

    /// Credits, ore, knowledge and QIC: at the start, and as income of each round after the first buildings.
    QList<int> Resources;
    QList<int> Income;
    QList<int> Bowls;
    /// The power income of each round: new tokens in the first bowl, and power that moves on from there.
    QList<int> PowerIncome;
    int Brainstone = -1;
    int Vessaformers = 0;
    /// The research track on which the faction starts one step ahead, or -1.
    int Research = -1;
    /// What the faction has at the start besides resources, in words: the research step and the Vessaformer.
    QString FirstSteps;

    /// How strong the faction is in three fields, from 1 to 5.
    int Economy = 0;
    int Science = 0;
    int Expansion = 0;
    QString Complexity;
    QString ExpandsBy;
    QString ExpandsBySign;
    /// The numbers of players with which the faction plays best.
    QList<int> BestWith;
};

const FactionProfile& ProfileOf(Faction faction);
/// A player who has just taken the faction and placed the first buildings.
const Player& StartOf(Faction faction);

/// A place for a building on a player's board. Its income begins when the building has been put on the map.
struct BuildingPlace {
    Q_GADGET
    Q_PROPERTY(bool built MEMBER Built)
    Q_PROPERTY(QList<ulvar::EffectPart> income MEMBER Income)

public:
    bool Built = false;
    QList<EffectPart> Income;
    bool operator==(const BuildingPlace&) const = default;
};

/// All places for one kind of building. `Kind` is its number in the rules. `Signs` has two entries for academies.
struct BuildingKind {
    Q_GADGET
    Q_PROPERTY(int kind MEMBER Kind)
    Q_PROPERTY(QString title MEMBER Title)
    Q_PROPERTY(QStringList signs MEMBER Signs)
    Q_PROPERTY(QList<ulvar::EffectPart> price MEMBER Price)
    Q_PROPERTY(QList<ulvar::BuildingPlace> places MEMBER Places)
    Q_PROPERTY(QList<ulvar::EffectPart> base MEMBER Base)

public:
    int Kind = 0;
    QString Title;
    QStringList Signs;
    QList<EffectPart> Price;
    QList<BuildingPlace> Places;
    /// The income that needs no building. What the faction itself brings stands at the institute.
    QList<EffectPart> Base;
    bool operator==(const BuildingKind&) const = default;
};

/// The sign of a player's first or second academy. The second one brings the Ziz Ovid credits, not QIC.
QString SignOfAcademy(Resource academy, Faction owner);

/// The kinds of buildings from mines on. The planetary institute and the academies each stand two places after the
/// building that is upgraded to them.
QList<BuildingKind> BuildingsOf(const Player& player);

/// Makes the factions available to Factions.qml.
class FactionTable : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON

public:
    Q_INVOKABLE static ulvar::FactionProfile profile(int faction);
    Q_INVOKABLE static QList<ulvar::BuildingKind> buildings(int faction);
};

}  // namespace ulvar
