/*
 * Holds the state of one question about gains, which stays the same from asking to confirming
 * except for the choice.
 */
#pragma once

#include "client/elements/EffectLine.h"
#include "client/game/decisions/QuestionPanel.h"
#include "client/ports/game/Decisions.h"

namespace ulvar {

/// Asks which of several gains the player wants.
class BonusResourcePanelManager : public QuestionPanel<ports::BonusResourcePanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QString description MEMBER description_ NOTIFY changed)
    Q_PROPERTY(QList<QList<ulvar::EffectPart>> options MEMBER options_ NOTIFY changed)
    Q_PROPERTY(int chosen MEMBER chosen_ NOTIFY changed)

public:
    void DoSelectBonusResource(const Guid& playerId, const ActionList& actions, const QString& description) override;

    Q_INVOKABLE void choose(int option);
    Q_INVOKABLE void confirm();

private:
    void ListChoices();

    QString description_;
    // The gains as the panel draws them, one entry for each in gains_, at the same index.
    QList<QList<EffectPart>> options_;
    std::vector<ResourceList> gains_;
    // An index into gains_, or -1 while nothing is chosen. At -1, confirm does nothing.
    int chosen_ = -1;
};

}  // namespace ulvar
