#pragma once

#include "client/commands/core/MessageManager.h"
#include "client/foundation/input/Gate.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/History.h"

namespace ulvar {

/// Base of a panel that asks one question. The panel keeps its place until it has the answer, and while it is closed or
/// can't open, the bar lists the choices instead.
template <typename Port>
class QuestionPanel : public GamePanel<Port> {
public:
    bool IsQuestion() const override { return true; }
    bool Show() override {
        if (!GamePanel<Port>::Show()) return false;
        ports::GamePanelManager::Instance().StayOnTop(*this);
        // Nothing covers the history, or what people write: the bar lists the choices.
        if (ports::HistoryPanelManager::Instance().Shown() || Gate::IsWriting()) this->PutAside(true);
        return true;
    }

protected:
    /// The choices for the bar are added afterwards.
    void Ask(const Guid& playerId, const QString& prompt) {
        isAsked_ = true;
        playerId_ = playerId;
        gameId_ = MessageManager::Instance().GameId();
        if (!prompt.isNull()) ports::CallToActionManager::Instance().SetCallToAction(prompt, false);
        ports::ActionBar::Instance().ClearActions();
        ports::ActionBar::Instance().ShowChoicesOn(this);
        this->UpdateView();
    }
    /// Before the answer leaves: it can bring the next question at once. False when it has left already: a second tap
    /// on a panel that slides away answers nothing.
    bool Close() {
        if (!std::exchange(isAsked_, false)) return false;
        this->Hide();
        // What people have looked at on the board meanwhile
        ports::PlanetDetailPanelManager::Instance().Hide();
        ports::CallToActionManager::Instance().SetCallToAction({}, false);
        ports::ActionBar::Instance().ClearActions();
        return true;
    }

    Guid playerId_;
    Guid gameId_;

private:
    bool isAsked_ = false;
};

}  // namespace ulvar
