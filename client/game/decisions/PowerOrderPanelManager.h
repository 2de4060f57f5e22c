#pragma once

#include "client/elements/EffectLine.h"
#include "client/game/decisions/QuestionPanel.h"
#include "client/ports/game/Decisions.h"

namespace ulvar {

/// Asks in which order the player takes gains of power and tokens that come at once. New tokens can be charged only by
/// power that comes after them. The rules ask for one gain after the other; the order answers all these questions.
class PowerOrderPanelManager : public QuestionPanel<ports::PowerOrderPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QList<ulvar::EffectPart> open READ Open NOTIFY changed)
    Q_PROPERTY(QList<int> places READ Places NOTIFY changed)
    Q_PROPERTY(QList<ulvar::EffectPart> ordered READ Ordered NOTIFY changed)
    Q_PROPERTY(int count READ Count NOTIFY changed)

public:
    void DoSelectPowerOrder(const Guid& playerId, const ActionList& actions) override;
    bool HasReply() const override;
    void ClearCommittedEntries() override { committed_.Left.clear(); }

    QList<EffectPart> Open() const { return Signs(open_); }
    /// The place of each open gain among those that were offered. The panel and the action bar name the gain after it.
    QList<int> Places() const;
    QList<EffectPart> Ordered() const { return Signs(ordered_); }
    int Count() const { return static_cast<int>(open_.size() + ordered_.size()); }

    /// Moves a gain from one list to the end of the other.
    Q_INVOKABLE void putLast(int open) { Move(open_, open, ordered_); }
    Q_INVOKABLE void takeOut(int ordered) { Move(ordered_, ordered, open_); }
    /// Takes the gains in their order, and after them those that are still open.
    Q_INVOKABLE void confirm();

private:
    static const ResourceList& GainOf(const ActionPtr& action);
    static QList<EffectPart> Signs(const ActionList& gains);
    static bool IsOneKind(const ActionList& gains);

    void AskForNext(const Guid& playerId);
    void Move(ActionList& from, int index, ActionList& to);
    /// Answers with the next gain of the order that was confirmed, if it is on offer.
    bool Reply(const Guid& playerId, const ActionList& actions);

    ActionList offered_;
    ActionList open_;
    ActionList ordered_;
    /// The order that the player has confirmed. It counts only for this player and this game.
    struct {
        Guid Player;
        Guid Game;
        ActionList Left;
    } committed_;
};

}  // namespace ulvar
