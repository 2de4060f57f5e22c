/*
 * Pays with power tokens in two ways: spending moves them from bowl 3 to bowl 1, while taking
 * removes them from the bowls, lowest first. TokenPayment holds the state of one taking, which is
 * what is still owed and what has been taken but not yet reported, and the two functions at the
 * end drive it bowl by bowl. TakeTokens may stop halfway with a question in the action queue;
 * TakeTokensBesideBrainstone finishes the payment after the answer.
 */
#include "rules/actions/PowerTokens.h"

#include "rules/content/ContentBuilder.h"

namespace ulvar::ActionController {

void SpendFromBowl3(Player& player, const PlayerController::SpentPower& spent, IUlvarMessageManager& messageManager) {
    const auto [tokens, brainstone] = spent;
    if (brainstone) {
        player.BrainstoneLocation = 0;
        messageManager.DisplaySpendBrainstone(player.Id);
    }
    if (player.Resources[Resource::Power3] < tokens) throw RulesError("Not enough power in Bowl 3");
    // The brainstone may have covered the whole payment, and then there are no tokens to report.
    if (tokens < 1) return;
    player.Resources[Resource::Power3] -= tokens;
    player.Resources[Resource::Power1] += tokens;
    // With a SpendPowerValue of 2, three tokens are shown as 6 power.
    messageManager.DisplaySpendPower(player.Id, tokens * player.SpendPowerValue, tokens);
}

namespace {

/// One payment of tokens on its way from bowl to bowl.
class TokenPayment {
public:
    TokenPayment(Player& player, int owed, TokensGo destination, IUlvarMessageManager& messageManager)
        : player_(player), messageManager_(messageManager), destination_(destination), owed_(owed) {}

    int Owed() const { return owed_; }

    void TakeFrom(int bowl) {
        // Indexes run from 0 to 2. Both loops that call this go on while something is owed, and
        // this throw ends them when the bowls run out.
        if (bowl > 2) throw RulesError("Not enough tokens");
        const int count = std::min(owed_, player_.Resources[Bowl(bowl)]);
        player_.Resources[Bowl(bowl)] -= count;
        if (destination_ == TokensGo::ToVessaArea) player_.Resources[Resource::PowerVessa] += count;
        taken_[bowl] += count;
        owed_ -= count;
    }

    /// What comes after bowl 2 is power that could have been spent.
    void LeaveBowl(int bowl) {
        if (owed_ > 0 && bowl == 1 && !player_.IsAI)
            messageManager_.DisplayWarning(player_.Id, WarningType::SpendTokenFromBowl3);
    }

    void TakeBrainstone() {
        if (destination_ == TokensGo::ToVessaArea) {
            messageManager_.DisplayMoveBrainstoneToVessa(player_.Id);
            player_.BrainstoneLocation = Player::BrainstoneInVessaArea;
        } else {
            if (!player_.IsAI) messageManager_.DisplayWarning(player_.Id, WarningType::BurningBrainstone);
            messageManager_.DisplayBurnBrainstone(player_.Id);
            player_.BrainstoneLocation = Player::NoBrainstone;
        }
        // Here the brainstone counts as one token, not as three.
        --owed_;
    }

    void ShowTaken() {
        if (destination_ == TokensGo::ToVessaArea) {
            for (int bowl = 0; bowl < 3; ++bowl)
                if (taken_[bowl] > 0)
                    messageManager_.DisplayMovePower(player_.Id, taken_[bowl], Bowl(bowl), Resource::PowerVessa);
        } else if (taken_ != std::array<int, 3>{}) {
            messageManager_.DisplaySpendPowerTokens(player_.Id, taken_);
        }
        // Cleared so that a later report shows only what was taken since this one.
        taken_ = {};
    }

private:
    Player& player_;
    IUlvarMessageManager& messageManager_;
    TokensGo destination_;
    int owed_;
    std::array<int, 3> taken_{};
};

void AskForBrainstone(Game& game, int owed, TokensGo destination) {
    game.RoundDescription.EnqueuedActions.PushFront(
        content::Do<UseBrainstoneAsTokenLostAction>()
            .With(&UseBrainstoneAsTokenLostAction::AmountStillOwed, owed)
            .With(&UseBrainstoneAsTokenLostAction::ToVessaArea, destination == TokensGo::ToVessaArea));
}

}  // namespace

void TakeTokens(Game& game, Player& player, int owed, TokensGo destination, IUlvarMessageManager& messageManager) {
    TokenPayment payment(player, owed, destination, messageManager);
    for (int bowl = 0; payment.Owed() > 0; ++bowl) {
        payment.TakeFrom(bowl);
        if (payment.Owed() > 0 && player.BrainstoneLocation == bowl) {
            payment.ShowTaken();
            // Something is still owed, so this bowl is empty by now. With the brainstone in bowl 1
            // and one token each in bowls 2 and 3, a debt of 2 leads to the question; a debt of 3
            // takes the brainstone and leaves 2 for the next bowls.
            if (player.Resources[Resource::Power2] + player.Resources[Resource::Power3] >= payment.Owed())
                return AskForBrainstone(game, payment.Owed(), destination);
            payment.TakeBrainstone();
        }
        payment.LeaveBowl(bowl);
    }
    payment.ShowTaken();
}

void TakeTokensBesideBrainstone(Player& player, int owed, int firstBowl, TokensGo destination,
                                IUlvarMessageManager& messageManager) {
    TokenPayment payment(player, owed, destination, messageManager);
    for (int bowl = firstBowl; payment.Owed() > 0; ++bowl) {
        payment.TakeFrom(bowl);
        payment.LeaveBowl(bowl);
    }
    payment.ShowTaken();
}

}  // namespace ulvar::ActionController
