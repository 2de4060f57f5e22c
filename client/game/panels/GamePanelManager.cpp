/*
 * Decides which panels of the game screen may be open together. A panel that opens asks `Show`,
 * which can refuse, and which otherwise closes the other panels of its group and clears the space
 * around it. A panel that closes reports to `Hide`, which frees the group again. A group's number
 * is at once its position in `Groups`, the value of its `Group` and its index in `isKept_`, so
 * these three must agree. Calls meant for all panels run through `Groups` in the order written
 * there.
 */
#include "client/game/panels/GamePanelManager.h"

#include "client/core/ClassName.h"
#include "client/foundation/input/Gate.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/End.h"
#include "client/ports/game/Factions.h"
#include "client/ports/game/Federation.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Research.h"
#include "client/ports/game/Rounds.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"

namespace ulvar {

namespace {

using Panels = GamePanelManager::Panels;
using Group = ports::GamePanelManager::Group;

// The order of the template arguments becomes the order in which the panels are called.
template <typename... Ports>
Panels All() {
    return {&Ports::Instance()...};
}

// Finds a panel by its address. The first match wins, so a panel should stand in one group only. A
// panel that is missing from `Groups` throws as soon as it opens or closes.
std::size_t GroupOf(const ports::GamePanel& panel) {
    const auto groups = GamePanelManager::Groups();
    for (std::size_t i = 0; i < groups.size(); i++) {
        if (std::ranges::find(groups[i], &panel) != groups[i].end()) return i;
    }
    throw std::logic_error(ClassName(panel) + " belongs to no group");
}

// `DoAnyAction` and `AnyActionDone` both call the views in this order. The list is separate from
// `Groups`: the action list and the board stand in no group, so `HideAll`, `ResetAll` and
// `UpdateAll` don't reach them.
std::vector<ports::GameView*> ActionViews() {
    return {&ports::ActionsListViewManager::Instance(),   &ports::Board(),
            &ports::FactionBoardPanelManager::Instance(), &ports::ResearchBoardPanelManager::Instance(),
            &ports::FederationsPanelManager::Instance(),  &ports::PQSActionsPanelManager::Instance(),
            &ports::RoundInfoPanelManager::Instance(),    &ports::ExchangePanelManager::Instance(),
            &ports::PaymentPanelManager::Instance()};
}

bool IsLarge(std::size_t group) { return group == static_cast<std::size_t>(Group::Full); }

/// The panels that the player opens beside the board. Phones have one place for all of them and the chat.
Panels PanelsBesideBoard() {
    return All<ports::ExchangePanelManager, ports::NotesPanelManager, ports::HistoryPanelManager>();
}

/// The panel if it asks a question, otherwise null.
GamePanelBase* AsQuestion(ports::GamePanel& panel) {
    // `ports::GamePanel` doesn't derive from `GamePanelBase`. The two meet only in the `GamePanel`
    // template, so the cast has to go across at run time, and it gives null for a panel built in
    // another way.
    auto* question = dynamic_cast<GamePanelBase*>(&panel);
    return question && question->IsQuestion() ? question : nullptr;
}

// A question closes the chat but leaves notes and history open. The notes close the chat, turn
// open questions into tabs, and close the exchanges and the history. A large panel closes the
// chat, the exchanges and the notes.
void MakeRoomBesideBoard(ports::GamePanel& panel, bool isLarge) {
    const bool isQuestion = AsQuestion(panel) != nullptr;
    const Panels besideBoard = PanelsBesideBoard();
    const bool isBeside = Contains(besideBoard, &panel);
    if (isLarge || isBeside || isQuestion) ports::GameChatManager::Instance().SetShown(false);
    if (isBeside) PutQuestionsAside();
    if (!isLarge && !isBeside) return;
    for (ports::GamePanel* other : besideBoard) {
        // Below a large panel the history panel stays open, so that the screen shows the same moment.
        const bool stays = other == &panel || (isLarge && other == &ports::HistoryPanelManager::Instance());
        if (!stays) other->Hide();
    }
}

}  // namespace

// A new group needs its place here, its value in `Group` and room in `isKept_`. The lists are
// built anew on each call, but they point to the same panels.
std::array<Panels, 7> GamePanelManager::Groups() {
    return {
        All<ports::FactionSelectorManager, ports::FactionBoardPanelManager, ports::ResearchBoardPanelManager,
            ports::FederationsPanelManager, ports::PQSActionsPanelManager, ports::RoundInfoPanelManager,
            ports::ScoringBoardPanelManager, ports::ScenarioInfoManager>(),
        All<ports::ExchangePanelManager, ports::FactionBidPanelManager, ports::PlanetDetailPanelManager,
            ports::PowerOrderPanelManager, ports::TerranResourcePanelManager, ports::ChargePowerPanelManager,
            ports::BonusResourcePanelManager>(),
        All<ports::DialogPanelManager>(),
        All<ports::PaymentPanelManager>(),
        All<ports::HistoryPanelManager>(),
        All<ports::NotesPanelManager>(),
        All<ports::ChallengeCompletePanelManager>(),
    };
}

Panels GamePanelManager::LargePanels() { return Groups()[static_cast<std::size_t>(Group::Full)]; }

void PutQuestionsAside() {
    // The list is copied because `Groups` returns a temporary. A reference to one of its elements
    // would dangle after this statement.
    const Panels side = GamePanelManager::Groups()[static_cast<std::size_t>(Group::Side)];
    for (ports::GamePanel* panel : side) {
        // Closed questions are passed over. In a tutorial `PutAside` ignores the request for a
        // question, so that one stays in view.
        GamePanelBase* question = panel->Shown() ? AsQuestion(*panel) : nullptr;
        if (question) question->PutAside(true);
    }
}

// `GamePanelBase::Open` calls this before the panel counts as shown. The result false leaves the
// panel closed, and nothing else on the screen has changed by then.
bool GamePanelManager::Show(ports::GamePanel& panel) {
    const std::size_t group = GroupOf(panel);
    if (isKept_[group]) return false;
    const Panels neighbours = Groups()[group];
    for (ports::GamePanel* other : neighbours) {
        if (other != &panel) other->Hide();
    }
    // Closes the labels on the screen, because they would name things below the panel.
    ports::InfoLayer::Instance().Hide();
    const bool isLarge = IsLarge(group);
    if (isLarge) {
        // The panel covers the board, so the player couldn't see what the mint button does there. What is paid for lies
        // below its payment.
        if (ports::Bar().Cancel()) ports::Bar().Cancel();
        // The details of a planet belong to the side group, so the loop over the neighbours above
        // didn't close them.
        if (ports::IsOnPhone()) ports::PlanetDetailPanelManager::Instance().Hide();
        // This has to follow the loop over the neighbours: closing another large panel runs
        // `Hide`, which sets the value to false.
        ports::HistoryPanelManager::Instance().SetBehind(true);
    }
    // A panel or chat in which the user writes stays in front.
    if (ports::IsOnPhone() && !Gate::IsWriting()) MakeRoomBesideBoard(panel, isLarge);
    // The log and the time line would cover most of a large panel.
    if (ports::IsOnPhone() && group == static_cast<std::size_t>(Group::History)) HideAll(Group::Full);
    ports::SoundManager::Instance().Play(isLarge ? "LargePanel" : "SmallPanel");
    return true;
}

// Questions are put aside and not closed, because the rules still wait for their answers. Large
// panels are left as they are.
void GamePanelManager::MakeRoomForChat() {
    if (!ports::IsOnPhone()) return;
    PutQuestionsAside();
    for (ports::GamePanel* panel : PanelsBesideBoard()) panel->Hide();
}

// This and `GamePanelBase::Close` call each other. `Close` clears `shown_` before it calls here,
// so the second `panel.Hide()` returns at once and the circle ends.
void GamePanelManager::Hide(ports::GamePanel& panel) {
    panel.Hide();
    const std::size_t group = GroupOf(panel);
    isKept_[group] = false;
    if (IsLarge(group)) ports::HistoryPanelManager::Instance().SetBehind(false);
}

// Only an open panel can keep its group, because closing it is what lifts the mark. A mark for a
// closed panel would make `Show` refuse the whole group, that panel included.
void GamePanelManager::StayOnTop(ports::GamePanel& panel) {
    if (panel.Shown()) isKept_[GroupOf(panel)] = true;
}

// Kept groups aren't spared. An open panel that closes here also frees its group through `Hide`.
void GamePanelManager::HideAll() {
    for (const Panels& panels : Groups()) {
        for (ports::GamePanel* panel : panels) panel->Hide();
    }
}

void GamePanelManager::HideAll(Group group) {
    const Panels panels = Groups()[static_cast<std::size_t>(group)];
    for (ports::GamePanel* panel : panels) panel->Hide();
}

// Goes back in one panel at most and returns whether it did. The order of the groups decides: with
// the research board and the notes both open, the research board is asked first. Dialogs, payments
// and the challenge panel aren't looked at.
bool GamePanelManager::CloseTop() {
    const auto groups = Groups();
    for (const Group group : {Group::Side, Group::Full, Group::Notes, Group::History}) {
        const auto index = static_cast<std::size_t>(group);
        for (ports::GamePanel* panel : groups[index]) {
            // A kept panel doesn't end the search, so a panel in a later group can still be asked.
            if (!panel->Shown() || isKept_[index]) continue;
            // A panel that a lesson keeps open doesn't keep the user from leaving the game.
            ports::TutorialManager& lessons = ports::Lessons();
            if (!lessons.Allows(Step::ClosePanel)) return false;
            panel->GoBack();
            lessons.Happened(Step::ClosePanel);
            return true;
        }
    }
    return false;
}

void GamePanelManager::ResetAll() {
    for (const Panels& panels : Groups()) {
        for (ports::GamePanel* panel : panels) panel->Reset();
    }
}

void GamePanelManager::UpdateAll() {
    ports::Bar().Redraw();
    // Several calls within a frame lead to one round of updates. The panels are looked up when the
    // task runs, so it needs nothing from this object.
    if (update_.IsWaiting()) return;
    update_ = FrameLoop::Instance().EndOfFrame(nullptr, [] {
        for (const Panels& panels : Groups()) {
            for (ports::GamePanel* panel : panels) panel->UpdateView();
        }
    });
}

void GamePanelManager::DoAnyAction(const Guid& playerId) {
    for (ports::GameView* view : ActionViews()) view->DoAnyAction(playerId);
}

void GamePanelManager::AnyActionDone() {
    for (ports::GameView* view : ActionViews()) view->AnyActionDone();
    // The turn can end only after the rules have asked again.
    ports::CommitButton::Instance().Deactivate();
}

}  // namespace ulvar
