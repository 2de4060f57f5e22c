#pragma once

#include "rules/actions/PortOperations.h"
#include "rules/model/ActionRecords.h"
#include "rules/model/UlvarMap.h"

namespace ulvar {

/// The one channel between the rules and whoever runs them. The rules report through Display, after the game has
/// changed, and ask through Interaction, once the decision is pending; no operation returns anything. Whoever decides
/// answers through the Request operations, and the port brings the answer to the game in its own way. A question is
/// the last thing that the rules do before they return, except in an auction where all players bid at once; so a port
/// may store it and let a loop outside the rules answer it.
///
/// The operations stand in PortOperations.inc. Each does nothing unless a port overrides it.
class IUlvarMessageManager {
public:
    virtual ~IUlvarMessageManager() = default;
    /// The game that the port serves; nobody's for one that serves any.
    virtual Guid GameId() const { return Guid::Empty; }
    /// Whether anybody listens to Display; reports that cost time to put together are left out otherwise.
    virtual bool WantsReports() const { return true; }
    /// Whether the game keeps copies of itself from its start and from the start of each round.
    virtual bool WantsSavePoints() const { return true; }
    /// Whether players may want to make exchanges before they pay this price. Otherwise they aren't asked.
    virtual bool WantsExchangesBefore(const ResourceList&) const { return true; }
    /// Whether players confirm the end of their turns. Otherwise turns end by themselves.
    virtual bool WantsToEndTurns() const { return true; }

#define DECLARE(Operation, ...) \
    virtual void Operation(OPERATION_PARAMETERS(__VA_ARGS__)) {}
#define DISPLAY DECLARE
#define INTERACTION(Kind, ...) DECLARE(Interaction##Kind, __VA_ARGS__)
#define REQUEST DECLARE
#include "rules/actions/PortOperations.inc"
#undef DECLARE
};

/// Nobody watches and nobody answers: for rebuilding games and for answers whose effects alone matter.
class UlvarDummyMessageManager final : public IUlvarMessageManager {
public:
    bool WantsReports() const override { return false; }
};

}  // namespace ulvar
