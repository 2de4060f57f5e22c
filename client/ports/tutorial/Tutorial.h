#pragma once

#include "client/ports/Command.h"
#include "client/ports/Port.h"
#include "rules/base/Guid.h"
#include "rules/model/Vocabulary.h"

#include <QList>
#include <QString>
#include <functional>
#include <type_traits>

namespace ulvar {

/// The steps that a player can take on the game screen. A tutorial allows only the step that its guide waits for. The
/// comment at a step names its subject.
enum class Step {
    // The board and its menus
    SelectHex,  ///< hex id
    BuildMine,
    BuildMineWithRangeAction,
    UpgradeToTradingStation,
    UpgradeToResearchLab,
    UpgradeToPlanetaryInstitute,
    StartVessaProject,

    // The bar of actions
    FilterMines,
    FilterUpgrades,
    FilterVessaProjects,
    PayForResearch,  ///< before a track is chosen, beside the log
    Pass,
    CancelAction,
    Undo,
    EndTurn,  ///< reported by the answer itself

    // Questions
    ConfirmPayment,
    PassivePowerGain,
    SelectExchange,    ///< Enumerated
    IncreaseExchange,  ///< the new number; reported with it
    ConfirmExchange,
    SelectRoundBooster,  ///< SpecificRoundBooster
    ConfirmRoundBooster,
    AdvanceResearch,         ///< ResearchArea
    SelectTechTile,          ///< SpecificStandardTechTile
    SelectAdvancedTechTile,  ///< SpecificAdvancedTechTile
    ConfirmTechTile,
    SelectPQSAction,  ///< Enumerated; a power, QIC or special action

    // Panels
    RoundPanel,
    ResearchPanel,
    ActionsPanel,
    ListActions,  ///< the shared actions in the bar, beside the log
    FederationsPanel,
    FactionPanel,  ///< the player's id
    ExchangePanel,
    HistoryPanel,
    ScoringPanel,
    InfoLayer,
    ClosePanel,
    SelectRoundScoring,  ///< SpecificRoundScoring
    SelectEndScoring,    ///< SpecificEndScoring

    // Federations
    FederationFilter,     ///< the player's id
    SelectSuggestion,     ///< its place in the list
    ToggleFederationHex,  ///< hex id
};

/// The subject of a step: a number, a value of the rules, or a player.
class StepSubject {
public:
    StepSubject() = default;
    template <typename T>
    requires std::is_integral_v<T> || std::is_enum_v<T> StepSubject(T value) : number_(static_cast<int>(value)) {}
    StepSubject(const Guid& player) : player_(player) {}

    int Number() const { return number_; }
    const Guid& Player() const { return player_; }
    bool operator==(const StepSubject&) const = default;

private:
    int number_ = 0;
    Guid player_;
};

namespace ports {

/// The tutorial that is running, if any. Every control of the game screen first asks whether its step is allowed, and
/// reports it afterwards. Outside a tutorial this does nothing:
///
///     auto& tutorial = ports::TutorialManager::Instance();
///     if (!tutorial.Allows(Step::SelectHex, hexId)) return;
///     …
///     tutorial.Happened(Step::SelectHex, hexId);
class TutorialManager : public Port<TutorialManager> {
public:
    virtual bool InTutorial() const { return false; }
    /// Whether the guide is explaining something, so that the game's questions can't be answered.
    virtual bool OnlyReads() const { return false; }
    /// What the action bar says while the guide explains: how to go on, as soon as that is possible.
    virtual QString Prompt() const { return {}; }
    /// Whether the player may take this step. Always true outside a tutorial.
    virtual bool Allows(Step step, const StepSubject& subject = {}) const { return true; }
    virtual void Happened(Step step, const StepSubject& subject = {}) {}

    /// The index of the seat whose strip comes first while a tutorial runs.
    virtual int FocusPlayerIndex() const { return 0; }
    /// The number to which the player must set the exchange's counter; 0 when any number is allowed.
    virtual int AllowedIncreaseExchangeValue() const { return 0; }

    /// Ends the tutorial and removes everything that it shows.
    virtual void Reset() {}
    /// Tells the tutorial of a question before it is asked, and of an answer before it is queued.
    virtual void OnCommand(const ICommand& command) {}
    /// Each resolves when the tutorial lets this phase of the game go on. Leaving the game must resolve them, too.
    virtual Promise<> WaitForIncomePhaseBlock() { return Resolved(); }
    virtual Promise<> WaitForVessaPhaseBlock() { return Resolved(); }
    virtual void ReleaseBlocks() {}
    /// Whether the tutorial holds back what a phase changed. The log doesn't tell of it before the learner sees it.
    virtual bool HoldsPhase() const { return false; }
    /// Starts a chapter of the tutorial.
    virtual Promise<> StartTutorial(int tutorialIndex) { return Resolved(); }
};
inline TutorialManager& Lessons() { return TutorialManager::Instance(); }

/// The menu's page with the tutorial's chapters, the controls, and answers to questions.
class LearnManager : public Port<LearnManager> {
public:
    enum class Filter { Rules, Controls, Questions };
    /// Chooses what the page shows. It is called before the page comes on screen.
    virtual void Init(Filter filter = Filter::Rules) {}
    /// Sets what the page's entry `index` does, if that entry opens another screen, such as the pages of the factions.
    virtual void SetAction(int index, std::function<void()> action) {}
};

class ScenariosManager : public Port<ScenariosManager> {
public:
    /// What the player must achieve for so many stars.
    virtual QString DescriptionOf(ChallengeType challenge, int stars) const { return {}; }
    /// The kinds of planets on the scenario's picture.
    virtual QList<int> PlanetsOf(ChallengeType challenge) const { return {}; }
    /// Shows what the player gets for a scenario. `challenge` is its number in the rules.
    virtual void ShowRewardsOf(int challenge) {}
};

class VideoPlayerManager : public Port<VideoPlayerManager> {
public:
    virtual void Show(const QString& url, bool loop) {}
};

}  // namespace ports
}  // namespace ulvar
