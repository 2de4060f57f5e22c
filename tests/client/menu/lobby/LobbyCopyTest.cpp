/*
 * Plays random traffic between a lobby and a client's LobbyCopy of it, and checks that the two
 * agree once everything has arrived. Each act in TwoEnds changes the true lobby at once and queues
 * closures that tell the copy later: pushed messages are delivered from the front of their queue,
 * replies from any place in theirs. The copy therefore lags behind until both queues are empty,
 * which is why Run drains them before Truth and Seen are compared.
 */
#include "client/menu/lobby/LobbyCopy.h"

#include "client/menu/lobby/LobbySeats.h"

#include <gtest/gtest.h>
#include <deque>
#include <random>
#include <set>

namespace ulvar {
namespace {

const Guid CopyUser{1, 1};
const Guid CopyLobby{9, 9};
const std::vector<Guid> CopyOthers{{2, 2}, {3, 3}, {4, 4}};

/// A lobby on the platform, and the way from there: pushed messages keep their order among each other, and so do the
/// client's calls, but each reply overtakes what it likes.
class TwoEnds {
public:
    explicit TwoEnds(int seed) : luck_(seed) {
        truth_.Id = CopyLobby;
        truth_.Host = CopyUser;
        truth_.Slots = std::make_shared<std::vector<Guid>>(std::vector<Guid>{CopyUser, {}, {}});
        truth_.Reservation = std::make_shared<std::vector<bool>>(3);
        truth_.Invites.emplace();
        Load();
    }

    // Two of the five draws deliver, and only one step in 25 on average loads anew (1/5 of 1/5).
    // The last loop checks both queues each time, because a delivery may itself load and so queue
    // another reply.
    void Run() {
        for (int step = 0; step < 40; step++) {
            switch (Draw(5)) {
            case 0: ActAsOther(CopyOthers[Draw(3)]); break;
            case 1: ActAsUser(); break;
            case 2: Deliver(); break;
            case 3: Deliver(); break;
            case 4:
                if (Draw(5) == 0) Load();
            }
        }
        while (!pushed_.empty() || !replies_.empty()) Deliver();
    }

    const Lobby& Truth() const { return truth_; }
    const Lobby& Seen() const { return copy_.Now().value(); }

private:
    int Draw(int end) { return static_cast<int>(luck_() % end); }

    // On the platform

    void SetSeat(const Guid& source, int index, const Guid& next, bool isReserved) {
        NotifyLobbySlotUpdatedMessage news;
        news.SourceId = source;
        news.SlotIndex = index;
        news.OldPlayerId = std::exchange(truth_.Slots->at(index), next);
        news.NewPlayerId = next;
        news.Reservation = isReserved;
        // Read before the reservation is overwritten below. Reserving free seat 1 for {3, 3} skips
        // this block and adds the invitation; when {3, 3} then takes the seat, the old and the
        // next player are both {3, 3} and the invitation goes.
        if (truth_.Reservation->at(index) || !isReserved) {
            std::erase(*truth_.Invites, news.OldPlayerId);
            std::erase(*truth_.Invites, next);
        }
        if (isReserved && !Contains(*truth_.Invites, next)) truth_.Invites->push_back(next);
        truth_.Reservation->at(index) = isReserved;
        pushed_.push_back([=, this] {
            if (!copy_.Hear(news)) Load();
        });
    }
    void SetInvited(const Guid& source, const Guid& id, bool isInvited) {
        if (Contains(*truth_.Invites, id) == isInvited) return;
        std::erase(*truth_.Invites, id);
        if (isInvited) truth_.Invites->push_back(id);
        NotifyLobbyInviteUpdatedMessage news;
        news.SourceId = source;
        news.PlayerId = id;
        news.Cancelled = !isInvited;
        pushed_.push_back([=, this] { copy_.Hear(news); });
    }
    void ActAsOther(const Guid& id) {
        const int seat = LobbySeats::Find(id, truth_);
        const int free = LobbySeats::Find({}, truth_);
        if (seat >= 0) {
            SetSeat(id, seat, truth_.Reservation->at(seat) && Draw(2) ? id : Guid(), false);
        } else if (Contains(*truth_.Invites, id) && Draw(2)) {
            SetInvited(id, id, false);
        } else if (free >= 0) {
            SetSeat(id, free, id, false);
        }
    }

    // At the client

    void Load() {
        copy_.Ask();
        const int load = ++load_;
        Lobby lobby = truth_;
        // Slots and Reservation are shared pointers, so without vectors of its own the reply would
        // follow later changes and never be out of date.
        lobby.Slots = std::make_shared<std::vector<Guid>>(*truth_.Slots);
        lobby.Reservation = std::make_shared<std::vector<bool>>(*truth_.Reservation);
        replies_.push_back([=, this] {
            // If load 2 is asked before reply 1 arrives, reply 1 is dropped. The latest load's
            // reply always counts, so the copy has a lobby once the queues are empty.
            if (load == load_) copy_.Take(lobby, {});
        });
    }
    /// Does what the copy allows; the platform refuses what is no longer possible.
    void ActAsUser() {
        if (!copy_.Now()) return;
        const Guid other = CopyOthers[Draw(3)];
        const int seat = LobbySeats::Find(other, Seen());
        const bool isInvited = Contains(*Seen().Invites, other);
        if (seat < 0 && (isInvited || Draw(2))) {
            const int change = isInvited ? copy_.CancelInvitation(other) : copy_.Invite({.Id = other});
            const bool isPossible = LobbySeats::Find(other, truth_) < 0;
            if (isPossible) SetInvited(CopyUser, other, !isInvited);
            replies_.push_back([=, this] { copy_.End(change, isPossible); });
        } else if (!isChangingSeat_) {
            const int index = seat >= 0 ? seat : LobbySeats::Find({}, Seen());
            if (index >= 0) ChangeSeat(index, seat >= 0 ? Guid() : other);
        }
    }
    void ChangeSeat(int index, const Guid& next) {
        const Guid before = Seen().Slots->at(index);
        copy_.AskForSeat({CopyLobby, index, before, next, !next.IsEmpty()}, {});
        isChangingSeat_ = true;
        // The client chose by what it saw, the platform judges by what is true now: the seat must
        // still hold the same player, and the next one must not sit anywhere yet. A refusal loads
        // the lobby again.
        const bool isPossible =
            truth_.Slots->at(index) == before && (next.IsEmpty() || LobbySeats::Find(next, truth_) < 0);
        if (isPossible) SetSeat(CopyUser, index, next, !next.IsEmpty());
        replies_.push_back([=, this] {
            isChangingSeat_ = false;
            isPossible ? copy_.GetSeat(index) : Load();
        });
    }
    void Deliver() {
        const bool isReply = !replies_.empty() && (pushed_.empty() || Draw(2));
        if (!isReply && pushed_.empty()) return;
        std::deque<std::function<void()>>& from = isReply ? replies_ : pushed_;
        const int place = isReply ? Draw(static_cast<int>(from.size())) : 0;
        // Taken out of the queue before it runs, as it may append to the same queue.
        const auto arrive = from[place];
        from.erase(from.begin() + place);
        arrive();
    }

    std::mt19937 luck_;
    Lobby truth_;
    LobbyCopy copy_{CopyUser};
    std::deque<std::function<void()>> pushed_;
    std::deque<std::function<void()>> replies_;
    int load_ = 0;
    bool isChangingSeat_ = false;
};

TEST(LobbyCopyTest, IsLikeTheLobbyInWhateverOrderThingsArrive) {
    for (int seed = 0; seed < 3000; seed++) {
        TwoEnds ends(seed);
        ends.Run();
        const Lobby& truth = ends.Truth();
        const Lobby& seen = ends.Seen();
        ASSERT_EQ(*seen.Slots, *truth.Slots) << seed;
        ASSERT_EQ(*seen.Reservation, *truth.Reservation) << seed;
        // Invitations may arrive in another order than they were made, so only who is invited
        // counts.
        ASSERT_EQ(std::set<Guid>(seen.Invites->begin(), seen.Invites->end()),
                  std::set<Guid>(truth.Invites->begin(), truth.Invites->end()))
            << seed;
    }
}

}  // namespace
}  // namespace ulvar
