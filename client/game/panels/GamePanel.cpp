#include "client/game/panels/GamePanel.h"

#include "client/commands/display/Advice.h"
#include "client/game/panels/GamePanelManager.h"
#include "client/game/panels/ToWhom.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"

namespace ulvar {

void GamePanelBase::close() {
    ports::TutorialManager& tutorial = ports::TutorialManager::Instance();
    if (tutorial.Allows(Step::ClosePanel)) {
        MakeRoomForNext();
        AsPanel().Hide();
    } else if (Contains(GamePanelManager::LargePanels(), &AsPanel())) {
        // The panel covers the menu's button, which leads out of the lesson.
        ports::GameScreen().ToMenuView();
    }
    tutorial.Happened(Step::ClosePanel);
}

void GamePanelBase::PutAside(bool aside) {
    if (aside == aside_ || (aside && IsQuestion() && ports::TutorialManager::Instance().InTutorial())) return;
    aside_ = aside;
    Q_EMIT asideChanged();
    ports::ActionBar::Instance().Redraw();
}

void GamePanelBase::bringBack() {
    // The question is answered in the present, so the screen leaves the earlier moment.
    if (ports::HistoryPanelManager& log = ports::HistoryPanelManager::Instance(); log.Moment()) log.Hide();
    PutAside(false);
}

QString GamePanelBase::toWhom(const QString& question) const { return ToWhom(question); }

void GamePanelBase::Redraw() {
    if (redraw_.IsWaiting()) return;
    redraw_ = FrameLoop::Instance().EndOfFrame(this, [this] {
        if (Renew()) Q_EMIT changed();
    });
}

bool GamePanelBase::Open() {
    if (shown_) return true;
    if (!std::exchange(initialized_, true)) Init();
    if (!ports::GamePanelManager::Instance().Show(AsPanel())) return false;
    // The panel counts as shown before it is updated, because some panels redraw only while they are shown.
    shown_ = true;
    AsPanel().UpdateView();
    PutAside(false);
    ports::ActionBar::Instance().Redraw();
    // Panels open and close once the bar is drawn, so that the focus finds what is asked there now.
    FrameLoop::Instance().EndOfFrame(this, [this] {
        if (!shown_) return;
        // The panel is drawn first, so that the focus can begin at what is chosen there.
        if (redraw_.IsWaiting() && Renew()) Q_EMIT changed();
        tweener_.Enter();
    });
    return true;
}

void GamePanelBase::Close() {
    if (!std::exchange(shown_, false)) return;
    FrameLoop::Instance().EndOfFrame(this, [this] {
        if (!shown_) tweener_.Exit();
    });
    ports::GamePanelManager::Instance().Hide(AsPanel());
    ports::ActionBar::Instance().Redraw();
}

}  // namespace ulvar
