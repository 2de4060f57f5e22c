/*
 * Turns a controller's bumpers and triggers into page changes of the main menu. Update looks at
 * the pad once per frame, and LeadTo works out the target from the menu's entries. Hints asks the
 * same LeadTo about all four buttons to label the tabs. Nothing is stored here but the menu, whose
 * changes are passed on so that the hints are read anew.
 */
#include "client/menu/start/ControllerMenuTabManager.h"

#include "client/foundation/input/Gate.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/menu/NewGame.h"
#include "client/stage/FrameLoop.h"

#include <algorithm>

namespace ulvar {

namespace {

using enum Gamepad::Button;

constexpr std::pair<Gamepad::Button, const char*> Buttons[] = {
    {LeftBumper, "LB"}, {LeftTrigger, "LT"}, {RightBumper, "RB"}, {RightTrigger, "RT"}};

void PlayNewGame() {
    auto& newGame = ports::NewGameManager::Instance();
    if (!newGame.PlayButtonShown() || !newGame.PlayButtonEnabled()) return;
    ports::SoundManager::Instance().Play("Click");
    newGame.PlayClicked();
}

}  // namespace

ControllerMenuTabManager::ControllerMenuTabManager(MenuScreenManager& menu) : menu_(menu) {
    connect(&menu, &MenuScreenManager::changed, this, &ControllerMenuTabManager::changed);
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { Update(); });
}

MenuTab ControllerMenuTabManager::LeadTo(const QList<MenuEntry>& entries, Gamepad::Button button) {
    const bool isLeft = button == LeftBumper || button == LeftTrigger;
    const bool isBumper = button == LeftBumper || button == RightBumper;
    std::vector<MenuEntry> group;
    std::ranges::copy_if(entries, std::back_inserter(group),
                         [=](const MenuEntry& entry) { return entry.IsLeft == isLeft && !entry.IsBetween; });
    if (group.empty()) return MenuTab::Count;
    if (!isBumper) std::ranges::reverse(group);
    const auto current = std::ranges::find(group, true, &MenuEntry::IsCurrent);
    // With no current entry in the group, its first one is taken. Suppose the right side has
    // NewGame1, RunningGames and Tutorial: from a page on the left RB gives NewGame1 and RT gives
    // Tutorial. From RunningGames RB gives Tutorial, and RT, with the group reversed, gives
    // NewGame1.
    const auto next = current == group.end() ? group.begin() : current + 1;
    // From the first page a trigger opens the first page anew.
    if (next == group.end()) return isBumper ? MenuTab::Count : static_cast<MenuTab>(group.back().Tab);
    return static_cast<MenuTab>(next->Tab);
}

QStringList ControllerMenuTabManager::Hints() const {
    QStringList hints(static_cast<int>(MenuTab::Count) + 1);
    const QList<MenuEntry> entries = menu_.Entries();
    for (const auto& [button, name] : Buttons) {
        const MenuTab tab = LeadTo(entries, button);
        // A button that would only reopen the current tab gets no hint. If two buttons lead to the
        // same tab, the later one in Buttons is named.
        if (tab != menu_.Tab() && tab != MenuTab::Count) hints[static_cast<int>(tab)] = name;
    }
    return hints;
}

void ControllerMenuTabManager::Update() {
    const bool isIntro = !menu_.IsFullyLoaded();
    if (isIntro || !menu_.Shown() || Gate::Dialog()) return;
    const Gamepad& pad = InputTypeHelper::Instance().Pad();
    // If several buttons go down in one frame, the first in the order of Buttons wins.
    const auto pressed = std::ranges::find_if(Buttons, [&](const auto& each) { return pad.WentDown(each.first); });
    if (pressed == std::end(Buttons)) return;
    // On the page for a new game the right trigger starts the game.
    if (pressed->first == RightTrigger && menu_.Tab() == MenuTab::NewGame3) return PlayNewGame();
    const MenuTab tab = LeadTo(menu_.Entries(), pressed->first);
    if (tab == MenuTab::Count) return;
    ports::SoundManager::Instance().Play("Click");
    menu_.GoToTab(tab);
}

}  // namespace ulvar
