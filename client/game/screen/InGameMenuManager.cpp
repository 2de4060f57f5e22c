/*
 * Decides what the menu offers for the game on screen and passes its clicks on to the managers
 * that do the work. The rights are worked out anew from the current game whenever QML reads them.
 * The settings are not copied here: a switch writes to the owner of the setting and emits changed,
 * and QML then reads the value back through the getter.
 */
#include "client/game/screen/InGameMenuManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/Preferences.h"
#include "client/foundation/GameParameters.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Planning.h"
#include "client/ports/menu/Options.h"
#include "client/ports/menu/Start.h"
#include "client/ports/tutorial/Tutorial.h"

#include <algorithm>

namespace ulvar {

namespace {

ports::OptionsManager& Options() { return ports::OptionsManager::Instance(); }

}  // namespace

void InGameMenuManager::Show() {
    // The signal comes first, so the menu enters with the rights and settings of this moment.
    Q_EMIT changed();
    tweener_.Enter();
}

QString InGameMenuManager::WayOut() {
    const GameData* game = GameHolder::CurrentGameOrNull();
    // The type of the game is tested before the tutorial, so a replay leads to "Replays" in any
    // case. Without a game only the tutorial decides.
    if (game && game->Data->MetaGameInfos.GameType == GameType::Replay) return "Replays";
    return ports::TutorialManager::Instance().InTutorial() ? "Chapters" : "RunningGames";
}

void InGameMenuManager::leave() {
    // "Replays" and "RunningGames" share one way out here, and only "Chapters" goes to the main
    // menu.
    WayOut() == "Chapters" ? screen_.ToMainMenuClicked() : screen_.ToRunningGamesClicked();
}

bool InGameMenuManager::CanSaveCopy() const {
    const GameData* game = GameHolder::CurrentGameOrNull();
    if (!game || !game->IsLocal) return false;
    // The list of saved games keeps no game that is over.
    const MetaGameInfos& infos = game->Data->MetaGameInfos;
    // IsLocal alone is not enough, since a replay has another GameType and must not be saved as a
    // running game.
    return infos.GameType == GameType::Local && !infos.GameEnded;
}

bool InGameMenuManager::CanSurrender() const {
    const GameData* game = GameHolder::CurrentGameOrNull();
    if (!game || ports::PlanningModeManager::Instance().Planning()) return false;
    const MetaGameInfos& infos = game->Data->MetaGameInfos;
    if (infos.GameEnded || infos.GameType == GameType::Replay) return false;
    // A user who only watches has nothing to give up, and neither has a player whose seat the computer has taken.
    const auto plays = [&](const Guid& seat) { return !game->Data->Players[seat].IsAI; };
    // A local game can be given up whoever holds the seats. Elsewhere one local seat without a
    // computer is enough, and an empty list of local players gives false.
    return game->IsLocal || std::ranges::any_of(game->LocalPlayers, plays);
}

bool InGameMenuManager::CanPlayRanked() const { return GameParameters::Current().AllowRankedGames; }

void InGameMenuManager::openNotes() {
    Hide();
    ports::GameTabsManager::Instance().OnNotesTabClicked();
}

bool InGameMenuManager::Music() const { return ports::SoundManager::Instance().PlayMusic(); }
bool InGameMenuManager::Sounds() const { return ports::SoundManager::Instance().PlaySoundFX(); }
bool InGameMenuManager::AutoConfirm() const { return Options().IsAutoConfirm(); }
// A preference that was never set counts as 0, which is the flat board.
bool InGameMenuManager::TiltedBoard() const { return Prefs().GetInt(pref::TiltedBoard, 0) == 1; }

void InGameMenuManager::switchMusic(bool on) {
    Options().ToggleMusic(on);
    Q_EMIT changed();
}

void InGameMenuManager::switchSounds(bool on) {
    Options().ToggleSoundFX(on);
    Q_EMIT changed();
}

void InGameMenuManager::switchAutoConfirm(bool on) {
    Options().ToggleAutoConfirm(on);
    Q_EMIT changed();
}

void InGameMenuManager::tiltBoard(bool on) {
    // The getter reads the stored preference and not this argument, so the switch in the menu
    // shows what has been saved.
    screen_.Map().Set3D(on);
    Q_EMIT changed();
}

void InGameMenuManager::switchRetroLook(bool on) {
    screen_.SetRetroLook(on);
    Q_EMIT changed();
}

void InGameMenuManager::playRanked() { ports::MenuScreenManager::Instance().LaunchMatchmaker(false); }
void InGameMenuManager::reportBug() { Options().SendBugReport(); }

}  // namespace ulvar
