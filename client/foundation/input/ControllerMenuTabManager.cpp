#include "client/foundation/input/ControllerMenuTabManager.h"

#include "client/foundation/input/Gate.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/ports/menu/NewGame.h"
#include "client/ports/menu/Start.h"
#include "client/stage/FrameLoop.h"

#include <algorithm>

namespace ulvar {

namespace {

struct Ways {
    MenuTab From;
    MenuTab LeftBumper;
    MenuTab LeftTrigger;
    MenuTab RightBumper;
    MenuTab RightTrigger;
};

constexpr MenuTab Nowhere = MenuTab::Count;

using enum MenuTab;
constexpr Ways AllWays[] = {
    {NewGame1, Profile, MoreGames, RunningGames, NewGame1},   {NewGame2, Profile, MoreGames, RunningGames, NewGame1},
    {NewGame3, Profile, MoreGames, RunningGames, Nowhere},    {RunningGames, Profile, MoreGames, Tutorial, NewGame1},
    {Tutorial, Profile, MoreGames, Options, RunningGames},    {Options, Profile, MoreGames, Credits, Tutorial},
    {Credits, Profile, MoreGames, Nowhere, Options},          {Profile, Messages, Profile, NewGame1, Credits},
    {Messages, MoreGames, Profile, NewGame1, Credits},        {MoreGames, Nowhere, Messages, NewGame1, Credits},
    {VorleskMoreGames, Nowhere, Messages, NewGame1, Credits},
};

const Ways* WaysFrom(MenuTab tab) {
    const auto* ways = std::ranges::find(AllWays, tab, &Ways::From);
    return ways == std::end(AllWays) ? nullptr : ways;
}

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

void PlayNewGame() {
    auto& newGame = ports::NewGameManager::Instance();
    if (newGame.PlayButtonShown() && newGame.PlayButtonEnabled()) newGame.PlayClicked();
}

}  // namespace

ControllerMenuTabManager::ControllerMenuTabManager() {
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { Update(); });
}

QStringList ControllerMenuTabManager::Hints() const {
    QStringList hints(static_cast<int>(MenuTab::Count) + 1);
    const Ways* ways = WaysFrom(tab_);
    if (!ways) return hints;
    const auto lead = [&](const char* button, MenuTab tab) {
        if (tab != tab_ && tab != Nowhere) hints[static_cast<int>(tab)] = button;
    };
    lead("LB", ways->LeftBumper);
    lead("LT", ways->LeftTrigger);
    lead("RB", ways->RightBumper);
    lead("RT", ways->RightTrigger);
    return hints;
}

void ControllerMenuTabManager::Update() {
    const auto& menu = ports::MenuScreenManager::Instance();
    if (!menu.Shown()) return;
    const MenuTab tab = menu.Tab();
    if (std::exchange(tab_, tab) != tab) Q_EMIT changed();
    const Ways* ways = WaysFrom(tab);
    if (!ways || Gate::Dialog()) return;

    const Gamepad& pad = InputTypeHelper::Instance().Pad();
    if (pad.WentDown(Gamepad::Button::LeftBumper)) return Open(ways->LeftBumper);
    if (pad.WentDown(Gamepad::Button::LeftTrigger)) return Open(ways->LeftTrigger);
    if (pad.WentDown(Gamepad::Button::RightBumper)) return Open(ways->RightBumper);
    if (!pad.WentDown(Gamepad::Button::RightTrigger)) return;
    tab == NewGame3 ? PlayNewGame() : Open(ways->RightTrigger);
}

}  // namespace ulvar
