/*
 * Offers the kinds of games that GameParameters allows as cards, and leads the user on from the
 * chosen one. Kinds builds the cards anew on each read, so Open and SetWaiting only have to emit
 * `changed`. The name on a card comes back through `choose`, which fills the seats of the
 * NewGameSetupManager for local and casual games and hands ranked games and tournaments to other
 * managers.
 */
#include "client/menu/newgame/PlayPageManager.h"

#include "client/core/Texts.h"
#include "client/foundation/GameParameters.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Options.h"

namespace ulvar {

namespace {

constexpr auto LocalGame = "LocalGame";
constexpr auto CasualGame = "CasualGame";
constexpr auto RankedGame = "RankedGame";
constexpr auto Tournament = "Tournament";

/// The number of scenarios. The last challenge isn't one, because it only tries out new pieces of the game.
constexpr int Scenarios = static_cast<int>(ChallengeType::TestNewComponents) - 1;

GameKind Kind(const char* name, const QString& title, const QString& text) {
    return {.Name = name, .Title = Translate("Matchmaking/" + title), .Text = Translate("Matchmaking/" + text)};
}

// Scenarios change the title and the text of the card and add their number at its foot. The
// condition is the one in NewGameSetupManager::HasScenarios, so the two should change together.
GameKind Local() {
    const bool hasScenarios = GameParameters::Current().AllowScenarios && ports::ScenariosPage::IsThere();
    if (!hasScenarios) return Kind(LocalGame, "Local Game", "Local Game Description");
    GameKind kind = Kind(LocalGame, "LocalGameScenarios", "LocalGameScenariosDescription");
    kind.Foot = TranslateCounted("Matchmaking/ScenarioCount", Scenarios);
    return kind;
}

}  // namespace

QList<GameKind> PlayPageManager::Kinds() const {
    const GameParameters& offers = GameParameters::Current();
    QList<GameKind> kinds;
    if (offers.AllowLocalGames) kinds += Local();
    if (offers.AllowCasualGames) kinds += Kind(CasualGame, "Casual Game", "Casual Game Description");
    if (offers.AllowRankedGames) {
        // While the user waits for a ranked game, the same card offers to abort, and its foot says
        // what the user waits for.
        kinds += Kind(RankedGame, "Ranked Game",
                      wishes_.isEmpty() ? "Ranked Game Description" : "Abort Ranked Game Description");
        kinds.back().Foot = wishes_;
    }
    // The card for tournaments is shown even if they aren't possible, so that players know of them.
    if (offers.AllowTournaments || offers.AllowCasualGames) {
        kinds += Kind(Tournament, "Tournament", "Tournament Description");
        kinds.back().IsEnabled = offers.AllowTournaments;
    }
    return kinds;
}

void PlayPageManager::Open() {
    ports::MatchmakingSelectManager::Instance().UpdateQueues();
    Q_EMIT changed();
}

void PlayPageManager::SetWaiting(int games, bool isForFastOne) {
    // No games and no fast one leave the text empty, which turns the ranked card back to its usual
    // description. Two games and a fast one give WaitingForGamesAndFast, counted with 2.
    if (games == 0) {
        wishes_ = isForFastOne ? Translate("Matchmaking/WaitingForFast") : QString();
    } else {
        const char* term = isForFastOne ? "Matchmaking/WaitingForGamesAndFast" : "Matchmaking/WaitingForGames";
        wishes_ = TranslateCounted(term, games);
    }
    Q_EMIT changed();
}

void PlayPageManager::choose(const QString& name) {
    if (name == LocalGame) return Seat(true);
    if (name == RankedGame) return ports::MenuScreenManager::Instance().LaunchMatchmaker(false);
    if (name == Tournament) return ports::TournamentManager::Instance().Init();
    // What remains is the casual game. It is handed to the parental lock as a callback, so the
    // lock decides when the seats are filled.
    ports::ParentalLockManager::InitIfOn([this] { Seat(false); });
}

void PlayPageManager::Seat(bool isLocal) {
    // The seats come before the change of tab: NewGameSetupManager::Open begins a local game if it
    // finds no seats.
    isLocal ? seats_.InitLocalGame() : seats_.InitCustomGame();
    ports::MenuScreenManager::Instance().GoToTab(MenuTab::NewGame3);
}

}  // namespace ulvar
