#pragma once

#include "client/menu/profile/ProfileManager.h"
#include "rules/model/PlatformRecords.h"

namespace ulvar {

struct GameResults {
    Q_GADGET
    Q_PROPERTY(QString game MEMBER Game)
    Q_PROPERTY(QString title MEMBER Title)
    Q_PROPERTY(bool known MEMBER IsKnown)
    Q_PROPERTY(int rating MEMBER Rating)
    Q_PROPERTY(int bestRating MEMBER BestRating)
    Q_PROPERTY(QList<int> ranked MEMBER Ranked)
    Q_PROPERTY(QList<int> casual MEMBER Casual)
    Q_PROPERTY(int earned MEMBER Earned)
    Q_PROPERTY(int toEarn MEMBER ToEarn)

public:
    /// The game's name on the platform, and its title on the screen.
    QString Game;
    QString Title;
    /// Whether the platform has told the results.
    bool IsKnown = false;
    int Rating = 0;
    int BestRating = 0;
    /// The numbers of played, won and lost games.
    QList<int> Ranked{0, 0, 0};
    QList<int> Casual{0, 0, 0};
    /// How many of the game's achievements the player has earned, and how many there are.
    int Earned = 0;
    int ToEarn = 0;

    static GameResults From(const IGameStatistics& told);
};

/// A player's results in local games against a certain number of computers of one level.
struct ComputerResults {
    Q_GADGET
    Q_PROPERTY(int games MEMBER Games)
    Q_PROPERTY(int won MEMBER Won)
    Q_PROPERTY(int share MEMBER Share)
    Q_PROPERTY(int bestScore MEMBER BestScore)

public:
    int Games = 0;
    int Won = 0;
    /// The share of won games in percent, rounded down.
    int Share = 0;
    int BestScore = 0;
};

/// The results of the shown player: in this game, in other games on the platform, and against computers.
class StatisticsManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(bool plays READ Plays NOTIFY changed)
    Q_PROPERTY(bool newcomer READ IsNewcomer NOTIFY changed)
    Q_PROPERTY(ulvar::GameResults results READ Results NOTIFY changed)
    Q_PROPERTY(QList<ulvar::GameResults> otherGames READ OtherGames NOTIFY changed)
    /// Whether some of the results could not be loaded.
    Q_PROPERTY(bool failed MEMBER hasFailed_ NOTIFY changed)
    Q_PROPERTY(QStringList levels READ Levels NOTIFY changed)
    Q_PROPERTY(QList<ulvar::ComputerResults> computers READ Computers NOTIFY changed)

public:
    explicit StatisticsManager(ProfileManager& profile);

    /// Whether the player has ever played this game.
    bool Plays() const { return !Results().Game.isEmpty(); }
    /// Whether the player has never played on the platform, not even a game that profiles don't show.
    bool IsNewcomer() const { return profile_.Profile().GetAllAvailableGamePrefixes().empty(); }
    GameResults Results() const;
    QList<GameResults> OtherGames() const;
    static QStringList Levels();
    /// The results against one, two and three computers, level by level.
    const QList<ComputerResults>& Computers() const { return computers_; }

private:
    void Load();
    void LoadGame(const std::string& game);
    void LoadComputers();
    void Fail();

    ProfileManager& profile_;
    /// The account to which the results belong.
    Guid whose_;
    /// The results in each game, in the platform's order.
    QList<GameResults> games_;
    QList<ComputerResults> computers_;
    bool hasFailed_ = false;
};

}  // namespace ulvar
