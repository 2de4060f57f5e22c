#pragma once

#include "client/menu/profile/ProfileManager.h"

namespace ulvar {

struct RankedPerson {
    Q_GADGET
    Q_PROPERTY(QString id MEMBER Id)
    Q_PROPERTY(int place MEMBER Place)
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(int rating MEMBER Rating)
    Q_PROPERTY(bool current MEMBER IsShown)

public:
    QString Id;
    int Place = 0;
    QString Name;
    int Rating = 0;
    /// Whether it is this player's profile that is open.
    bool IsShown = false;

    static RankedPerson From(const RankingEntry& entry);
};

/// The rank from 0 to 17 that the platform has named; `otherwise` if it has named none.
int RankOf(const RankingInfo& ranking, int otherwise);
/// The rank in words, such as "Silver 2"; empty if it is unknown.
QString NameOfRank(const RankingInfo& ranking);

/// The best players, and the players around the one whose profile is shown.
class RankingManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(int place READ Place NOTIFY changed)
    Q_PROPERTY(int rank READ Rank NOTIFY changed)
    Q_PROPERTY(QString rankName READ RankName NOTIFY changed)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)
    Q_PROPERTY(QList<ulvar::RankedPerson> best READ Best NOTIFY changed)
    Q_PROPERTY(QList<ulvar::RankedPerson> neighbours READ Neighbours NOTIFY changed)

public:
    explicit RankingManager(ProfileManager& profile);

    /// The shown player's place among all players, from 1; 0 if it is unknown.
    int Place() const { return ranking_.MyRank; }
    /// The shown player's rank from 0 to 17, as the rim of the picture shows it. Until the ranking has been loaded, it
    /// is the rank from the player's account.
    int Rank() const { return RankOf(ranking_, profile_.Profile().AvatarRank); }
    QString RankName() const { return NameOfRank(ranking_); }
    bool IsLoading() const { return isLoading_; }
    QList<RankedPerson> Best() const { return Listed(ranking_.Top10); }
    QList<RankedPerson> Neighbours() const { return Listed(ranking_.MySegment); }

    Q_INVOKABLE void open(const QString& id) { profile_.openPerson(id); }

private:
    void Load();
    void Fail();
    QList<RankedPerson> Listed(const std::optional<std::vector<RankingEntry>>& entries) const;

    ProfileManager& profile_;
    RankingInfo ranking_;
    /// The account for which the ranking has been loaded.
    Guid whose_;
    bool isLoading_ = false;
};

}  // namespace ulvar
