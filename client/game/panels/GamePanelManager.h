#pragma once

#include "client/ports/game/Panels.h"
#include "client/stage/FrameLoop.h"

#include <array>

namespace ulvar {

/// Keeps only one panel of each group open, and calls all views of the game in their order.
class GamePanelManager : public ports::GamePanelManager {
public:
    using Panels = std::vector<ports::GamePanel*>;
    /// The panels of each group, in the order in which they are called.
    static std::array<Panels, 7> Groups();
    /// The panels that cover the board.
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
    /// Whether a question keeps the group for itself, so that no other panel of the group opens.
    std::array<bool, 7> isKept_{};
    FrameTask update_;
};

/// Turns open questions beside the board into tabs at the edge, because the player looks at something else. The action
/// bar lists their choices instead.
void PutQuestionsAside();

}  // namespace ulvar
