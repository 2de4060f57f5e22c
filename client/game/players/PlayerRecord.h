#pragma once

#include "rules/base/Collections.h"
#include "rules/model/Vocabulary.h"

#include <QtQml/qqmlregistration.h>
#include <QObject>
#include <QStringList>

namespace ulvar {

struct Game;
struct Player;

/// What the screen shows of a player. Amounts that move, such as those on a strip, are counted by their own view.
struct PlayerRecord {
    Q_GADGET
    Q_PROPERTY(int seat MEMBER Seat)
    Q_PROPERTY(int kind MEMBER Kind)
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString faction MEMBER Faction)
    Q_PROPERTY(QString factionSign MEMBER FactionSign)
    Q_PROPERTY(bool passed MEMBER Passed)
    Q_PROPERTY(QStringList income MEMBER Income)
    Q_PROPERTY(int range MEMBER Range)
    Q_PROPERTY(int terraformingCost MEMBER TerraformingCost)
    Q_PROPERTY(int vessaformers MEMBER Vessaformers)
    Q_PROPERTY(int vessaformersAway MEMBER VessaformersAway)
    Q_PROPERTY(QStringList tiles MEMBER Tiles)
    Q_PROPERTY(int greenTokens MEMBER GreenTokens)
    Q_PROPERTY(int spentTokens MEMBER SpentTokens)

public:
    int Seat = -1;
    /// The player's home planet, or -1 before a faction has been chosen.
    int Kind = -1;
    QString Name;
    bool IsComputer = false;
    /// The level of a computer player, if the name says it.
    QString Level;
    QString Faction;
    QString FactionSign;
    bool Passed = false;
    /// Income as "+3": one text for each resource from credits to QIC and one for power tokens, each empty without
    /// income. The last text is for power, and never empty.
    QStringList Income;
    int Range = 0;
    int TerraformingCost = 0;
    /// The Vessaformers that the player has at hand, and those in the Vessa area.
    int Vessaformers = 0;
    int VessaformersAway = 0;
    /// The sign of what each tech tile gives first. An advanced tile hides the one below it.
    QStringList Tiles;
    int GreenTokens = 0;
    int SpentTokens = 0;

    bool operator==(const PlayerRecord&) const = default;
};

struct PlayerIncome {
    EnumArray<Resource, int, +Resource::COUNT> Resources;
    int Power = 0;
    int Tokens = 0;
};
PlayerIncome IncomeOf(const Game& game, const Player& player);

PlayerRecord RecordOf(const Game& game, const Player& player);

/// The home planet of a player, as a number of the rules; -1 before a faction has been chosen.
int KindOf(const Player& player);

/// The player's faction, or the one that the player has named for an auction.
Faction ChosenFaction(const Game& game, const Player& player);

}  // namespace ulvar
