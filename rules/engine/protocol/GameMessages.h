#pragma once

#include "rules/engine/protocol/MessageOf.h"

/// What becomes of online games beside their moves. The ends of turns, take-overs and surrenders belong to a game's
/// recorded stream.
namespace ulvar {

inline constexpr TypeHome GeneralMessages{"Halvex.Logic.Base.HalvexMessaging"};
inline constexpr TypeHome StreamMessages{"Halvex.BaseLogic.HalvexMessaging.Messages"};

struct NotifyEndTurnMessage : MessageOf<NotifyEndTurnMessage, GeneralMessages> {
    Guid PlayerId;
    bool Persistent = false;

    NotifyEndTurnMessage() = default;
    explicit NotifyEndTurnMessage(const Guid& playerId) : PlayerId(playerId) {}
    ULVAR_DERIVED_RECORD(NotifyEndTurnMessage, HalvexMessageBase, PlayerId, Persistent)
};

/// A computer player takes over the seat.
struct NotifyAiTakeOverMessage : MessageOf<NotifyAiTakeOverMessage, GeneralMessages> {
    Guid PlayerId;
    bool Persistent = false;

    NotifyAiTakeOverMessage() = default;
    explicit NotifyAiTakeOverMessage(const Guid& playerId) : PlayerId(playerId) {}
    ULVAR_DERIVED_RECORD(NotifyAiTakeOverMessage, HalvexMessageBase, PlayerId, Persistent)
};

struct NotifySurrenderActionStreamMessage : MessageOf<NotifySurrenderActionStreamMessage, StreamMessages> {
    Guid SurrenderId;
    bool Persistent = false;

    NotifySurrenderActionStreamMessage() = default;
    explicit NotifySurrenderActionStreamMessage(const Guid& surrenderId) : SurrenderId(surrenderId) {}
    ULVAR_DERIVED_RECORD(NotifySurrenderActionStreamMessage, HalvexMessageBase, SurrenderId, Persistent)
};

/// Each player's due time and remaining time.
struct NotifyGameTurnTimeInfo : MessageOf<NotifyGameTurnTimeInfo, GeneralMessages> {
    std::optional<Dictionary<Guid, TimeSpan>> Quotas;
    std::optional<Dictionary<Guid, DateTime>> PlayerDueTimes;
    /// The current player's due time in ticks.
    std::int64_t NextTurntimeInTicks = 0;

    NotifyGameTurnTimeInfo() = default;
    NotifyGameTurnTimeInfo(Dictionary<Guid, TimeSpan> quotas, Dictionary<Guid, DateTime> dueTimes,
                           const Guid& currentPlayer)
        : Quotas(std::move(quotas)),
          PlayerDueTimes(std::move(dueTimes)),
          NextTurntimeInTicks((*PlayerDueTimes)[currentPlayer].Ticks) {}
    ULVAR_DERIVED_RECORD(NotifyGameTurnTimeInfo, HalvexMessageBase, Quotas, PlayerDueTimes, NextTurntimeInTicks)
};

}  // namespace ulvar
