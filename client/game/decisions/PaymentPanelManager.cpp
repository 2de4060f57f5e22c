#include "client/game/decisions/PaymentPanelManager.h"

#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/Words.h"
#include "client/game/actions/PlaceNames.h"
#include "client/game/actions/WhyNot.h"
#include "client/game/decisions/Asked.h"
#include "client/game/decisions/Priced.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"
#include "rules/economy/Holdings.h"
#include "rules/economy/PlayerController.h"
#include "rules/economy/Power.h"

#include <algorithm>

namespace ulvar {

namespace {

bool Covers(ResourceList paid, const ResourceList& price) {
    return PlayerController::SubstractResourceAndAmounts(paid, price).empty();
}

/// Whether `exchanges` contains all of `others`. Any further exchanges would be for nothing.
bool Includes(std::vector<Enumerated> exchanges, std::vector<Enumerated> others) {
    std::ranges::sort(exchanges);
    std::ranges::sort(others);
    return std::ranges::includes(exchanges, others);
}

/// A copy of the player without the power that is still owed for a shared action. The player can owe that power while
/// paying for the action's mine, because the question about the brainstone comes last.
Player WithoutOwedPower(const Game& game, const Player& player) {
    Player payer(player, false);
    for (const ActionPtr& action : game.RoundDescription.EnqueuedActions) {
        if (action->Type != ActionType::UseBrainstoneOnPowerSpend || payer.BrainstoneLocation != 2) continue;
        payer.BrainstoneLocation = 0;
        payer.Resources[Resource::Power3] -=
            std::max(0, As<UseBrainstoneOnPowerSpendAction>(action).AmountStillOwed - Player::BrainstoneValue);
    }
    return payer;
}

}  // namespace

void PaymentPanelManager::DoPayment(const Payment& payment) {
    committed_.clear();
    const bool isFree = std::ranges::none_of(payment.Price, [](const auto& entry) { return entry.Amount > 0; });
    if (isFree) {
        if (payment.Confirm) payment.Confirm();
        return;
    }
    const Player* player = AskedPlayerOrNull();
    if (!player) return;
    // While the log is in view, a price that can be paid outright is paid without asking.
    const bool isClear = PreconditionController::HasResources(*player, payment.Price, true);
    if (isClear && ports::HistoryPanelManager::Instance().InView()) return payment.Confirm();
    Prepare(payment, *player);
    const bool isConfirmed = isPayable_ && ways_.empty() && ports::GameScreen().AutoConfirm();
    ports::SoundManager::Instance().Play(isConfirmed ? payment_.Sound : "SmallPanel");
    if (isConfirmed) return Confirm(-1);
    Ask();
}

void PaymentPanelManager::Prepare(const Payment& payment, const Player& asked) {
    const Player player = WithoutOwedPower(AskedGame(), asked);
    payment_ = payment;
    payment_.Price = PlayerController::InWholeTokens(player, payment.Price);
    price_ = Priced({}, player, payment_.Price);
    chosen_ = -1;
    ways_.clear();
    if (!payment.ForbidExchanges) AddWays(player);
    isPayable_ = PreconditionController::HasResources(player, payment_.Price, true);
    missing_ = WhyNot::Missing(player, payment_.Price);
    shown_ = true;
}

void PaymentPanelManager::AddWays(const Player& player) {
    for (const auto& [paid, exchanges] : PlayerController::AlternativePayments(player, payment_.Price)) {
        // A way that covers the price by itself is the plain price.
        if (Covers(paid, payment_.Price)) continue;
        if (std::ranges::any_of(ways_, [&](const Way& other) { return Includes(exchanges, other.Exchanges); }))
            continue;
        std::erase_if(ways_, [&](const Way& other) { return Includes(other.Exchanges, exchanges); });
        ways_.push_back({exchanges, PlayerController::ExpenseOf(player, exchanges, payment_.Price)});
    }
}

void PaymentPanelManager::Ask() {
    const bool hasChoice = !ways_.empty();
    ports::ActionBar::Selection selection;
    const QString place = payment_.Hex >= 0 ? PlaceNames::Of(AskedGame(), payment_.Hex) : QString();
    selection.Title = hasChoice ? Translate("Payments/ChooseHow").arg(payment_.Text) : payment_.Text;
    selection.Text = payment_.Description.isEmpty() ? place.toHtmlEscaped() : payment_.Description;
    // The mint button shows a price that can be paid outright. The note is for all other cases.
    if (!isPayable_ || hasChoice) {
        selection.Note =
            missing_.isEmpty() ? Translate("Payments/Price").arg(SignsInText(AmountsOf(payment_.Price))) : missing_;
    }
    if (hasChoice) {
        const bool burns = std::ranges::any_of(ways_, [](const Way& way) { return way.Expense.BurntTokens > 0; });
        const Player* player = AskedPlayerOrNull();
        const bool isLost = !player || player->Faction != Faction::Zivav;
        const QString how = Translate(!burns   ? "Payments/Exchanges"
                                      : isLost ? "Payments/Burns"
                                               : "Payments/BurnsToVessa");
        // On wide screens the row of ways replaces the text, so the note has this explanation, too.
        selection.Note += "&nbsp; &nbsp; " + how;
        selection.Text = selection.Text.isEmpty() ? how : how + " · " + selection.Text;
    }
    if (payment_.AllowCancel && !ports::Lessons().InTutorial()) selection.Cancel = [this] { Cancel(); };

    const bool isSettled = hasChoice ? chosen_ >= 0 : isPayable_;
    if (isSettled) {
        selection.Commit = chosen_ < 0 ? price_ : Priced({}, ways_.at(static_cast<std::size_t>(chosen_)).Expense);
    }
    selection.Commit.Text = payment_.Button;
    selection.Pays = true;
    selection.Commit.Sound = payment_.Sound;
    // With a choice of exchanges the player can still get what is missing, so it is no reason against the payment.
    if (!hasChoice) selection.Commit.WhyNot = missing_;
    if (isSettled) selection.Commit.Act = [this] { Confirm(chosen_); };

    // AutoConfirm makes no exchanges that the player hasn't chosen.
    selection.AlwaysAsks = hasChoice;
    selection.Hex = payment_.Hex;
    for (std::size_t i = 0; i < ways_.size(); i++) {
        const int way = static_cast<int>(i);
        selection.Choices.push_back(Priced(
            {.Act = [this, way] { Choose(way); }, .Name = "Way" + QString::number(way), .Current = way == chosen_},
            ways_[i].Expense));
    }
    ports::Bar().Select(this, selection);
}

void PaymentPanelManager::Choose(int way) {
    if (ports::Lessons().InTutorial()) return;
    chosen_ = way;
    Ask();
}

void PaymentPanelManager::Confirm(int way) {
    ports::TutorialManager& guide = ports::Lessons();
    // The action bar has dropped the question already, so it is asked again.
    if (!guide.Allows(Step::ConfirmPayment)) return Ask();
    committed_.clear();
    if (way >= 0) committed_ = ways_.at(static_cast<std::size_t>(way)).Exchanges;
    Hide();
    if (const auto confirm = payment_.Confirm) confirm();
    guide.Happened(Step::ConfirmPayment);
}

void PaymentPanelManager::Cancel() {
    Hide();
    if (const auto cancel = payment_.Cancel) cancel();
}

void PaymentPanelManager::Hide() {
    shown_ = false;
    ports::Bar().ClearSelection(this);
}

void PaymentPanelManager::DoExchangesBeforeBuying(const Guid& playerId, const ResourceList& price) {
    const auto answer = [this, playerId, gameId = MessageManager::Instance().GameId()] {
        MessageManager::Instance().RequestCompleteEnumList(playerId, TakeExchanges(), gameId);
    };
    const Player& player = AskedGame().Players[playerId];
    const bool isSettled = !committed_.empty() || PreconditionController::HasResources(player, price, true);
    if (isSettled || ports::Lessons().InTutorial()) return answer();

    // The player has begun something without a payment that fits. This question stays until it has an answer.
    Prepare({.Price = price}, player);
    const bool isDeadEnd = ways_.empty();
    if (isDeadEnd && !ports::GameScreen().CanUndo()) return answer();
    ports::PutQuestion(Translate(isDeadEnd ? "CallToAction/CannotPay" : "CallToAction/ExchangeBeforeBuying"));
    for (std::size_t i = 0; i < ways_.size(); i++) {
        const auto pay = [this, answer, exchanges = ways_[i].Exchanges] {
            committed_ = exchanges;
            ports::EndQuestion();
            answer();
        };
        ports::Bar().AddAction(Priced({.Act = pay, .Name = "Way" + QString::number(i)}, ways_[i].Expense));
    }
}

}  // namespace ulvar
