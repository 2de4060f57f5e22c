#pragma once

#include "client/commands/core/MessageManager.h"
#include "client/foundation/input/Gate.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/History.h"

namespace ulvar {

/// Base of a panel that asks one question. The panel keeps its place until the question is answered. While the panel is
/// closed or can't open, the action bar lists the choices instead.
template <typename Port>
class QuestionPanel : public GamePanel<Port> {
public:
    bool IsQuestion() const override { return true; }
    bool Show() override {
        if (!GamePanel<Port>::Show()) return false;
        ports::GamePanelManager::Instance().StayOnTop(*this);
        // The panel must not cover the history, or a text that the user is writing. The bar lists the choices then.
        if (ports::HistoryPanelManager::Instance().Shown() || Gate::IsWriting()) this->PutAside(true);
        return true;
    }

protected:
    /// Begins the question. The caller adds the choices for the action bar afterwards.
    void Ask(const Guid& playerId, const QString& prompt) {
        isAsked_ = true;
        playerId_ = playerId;
        gameId_ = MessageManager::Instance().GameId();
        if (!prompt.isNull()) ports::CallToActionManager::Instance().SetCallToAction(prompt, false);
        ports::ActionBar::Instance().ClearActions();
        ports::ActionBar::Instance().ShowChoicesOn(this);
        this->UpdateView();
    }
    /// Closes the panel. Called before the answer is sent, because the answer can bring the next question at once.
    /// Returns false if the question was answered already, as after a second tap on a panel that slides away.
    bool Close() {
        if (!std::exchange(isAsked_, false)) return false;
        this->Hide();
        // The player may have opened the close-up of a hex meanwhile.
        ports::PlanetDetailPanelManager::Instance().Hide();
        ports::EndQuestion();
        return true;
    }

    bool isAsked_ = false;
    Guid playerId_;
    Guid gameId_;
};

}  // namespace ulvar
