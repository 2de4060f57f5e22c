#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/model/Game.h"

#include <utility>

namespace ulvar::ActionController {

/// Whether anybody sees what a step pays and gains. A game that a search plays on a copy has no watchers.
inline bool IsWatched(const Game& game, const IUlvarMessageManager& messageManager) {
    return !game.Copy || messageManager.WantsReports();
}

/// Free exchanges that a player picks together run one after the other, and are shown as one payment and one gain:
/// while another exchange comes next, the entries of a step are held back. Returns what is to be shown now.
inline ResourceList EntriesToShow(const Game& game, ResourceList& heldBack, ResourceList entries) {
    const ActionQueue& queue = game.RoundDescription.EnqueuedActions;
    const bool exchangeComesNext = !queue.empty() && queue[0]->Type == ActionType::SpendResource &&
                                   !queue[0]->FollowUpActions.empty() &&
                                   queue[0]->FollowUpActions[0]->Type == ActionType::GainResource;
    if (exchangeComesNext) {
        heldBack.insert(heldBack.end(), entries.begin(), entries.end());
        return {};
    }
    entries.insert(entries.end(), heldBack.begin(), heldBack.end());
    heldBack.clear();
    return entries;
}

}  // namespace ulvar::ActionController
