#include "client/game/panels/ActionBarManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/display/Advice.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/game/panels/GamePanelManager.h"
#include "client/game/panels/ToWhom.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"

#include <algorithm>

namespace ulvar {

namespace {

QList<EffectPart> PriceOf(const ports::ActionBar::Button& button) {
    QList<EffectPart> price = AmountsOf(button.Price);
    if (button.Brainstone) price.push_back({"brainstone", {}});
    // Burnt tokens are gone for good, unlike tokens that only go to another place.
    if (button.Burns > 0) price.push_back({"burn", QString::number(button.Burns)});
    if (!price.isEmpty() && !button.Gain.empty()) price.push_back({"right", {}});
    return price + GainsOf(button.Gain);
}

const QString& ButtonName(const ports::ActionBar::Button& button) {
    return button.Name.isEmpty() ? button.Text : button.Name;
}

/// Whether players take turns. Before and between the turns they only finish what they were asked.
bool IsTurn() {
    const GameData* game = GameHolder::CurrentGameOrNull();
    return !game || game->Data->GamePhase == GamePhase::ActionPhase;
}

/// Whether the bar lies below the controls of a replay, or below the name of the earlier moment on screen.
bool IsCovered() {
    const GameData* game = GameHolder::CurrentGameOrNull();
    return ports::HistoryPanelManager::Instance().Moment() ||
           (game && game->Data->MetaGameInfos.GameType == GameType::Replay);
}

/// Whether the screen shows an earlier moment of a game that goes on. Nothing can be taken there, only read.
bool ShowsPast() {
    const GameData* game = GameHolder::CurrentGameOrNull();
    const bool isOver = !game || game->Data->GamePhase == GamePhase::EndPhase;
    return !isOver && ports::HistoryPanelManager::Instance().Moment();
}

/// The button with this name, or without a name the button at this place. An empty button when it has gone.
ports::ActionBar::Button FindPressed(const std::vector<ports::ActionBar::Button>& row, int index, const QString& name) {
    const auto isIt = [&](const auto& button) { return name.isEmpty() || ButtonName(button) == name; };
    if (index < std::ssize(row) && isIt(row[static_cast<std::size_t>(index)]))
        return row[static_cast<std::size_t>(index)];
    const auto pressed = std::ranges::find_if(row, isIt);
    return pressed == row.end() ? ports::ActionBar::Button() : *pressed;
}

void FillRow(const QList<BarButton>& buttons, RecordList<BarButton>& rows) {
    rows.SetAtOnce({buttons.begin(), buttons.end()});
}

}  // namespace

void ActionBarManager::Redraw() {
    if (redraw_.IsWaiting()) return;
    redraw_ = FrameLoop::Instance().EndOfFrame(this, [this] {
        FillRow(Choices(), choiceRows_);
        FillRow(Asides(), asideRows_);
        const QString chosen = IsSelecting() ? selection_.Title : QString();
        drawn_ = {question_, IsSelecting(), wait_, chosen, drawn_.Step + (chosen != drawn_.Chosen)};
        Q_EMIT changed();
    });
}

// The pending question

void ActionBarManager::SetCallToAction(const QString& text, bool wait) {
    if (text != question_) explaining_.clear();
    question_ = text;
    wait_ = wait;
    ports::PlanningModeManager::Instance().AllowPlanning(wait);
    Redraw();
}

void ActionBarManager::ClearActions() {
    choices_.clear();
    shownOn_ = nullptr;
    explaining_.clear();
    // Drops the player's selection, which belonged to the question before.
    owner_ = nullptr;
    selection_ = {};
    below_ = {};
    // The counters are deleted later, because one of them may have led to this call.
    for (NamedCounter& counter : counters_) counter.Value.release()->deleteLater();
    counters_.clear();
    Redraw();
}

void ActionBarManager::AddAction(const Button& button) {
    choices_.push_back(button);
    Redraw();
}

Counter* ActionBarManager::AddCounter(const QString& text, int value, int max) {
    auto counter = std::make_unique<Counter>();
    counter->MaxValue = max;
    counter->SetValue(value);
    counters_.push_back({text, std::move(counter)});
    Redraw();
    return counters_.back().Value.get();
}

void ActionBarManager::ShowChoicesOn(const ports::GamePanel* panel) {
    shownOn_ = panel;
    Redraw();
}

bool ActionBarManager::AsksOnLargePanel() const {
    return shownOn_ && shownOn_->InView() &&
           std::ranges::any_of(GamePanelManager::LargePanels(), &ports::GamePanel::Shown);
}

bool ActionBarManager::IsAnswer(const QString& name) const {
    if (name.startsWith("Counter")) return !counters_.empty();
    return std::ranges::any_of(choices_, [&](const Button& choice) { return ButtonName(choice) == name; });
}

void ActionBarManager::SetSecondLine(const QString& text) {
    secondLine_ = text;
    Redraw();
}

void ActionBarManager::OfferPlanning(const QString& text, std::function<void()> act) {
    planning_ = {.Text = text, .Act = std::move(act), .Sign = "timer", .Name = "Plan"};
    Redraw();
}

// What the player has chosen

void ActionBarManager::Select(const void* owner, const Selection& selection) {
    if (HasSelection() && selection_.ComesBack && owner != owner_) below_ = {owner_, selection_};
    if (owner == below_.Owner) below_ = {};
    owner_ = owner;
    selection_ = selection;
    readOnCover_ = IsCovered() ? owner : nullptr;
    explaining_.clear();
    Redraw();
    const bool canCommit = selection_.Commit.Act && selection_.Commit.Enabled && selection_.Choices.empty() &&
                           !selection_.AlwaysAsks && !ShowsPast();
    if (canCommit && ports::MainGameScreenManager::Instance().AutoConfirm()) confirm();
}

void ActionBarManager::ClearSelection(const void* owner) {
    if (owner == below_.Owner) below_ = {};
    if (owner_ != owner) return;
    explaining_.clear();
    owner_ = below_.Owner;
    selection_ = std::exchange(below_, {}).Chosen;
    Redraw();
}

bool ActionBarManager::CanCancel() const {
    return HasSelection() && selection_.Cancel && ports::TutorialManager::Instance().Allows(Step::CancelAction);
}

bool ActionBarManager::Cancel() {
    if (!CanCancel()) return false;
    const std::function<void()> cancel = selection_.Cancel;
    ClearSelection(owner_);
    cancel();
    return true;
}

void ActionBarManager::CancelOn(int hex) {
    // What is paid for lies below its payment.
    if (selection_.Hex == hex && Cancel()) CancelOn(hex);
}

// What the bar shows

/// Whether the bar shows what has been planned. It stays in view, because nothing else tells that it isn't real.
bool ActionBarManager::ShowsPlan() const {
    return ports::PlanningModeManager::Instance().Planning() && !HasSelection() &&
           ports::CommitButton::Instance().Active();
}

/// Whether a guide explains something, so that the player can't answer the question yet.
bool ActionBarManager::IsQuiet() const { return ports::TutorialManager::Instance().OnlyReads(); }

QString ActionBarManager::Title() const {
    if (ShowsPlan()) {
        const QString name = ports::PlanningModeManager::Instance().NameOfPlan();
        return name.isEmpty() ? planned_ : Translate("Plans/Planned").arg(name);
    }
    const bool isChosen = HasSelection() && !selection_.Title.isEmpty();
    return isChosen ? selection_.Title : WhatIsAsked();
}

QString ActionBarManager::WhatIsAsked() const {
    if (IsQuiet()) return ports::TutorialManager::Instance().Prompt();
    if (!wait_) return ToWhom(question_);
    return ports::TurnTimer::Instance().IsConnected() ? question_ : Translate("CallToAction/NoConnection");
}

QString ActionBarManager::Text() const {
    if (ShowsPlan()) return Translate("Plans/Waits");
    if (HasSelection() && !selection_.Text.isEmpty()) return selection_.Text;
    return IsQuiet() ? QString() : secondLine_;
}

QString ActionBarManager::Note() const {
    // Beside choices that stay, the note only stands in for the text, which their row hides.
    const bool hasRow = !Row().empty() || !Counters().isEmpty();
    return IsSelecting() || hasRow ? selection_.Note : QString();
}

std::vector<ports::ActionBar::Button> ActionBarManager::Row() const {
    if (!IsSelecting() && shownOn_ && shownOn_->InView()) return {};
    std::vector<Button> row;
    for (const Button& button : IsSelecting() ? selection_.Choices : choices_) {
        if (!button.Aside) row.push_back(button);
    }
    return row;
}

std::vector<ports::ActionBar::Button> ActionBarManager::RightOfRow() const {
    std::vector<Button> asides;
    for (const Button& button : IsSelecting() ? selection_.Choices : choices_) {
        if (!button.Aside) continue;
        asides.push_back(button);
        if (button.Name == "Exchange") asides.back().Current = ports::ExchangePanelManager::Instance().InView();
    }
    if (wait_ && !IsSelecting() && !ports::TutorialManager::Instance().InTutorial()) {
        asides.push_back({.Text = Translate("Actions/FederationButton"),
                          .Act = [] { ports::GameTabsManager::Instance().OnFederationsTabClicked(); },
                          .Sign = "federation",
                          .Name = "Federations"});
        asides.push_back({.Text = Translate("Actions/ExchangeButton"),
                          .Act = [] { ports::GameTabsManager::Instance().OnExchangTabClicked(); },
                          .Sign = "exchange",
                          .Name = "Exchange",
                          .Current = ports::ExchangePanelManager::Instance().InView()});
    }
    if (ports::TurnTimer::Instance().CanClaimVictory()) {
        asides.push_back({.Text = Translate("Game/ClaimVictory"),
                          .Act = [] { ports::TurnTimer::Instance().ClaimVictory(); },
                          .Sign = "trophy",
                          .Name = "ClaimVictory"});
    }
    const auto placeOfUndo = std::ssize(asides);
    // A player who has ended the turn can't take it back, even if the game hasn't moved on yet.
    const bool canUndo =
        ports::MainGameScreenManager::Instance().CanUndo() && ports::GameTabsManager::Instance().IsUndoEnabled();
    if (canUndo || (!IsSelecting() && !Row().empty())) {
        // Undo goes back to where the question came up, and in a turn that is the beginning.
        asides.push_back({.Text = Translate(IsTurn() ? "Actions/UndoTurn" : "Actions/Undo"),
                          .Act = [] { ports::GameTabsManager::Instance().OnUndoClicked(); },
                          .Sign = "undo",
                          .Name = "Undo",
                          .Enabled = canUndo,
                          .WhyNot = Translate("Actions/NothingToUndo")});
    }
    if (!planning_.Text.isEmpty()) asides.push_back(planning_);
    if (CanCancel() && IsSelecting()) {
        // It stands where the exchanges are otherwise, so that a second press on it costs nothing. The mint button of a
        // payment is so wide that it takes the place of "Undo".
        asides.insert(Pays() ? asides.end() : asides.begin() + placeOfUndo,
                      {.Text = Translate("Actions/Cancel"),
                       .Act = [] { ports::ActionBar::Instance().Cancel(); },
                       .Sign = "close",
                       .Name = "Cancel"});
    }
    return asides;
}

ports::ActionBar::Button ActionBarManager::MintButton() const {
    if (HasSelection() && !selection_.Commit.Text.isEmpty()) {
        Button commit = selection_.Commit;
        if (commit.Sign.isEmpty()) commit.Sign = "check";
        commit.Name = "Confirm";
        if (ShowsPast()) commit.Act = nullptr;
        return commit;
    }
    ports::CommitButton& end = ports::CommitButton::Instance();
    // The mint button goes only when no other button stands at the right. Otherwise that one would move into its place,
    // and a second press would hit it.
    if (wait_ && !end.Active() && RightOfRow().empty()) return {};
    const bool plans = ports::PlanningModeManager::Instance().Planning();
    // The exchange panel has a mint button of its own.
    const ports::ExchangePanelManager& exchange = ports::ExchangePanelManager::Instance();
    const bool isExchanging = exchange.InView() && exchange.CanConfirm();
    return {.Text = Translate(plans      ? "Plans/Save"
                              : IsTurn() ? "Actions/EndTurn"
                                         : "Actions/Done"),
            .Act = [&end] { end.OnClick(); },
            .Sign = plans || !IsTurn() ? "check" : "end-turn",
            .Name = "EndTurn",
            .Enabled = end.TakesPress() && !isExchanging,
            .WhyNot = end.TakesPress() ? Translate("Actions/ExchangeFirst") : WhatComesFirst()};
}

QString ActionBarManager::WhatComesFirst() const {
    const bool canAct = std::ranges::any_of(choices_, [](const Button& button) { return button.Name == "Pass"; });
    return canAct ? Translate("Actions/ActFirst") : WhatIsAsked().toHtmlEscaped();
}

BarButton ActionBarManager::Draw(const Button& button) const {
    const QString& name = ButtonName(button);
    const bool isOn = button.Enabled && button.Act;
    const bool explains = !isOn && !button.WhyNot.isEmpty() && !ports::TutorialManager::Instance().InTutorial();
    return {.Text = button.Text,
            .Sign = button.Sign,
            .Signs = button.Signs,
            .Name = name,
            .Price = PriceOf(button),
            .AfterExchange = button.AfterExchange,
            .Enabled = isOn,
            .Explains = explains,
            .Reason = explains && name == explaining_ ? button.WhyNot : QString(),
            .Faint = button.Faint || explains,
            .Current = button.Current,
            .Answers = shownOn_ && !IsSelecting(),
            .Sound = isOn ? button.Sound : "Click"};
}

QList<BarButton> ActionBarManager::Draw(const std::vector<Button>& choices) const {
    QList<BarButton> buttons;
    for (const Button& button : choices) buttons.push_back(Draw(button));
    return buttons;
}

QList<BarButton> ActionBarManager::Choices() const { return Draw(Row()); }
QList<BarButton> ActionBarManager::Asides() const { return Draw(RightOfRow()); }
BarButton ActionBarManager::Commit() const { return Draw(MintButton()); }

QList<Counter*> ActionBarManager::Counters() const {
    QList<Counter*> counters;
    if (shownOn_ && shownOn_->InView()) return counters;
    for (const NamedCounter& counter : counters_) counters.push_back(counter.Value.get());
    return counters;
}

QStringList ActionBarManager::CounterTexts() const {
    QStringList texts;
    for (const NamedCounter& counter : counters_) texts.push_back(counter.Text);
    return texts;
}

// Clicks

bool ActionBarManager::Press(const Button& button) {
    forgetReason();
    if (button.Enabled && button.Act) return true;
    explaining_ = ButtonName(button);
    Redraw();
    return false;
}

void ActionBarManager::forgetReason() {
    if (explaining_.isEmpty()) return;
    explaining_.clear();
    Redraw();
}

void ActionBarManager::Run(const Button& button) {
    if (!Press(button)) return;
    MakeRoomForNext();
    button.Act();
}

// Each press passes a copy of the button, because its action may put other buttons in place.
void ActionBarManager::choose(int index, const QString& name) { Run(FindPressed(Row(), index, name)); }

void ActionBarManager::chooseAside(int index, const QString& name) { Run(FindPressed(RightOfRow(), index, name)); }

void ActionBarManager::confirm(const QString& name) {
    const Button commit = MintButton();
    if ((!name.isEmpty() && name != commit.Name) || !Press(commit)) return;
    if (HasSelection()) {
        planned_ = Title();
        ClearSelection(owner_);
    }
    commit.Act();
}

}  // namespace ulvar
