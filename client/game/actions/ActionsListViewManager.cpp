/*
 * Runs the row of turn buttons in the action bar and the selection that opens from it. DoAnyAction
 * works out once what the player can do, keeps that in possible_, and ShowRow rebuilds the row
 * from it and from filter_. Three buttons toggle a filter that lights hexes, and
 * OfferPlanetActions then lists what a tapped hex allows; the others open a panel, a list or a
 * payment, or answer the rules directly. Handlers look up the asked player or consult the running
 * lesson before they change anything, and report the step to the lesson afterwards. OnCancelClick
 * and Hide both go through Drop, which forgets the begun choice.
 */
#include "client/game/actions/ActionsListViewManager.h"

#include "client/commands/core/MessageManager.h"
#include "client/commands/display/Advice.h"
#include "client/core/Texts.h"
#include "client/core/Timed.h"
#include "client/game/actions/BoardFilters.h"
#include "client/game/actions/PlaceNames.h"
#include "client/game/actions/TurnActions.h"
#include "client/game/actions/WhyNot.h"
#include "client/game/decisions/Asked.h"
#include "client/game/decisions/Exchanges.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Federation.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Research.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/actions/PreconditionController.h"

namespace ulvar {

namespace {

using Button = ports::ActionBar::Button;

/// Whether the log is open and in view. One press on a button then acts at once.
bool IsBesideLog() { return ports::HistoryPanelManager::Instance().InView(); }

/// Gives the rules the answer that a button stands for.
void Answer(Enumerated choice) {
    // The id is copied before AnyActionDone, so the request doesn't rely on the player pointer
    // once the question has been wound up.
    const Player* player = AskedPlayerOrNull();
    if (!player) return;
    const Guid playerId = player->Id;
    ports::GamePanelManager::Instance().AnyActionDone();
    MessageManager::Instance().RequestCompleteEnumList(playerId, {choice}, AskedGame().Id);
}

/// Says why an action is off.
using Reason = std::function<QString(const Game& game, const Player& player)>;

// Only the pointer to the term is kept, and the translation is looked up when the reason is asked
// for. The term must therefore outlive the row, as a string literal does.
Reason Always(const char* term) {
    return [term](const Game&, const Player&) { return Translate(term); };
}

// An action without an Act is skipped before the lesson hears of it, so no step is reported for
// something that can't run.
void ActOnHex(const ports::HexAction& action) {
    if (action.Act && ReportToGuide(action.Action)) action.Act();
}

}  // namespace

// Outside a lesson everything is allowed and nothing is reported. In a lesson the kind is mapped
// to a step, and that step is reported whether or not it was allowed.
bool ReportToGuide(ports::HexAction::Kind action) {
    if (!ports::Lessons().InTutorial()) return true;
    const auto step = [action]() -> std::optional<Step> {
        using enum ports::HexAction::Kind;
        switch (action) {
        case BuildMine: return Step::BuildMine;
        case BuildMineWithBonusRange: return Step::BuildMineWithRangeAction;
        case UpgradeToTradingStation: return Step::UpgradeToTradingStation;
        case UpgradeToResearchLab: return Step::UpgradeToResearchLab;
        case UpgradeToPlanetaryInstitute: return Step::UpgradeToPlanetaryInstitute;
        case StartVessaProject: return Step::StartVessaProject;
        default: return std::nullopt;
        }
    }();
    // Kinds without a step of their own are refused during a lesson, and the lesson isn't told. A
    // new kind of hex action stays blocked there until it gets a case above.
    if (!step) return false;
    // The permission is read first, because reporting the step can move the lesson on and change
    // the answer.
    const bool isAllowed = ports::Lessons().Allows(*step);
    ports::Lessons().Happened(*step);
    return isAllowed;
}

// The row of buttons

ActionsListViewManager::Possible ActionsListViewManager::WhatIsPossible(const Game& game, const Player& player) {
    // An action that the player doesn't have is a null pointer and counts as impossible.
    const auto passes = [&](const auto& action) {
        return action && PreconditionController::CheckAllPreconditions(*action, game, player, true);
    };
    Possible possible;
    // Exchanges are checked before the early return below, because they remain possible after the
    // main action. Every other flag then stays false, Pass included.
    possible.Exchange = std::ranges::any_of(Exchanges::Of(player), [&](const Exchanges::Exchange& exchange) {
        return Exchanges::CanMake(exchange, game, player);
    });
    if (player.TakenMainAction) return possible;

    // The rules also count a building that needs the very resource that its exchange would spend. The board doesn't.
    const auto isAnywhere = [](const BoardFilters::Offers& offers) {
        // A hex that can be paid for only after an exchange counts too, so the button stays on
        // when all the lit hexes would be amber.
        return (offers.Open | offers.AfterExchange).isNotEmpty();
    };
    // The precondition comes first, so the board is searched only when the rules allow the action
    // at all.
    possible.Mine = passes(player.BuildMineAction) && isAnywhere(BoardFilters::Mines(game, player));
    possible.VessaProject =
        passes(player.StartVessaProjectAction) && isAnywhere(BoardFilters::VessaProjects(game, player));
    // One button stands for four building actions, and a single one that passes is enough to turn
    // it on.
    possible.Upgrade = passes(player.BuildTradingStationAction) || passes(player.BuildResearchLabAction) ||
                       passes(player.BuildPlanetaryInstituteAction) || passes(player.BuildAcademyAction);
    possible.Federation =
        Timed("CanFormFederationPrecondition", [&] { return TurnActions::CanFormFederation(game, player); });
    possible.Research = passes(player.AdvanceResearchAction);
    possible.PowerOrQic = TurnActions::IsAnyAvailable(TurnActions::PowerActions(game), game, player) ||
                          TurnActions::IsAnyAvailable(TurnActions::QicActions(game), game, player);
    possible.Special = TurnActions::IsAnyAvailable(TurnActions::SpecialActions(player), game, player);
    possible.Pass = true;
    return possible;
}

// possible_ is computed only here. Later calls of ShowRow reuse it, so a change in the game shows
// in the row only after the next DoAnyAction.
void ActionsListViewManager::DoAnyAction(const Guid& playerId) {
    const Game& game = AskedGame();
    const Player& player = game.Players[playerId];
    possible_ = WhatIsPossible(game, player);
    filter_ = Filter::None;
    isOpen_ = true;
    ShowRow();
    // Names are left in exchanges_ when the last thing done was an exchange from the list. The
    // list then opens again by itself, but only while the log is in view.
    if (!exchanges_.empty() && IsBesideLog()) ListExchanges();
}

void ActionsListViewManager::ShowRow() {
    // Indexed by Filter, so the order must match the enum. With Filter::Upgrades, which is 2, the
    // term becomes CallToAction/UpgradeStructure.
    const char* const questions[] = {"PlayerTurn", "BuildMine", "UpgradeStructure", "StartVessaProject"};
    const Player* player = AskedPlayerOrNull();
    const bool isOver = player && player->TakenMainAction;
    // In a lesson another step may come before the end of the turn.
    const bool isEnding = isOver && ports::Lessons().Allows(Step::EndTurn);
    const QString question = isEnding ? "EndTurn" : questions[static_cast<int>(filter_)];
    // The planning label replaces only the general question. A pressed filter or the end of the
    // turn keeps its own text.
    const bool isPlan = question == "PlayerTurn" && ports::PlanningModeManager::Instance().Planning();
    ports::CallToActionManager::Instance().SetCallToAction(
        Translate(isPlan ? "Plans/Label" : "CallToAction/" + question), false);

    const auto add = [&](const char* name, const char* sign, bool enabled, const Reason& whyOff,
                         std::function<void()> act, bool isCurrent = false) {
        // A button without a reason opens a panel that has something to show even when none of its actions is possible.
        const bool isOff = !enabled && whyOff;
        // Research that is impossible comes out disabled and faint, with its reason in WhyNot.
        // Federation passes nullptr as its reason, so when impossible it is faint but can still be
        // pressed.
        ports::Bar().AddAction({.Text = Translate(QString("Actions/%1Button").arg(name)),
                                .Act = std::move(act),
                                .Sign = sign,
                                .Name = name,
                                .Enabled = !isOff,
                                .WhyNot = isOff && player ? whyOff(AskedGame(), *player) : QString(),
                                .Faint = !enabled,
                                .Current = isCurrent,
                                .Aside = std::string_view(name) == "Exchange"});
    };
    // The button is marked as current while its filter is on, and pressing it again turns the
    // filter off through Toggle.
    const auto addFilter = [&](const char* name, const char* sign, bool enabled, const Reason& whyOff, Filter filter) {
        add(
            name, sign, enabled, whyOff, [this, filter] { Toggle(filter); }, filter_ == filter);
    };

    // The row is always rebuilt from nothing. Without this, each call would add a second set of
    // buttons.
    ports::Bar().ClearActions();
    // After the main action only Exchange is left in the row.
    if (!isOver) {
        addFilter("Mine", "build", possible_.Mine, &WhyNot::NoMine, Filter::Mines);
        addFilter("Upgrade", "upgrade", possible_.Upgrade, &WhyNot::NoUpgrade, Filter::Upgrades);
        add("Research", "research", possible_.Research, &WhyNot::NoResearch, [this] { Research(); });
        add("Federation", "federation", possible_.Federation, nullptr, [this] { OpenFederations(); });
        addFilter("VessaProject", "track-vessa-project", possible_.VessaProject, &WhyNot::NoVessaProject,
                  Filter::VessaProjects);
        add("PowerQic", "power-action", possible_.PowerOrQic, nullptr, [this] { OpenActions(false); });
        add("Special", "special-action", possible_.Special, Always("Actions/NoSpecialAction"),
            [this] { OpenActions(true); });
        add("Pass", "pass", possible_.Pass, nullptr, [this] { Pass(); });
    }
    add("Exchange", "exchange", possible_.Exchange, Always("Actions/NothingToExchange"), [this] { OpenExchanges(); });
}

void ActionsListViewManager::AnyActionDone() {
    Hide();
    ports::EndQuestion();
}

// With isOpen_ off, a tap on a hex still shows its details, but OfferPlanetActions no longer
// offers actions for it.
void ActionsListViewManager::Hide() {
    isOpen_ = false;
    Drop();
}

// Resets only the state and the selection in the bar. It neither puts out the lit hexes nor
// redraws the row, so a caller that needs this must do it, as OnCancelClick does.
void ActionsListViewManager::Drop() {
    filter_ = Filter::None;
    isListing_ = false;
    // Emptying the names also keeps DoAnyAction from opening the list of exchanges again.
    exchanges_.clear();
    ports::Bar().ClearSelection(this);
}

// Buttons that light the hexes where something can be done

void ActionsListViewManager::Toggle(Filter filter) {
    // A second press on the same button counts as a cancel, and so needs the lesson's leave for
    // CancelAction instead of the filter's step.
    if (filter == filter_) return OnCancelClick();
    struct Lights {
        Step step;
        BoardFilters::Offers (*find)(const Game&, const Player&);
    };
    // The entries follow the order of Filter without None, hence the minus one below: Upgrades is
    // 2 and takes entry 1. None has no entry, and the buttons never pass it.
    const Lights all[] = {{Step::FilterMines, &BoardFilters::Mines},
                          {Step::FilterUpgrades, &BoardFilters::Upgrades},
                          {Step::FilterVessaProjects, &BoardFilters::VessaProjects}};
    const auto& [step, find] = all[static_cast<int>(filter) - 1];
    const Player* player = AskedPlayerOrNull();
    if (!player || !ports::Lessons().Allows(step)) return;

    ports::GamePanelManager::Instance().HideAll(ports::GamePanelManager::Group::Full);
    ports::PlanetDetailPanelManager::Instance().Hide();
    ports::Bar().ClearSelection(this);
    // Must be set before ShowRow and ExplainRings, which both read it: the first for the question
    // and the marked button, the second to decide whether there are rings to explain.
    filter_ = filter;
    ShowRow();
    const BoardFilters::Offers offers = find(AskedGame(), *player);
    ports::Board().SetHighlights(offers);
    ExplainRings();
    if (filter == Filter::VessaProjects) ShowHelp(player->Id, InGameHelpType::StartVessaProject);
    ports::Lessons().Happened(step);
}

/// Explains the colours of the rings that the pressed button has lit.
void ActionsListViewManager::ExplainRings() {
    // OfferPlanetActions comes here without knowing whether a filter is on. If none is, whatever
    // this manager had selected in the bar is taken away.
    if (filter_ == Filter::None) return ports::Bar().ClearSelection(this);
    // Commit has a caption but no action, as no hex has been chosen yet.
    ports::Bar().Select(this,
                        {.Note = Translate("Payments/Payable") + "&nbsp; &nbsp; " + Translate("Payments/AfterExchange"),
                         .Commit = {.Text = Translate("Actions/Build")},
                         .KeepChoices = true,
                         .Cancel = [this] { OnCancelClick(); },
                         .ComesBack = true});
}

// Does nothing at all if no player is asked or the lesson forbids cancelling. Drop has to come
// before ShowRow, or the row would be drawn with the old filter still marked.
void ActionsListViewManager::OnCancelClick() {
    const Player* player = AskedPlayerOrNull();
    if (!player || !ports::Lessons().Allows(Step::CancelAction)) return;
    ports::Board().ClearHighlights();
    ports::PlanetDetailPanelManager::Instance().Hide();
    Drop();
    ShowRow();
    ports::Lessons().Happened(Step::CancelAction);
}

void ActionsListViewManager::CloseList() {
    // Closing counts as a cancel, so a lesson that forbids CancelAction also keeps the list open.
    if (isListing_) OnCancelClick();
}

void ActionsListViewManager::OfferPlanetActions(int hexId, const std::vector<ports::HexAction>& actions) {
    ports::PaymentPanelManager::Instance().Hide();
    // Puts the bar back to the note on the rings, or to nothing, before the hex gets its own
    // selection. This is what remains when the method returns early below.
    ExplainRings();
    ports::PlanetDetailPanelManager::Instance().ShowPlanetDetail(hexId);
    const Player* player = AskedPlayerOrNull();
    // The details of the hex are shown to anyone at any time. Actions need an open turn and an
    // asked player.
    if (!isOpen_ || !player) return;
    ports::ActionBar::Selection selection{.Title = PlaceNames::Of(AskedGame(), hexId),
                                          .Cancel = [this] { OnCancelClick(); },
                                          .ComesBack = true,
                                          .Hex = hexId};
    // Without actions the bar can still tell why the building there has no upgrade. If there is no
    // such reason, the selection from ExplainRings stays.
    if (actions.empty()) {
        selection.Text = WhyNot::NoUpgradeOf(AskedGame(), *player, hexId);
        if (!selection.Text.isEmpty()) ports::Bar().Select(this, selection);
        return;
    }
    selection.Commit.Text = Translate("Actions/Build");
    selection.Pays = true;
    for (const ports::HexAction& action : actions) {
        // The action is captured by copy, because the button outlives this call and the caller's
        // vector.
        selection.Choices.push_back({.Text = action.Text,
                                     .Act = [action] { ActOnHex(action); },
                                     .Sign = action.Sign,
                                     .Name = "HexAction" + QString::number(static_cast<int>(action.Action)),
                                     .Price = action.Price,
                                     .AfterExchange = action.AfterExchange,
                                     .Faint = action.TooDear});
    }
    // One choice that needs an exchange is enough to show the note for the whole selection.
    if (std::ranges::any_of(actions, &ports::HexAction::AfterExchange)) {
        selection.Note = Translate("Payments/AfterExchange");
    }
    ports::Bar().Select(this, selection);
    // With automatic confirmation a sole action starts at once. It goes through ActOnHex like a
    // press would, so the lesson is still asked and told. Two or more actions always wait for the
    // player.
    if (actions.size() == 1 && ports::GameScreen().AutoConfirm()) ActOnHex(actions.front());
}

// Buttons that open something

void ActionsListViewManager::Research() {
    const Player* player = AskedPlayerOrNull();
    if (!player) return;
    // Beside the log the payment opens directly. Otherwise the research board or its tab opens,
    // and this method reports no step.
    if (IsBesideLog()) {
        // AdvanceResearchAction is followed below without a check. The button relies on
        // possible_.Research, which is true only if the action was there and passed.
        if (!ports::Lessons().Allows(Step::PayForResearch)) return;
        // The rules ask for the track after the player has paid for the step.
        ports::PaymentPanelManager::Instance().DoPayment({.Price = player->AdvanceResearchAction->ResourcesAndAmounts,
                                                          .Text = Translate("Actions/ResearchButton"),
                                                          .Confirm = [] { Answer(Enumerated::PlayerAdvanceResearch); },
                                                          .Button = Translate("Research/Advance")});
        return ports::Lessons().Happened(Step::PayForResearch);
    }
    if (ports::Lessons().InTutorial()) return ports::GameTabsManager::Instance().OnResearchTabClicked();
    ShowHelp(player->Id, InGameHelpType::AdvanceResearch);
    ports::ResearchBoardPanelManager::Instance().Show();
}

void ActionsListViewManager::OpenActions(bool special) {
    ports::PQSActionsPanelManager& actions = ports::PQSActionsPanelManager::Instance();
    // Without an action that can be paid outright, the panel tells what is missing.
    const std::vector<Button> choices = IsBesideLog() ? actions.Choices(special) : std::vector<Button>();
    // The lesson knows the list and the panel as separate steps, so the choices have to be
    // gathered before it can be asked.
    const Step step = choices.empty() ? Step::ActionsPanel : Step::ListActions;
    if (!ports::Lessons().Allows(step)) return;
    if (!choices.empty()) {
        List(choices, special ? "SpecialButton" : "PowerQicButton");
    } else {
        // Show returns a value that isn't needed here. The cast gives both branches the type void,
        // as the conditional operator requires.
        special ? actions.ShowSpecial() : static_cast<void>(actions.Show());
    }
    ports::Lessons().Happened(step);
}

void ActionsListViewManager::OpenExchanges() {
    // The list is used only beside the log and outside lessons. Otherwise the exchange tab opens.
    if (!IsBesideLog() || ports::Lessons().InTutorial())
        return ports::GameTabsManager::Instance().OnExchangTabClicked();
    ListExchanges();
}

// Shared by the lists of actions and of exchanges. It resets the filter by hand, because Drop
// would also empty exchanges_, which ListExchanges has just filled.
void ActionsListViewManager::List(const std::vector<Button>& choices, const char* button) {
    ports::Board().ClearHighlights();
    filter_ = Filter::None;
    ShowRow();
    isListing_ = true;
    ports::Bar().Select(this, {.Title = Translate(QStringLiteral("Actions/") + button),
                               .Choices = choices,
                               .Cancel = [this] { OnCancelClick(); },
                               .ComesBack = true});
}

void ActionsListViewManager::ListExchanges() {
    std::vector<Button> choices = ports::ExchangePanelManager::Instance().Choices(exchanges_);
    // The names are replaced by those of the new list before any button copies them, so that every
    // button remembers the complete list.
    exchanges_.clear();
    for (const Button& choice : choices) exchanges_.push_back(choice.Name);
    for (Button& choice : choices) {
        // The list stays the same after an exchange, so that a second quick press repeats the exchange.
        choice.Act = [this, make = choice.Act, listed = exchanges_] {
            // The exchange runs first, because ending the question goes through Drop and empties
            // exchanges_.
            make();
            // Putting the names back lets the next DoAnyAction reopen the same list.
            exchanges_ = listed;
        };
    }
    List(choices, "ExchangeButton");
}

void ActionsListViewManager::OpenFederations() {
    const Player* player = AskedPlayerOrNull();
    if (!player || !ports::Lessons().Allows(Step::FederationsPanel)) return;
    // The id is copied before the panel opens, because the help is requested only afterwards.
    const Guid playerId = player->Id;
    ports::FederationsPanelManager::Instance().BeginForming();
    ShowHelp(playerId, InGameHelpType::FormFederation);
    ports::Lessons().Happened(Step::FederationsPanel);
}

// Passing is sent to the rules at once, with no payment or confirmation in between.
void ActionsListViewManager::Pass() {
    if (!ports::Lessons().Allows(Step::Pass)) return;
    Answer(Enumerated::Pass);
    ports::Lessons().Happened(Step::Pass);
}

}  // namespace ulvar
