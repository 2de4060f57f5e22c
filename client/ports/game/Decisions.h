#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

/// The dialog of the game screen.
class DialogPanelManager : public GamePanel, public Port<DialogPanelManager> {
public:
    struct Message {
        QString Title;
        QString Text;
        bool AllowCancel = false;
        std::function<void()> Confirm;
        std::function<void()> Cancel;
        QString ToggleText;
        /// With this text the dialog has a counter, from 0 to CounterMax.
        QString CounterText;
        int CounterMax = 0;
        bool DisplayOnly = false;
        bool Warning = false;
    };
    virtual void ShowMessage(const Message& message) {}
    /// The message that is open.
    virtual const Message& Open() const { return nothing_; }
    virtual bool IsToggleOn() const { return false; }
    virtual int CounterValue() const { return 0; }

    /// Answers the pending decision; with `invert`, yes answers false.
    virtual void DoYesOrNo(const Guid& playerId, const QString& title, const QString& message, bool invert) {}
    virtual void Cancel() {}
    /// The message has been read, or the question is answered with yes.
    virtual void GoOn() {}

private:
    Message nothing_;
};

class ChargePowerPanelManager : public GamePanel, public Port<ChargePowerPanelManager> {
public:
    virtual void DoCharge(int victoryPoints, int power) {}
};

class BonusResourcePanelManager : public GamePanel, public Port<BonusResourcePanelManager> {
public:
    virtual void DoSelectBonusResource(const Guid& playerId, const ActionList& actions, const QString& description) {}
};

class PowerOrderPanelManager : public GamePanel, public Port<PowerOrderPanelManager> {
public:
    /// Answers at once when an order was committed earlier in the turn.
    virtual void DoSelectPowerOrder(const Guid& playerId, const ActionList& actions) {}
    virtual bool HasReply() const { return false; }
    virtual void ClearCommittedEntries() {}
};

class TerranResourcePanelManager : public GamePanel, public Port<TerranResourcePanelManager> {
public:
    virtual void DoTerranResourceExchange(const Guid& playerId, int power) {}
};

class PaymentPanelManager : public GamePanel, public Port<PaymentPanelManager> {
public:
    struct Payment {
        ResourceList Price;
        /// What is paid for: "Academy for QIC", and what it does.
        QString Text;
        QString Description;
        std::function<void()> Confirm;
        /// The mint button: "Build".
        QString Button;
        std::function<void()> Cancel;
        bool AllowCancel = true;
        bool ForbidExchanges = false;
        QString Sound = "Confirm";
        /// Where it is built, if it stands on the board.
        int Hex = -1;
    };
    /// Asks the player to pay, in the bar. Nothing to pay is confirmed at once.
    virtual void DoPayment(const Payment& payment) {}
    /// Answers at once with the exchanges that the player committed, perhaps none. If the price can't be paid like
    /// this, the player is asked how.
    virtual void DoExchangesBeforeBuying(const Guid& playerId, const ResourceList& price) {}
    /// The exchanges that the player committed, for an answer that has to begin with them. They are not made again.
    virtual std::vector<Enumerated> TakeExchanges() { return {}; }
};

class ExchangePanelManager : public GamePanel, public Port<ExchangePanelManager> {
public:
    /// What the bar lists beside the log: a press makes an exchange once. Those that were listed before keep their
    /// places, also when the player has nothing left for them.
    virtual std::vector<ActionBar::Choice> Choices(const std::vector<QString>& listed) { return {}; }
};

/// The panel that counts the steps of a challenge and shows when it is complete.
class ChallengeCompletePanelManager : public GamePanel, public Port<ChallengeCompletePanelManager> {
public:
    virtual void Init(ChallengeType challenge, bool success) {}
};

}  // namespace ulvar::ports
