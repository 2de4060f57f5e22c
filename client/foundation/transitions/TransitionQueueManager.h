#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/foundation/Dialogs.h"

#include <deque>
#include <map>

namespace ulvar {

/// Changes of the whole screen, which move many panels in stages: first the old ones leave, then the new ones come in.
/// One change plays at a time; the others wait for their turn.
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
        /// Or something else that has to be done before what comes next.
        std::function<Promise<>()> Work;
    };
    /// Its members move together; it ends with the last of them. One that is cut off, lacks the layout or has gone
    /// meanwhile counts as arrived.
    using Group = std::vector<Member>;

    void Add(const QString& name, std::vector<Group> groups);

    /// Resolves when the change has been played, or at once when the screen is in this state or there is no such
    /// change.
    Promise<> Play(const QString& name) override;
    void CancelPlaying() override { playing_ = false; }
    void DoQualityChange() override { Tweener::UpdateActivity(); }

    /// From now on all changes wait, except the one that plays.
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
