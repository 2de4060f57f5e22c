#pragma once

#include "client/ports/game/Decisions.h"
#include "rules/economy/Expenses.h"

namespace ulvar {

/// Asks for a payment in the action bar. If the price can be paid outright, it stands on the mint button. Otherwise the
/// ways to pay stand in a row, each with the exchanges that come first. They are made when the rules ask for them.
class PaymentPanelManager : public ports::PaymentPanelManager {
public:
    void DoPayment(const Payment& payment) override;
    void DoExchangesBeforeBuying(const Guid& playerId, const ResourceList& price) override;
    std::vector<Enumerated> TakeExchanges() override { return std::exchange(committed_, {}); }

    bool Shown() const override { return shown_; }
    void Hide() override;
    // Exchanges for a payment that was refused or taken back are not made.
    void DoAnyAction(const Guid&) override { committed_.clear(); }
    void Reset() override { committed_.clear(); }

private:
    /// A way to pay: the exchanges that come first, and everything that the player spends.
    struct Way {
        std::vector<Enumerated> Exchanges;
        PlayerController::Expense Expense;
    };

    void Prepare(const Payment& payment, const Player& player);
    void AddWays(const Player& player);
    void Ask();
    void Choose(int way);
    /// Pays in the way with this index, or pays the plain price when `way` is -1.
    void Confirm(int way);
    void Cancel();

    bool shown_ = false;
    Payment payment_;
    /// The button that pays the plain price.
    ports::ActionBar::Button price_;
    std::vector<Way> ways_;
    int chosen_ = -1;
    bool isPayable_ = false;
    /// What the player lacks, in words: "You are 1 ore short".
    QString missing_;
    std::vector<Enumerated> committed_;
};

}  // namespace ulvar
