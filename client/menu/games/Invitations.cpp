/*
 * Finds invitations in the user's list of games and sends the answers to them. A failed call
 * doesn't settle an answer: the list is loaded again, and what it says about the game decides how
 * the promise ends.
 */
#include "client/menu/games/Invitations.h"

#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"

#include <algorithm>

namespace ulvar {

std::vector<ports::GameInvitation> Invitations::ToGamesOf(const std::vector<Guid>& people, const PlatformGames& games) {
    std::vector<ports::GameInvitation> invitations;
    for (const ListedGame& listed : games.Games()) {
        // The order of the people doesn't matter, but their number does: A and B match a game of B
        // and A, not one of A, B and C.
        if (listed.IsInvitation && std::ranges::is_permutation(PeopleOf(listed.Game), people))
            invitations.push_back({listed.Game.Id, InviterOf(listed, OwnId())});
    }
    return invitations;
}

Promise<Guid> Invitations::Accept(const Guid& invitation, PlatformGames& games) {
    const Deferred<Guid> accepted;
    Answer(invitation, true, games).Done([=] { accepted.Resolve(invitation); }).Fail([=](bool isInvited) {
        accepted.Reject(isInvited ? invitation : Guid());
    });
    return accepted;
}

Promise<bool> Invitations::Answer(const Guid& invitation, bool accept, PlatformGames& games) {
    const Deferred<bool> answered;
    ports::Platform::Instance()
        .CallOnce(GameCalls::CustomGameReply, CustomGameReplySignal(accept, invitation))
        .Done(&games,
              [=, &games] {
                  // The row goes at once, without waiting for the list that Update asks for.
                  games.Remove(invitation);
                  games.Update();
                  answered.Resolve();
              })
        .Fail(&games, [=, &games] {
            const auto look = [=, &games] {
                const ListedGame* listed = games.Find(invitation);
                const bool isOpen = games.Loading().IsRejected() || (listed && listed->IsInvitation);
                if (isOpen) ShowNotice(Translate("Games/NotAnswered"));
                // If the list can't be loaded, the invitation counts as open. Otherwise a listed
                // game that is no longer an invitation resolves. A game that is gone resolves a
                // refusal but rejects an acceptance with false, which Accept turns into the empty
                // id.
                isOpen || (accept && !listed) ? answered.Reject(isOpen) : answered.Resolve();
            };
            // A newer request may have taken the place of this one.
            games.LoadGames().Always(&games, [=, &games] { games.Loading().Always(&games, look); });
        });
    return answered;
}

}  // namespace ulvar
