/*
 * Lets the player of seat 0 run single actions in a game of two and writes down what the rules
 * report, one line of text for each call. A test calls Run, then Answer if the action left a
 * decision open, and reads reports.lines and Power() afterwards. Power() writes the same notation
 * that the constructor reads, so a position before and after an action can be compared as text.
 */
#pragma once

#include "rules/actions/ActionController.h"
#include "rules/content/ContentBuilder.h"
#include "tests/support/BoardGame.h"

#include <gtest/gtest.h>

#include <sstream>

namespace ulvar {

/// Writes down in words what the rules report and ask about resources and power, a line for each call.
class ResourceReports : public IUlvarMessageManager {
public:
    // Grows in the order of the calls. Nothing here empties it, so after several actions the lines
    // of all of them are still there.
    std::vector<std::string> lines;

    void DisplayGainResource(const Guid&, const ResourceList& resources, int bowl1to2, int bowl2to3, int oldBrainstone,
                             int newBrainstone) override {
        std::string line = "gain" + Words(resources);
        // Both counts are written as soon as one is above 0: charges of 2 and 0 read ", charge 2
        // and 0".
        if (bowl1to2 + bowl2to3 > 0)
            line += ", charge " + std::to_string(bowl1to2) + " and " + std::to_string(bowl2to3);
        if (oldBrainstone != newBrainstone)
            line += ", brainstone " + std::to_string(oldBrainstone) + " to " + std::to_string(newBrainstone);
        lines.push_back(line);
    }
    void DisplaySpendResource(const Guid&, const ResourceList& resources) override { Add("pay", Words(resources)); }
    void DisplaySpendPower(const Guid&, int power, int tokens) override { Add("spend ", power, " with ", tokens); }
    void DisplaySpendPowerTokens(const Guid&, const std::array<int, 3>& amounts) override {
        Add("lose tokens ", amounts[0], " ", amounts[1], " ", amounts[2]);
    }
    void DisplayBurnPower(const Guid&, int amount, bool) override { Add("burn ", amount); }
    void DisplayMovePower(const Guid&, int amount, Resource from, Resource to) override {
        Add("move ", amount, " from ", NameOf(from), " to ", NameOf(to));
    }
    void DisplayLosingExcessResources(const Guid&, ResourceAndAmount lost) override { Add("too much", Words({lost})); }
    void DisplaySpendBrainstone(const Guid&) override { Add("spend brainstone"); }
    void DisplayBurnBrainstone(const Guid&) override { Add("burn brainstone"); }
    void DisplayMoveBrainstoneToVessa(const Guid&) override { Add("move brainstone"); }
    void DisplayUnableToGainQIC(const Guid&) override { Add("no QIC"); }
    // The text names the charging place first, although the built one comes first in the
    // parameters. An offer of 2 with charging at 1 4 and built at 3 5 reads "offer 2 from 1 4 to 3
    // 5".
    void DisplayPassiveCharge(const Guid&, const Guid&, Coordinate built, Coordinate charging, int amount) override {
        Add("offer ", amount, " from ", charging.X, " ", charging.Y, " to ", built.X, " ", built.Y);
    }
    void DisplayWarning(const Guid&, WarningType warning) override { Add("warning ", NameOf(warning)); }

    // A question mark at the end of a line sets questions apart from reports.
    void InteractionAcceptPower(const Guid&, int amount) override { Add("accept ", amount, "?"); }
    void InteractionSpendBrainstone(const Guid&, int owed) override { Add("brainstone for ", owed, "?"); }
    void InteractionUseBrainstoneAsTokenLost(const Guid&) override { Add("give up brainstone?"); }
    void InteractionGainTerranResources(const Guid&, int power) override { Add("resources for ", power, "?"); }
    // Only the number of options is written, so a test that cares which ones they are has to look
    // elsewhere.
    void InteractionSelectAction(const Guid&, const ActionList& options) override { Add("1 of ", options.size(), "?"); }

private:
    // Each entry brings its own leading space, so the word before it must not end in one. An entry
    // of 3 Ore gives " Ore 3", and an empty list gives nothing.
    static std::string Words(const ResourceList& resources) {
        std::string words;
        for (const ResourceAndAmount& entry : resources)
            words += " " + NameOf(entry.Resource) + " " + std::to_string(entry.Amount);
        return words;
    }

    template <class... Parts>
    void Add(const Parts&... parts) {
        // The parts are streamed one after the other with nothing between them, so the callers put
        // the spaces into their text.
        std::ostringstream line;
        (line << ... << parts);
        lines.push_back(line.str());
    }
};

/// The first of two players runs single actions.
struct ResourceGame {
    // Members are initialised in the order of declaration: game must come before player and queue,
    // which refer into it.
    Game game = GameOnBoard(2, 8);
    Player& player = Seat(game, 0);
    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    ResourceReports reports;

    /// Power tokens are written as "2 4* 0 1": bowls 1 to 3 and the Vessa area, with a star where the brainstone lies.
    explicit ResourceGame(const std::string& power = "0 0 0 0", Faction faction = Faction::None) {
        game.NetworkGameInfos.emplace().Version = 42;
        // Outside the action phase a run ends with the queue.
        game.GamePhase = GamePhase::VessaPhase;
        game.CurrentPlayer = player.Id;
        game.AwaitingInputFromPlayers = {player.Id};
        player.Faction = faction;
        player.SpendPowerValue = 1;
        // Holds unless an area below carries a star.
        player.BrainstoneLocation = Player::NoBrainstone;
        std::istringstream areas(power);
        std::string area;
        // In "2 4* 0 1" the second area has i = 1: stoi stops at the star and gives 4, and the
        // brainstone goes to bowl index 1. The fourth area, i = 3, has its own brainstone
        // constant. This needs the resources of the four areas to follow each other in the
        // enumeration. Give four areas at most; those left out keep their amounts.
        for (int i = 0; areas >> area; ++i) {
            player.Resources[+Resource::Power1 + i] = std::stoi(area);
            if (area.ends_with('*')) player.BrainstoneLocation = i == 3 ? Player::BrainstoneInVessaArea : i;
        }
    }

    std::string Power() const {
        std::string power;
        for (int i = 0; i < 4; ++i) {
            power += std::to_string(player.Resources[+Resource::Power1 + i]);
            // The star only marks the place; the number before it is not changed by the
            // brainstone.
            power += player.BrainstoneLocation == (i == 3 ? Player::BrainstoneInVessaArea : i) ? "* " : " ";
        }
        // Takes off the space after the last area, so that the text equals what the constructor
        // was given.
        power.pop_back();
        return power;
    }

    void Run(const ActionPtr& action) { ActionController::CheckAndExecuteAction(action, game, player, reports); }
    void Answer(bool yes) {
        // The type of the argument selects the reply field. In each overload the reply is stored
        // before CompleteAction runs, which goes on with the decision that waits.
        game.RoundDescription.BooleanReply = yes;
        ActionController::CompleteAction(game, player, reports);
    }
    void Answer(int number) {
        game.RoundDescription.IntegerReply = number;
        ActionController::CompleteAction(game, player, reports);
    }
    void Answer(const std::vector<int>& numbers) {
        game.RoundDescription.IntegerListReply = numbers;
        ActionController::CompleteAction(game, player, reports);
    }
    void Answer(const std::vector<Enumerated>& choices) {
        game.RoundDescription.EnumListReply = choices;
        ActionController::CompleteAction(game, player, reports);
    }
};

/// A payment without the offer of free exchanges that goes before each.
inline content::Draft<SpendResourceAction> Pay(ResourceList price) {
    return content::Spend(std::move(price)).With(&SpendResourceAction::ExchangeOptionsPresented, true);
}

}  // namespace ulvar
