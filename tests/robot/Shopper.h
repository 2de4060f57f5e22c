#pragma once

#include "client/board/HexActions.h"
#include "rules/model/Game.h"

#include <map>
#include <optional>

namespace ulvar {

/// What becomes of the game when the player answers like this: the choice of a turn, and then perhaps a hex, or a hex
/// and a kind of academy. Null when the rules refuse it, or when it can't be paid without an exchange. The
/// game itself stays as it is.
std::unique_ptr<Game> Try(const Game& game, const Guid& player, Enumerated choice, const std::vector<int>& place = {});

/// Credits, ore, QIC, power tokens and Vessaformers.
using Price = std::array<int, 5>;
/// "2 credits, 1 ore", without the Vessaformer, which comes back.
QString InWords(const Price& price);
QString InWords(Payable payable);

/// Finds out by trying what a player can have on the board. A rich copy of the player tells the price, and another one
/// makes exchanges until it can be paid.
class Shopper {
public:
    Shopper(const Game& game, const Guid& player);

    /// The best way of several choices.
    Payable HowToPay(const std::vector<Enumerated>& choices, int hex);
    /// Nothing when the rules refuse it at any price.
    std::optional<Price> PriceOf(Enumerated choice, int hex) const;

private:
    const Game& game_;
    Game rich_;
    Guid player_;
    /// Whether exchanges bring so much.
    std::map<Price, bool> payable_;
};

}  // namespace ulvar
