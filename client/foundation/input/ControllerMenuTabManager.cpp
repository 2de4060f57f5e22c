/*
 * Looks at the gamepad in every frame while the main menu is shown, and turns a press of a bumper
 * or trigger into a change of tab. The same table of ways serves the presses and the hints, so the
 * two can't disagree. The last tab seen is remembered, and a change of it makes QML read the hints
 * again.
 */
#include "client/foundation/input/ControllerMenuTabManager.h"

#include "client/foundation/input/Gate.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/ports/menu/NewGame.h"
#include "client/ports/menu/Start.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

namespace {

// Count is no tab, so it can mark a button that leads nowhere.
constexpr MenuTab Nowhere = MenuTab::Count;

struct Ways {
    MenuTab LeftBumper = Nowhere;
    MenuTab LeftTrigger = Nowhere;
    MenuTab RightBumper = Nowhere;
    MenuTab RightTrigger = Nowhere;
};

using enum MenuTab;

// A way may lead back to the same tab, as the left trigger does on Profile; Hints leaves such a
// way out.
Ways WaysFrom(MenuTab tab) {
    switch (tab) {
    case NewGame1:
    case NewGame2: return {Profile, MoreGames, RunningGames, NewGame1};
    // The right trigger has no tab here because Update uses it to start the game.
    case NewGame3: return {Profile, MoreGames, RunningGames, Nowhere};
    case RunningGames: return {Profile, MoreGames, Tutorial, NewGame1};
    case Tutorial: return {Profile, MoreGames, Options, RunningGames};
    case Options: return {Profile, MoreGames, Credits, Tutorial};
    case Credits: return {Profile, MoreGames, Nowhere, Options};
    case Profile: return {Messages, Profile, NewGame1, Credits};
    case Messages: return {MoreGames, Profile, NewGame1, Credits};
    case MoreGames:
    case VorleskMoreGames: return {Nowhere, Messages, NewGame1, Credits};
    case Lobbys:
    case Scenarios:
    case Count: break;
    }
    return {};
}

void PlayNewGame() {
    auto& newGame = ports::NewGameManager::Instance();
    // The trigger does no more than the play button could: nothing happens while that is hidden or
    // disabled.
    if (newGame.PlayButtonShown() && newGame.PlayButtonEnabled()) newGame.PlayClicked();
}

}  // namespace

ControllerMenuTabManager::ControllerMenuTabManager() {
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { Update(); });
}

QStringList ControllerMenuTabManager::Hints() const {
    // Tabs that no button leads to keep an empty string.
    QStringList hints(static_cast<int>(MenuTab::Count) + 1);
    const Ways ways = WaysFrom(tab_);
    const auto lead = [&](const char* button, MenuTab tab) {
        if (tab != tab_ && tab != Nowhere) hints[static_cast<int>(tab)] = button;
    };
    lead("LB", ways.LeftBumper);
    lead("LT", ways.LeftTrigger);
    lead("RB", ways.RightBumper);
    lead("RT", ways.RightTrigger);
    return hints;
}

void ControllerMenuTabManager::Update() {
    auto& menu = ports::MenuScreenManager::Instance();
    if (!menu.Shown()) return;
    const MenuTab tab = menu.Tab();
    // Comes before the check for a dialog, so that the hints follow the tab even while the buttons
    // are held back.
    if (std::exchange(tab_, tab) != tab) Q_EMIT changed();
    if (Gate::Dialog()) return;

    const Ways ways = WaysFrom(tab);
    const Gamepad& pad = InputTypeHelper::Instance().Pad();
    // The first button in this order wins, so one frame changes the tab at most once.
    if (pad.WentDown(Gamepad::Button::LeftBumper)) return menu.GoToTab(ways.LeftBumper);
    if (pad.WentDown(Gamepad::Button::LeftTrigger)) return menu.GoToTab(ways.LeftTrigger);
    if (pad.WentDown(Gamepad::Button::RightBumper)) return menu.GoToTab(ways.RightBumper);
    if (!pad.WentDown(Gamepad::Button::RightTrigger)) return;
    tab == NewGame3 ? PlayNewGame() : menu.GoToTab(ways.RightTrigger);
}

}  // namespace ulvar
