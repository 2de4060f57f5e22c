#include "client/foundation/input/ControllerMenuTabManager.h"

#include "client/foundation/input/InputTypeHelper.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/NewGame.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Diagnostics.h"
#include "client/stage/FrameLoop.h"

#include <algorithm>

namespace ulvar {

namespace {

struct Ways {
    MenuTab From;
    bool IsPlaying;
    MenuTab LeftBumper;
    MenuTab LeftTrigger;
    MenuTab RightBumper;
    MenuTab RightTrigger;
};

constexpr MenuTab Nowhere = MenuTab::Count;

using enum MenuTab;
constexpr Ways AllWays[] = {
    {NewGame1, true, Profile, MoreGames, RunningGames, NewGame1},
    {NewGame2, true, Profile, MoreGames, RunningGames, NewGame1},
    {NewGame3, true, Profile, MoreGames, RunningGames, Nowhere},
    {RunningGames, true, Profile, MoreGames, Tutorial, NewGame1},
    {Tutorial, true, Profile, MoreGames, Options, RunningGames},
    {Options, true, Profile, MoreGames, Credits, Tutorial},
    {Credits, true, Profile, MoreGames, Nowhere, Options},
    {Profile, false, Messages, Profile, NewGame1, Credits},
    {Messages, false, MoreGames, Profile, NewGame1, Credits},
    {MoreGames, false, Nowhere, Messages, NewGame1, Credits},
    {VorleskMoreGames, false, Nowhere, Messages, NewGame1, Credits},
};

void Open(MenuTab tab) {
    auto& menu = ports::MenuScreenManager::Instance();
    switch (tab) {
    case NewGame1: return menu.PlayClicked();
    case RunningGames: menu.RunningClicked(); return;
    case Tutorial: return menu.TutorialClicked();
    case Options: return menu.OptionsClicked();
    case Credits: return menu.CreditsClicked();
    case Profile: return menu.ProfileClicked();
    case Messages: return menu.MessagesClicked();
    case MoreGames: return menu.MoreGamesClicked();
    default: return;
    }
}

bool IsCovered() {
    return ports::MatchmakingSelectManager::Instance().Shown() || ports::YesNoActionPanelManager::Instance().Active() ||
           ports::ProfilePicChooserManager::Instance().Shown() || ports::ReportBugManager::Instance().Shown();
}

void PlayNewGame() {
    auto& newGame = ports::NewGameManager::Instance();
    if (newGame.PlayButtonShown() && newGame.PlayButtonEnabled()) newGame.PlayClicked();
}

}  // namespace

ControllerMenuTabManager::ControllerMenuTabManager() {
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { Update(); });
}

void ControllerMenuTabManager::Update() {
    const auto& menu = ports::MenuScreenManager::Instance();
    if (!menu.Shown()) return;
    const MenuTab tab = menu.Tab();
    const auto* ways = std::ranges::find(AllWays, tab, &Ways::From);
    const bool isKnown = ways != std::end(AllWays);
    const bool isPlaying = isKnown && ways->IsPlaying;
    if (std::exchange(isPlaying_, isPlaying) != isPlaying) Q_EMIT changed();
    if (!isKnown || IsCovered()) return;

    const Gamepad& pad = InputTypeHelper::Instance().Pad();
    if (pad.WentDown(Gamepad::Button::LeftBumper)) return Open(ways->LeftBumper);
    if (pad.WentDown(Gamepad::Button::LeftTrigger)) return Open(ways->LeftTrigger);
    if (pad.WentDown(Gamepad::Button::RightBumper)) return Open(ways->RightBumper);
    if (!pad.WentDown(Gamepad::Button::RightTrigger)) return;
    tab == NewGame3 ? PlayNewGame() : Open(ways->RightTrigger);
}

}  // namespace ulvar
