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

/// What a player can do on the game's screen. A tutorial lets through only the step that its guide waits for; what a
/// step is about stands behind it.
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

/// What a step is about: a number, a value of the rules, or a player.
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

/// Every control of the game's screen asks first and reports afterwards, in a tutorial or not:
///
///     auto& tutorial = ports::TutorialManager::Instance();
///     if (!tutorial.Allows(Step::SelectHex, hexId)) return;
///     …
///     tutorial.Happened(Step::SelectHex, hexId);
class TutorialManager : public Port<TutorialManager> {
public:
    virtual bool InTutorial() const { return false; }
    /// The guide speaks, and the game's questions can't be answered meanwhile.
    virtual bool OnlyReads() const { return false; }
    /// What the bar says meanwhile: how to go on, once that is possible.
    virtual QString Prompt() const { return {}; }
    /// Always true outside a tutorial.
    virtual bool Allows(Step step, const StepSubject& subject = {}) const { return true; }
    virtual void Happened(Step step, const StepSubject& subject = {}) {}

    /// The seat that the first player strip shows while a tutorial runs.
    virtual int FocusPlayerIndex() const { return 0; }
    /// The number that the exchange's counter has to reach, or 0.
    virtual int AllowedIncreaseExchangeValue() const { return 0; }
    /// The space key: goes on after a text has been read.
    virtual void ClickAdvanceTutorial() {}

    /// Leaves the tutorial without a trace.
    virtual void Reset() {}
    /// Lets the tutorial see a question before it is put, and an answer before it is queued.
    virtual void OnCommand(const ICommand& command) {}
    /// Resolve when the tutorial lets the phase go on, which leaving the game must do too.
    virtual Promise<> WaitForIncomePhaseBlock() { return Resolved(); }
    virtual Promise<> WaitForVessaPhaseBlock() { return Resolved(); }
    virtual void ReleaseBlocks() {}
    /// The game has gone on, but people have still to see how: the log tells it then.
    virtual bool HoldsPhase() const { return false; }
    /// Starts a chapter.
    virtual Promise<> StartTutorial(int tutorialIndex) { return Resolved(); }
};

/// The menu's page with the tutorial's chapters, the controls, and answers to questions.
class LearnManager : public Port<LearnManager> {
public:
    enum class Filter { Rules, Controls, Questions };
    /// Before the page comes on screen.
    virtual void Init(Filter filter = Filter::Rules) {}
    /// What the entry number `index` for another screen does, such as the factions' pages.
    virtual void SetAction(int index, std::function<void()> action) {}
};

/// The menu's page with the scenarios.
class ScenariosManager : public Port<ScenariosManager> {
public:
    /// What has to be reached with so many stars.
    virtual QString DescriptionOf(ChallengeType challenge, int stars) const { return {}; }
    /// The kinds of planets on its picture.
    virtual QList<int> PlanetsOf(ChallengeType challenge) const { return {}; }
    /// Explains what a scenario gives, by its number in the rules.
    virtual void ShowRewardsOf(int challenge) {}
    /// Each time the page opens: brings the stars and best scores up to date.
    virtual void LoadHighscores() {}
};

class VideoPlayerManager : public Port<VideoPlayerManager> {
public:
    virtual void Show(const QString& url, bool loop) {}
};

}  // namespace ports
}  // namespace ulvar
