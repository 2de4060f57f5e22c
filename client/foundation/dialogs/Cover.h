#pragma once

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"

namespace ulvar {

/// Covers the screen with a text, and returns a function that removes this cover. The function does nothing if another
/// cover has replaced this one. If the screen shows a message that must be read first, no cover appears.
///
/// After `patienceSeconds` a button `wayOut` appears, which removes the cover and calls `onLeave`. The cover also
/// disappears when the owner is deleted.
inline std::function<void()> Cover(const QObject* owner, const QString& text, std::function<void()> onLeave = {},
                                   double patienceSeconds = 15, const QString& wayOut = Translate("Generic/Cancel")) {
    ports::LoadingBlockerManager& blocker = ports::LoadingBlockerManager::Instance();
    const int before = blocker.Count();
    blocker.ShowBlock({text, wayOut, std::move(onLeave), patienceSeconds});
    const int cover = blocker.Count();
    const auto uncover = [=] {
        ports::LoadingBlockerManager& shown = ports::LoadingBlockerManager::Instance();
        if (cover != before && shown.Count() == cover) shown.HideBlock();
    };
    if (owner) QObject::connect(owner, &QObject::destroyed, uncover);
    return uncover;
}

/// Covers the screen while the platform does what the user wants, such as to join a tournament. The returned promise
/// ends as `deed` does.
///
/// After a few seconds the user can stop waiting, which takes nothing back, so nobody knows what will become of the
/// deed. Then the returned promise never ends, and a refusal isn't told. `onLeave` has to ask the platform how things
/// are, and to say what a later success does. It must not lead users away from what they are doing by then.
///
///     const auto deed = ports::Platform::Instance().CallOnce(TournamentCalls::JoinCompetition, tournament);
///     const auto load = [this] { Load(); };
///     CoverDeed(deed, [=, this] { Load(), deed.Done(this, load); })
///         .Done(this, load)
///         .Fail([] { ShowNotice(Translate("Tournament/NotJoined")); });
template <typename Reply>
Promise<Reply> CoverDeed(const Promise<Reply>& deed, std::function<void()> onLeave,
                         const QString& text = Translate("Generic/Loading")) {
    if (deed.IsFulfilled()) return deed;
    const Deferred<Reply> end;
    const auto isAwaited = std::make_shared<bool>(true);
    const auto leave = [isAwaited, onLeave = std::move(onLeave)] {
        *isAwaited = false;
        onLeave();
    };
    const std::function<void()> uncover = Cover(nullptr, text, leave, 4);
    deed.Always([=] {
        if (*isAwaited) uncover();
    });
    deed.Done([=](const auto&... reply) {
        if (*isAwaited) end.Resolve(reply...);
    });
    deed.Fail([=](const auto&... reply) {
        if (*isAwaited) end.Reject(reply...);
    });
    return end;
}

/// Covers the screen while something is loaded. After a few seconds the user can cancel: then the returned promise is
/// rejected, and a later answer is dropped. `reply` itself is rejected only after a failure, of which the user has to
/// be told.
///
///     CoverUntil(ports::ProfileRepo::Instance().MyProfile()).Done(this, [this](const auto& own) { Show(own); });
template <typename Reply>
Promise<Reply> CoverUntil(const Promise<Reply>& reply, const QString& text = Translate("Generic/Loading")) {
    const Deferred<Reply> answer;
    CoverDeed(
        reply, [answer] { answer.Reject(); }, text)
        .Done([answer](const auto&... value) { answer.Resolve(value...); })
        .Fail([answer](const auto&... value) { answer.Reject(value...); });
    return answer;
}

}  // namespace ulvar
