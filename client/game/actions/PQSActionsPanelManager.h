#pragma once

#include "client/elements/EffectLine.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Actions.h"

namespace ulvar {

/// An action that can be taken once a round, as QML draws it.
struct ActionCell {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QList<ulvar::EffectLine> effect MEMBER Effect)
    Q_PROPERTY(QString source MEMBER Source)
    Q_PROPERTY(int usedBy MEMBER UsedBy)
    Q_PROPERTY(bool open MEMBER Open)
    Q_PROPERTY(bool chosen MEMBER Chosen)

public:
    /// The name by which the action is chosen, and found by tests and lessons.
    QString Name;
    QList<EffectLine> Effect;
    /// The sign of the building, tile or booster that gives a special action.
    QString Source;
    /// The home planet of the player who has taken the action this round, or -1.
    int UsedBy = -1;
    bool Open = false;
    bool Chosen = false;
    bool operator==(const ActionCell&) const = default;
};

/// Another player, with the special actions that only this player can take.
struct OtherPlayersActions {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(int planet MEMBER Planet)
    Q_PROPERTY(int seat MEMBER Seat)
    Q_PROPERTY(QList<ulvar::ActionCell> actions MEMBER Actions)

public:
    QString Name;
    int Planet = -1;
    int Seat = -1;
    QList<ActionCell> Actions;
    bool operator==(const OtherPlayersActions&) const = default;
};

/// The shared actions, for power and QIC, and all players' special actions. The player takes one in a turn.
class PQSActionsPanelManager : public GamePanel<ports::PQSActionsPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QList<ulvar::ActionCell> power READ Power NOTIFY changed)
    Q_PROPERTY(QList<ulvar::ActionCell> qic READ Qic NOTIFY changed)
    Q_PROPERTY(QList<ulvar::ActionCell> special READ Special NOTIFY changed)
    Q_PROPERTY(QString owner READ Owner NOTIFY changed)
    Q_PROPERTY(QList<ulvar::OtherPlayersActions> others READ Others NOTIFY changed)
    Q_PROPERTY(bool beginsAtSpecial MEMBER beginsAtSpecial_ NOTIFY changed)

public:
    void DoAnyAction(const Guid& playerId) override;
    void AnyActionDone() override;
    void ShowSpecial() override {
        beginsAtSpecial_ = true;
        Q_EMIT changed();
        Show();
    }
    void Hide() override;
    void Reset() override;
    void OfferSpecialAction(const Guid& owner, const ActionPtr& action, std::function<void()> cancelled) override;
    void Withdraw() override;
    std::vector<ports::ActionBar::Button> Choices(bool special) override;

    const QList<ActionCell>& Power() const { return picture_.Power; }
    const QList<ActionCell>& Qic() const { return picture_.Qic; }
    const QList<ActionCell>& Special() const { return picture_.Special; }
    /// Who has the special actions. Empty when it is the player at this device.
    const QString& Owner() const { return picture_.Owner; }
    const QList<OtherPlayersActions>& Others() const { return picture_.Others; }

    /// Explains the action in the action bar, where the player can take it if that is possible.
    Q_INVOKABLE void choose(const QString& name);
    /// Opens the panel and chooses an action. Called after a tap on the small picture of the panel.
    Q_INVOKABLE void open(const QString& name);

protected:
    bool Renew() override { return Replace(picture_, Draw()); }

private:
    struct Picture {
        QList<ActionCell> Power;
        QList<ActionCell> Qic;
        /// The special actions of the player in focus.
        QList<ActionCell> Special;
        QString Owner;
        QList<OtherPlayersActions> Others;
        bool operator==(const Picture&) const = default;
    };

    Picture Draw() const;
    QList<OtherPlayersActions> DrawOthers(const Game& game, const Player& focus) const;
    ActionCell CellOf(const ActionPtr& action, const Game& game, const Player& player, bool isShared) const;
    QList<ActionCell> CellsOf(const ActionList& actions, const Game& game, const Player& player, bool isShared) const;

    void Explain(const ActionPtr& action, const ports::ActionBar::Button& commit, const QString& whyNot = {});
    void Offer(const ActionPtr& action, const Guid& playerId);
    void Deselect();
    void Take(const Guid& playerId, const QString& name);

    Picture picture_;
    bool isOpen_ = false;
    bool beginsAtSpecial_ = false;
    QString chosen_;
    /// Called when the player gives up an action from OfferSpecialAction().
    std::function<void()> cancelled_;
};

}  // namespace ulvar
