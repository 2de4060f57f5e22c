#pragma once

#include "client/core/Manager.h"
#include "client/ports/game/Panels.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// Handles a tap on a part of the game screen, and the key that stands for it. In a tutorial it asks the lesson first.
class GameTabsManager : public Manager, public ports::GameTabsManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")

public:
    void SetUndoEnabled(bool enabled) override;
    bool IsUndoEnabled() const override;

    void OnRoundTabClicked() override;
    void OnResearchTabClicked() override;
    void OnFederationsTabClicked() override;
    void OnActionsTabClicked() override;
    void OnExchangTabClicked() override;
    void OnScoringTabClicked() override;
    void OnHistoryTabClicked() override;
    void OnInfoLayerClicked() override;
    void OnScenarioClicked() override;
    void OnNotesTabClicked() override;
    bool HasNotes() const override;
    void OnUndoClicked() override;

    Q_INVOKABLE void rounds() { OnRoundTabClicked(); }
    Q_INVOKABLE void research() { OnResearchTabClicked(); }
    Q_INVOKABLE void scoring() { OnScoringTabClicked(); }

private:
    bool undoEnabled_ = true;
};

}  // namespace ulvar
