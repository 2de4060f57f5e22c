#pragma once

#include "client/elements/EffectLine.h"
#include "client/elements/Factions.h"
#include "client/game/players/PlayerRecord.h"
#include "rules/model/Game.h"

namespace ulvar {

/// A tile, a token, a booster or an ability on a player's board.
struct BoardThing {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(int id MEMBER Id)
    Q_PROPERTY(bool advanced MEMBER Advanced)
    Q_PROPERTY(QList<ulvar::EffectLine> effect MEMBER Effect)
    Q_PROPERTY(bool green MEMBER Green)
    Q_PROPERTY(QString title MEMBER Title)
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(bool active MEMBER Active)
    Q_PROPERTY(bool open MEMBER Open)
    Q_PROPERTY(bool asked MEMBER Asked)
    Q_PROPERTY(bool used MEMBER Used)

public:
    /// The name by which the thing is chosen, and found by tests.
    QString Name;
    /// What the action bar says about the thing.
    QString Title;
    QString Text;
    /// The sign of an ability.
    QString Sign;
    /// The number that the rules give a tile, token or booster.
    int Id = -1;
    bool Advanced = false;
    /// The effect of a tech tile.
    QList<EffectLine> Effect;
    bool Green = false;
    /// Whether the building that brings the ability stands.
    bool Active = true;
    /// Whether the thing's special action can be taken at this moment, and whether it has been taken this round.
    bool Open = false;
    bool Used = false;
    /// Whether the game waits for a choice among things like this one, and the answer that chooses this one.
    bool Asked = false;
    int Answer = -1;
    ActionPtr SpecialAction;
    bool operator==(const BoardThing&) const = default;
};

/// Everything that a player has, as the faction board shows it.
struct PlayerBoard {
    Q_GADGET
    Q_PROPERTY(ulvar::PlayerRecord player MEMBER Player)
    Q_PROPERTY(QList<int> stocks MEMBER Stocks)
    Q_PROPERTY(QString points MEMBER Points)
    Q_PROPERTY(int brainstone MEMBER Brainstone)
    Q_PROPERTY(int powerIncome MEMBER PowerIncome)
    Q_PROPERTY(int tokenIncome MEMBER TokenIncome)
    Q_PROPERTY(QList<int> research MEMBER Research)
    Q_PROPERTY(int projectCost MEMBER ProjectCost)
    Q_PROPERTY(QList<ulvar::EffectPart> steps MEMBER Steps)
    Q_PROPERTY(int satellitesLeft MEMBER SatellitesLeft)
    Q_PROPERTY(int stationsLeft MEMBER StationsLeft)
    Q_PROPERTY(QStringList powers MEMBER Powers)
    Q_PROPERTY(QList<ulvar::BuildingKind> buildings MEMBER Buildings)
    Q_PROPERTY(QList<ulvar::BoardThing> abilities MEMBER Abilities)
    Q_PROPERTY(QList<ulvar::BoardThing> tokens MEMBER Tokens)
    Q_PROPERTY(QList<ulvar::BoardThing> tiles MEMBER Tiles)
    Q_PROPERTY(QList<ulvar::BoardThing> boosters MEMBER Boosters)

public:
    PlayerRecord Player;
    /// How much the player has of each resource, by the rules' numbers for resources.
    QList<int> Stocks;
    QString Points;
    /// As in Player::BrainstoneLocation.
    int Brainstone = ulvar::Player::NoBrainstone;
    int PowerIncome = 0;
    int TokenIncome = 0;
    /// The player's level on each research track.
    QList<int> Research;
    /// The price of a Vessa project in power tokens. 0 while the player can't start one.
    int ProjectCost = 0;
    /// How many terraforming steps each home planet takes, in the order of the ring, the player's own in the middle.
    QList<EffectPart> Steps;
    int SatellitesLeft = 0;
    /// How many space stations the player can still build. -1 for a faction that builds none.
    int StationsLeft = -1;
    /// The power that each kind of building counts in federations, if a tile or a scenario has raised it. Else empty.
    QStringList Powers;
    QList<BuildingKind> Buildings;
    QList<BoardThing> Abilities;
    QList<BoardThing> Tokens;
    /// The tech tiles. An advanced tile lies over the one that it covers.
    QList<BoardThing> Tiles;
    QList<BoardThing> Boosters;
};

PlayerBoard BoardOf(const Game& game, const Player& player);

}  // namespace ulvar
