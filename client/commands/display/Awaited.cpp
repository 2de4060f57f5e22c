/*
 * Sets the text of the action bar while the game waits for somebody else. Outside an auction that
 * is the translated prompt; during a faction auction the names of the awaited players replace it.
 */
#include "client/commands/display/Awaited.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/ports/game/Panels.h"
#include "client/ports/tutorial/Tutorial.h"

#include <algorithm>

namespace ulvar {

void SayWhoIsAwaited(const char* prompt) {
    // In a lesson the opponent is the guide, who says herself when she plays.
    if (ports::TutorialManager::Instance().InTutorial()) {
        // The empty text still goes to the bar, so no earlier text stays there during the lesson.
        return ports::CallToActionManager::Instance().SetCallToAction({}, true);
    }
    const GameData& current = GameHolder::Instance().CurrentGame();
    const Game& game = *current.Data;
    QString text = Translate(prompt);
    if (game.GamePhase == GamePhase::FactionAuctionPhase) {
        const std::vector<Guid>& awaited = game.AwaitingInputFromPlayers;
        const auto isAsked = [&](const Guid& player) { return IsAwaited(game, player); };
        // Returning here skips SetCallToAction, so the bar stays as it was, also when the list of
        // awaited players is empty.
        if (awaited.empty() || std::ranges::any_of(current.LocalPlayers, isAsked)) return;
        QStringList names;
        for (const Guid& player : awaited) names << NameOnScreen(game, game.Players[player]);
        text = Translate("CallToAction/StillToBid").arg(TranslateJoined("Generic/List", names));
    }
    ports::CallToActionManager::Instance().SetCallToAction(text, true);
}

}  // namespace ulvar
