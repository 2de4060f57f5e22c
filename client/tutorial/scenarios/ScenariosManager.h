#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/menu/Start.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/tutorial/scenarios/RewardsManager.h"
#include "client/tutorial/scenarios/Scenarios.h"

namespace ulvar {

struct ScenarioRow {
    Q_GADGET
    Q_PROPERTY(QString title MEMBER Title)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(int stars MEMBER Stars)
    Q_PROPERTY(QList<bool> earned MEMBER Earned)

public:
    QString Title;
    QString Sign;
    int Stars = 0;
    /// Whether the player has earned the scenario's achievement, and its portrait.
    QList<bool> Earned;
};

/// The page on which the player chooses a scenario and its level, sees the results, and starts the game. The choice is
/// kept in the preferences, where the start of the game finds it.
class ScenariosManager : public Manager, public ports::ScenariosPage, public ports::ScenariosManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The tutorial's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(ulvar::Tweener* rewardsTweener READ RewardsPanel CONSTANT)
    Q_PROPERTY(QList<ulvar::ScenarioRow> scenarios READ Rows NOTIFY changed)
    Q_PROPERTY(int selected READ Selected NOTIFY changed)
    Q_PROPERTY(int explained READ Explained NOTIFY changed)
    Q_PROPERTY(QString opponents READ Opponents NOTIFY changed)
    Q_PROPERTY(QList<int> planets READ Planets NOTIFY changed)
    Q_PROPERTY(QString picture READ Picture NOTIFY changed)
    Q_PROPERTY(QStringList description READ Description NOTIFY changed)
    Q_PROPERTY(int level READ Level NOTIFY changed)
    Q_PROPERTY(bool canDecrease READ CanDecrease NOTIFY changed)
    Q_PROPERTY(bool canIncrease READ CanIncrease NOTIFY changed)
    Q_PROPERTY(bool isNextLocked READ IsNextLocked NOTIFY changed)
    Q_PROPERTY(QStringList bestScores READ BestScores NOTIFY changed)

public:
    explicit ScenariosManager(const RewardsManager& results);

    Tweener* Page() override { return &tweener_; }
    Tweener* RewardsPanel() { return &rewardsTweener_; }
    void Open() override;
    QString DescriptionOf(ChallengeType challenge, int stars) const override {
        return Scenarios::Description(challenge, stars);
    }
    QList<int> PlanetsOf(ChallengeType challenge) const override;
    void ShowRewardsOf(int challenge) override { showRewards(challenge - 1); }

    QList<ScenarioRow> Rows() const;
    /// The place of the chosen scenario in the list; -1 if there is none.
    int Selected() const { return selected_; }
    /// The place of the scenario whose rewards are explained.
    int Explained() const { return explained_; }
    /// The number of opponents, in words. They are computers: guests of this device take no part.
    QString Opponents() const;
    QList<int> Planets() const;
    QString Picture() const;
    QStringList Description() const;
    /// The chosen level, from 1.
    int Level() const { return level_; }
    bool CanDecrease() const { return level_ > 1; }
    /// Whether a button leads to a harder level. The fourth level is chosen together with a scenario whose three levels
    /// have all been won.
    bool CanIncrease() const;
    /// Whether there is a harder level that opens when the player wins the chosen one.
    bool IsNextLocked() const;
    /// The best score of each level; a dash where the player hasn't won.
    QStringList BestScores() const;

    Q_INVOKABLE void select(int index);
    /// Chooses a level, or the highest open one if that level isn't open yet.
    Q_INVOKABLE void setLevel(int level);
    Q_INVOKABLE void play();
    Q_INVOKABLE void showRewards(int index);
    Q_INVOKABLE void hideRewards() { rewardsTweener_.Exit(); }
    Q_INVOKABLE void back();

private:
    const Scenario* Chosen() const;
    int Players() const;
    int StarsOf(ChallengeType challenge) const;
    void KeepStars();

    const RewardsManager& results_;
    Tweener tweener_;
    Tweener rewardsTweener_;
    int selected_ = -1;
    int explained_ = -1;
    int level_ = 1;
};

}  // namespace ulvar
