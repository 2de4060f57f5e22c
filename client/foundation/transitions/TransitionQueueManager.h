#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/foundation/Dialogs.h"

#include <deque>
#include <map>

namespace ulvar {

/// Plays changes between whole screens. A change moves many panels in groups: first the old ones leave, then the new
/// ones come in. One change is played at a time; others wait for their turn.
///
///     transitions.Add("MenuToOptions", {{{&menu, "Exit"}}, {{&options, "Enter"}, {&sideBar, "EnterHalf"}}});
///     transitions.Play("MenuToOptions").Done(this, [this] { ... });
class TransitionQueueManager : public Manager, public ports::TransitionQueueManager {
    Q_OBJECT
    QML_ELEMENT

public:
    struct Member {
        QPointer<Tweener> Panel;
        QString Layout;
        /// Something else to do instead of moving a panel. The next group waits for the promise.
        std::function<Promise<>()> Work;
    };
    /// Members of a group start together, and the group ends when the last of them has ended. A panel counts as arrived
    /// if it was stopped, has no such layout or has been deleted.
    using Group = std::vector<Member>;

    void Add(const QString& name, std::vector<Group> groups);

    /// Plays a change and resolves when it has ended. A change that was played last, or was never added, is skipped.
    Promise<> Play(const QString& name) override;
    void CancelPlaying() override { playing_ = false; }
    void DoQualityChange() override { Tweener::UpdateActivity(); }

    /// Makes all further changes wait until `Unlock`. The one that is playing goes on.
    void Lock() { locked_ = true; }
    void Unlock();

private:
    struct Request {
        QString Name;
        Deferred<> Played;
    };

    void Play(const Request& request);
    void PlayGroups(const std::vector<Group>& groups, std::size_t index, const Request& request);
    void DonePlaying(const Request& request);
    void PlayNext();

    std::map<QString, std::vector<Group>> queues_;
    std::deque<Request> waiting_;
    bool playing_ = false;
    bool locked_ = false;
};

}  // namespace ulvar
