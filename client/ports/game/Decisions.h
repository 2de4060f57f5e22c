#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

/// The dialog of the game screen: a message, or a question with yes and no.
class DialogPanelManager : public GamePanel, public Port<DialogPanelManager> {
public:
    struct Message {
        QString Title;
        QString Text;
        bool AllowCancel = false;
        std::function<void()> Confirm;
        std::function<void()> Cancel;
        QString ToggleText;
        /// If there is a text here, the dialog has a counter from 0 to CounterMax, with this text.
        QString CounterText;
        int CounterMax = 0;
        bool DisplayOnly = false;
        bool Warning = false;
    };
    virtual void ShowMessage(const Message& message) {}
    /// The message that the dialog shows.
    virtual const Message& Open() const { return nothing_; }
    virtual bool IsToggleOn() const { return false; }
    virtual int CounterValue() const { return 0; }

    /// Asks yes or no to answer the pending decision.
    virtual void DoYesOrNo(const Guid& playerId, const QString& title, const QString& message) {}
    virtual void Cancel() {}
    /// Closes the open message, because it has been read or its question is answered with yes.
    virtual void Confirm() {}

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
    /// Asks in which order the player gains power. An order committed earlier in the turn is the answer.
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
        /// The name of what is paid for, "Academy for QIC", and a description of what it does.
        QString Text;
        QString Description;
        std::function<void()> Confirm;
        /// The text on the mint button: "Build".
        QString Button;
        std::function<void()> Cancel;
        bool AllowCancel = true;
        bool ForbidExchanges = false;
        QString Sound = "Confirm";
        /// The hex on which it is built, or -1 if it isn't built on the board.
        int Hex = -1;
    };
    /// Asks the player in the bar to pay. If there is nothing to pay, the payment is confirmed at once.
    virtual void DoPayment(const Payment& payment) {}
    /// Answers the game with the exchanges that the player has committed, perhaps none. If the price can't be paid
    /// after them, the player is asked how to pay.
    virtual void DoExchangesBeforeBuying(const Guid& playerId, const ResourceList& price) {}
    /// Returns the exchanges that the player has committed and forgets them. An answer that has to begin with exchanges
    /// begins with these.
    virtual std::vector<Enumerated> TakeExchanges() { return {}; }
};

class ExchangePanelManager : public GamePanel, public Port<ExchangePanelManager> {
public:
    /// Whether the player has chosen an exchange that can be made now.
    virtual bool CanConfirm() const { return false; }
    /// The exchanges that the bar lists while the log is open; each press makes one exchange. Exchanges in `listed`
    /// keep their places and stay in the list even when the player can't make them any more.
    virtual std::vector<ActionBar::Button> Choices(const std::vector<QString>& listed) { return {}; }
};

/// The panel that appears when a challenge has been completed or missed.
class ChallengeCompletePanelManager : public GamePanel, public Port<ChallengeCompletePanelManager> {
public:
    virtual void Init(ChallengeType challenge, bool success) {}
};

}  // namespace ulvar::ports
