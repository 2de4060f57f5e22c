#pragma once

#include "rules/protocol/Messages.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/SignedIn.h"
#include "tests/platform/PlatformServer.h"

namespace ulvar {

/// The test platform without a network: the client under test is its first person, and a test speaks for the others.
///
///     SharedPlatform platform{"Mira", "Tomas"};
///     platform.Take(TournamentCalls::JoinCompetition);
///     platform.Server.Ask(platform.People[1], TournamentCalls::JoinCompetition, GuidSignal(id));
struct SharedPlatform : PlatformStandIn {
    SharedPlatform(std::initializer_list<const char*> names) {
        for (const char* name : names) {
            Account& account = *Server.People.Register(name, "secret", name);
            account.IsAlwaysOnline = true;
            People.push_back(account.Profile.HalvexId);
        }
        Self.Id = People.at(0);
    }

    /// From now on the client's calls of this kind get there, unless they are refused.
    template <class Sent, class Reply>
    void Take(const HubCall<Sent, Reply>& call) {
        On(call, [this, call](const Sent& signal) -> Promise<Reply> {
            if (Refused == call.Method) return Rejected(Reply());
            try {
                return Resolved(Server.Ask(Self.Id, call, signal));
            } catch (const std::exception&) {
                return Rejected(Reply());
            }
        });
    }

    PlatformServer Server;
    std::vector<Guid> People;
    /// The method that fails.
    std::string Refused;
    struct : SignedIn {
        Promise<QString> RegisterOrLogin() override { return Resolved(QString()); }
    } Self;
};

}  // namespace ulvar
