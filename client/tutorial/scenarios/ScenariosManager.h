#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/menu/Start.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/tutorial/scenarios/RewardsManager.h"
#include "client/tutorial/scenarios/Scenarios.h"

namespace ulvar {

/// A scenario in the list.
struct ScenarioRow {
    Q_GADGET
    Q_PROPERTY(QString title MEMBER Title)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(int stars MEMBER Stars)

public:
    QString Title;
    QString Sign;
    int Stars = 0;
};

/// The page on which people choose a scenario and how hard it is, see what they have reached, and start it. The choice
/// is kept, and whoever starts the game reads it there.
class ScenariosManager : public Manager, public ports::ScenariosPage, public ports::ScenariosManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The tutorial's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(ulvar::Tweener* rewardsTweener READ RewardsPanel CONSTANT)
    Q_PROPERTY(QList<ulvar::ScenarioRow> scenarios READ Rows NOTIFY changed)
    Q_PROPERTY(int selected READ Selected NOTIFY changed)
    Q_PROPERTY(QString opponents READ Opponents NOTIFY changed)
    Q_PROPERTY(QList<int> planets READ Planets NOTIFY changed)
    Q_PROPERTY(QString picture READ Picture NOTIFY changed)
    Q_PROPERTY(QStringList description READ Description NOTIFY changed)
    Q_PROPERTY(int level READ Level NOTIFY changed)
    Q_PROPERTY(bool canDecrease READ CanDecrease NOTIFY changed)
    Q_PROPERTY(bool canIncrease READ CanIncrease NOTIFY changed)
    Q_PROPERTY(bool isNextLocked READ IsNextLocked NOTIFY changed)
    Q_PROPERTY(QStringList bestScores READ BestScores NOTIFY changed)
    Q_PROPERTY(QList<bool> earned READ Earned NOTIFY changed)

public:
    explicit ScenariosManager(const RewardsManager& results);

    Tweener* Page() override { return &tweener_; }
    Tweener* RewardsPanel() { return &rewardsTweener_; }
    void Open() override;
    void LoadHighscores() override { ports::RewardsManager::Instance().Init(); }
    QString DescriptionOf(ChallengeType challenge, int stars) const override {
        return Scenarios::Description(challenge, stars);
    }
    QList<int> PlanetsOf(ChallengeType challenge) const override;
    void ShowRewardsOf(int challenge) override;

    QList<ScenarioRow> Rows() const;
    /// Its place in the list; -1 without any.
    int Selected() const { return selected_; }
    /// Who sits at the table: guests of this device don't.
    QString Opponents() const;
    QList<int> Planets() const;
    QString Picture() const;
    QStringList Description() const;
    /// From 1.
    int Level() const { return level_; }
    bool CanDecrease() const { return level_ > 1; }
    /// The level after the last comes only with the choice of a scenario in which all others have been won.
    bool CanIncrease() const;
    /// There is a harder level, which this one opens.
    bool IsNextLocked() const;
    /// By level; a dash where nothing was won.
    QStringList BestScores() const;
    /// Whether the player has the scenario's achievement, and its portrait.
    QList<bool> Earned() const;

    Q_INVOKABLE void select(int index);
    /// As far as it is open.
    Q_INVOKABLE void setLevel(int level);
    Q_INVOKABLE void play();
    Q_INVOKABLE void showRewards();
    Q_INVOKABLE void hideRewards() { rewardsTweener_.Exit(); }
    Q_INVOKABLE void back();

Q_SIGNALS:
    void changed();

private:
    const Scenario* Chosen() const;
    int Players() const;
    int StarsOf(ChallengeType challenge) const;
    void KeepStars();

    const RewardsManager& results_;
    Tweener tweener_;
    Tweener rewardsTweener_;
    int selected_ = -1;
    int level_ = 1;
};

}  // namespace ulvar
