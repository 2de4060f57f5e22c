/*
 * Collects the state of the buttons over the board once a frame and tells QML only when something
 * in it has changed. Read builds a fresh State from the other managers, and the getters answer
 * from shown_ alone, so what QML reads after a signal belongs to one moment. Most clicks are just
 * passed on to other managers, and their effect on the buttons comes back with a later Read.
 */
#include "client/game/screen/BoardButtons.h"

#include "client/commands/core/GameHolder.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/Federation.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Rounds.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Start.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

namespace {

ports::GameTabsManager& BoardTabs() { return ports::GameTabsManager::Instance(); }

}  // namespace

BoardButtons::BoardButtons() {
    FrameLoop::Instance().EveryFrame(FrameStage::Layout, this, [this](double) {
        const State now = Read();
        // The exchange stores the new state before the signal goes out, so listeners already read
        // the new values. The defaulted comparison covers a field added to State without further
        // work here.
        if (std::exchange(shown_, now) != now) Q_EMIT changed();
    });
}

BoardButtons::State BoardButtons::Read() const {
    const GameData* game = GameHolder::CurrentGameOrNull();
    // Without a game the default State switches the buttons off. isSwapped_ is not touched, so the
    // chosen side outlasts this.
    if (!game || !game->Data) return {};
    const ports::GameChatManager& chat = ports::GameChatManager::Instance();
    const ports::MenuScreenManager& menu = ports::MenuScreenManager::Instance();
    const bool isLesson = ports::TutorialManager::Instance().InTutorial();
    // Whoever plans ahead still talks to the others.
    const GameData* played = GameHolder::PlayedGameOrNull();
    // IsSwapped carries the user's choice even where swapping is impossible, and the getter
    // combines it with CanSwap. A choice made with 3 players is thus ignored in a game with 4 and
    // holds again in the next one with 3.
    return {.HasChat = played && !played->IsLocal && !isLesson,
            .IsChatOpen = chat.Shown(),
            .Unread = chat.Unread(),
            .HasNews = menu.Count(MenuTab::Messages) + menu.Count(MenuTab::Profile) > 0,
            .Awaited = ports::MatchmakingSelectManager::Instance().Awaited(),
            .HasScenario = game->Data->CurrentChallenge != ChallengeType::NONE && !isLesson,
            .IsScenarioOpen = ports::ScenarioInfoManager::Instance().Shown(),
            .IsHistoryOpen = ports::HistoryPanelManager::Instance().Shown(),
            .AreFederationsOpen = ports::FederationsPanelManager::Instance().Shown(),
            .CanSwap = game->Data->PlayerGuidsSorted.size() <= 3 && !isLesson,
            .IsSwapped = isSwapped_};
}

void BoardButtons::menu() { ports::MainGameScreenManager::Instance().ToMenuView(); }
void BoardButtons::chat() { ports::MainGameScreenManager::Instance().ToggleChatView(); }
void BoardButtons::chooseGames() { ports::MenuScreenManager::Instance().LaunchMatchmaker(false); }
void BoardButtons::scenario() { BoardTabs().OnScenarioClicked(); }
void BoardButtons::history() { BoardTabs().OnHistoryTabClicked(); }
void BoardButtons::federations() { BoardTabs().OnFederationsTabClicked(); }
void BoardButtons::labels() { BoardTabs().OnInfoLayerClicked(); }

}  // namespace ulvar
