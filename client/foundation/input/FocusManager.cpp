#include "client/foundation/input/FocusManager.h"

#include "client/core/Guard.h"
#include "client/foundation/input/Answers.h"
#include "client/foundation/input/Gate.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/ports/game/Keys.h"
#include "client/stage/ItemOrder.h"
#include "client/stage/Scene.h"

#include <algorithm>
#include <ranges>

namespace ulvar {

namespace {

constexpr std::size_t MostPlaces = 32;

/// The name of what the game on the screen asks or, outside a game, of what the modal shows.
QString Occasion(const Modal* on) {
    const ports::GameKeys* game = ports::GameKeys::OnScreen();
    return game ? game->Occasion() : on ? on->Subject() : QString();
}

int Step() {
    const ports::GameKeys* game = ports::GameKeys::OnScreen();
    return game ? game->Step() : 0;
}

}  // namespace

FocusManager::FocusManager() : window_(Scene::Instance().Window()) {
    // The selection is cleared before the click that has brought the mouse back, so that this click can select anew.
    const InputTypeHelper& inputType = InputTypeHelper::Instance();
    connect(&inputType, &InputTypeHelper::usesPadChanged, this, [&] {
        if (!inputType.UsesPad()) ClearSelection();
    });
    connect(&window_, &QQuickWindow::activeFocusItemChanged, this, [this] { Guard("focus", [this] { NotePlace(); }); });
}

void FocusManager::RequestFocus(QQuickItem* item, int priority) {
    if (!item) return;
    Revoke([](const FocusRequest&) { return false; });
    auto place = focusRequests_.end();
    for (; place != focusRequests_.begin(); --place) {
        const FocusRequest& below = *(place - 1);
        if (below.Priority < priority) break;
        if (below.Priority > priority) continue;
        if (below.Item == item) return;
        if (IsInFrontOf(item, below.Item)) break;
    }
    focusRequests_.insert(place, {item, priority});
    LogRequests();
    // If the focus is on the panel itself, it moves on to the requested item.
    const Modal* panel = Modal::Around(item);
    if (panel && panel != item && window_.activeFocusItem() == panel) item->forceActiveFocus();
}

void FocusManager::RevokeFocus(const QQuickItem* item, int priority) {
    Revoke([=](const FocusRequest& request) { return request.Item == item && request.Priority == priority; });
    LogRequests();
}

void FocusManager::RevokeAllFocus(const QQuickItem* item) {
    if (!item) return;
    Revoke([=](const FocusRequest& request) { return request.Item == item || item->isAncestorOf(request.Item); });
    LogRequests();
}

void FocusManager::RevokeAllFocusSelf(const QQuickItem* item) {
    Revoke([=](const FocusRequest& request) { return request.Item == item; });
    LogRequests();
}

void FocusManager::MoveFocus(const QQuickItem* from, QQuickItem* to, int priority) {
    RevokeFocus(from, priority);
    RequestFocus(to, priority);
}

void FocusManager::GoTo(QQuickItem* item) {
    InputTypeHelper::Instance().TakeKeys();
    // A gamepad goes on where the keys have led.
    RevokeAllFocusSelf(GetCurrentSelected());
    RevokeAllFocusSelf(item);
    // With RequestFocus, an item drawn in front would keep the focus.
    focusRequests_.push_back({item, focusRequests_.empty() ? 0 : focusRequests_.back().Priority});
    item->forceActiveFocus(Qt::TabFocusReason);
}

void FocusManager::LeadTo(QQuickItem* item) {
    GoTo(item);
    const bool goesOn = ControllerSelectable::RoleOf(*item) == ControllerSelectable::Asked;
    if (TakesWords(*item) && !goesOn) QMetaObject::invokeMethod(item, "selectAll");
}

/// Also removes the requests of deleted items.
void FocusManager::Revoke(const std::function<bool(const FocusRequest&)>& isMeant) {
    std::erase_if(focusRequests_, [&](const FocusRequest& request) { return !request.Item || isMeant(request); });
}

void FocusManager::LogRequests() const {
    if (!LogFocus) return;
    QStringList names;
    for (const FocusRequest& request : focusRequests_) names.push_back(request.Item->objectName());
    Db::Log("focus: " + names.join(", "));
}

void FocusManager::FollowRequests() {
    Revoke([](const FocusRequest&) { return false; });
    const Gate* gate = Gate::InstanceOrNull();
    const auto strongest = std::ranges::find_if(focusRequests_ | std::views::reverse, [=](const FocusRequest& request) {
        return !gate || gate->IsAdmitted(*request.Item);
    });
    if (strongest == focusRequests_.rend()) return ClearSelection();
    QQuickItem* wanted = strongest->Item;
    const bool isNew = std::exchange(followed_, wanted) != wanted;
    if (wanted->hasActiveFocus()) return;
    // A screen may have moved the focus itself, as from one field to the next.
    QQuickItem* next = isNew ? nullptr : window_.activeFocusItem();
    const bool isLed = next && !next->isFocusScope() && Modal::Around(next) == Modal::Around(wanted);
    isLed ? GoTo(next) : wanted->forceActiveFocus();
}

/// Takes the focus from the selected item, but not from the dialog around it.
void FocusManager::ClearSelection() {
    QQuickItem* selected = window_.activeFocusItem();
    if (selected && !selected->isFocusScope()) selected->setFocus(false);
}

QQuickItem* FocusManager::GetCurrentSelected() const {
    // A disabled item stays selected, so that arrows can go on from there.
    if (InputTypeHelper::Instance().UsesPad() && !focusRequests_.empty()) {
        QQuickItem* wanted = focusRequests_.back().Item;
        if (wanted && !wanted->hasActiveFocus()) return wanted;
    }
    QQuickItem* selected = window_.activeFocusItem();
    return selected && selected->parentItem() ? selected : nullptr;
}

// Where the focus begins

QQuickItem* FocusManager::FindStart(const Surfaces& surfaces, const Modal* on) const {
    const std::vector<QQuickItem*> stops = surfaces.Stops();
    const Answers answers(surfaces);
    const ports::GameKeys* game = on || surfaces.Dialog() ? nullptr : ports::GameKeys::OnScreen();
    QQuickItem* last = FindPlace(stops, on);
    if (game) {
        // A player who has looked at something else goes on where the focus was.
        if (QQuickItem* next = game->IsSelecting() ? answers.AfterChoice() : nullptr)
            return last && last != GetCurrentSelected() ? last : next;
        QQuickItem* first = answers.First();
        // What is explained in the bar can't be taken now.
        if (!game->IsSelecting()) first = ControllerSelectable::OpenBeside(first, stops);
        const auto isAsked = [](const QQuickItem* item) {
            return item && ControllerSelectable::RoleOf(*item) == ControllerSelectable::Asked;
        };
        QQuickItem* start = last && isAsked(last) >= isAsked(first) ? last : first;
        // The end of a turn can't be taken back, so nobody comes back to it who was about to choose something.
        const bool endsTurn =
            start && !Modal::Around(start) && ControllerSelectable::RoleOf(*start) == ControllerSelectable::Commits;
        const bool wasChoosing =
            !places_.empty() && !places_.back().Answer.isEmpty() && places_.back().Occasion == Occasion(on);
        return endsTurn && wasChoosing ? answers.First(ControllerSelectable::Beside) : start;
    }
    if (!on && !surfaces.Open().empty()) on = surfaces.Open().front();
    // The focus waits until the page is filled, unless the user moves it.
    if (on && on->property("filling").toBool()) return nullptr;
    return last || !on ? last : answers.FirstOn(*on);
}

void FocusManager::NotePlace() {
    QQuickItem* chosen = window_.activeFocusItem();
    if (!chosen || !chosen->parentItem() || dynamic_cast<Modal*>(chosen)) return;
    // A click on the board gives the focus to the board, not to a hex.
    if (!chosen->activeFocusOnTab() && !OnlyScrolls(*chosen)) return;
    Modal* on = Modal::Around(chosen);
    // The tab of a folded panel goes when the panel comes back.
    if (on && on->IsFolded()) on = nullptr;
    Place place{chosen, {}, {}, on, MiddleOf(*chosen), Occasion(on), Step(), ControllerSelectable::RoleOf(*chosen)};
    place.Name = chosen->objectName();
    const ports::GameKeys* game = ports::GameKeys::OnScreen();
    if (game && game->IsAnswer(chosen->objectName())) place.Answer = chosen->objectName();
    // Unless it is an answer, an item in a bar is replaced only by another item of this bar.
    const ControllerSelectable* bar = ControllerSelectable::GroupAround(*chosen);
    for (QQuickItem* around = chosen->parentItem(); around; around = around->parentItem()) {
        place.Around.emplace_back(around);
        if (around == on || (bar && around == bar->Item())) break;
    }
    std::erase_if(places_, [&](const Place& known) {
        return known.Item == chosen && known.Occasion == place.Occasion && known.Step == place.Step;
    });
    if (places_.size() == MostPlaces) places_.erase(places_.begin());
    places_.push_back(std::move(place));
}

QQuickItem* FocusManager::Place::Find(const std::vector<QQuickItem*>& stops) const {
    if (Item && Item->objectName() == Name && std::ranges::count(stops, Item.get())) return Item;
    const auto same = std::ranges::find(stops, Answer, &QQuickItem::objectName);
    if (!Answer.isEmpty() && same != stops.end()) return *same;
    const auto distance = [this](const QQuickItem* stop) { return (MiddleOf(*stop) - Middle).manhattanLength(); };
    const bool hasGone = !Item || !Item->isVisible();
    QQuickItem* nearest = nullptr;
    for (const QQuickItem* around : Around) {
        if (!around) continue;
        for (QQuickItem* stop : stops) {
            const ControllerSelectable::Role role = ControllerSelectable::RoleOf(*stop);
            const bool isOpposite = std::min(Role, role) == ControllerSelectable::Elsewhere &&
                                    std::max(Role, role) >= ControllerSelectable::Answer;
            if (isOpposite || !around->isAncestorOf(stop)) continue;
            if (!nearest || distance(stop) < distance(nearest)) nearest = stop;
        }
        // The list or bar of a removed item may be empty, so the search goes on around it.
        if (!hasGone || nearest || (On && On->IsCommitFirst())) break;
    }
    return nearest;
}

QQuickItem* FocusManager::FindPlace(std::vector<QQuickItem*> stops, const Modal* on) const {
    if (on) std::erase_if(stops, [=](const QQuickItem* stop) { return !on->isAncestorOf(stop); });
    for (const Place& place : places_ | std::views::reverse) {
        // A player who reads a panel goes on there, whatever the game asks.
        const bool isReading = place.On && !place.On->IsPage() && &place == &places_.back();
        const bool isAnswer = !place.Answer.isEmpty();
        // When a panel closes, it drops what was chosen on it, but the player goes on at that answer.
        const bool isSameStep = place.Step == Step() || (isAnswer && Step() == 0);
        const bool isSame = isSameStep && place.Occasion == Occasion(place.On);
        if ((!isReading && !isSame) || (on && place.On != on && !isAnswer)) continue;
        QQuickItem* found = place.Find(stops);
        // Beside the panel, the player may have chosen something else there.
        if (on && place.On != on) found = ControllerSelectable::OpenBeside(found, stops);
        // A button that is off only explains why.
        if (found && !found->property("explains").toBool()) return found;
        // On a panel with a mint button an empty list means that everything is chosen.
        if (place.On && place.On->IsCommitFirst()) break;
    }
    return nullptr;
}

void FocusManager::Forget(const Modal& closed, bool wasLeft) {
    RevokeAllFocus(&closed);
    if (!closed.IsOpen() && closed.IsPage()) return;
    const ports::GameKeys* game = ports::GameKeys::OnScreen();
    std::erase_if(places_, [&](Place& place) {
        if (place.On != &closed) return false;
        if (game && wasLeft && place.Item && game->IsOffer(place.Item->objectName()))
            place.Answer = place.Item->objectName();
        // What the game still asks, it asks in the bar now.
        place.On = nullptr;
        return !game || !(game->IsAnswer(place.Answer) || game->IsOffer(place.Answer));
    });
}

}  // namespace ulvar
