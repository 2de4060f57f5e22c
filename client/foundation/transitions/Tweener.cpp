/*
 * Keeps a share for each layout of a panel and moves the shares over time. A change runs through
 * `CutOff`, which ends the previous one, then `Begin`, `Move` in each frame, and `Arrive`.
 * `GoToTransition` takes the same path without the frames between. Views follow the `changed`
 * signal and read the shares, while callers wait for the promise in `arrived_`.
 */
#include "client/foundation/transitions/Tweener.h"

#include "client/core/Db.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Options.h"

#include <algorithm>
#include <cmath>

namespace ulvar {

namespace {

std::vector<Tweener*> g_living;

}  // namespace

Tweener::Tweener(const QStringList& furtherLayouts, QObject* parent) : Manager(parent) {
    for (const QString& name : QStringList{"Exit", "Enter"} + furtherLayouts) layouts_.push_back({name});
    // The front layout is "Exit", which is also the first value of `current_`. The shares add up
    // to 1 from here on.
    layouts_.front().Share = 1;
    g_living.push_back(this);
}

Tweener::~Tweener() {
    std::erase(g_living, this);
    // The promise is rejected in the next frame, because the code that waits for it may be about to be deleted, too.
    if (tween_.IsRunning()) FrameLoop::Instance().Post([arrived = arrived_] { arrived.Reject(); });
}

Promise<> Tweener::StartTransition(const QString& name, WhenCutOff whenCutOff) {
    if (IsUnknown(name)) return Rejected();
    // A panel that is neither shown nor kept ready has nothing to move out, so its exit counts as
    // done and `current_` stays.
    if (name == current_ || (name.contains("Exit") && !IsActive())) return Resolved();

    // This must come before `Begin`, because a cut-off change that leaps to its end still needs
    // the old `current_`.
    const FrameLoop::Action tellWhoWaited = CutOff();
    Begin(name);
    whenCutOff_ = whenCutOff;
    // The local copy belongs to this change. A slot of `started` or a waiting callback may begin
    // another change, which replaces `arrived_`.
    const Deferred<> arrived = arrived_ = Deferred<>();
    // Looked up only after the signals above, since a slot that adds a layout can move the
    // elements of the vector.
    const Layout* layout = Find(name);
    tween_ = Tween(
        layout->Seconds, layout->Curve, this, [this](double way) { Move(way); },
        [this, arrived] {
            Arrive();
            arrived.Resolve();
        });
    Q_EMIT started(name);
    tellWhoWaited();
    return arrived;
}

void Tweener::GoToTransition(const QString& name) {
    if (IsUnknown(name)) return;
    // Here the tween's own end function arrives and resolves the promise.
    if (name == current_ && tween_.IsRunning()) return tween_.LeapToEnd();
    const FrameLoop::Action tellWhoWaited = CutOff();
    Begin(name);
    Arrive();
    tellWhoWaited();
}

bool Tweener::IsUnknown(const QString& name) const {
    if (Find(name)) return false;
    Db::LogWarning("A panel has no layout " + name);
    return true;
}

void Tweener::CancelTransition() { CutOff()(); }

/// Stops the present change. The returned function settles its promise. It is called last, because a callback may start
/// yet another change.
FrameLoop::Action Tweener::CutOff() {
    if (!tween_.IsRunning()) return [] {};
    tween_.Stop();
    if (whenCutOff_ == WhenCutOff::StayThere) return [arrived = arrived_] { arrived.Reject(); };
    Arrive();
    return [arrived = arrived_] { arrived.Resolve(); };
}

void Tweener::Begin(const QString& name) {
    current_ = name;
    if (name.contains("Enter")) shown_ = true;
    // Starting from the present shares lets a change that begins halfway go on without a jump.
    for (Layout& layout : layouts_) layout.ShareAtStart = layout.Share;
    Q_EMIT changed();
}

void Tweener::Move(double way) {
    // If "Exit" has 0.6 and "Enter" 0.4 when the panel turns to "Enter", they have 0.3 and 0.7 at
    // half way. The sum stays 1.
    for (Layout& layout : layouts_) layout.Share = std::lerp(layout.ShareAtStart, layout.Name == current_ ? 1 : 0, way);
    Q_EMIT changed();
}

void Tweener::Arrive() {
    // Cleared before `Move` emits `changed`, so that views already see the panel as hidden.
    if (current_.contains("Exit")) shown_ = false;
    Move(1);
}

bool Tweener::IsActive() const {
    return IsShown() || StaysActive || ports::OptionsManager::Instance().FastPanelSwitchingMode();
}

void Tweener::UpdateActivity() {
    // Panels that become active may make new tweeners, so the list is copied first.
    const std::vector<QPointer<Tweener>> living(g_living.begin(), g_living.end());
    for (const QPointer<Tweener>& tweener : living) {
        // The pointer is null if a slot of an earlier tweener has deleted this one.
        if (tweener) Q_EMIT tweener->changed();
    }
}

double Tweener::Share(const QString& name) const {
    const Layout* layout = Find(name);
    return layout ? layout->Share : 0;
}

void Tweener::SetTiming(const QString& name, double seconds, QEasingCurve::Type curve) {
    Layout& timed = FindOrAdd(name);
    timed.Seconds = seconds;
    timed.Curve = curve;
}

Tweener::Layout& Tweener::FindOrAdd(const QString& name) {
    const auto layout = std::ranges::find(layouts_, name, &Layout::Name);
    return layout != layouts_.end() ? *layout : layouts_.emplace_back(Layout{name});
}

const Tweener::Layout* Tweener::Find(const QString& name) const {
    const auto layout = std::ranges::find(layouts_, name, &Layout::Name);
    return layout == layouts_.end() ? nullptr : &*layout;
}

}  // namespace ulvar
