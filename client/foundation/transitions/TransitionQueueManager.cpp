/*
 * Plays named changes strictly one after another. `Play` starts a request or, while another runs
 * or the lock is on, puts it into `waiting_`; `PlayGroups` calls itself for each next group once
 * the last one has ended. `DonePlaying` settles the promise, frees the manager and takes the next
 * request.
 */
#include "client/foundation/transitions/TransitionQueueManager.h"

#include "client/core/Db.h"
#include "client/core/Guard.h"

namespace ulvar {

void TransitionQueueManager::Add(const QString& name, std::vector<Group> groups) { queues_[name] = std::move(groups); }

Promise<> TransitionQueueManager::Play(const QString& name) {
    const Request request{name, {}};
    Play(request);
    return request.Played;
}

void TransitionQueueManager::Play(const Request& request) {
    const auto queue = queues_.find(request.Name);
    if (queue == queues_.end()) Db::LogError("Missingtransition: " + request.Name);
    // The queue is looked up again when the request has its turn, so a change that is added while
    // it waits is still played.
    if (playing_ || locked_) return waiting_.push_back(request);

    playing_ = true;
    if (queue == queues_.end() || request.Name == CurrentState) return DonePlaying(request);
    PlayGroups(queue->second, 0, request);
}

void TransitionQueueManager::PlayGroups(const std::vector<Group>& groups, std::size_t index, const Request& request) {
    if (index >= groups.size()) return DonePlaying(request);
    std::vector<Promise<>> moves;
    for (const Member& member : groups[index]) {
        if (member.Panel) moves.push_back(member.Panel->StartTransition(member.Layout));
        if (member.Work) moves.push_back(member.Work());
    }
    // The groups are held by reference until the last one has ended. Adding other names doesn't
    // move them, because a `std::map` keeps its values in place.
    WhenAllEnd(moves).Always(this, [this, &groups, index, request] { PlayGroups(groups, index + 1, request); });
}

/// Ends a change. A callback of its promise may ask for another one, which is played after those that wait already.
void TransitionQueueManager::DonePlaying(const Request& request) {
    // `playing_` is still true here, so a change that a callback asks for joins the end of
    // `waiting_`.
    Guard("what follows a change of screen", [&] { request.Played.Resolve(); });
    CurrentState = request.Name;
    playing_ = false;
    PlayNext();
}

void TransitionQueueManager::PlayNext() {
    if (playing_ || locked_ || waiting_.empty()) return;
    const Request next = waiting_.front();
    waiting_.pop_front();
    Play(next);
}

void TransitionQueueManager::Unlock() {
    locked_ = false;
    PlayNext();
}

}  // namespace ulvar
