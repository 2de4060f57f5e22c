#pragma once

#include "client/ports/game/Panels.h"
#include "client/stage/FrameLoop.h"

#include <array>

namespace ulvar {

/// Keeps one panel of each group open, and calls all views of the game in their order.
class GamePanelManager : public ports::GamePanelManager {
public:
    using Panels = std::vector<ports::GamePanel*>;
    /// The panels of each group, in the order in which they are called.
    static std::array<Panels, 7> Groups();
    /// Those that cover the board.
    static Panels LargePanels();

    bool Show(ports::GamePanel& panel) override;
    void MakeRoomForChat() override;
    void Hide(ports::GamePanel& panel) override;
    void StayOnTop(ports::GamePanel& panel) override;

    void HideAll() override;
    void HideAll(Group group) override;
    bool CloseTop() override;
    void ResetAll() override;
    void UpdateAll() override;

    void DoAnyAction(const Guid& playerId) override;
    void AnyActionDone() override;

private:
    /// A question keeps its group for itself.
    std::array<bool, 7> isKept_{};
    FrameTask update_;
};

/// What is asked beside the board becomes a tab at the edge while people look at something else. The bar lists the
/// choices.
void PutQuestionsAside();

}  // namespace ulvar
