/*
 * Moves a player up one level on a research track and queues what the new level brings.
 * ExecuteAdvanceResearchAction parks the action and gets a track number, from the player or from
 * the action itself, and CompleteAdvanceResearchAction does the advance. ResearchLevels and
 * ResearchRankings record the same position twice, by player and by track, so they must change
 * together.
 */
#include "rules/actions/ActionSteps.h"
#include "rules/actions/FederationTokens.h"
#include "rules/content/ContentBuilder.h"

/// Advancing on the research tracks.
namespace ulvar::ActionController {
namespace {

using namespace content;

constexpr int TopLevel = Player::TopResearchLevel;
/// Whoever reaches this level of any track also charges power.
constexpr int ChargingLevel = 3;

/// The top has room for one player, who turns over a green federation token to get there.
void CheckTopLevel(const Game& game, const Player& player, ResearchArea area) {
    const std::vector<Guid>& atTop = game.ResearchRankings[area][TopLevel];
    if (!atTop.empty()) {
        std::string text = "Can't advance if someone already at level 5 - ";
        // Lists the levels as they would be after the advance, so the track in question shows one
        // more than the player has.
        for (int track = 0; track < player.ResearchLevels.size(); ++track)
            text += std::to_string(player.ResearchLevels[track] + (track == +area ? 1 : 0)) + " ";
        throw RulesError(text + NameOf(player.Faction) + " " + NameOf(game.Players[atTop.front()].Faction));
    }
    if (!Contains(player.FederationsGreen, true)) throw RulesError("Can't advance to level 5 without green federation");
}

}  // namespace

Next ExecuteAdvanceResearchAction(const ActionPtr& action, Game& game, Player& activeplayer,
                                  IUlvarMessageManager& messageManager) {
    const auto& advance = As<AdvanceResearchAction>(action);
    // Parked in both cases, because the completing step takes the track from the reply even when
    // the action fixes it.
    Park(game, action, ReplyType::Integer);
    if (advance.restrictedTrack) return AnswerItself(game, activeplayer, +advance.trackIndex);
    messageManager.DisplayInGameHelp(activeplayer.Id, InGameHelpType::AdvanceResearch);
    return Next::Ask(activeplayer);
}

Next CompleteAdvanceResearchAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager) {
    const auto area = static_cast<ResearchArea>(game.RoundDescription.IntegerReply);
    if (area == ResearchArea::Navigation && activeplayer.UnableToGainNavigation) {
        messageManager.DisplayUnableToGainNavigation(activeplayer.Id);
        return Next::Queue(activeplayer);
    }
    int& level = activeplayer.ResearchLevels[area];
    if (level == TopLevel) throw RulesError("Can't advance beyond level 5");
    if (level + 1 == TopLevel) {
        // The check comes first, so a refused advance doesn't cost the player the green token.
        CheckTopLevel(game, activeplayer, area);
        TurnOverGreenFederation(activeplayer, messageManager);
    }

    Game::RankingsOfArea& rankings = game.ResearchRankings[area];
    // The old level is still the index here, so this must happen before the increment. The
    // reference level changes ResearchLevels itself.
    std::erase(rankings.at(static_cast<std::size_t>(level)), activeplayer.Id);
    ++level;
    rankings.at(static_cast<std::size_t>(level)).push_back(activeplayer.Id);

    ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    queue.PushFront(game.ResearchRankActions.at(static_cast<std::size_t>(+area)).at(static_cast<std::size_t>(level)));
    // Pushed after the action of the level and therefore ahead of it in the queue.
    if (level == ChargingLevel) queue.PushFront(Gain({{Resource::PowerAmount, 3}}));
    messageManager.DisplayAdvanceResearch(activeplayer.Id, area, level);
    return Next::After(game.RoundDescription.ActionToComplete, activeplayer);
}

/// Becomes an ordinary advance, which brings what advances bring.
Next CompleteUpgradeLowestResearchAction(Game& game, Player& activeplayer, IUlvarMessageManager&) {
    const int area = game.RoundDescription.IntegerReply;
    const int level = activeplayer.ResearchLevels[area];
    // Ties are allowed: with levels 2, 1 and 1, either track at 1 is accepted and the one at 2
    // throws.
    if (std::ranges::any_of(activeplayer.ResearchLevels, [&](int other) { return other < level; }))
        throw RulesError("This isn't the lowest track");
    Park(game, std::make_shared<AdvanceResearchAction>(), ReplyType::Integer);
    return AnswerItself(game, activeplayer, area);
}

}  // namespace ulvar::ActionController
