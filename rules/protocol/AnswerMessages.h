/*
 * Gives each form of player answer its own message type: a list of enumerated values, a flag, a
 * number or a list of numbers, each in a complete and a saved variant, and three messages that
 * carry the player alone. The two variants hold the same data, so the type is what tells them
 * apart. Each struct passes itself and Home::Answers to MessageOf and names PlayerId first in its
 * record line. A new kind also has to be added to the AnswerMessages list at the end.
 */
#pragma once

#include "rules/protocol/MessageOf.h"

/// The answers of players as the platform records them in a game's stream and passes them on to the others. PlayerId is
/// the player who answered, whoever's connection brought the message.
namespace ulvar {

// Passing the struct itself to MessageOf tells that template the concrete type at compile time.
// The record line names HalvexMessageBase as the base, not MessageOf.
struct RequestCompleteEnumListMessage : MessageOf<RequestCompleteEnumListMessage, Home::Answers> {
    Guid PlayerId;
    // Absent in a default-made message; the constructor below always sets it, even to an empty
    // list, so the two cases stay distinct.
    std::optional<std::vector<Enumerated>> EnumeratedActions;

    RequestCompleteEnumListMessage() = default;
    RequestCompleteEnumListMessage(const Guid& playerId, std::vector<Enumerated> enumeratedActions)
        : PlayerId(playerId), EnumeratedActions(std::move(enumeratedActions)) {}
    ULVAR_DERIVED_RECORD(RequestCompleteEnumListMessage, HalvexMessageBase, PlayerId, EnumeratedActions)
};

struct RequestCompleteBooleanMessage : MessageOf<RequestCompleteBooleanMessage, Home::Answers> {
    Guid PlayerId;
    // False stands both for a fresh message and for a real no, so the value alone doesn't show
    // whether it was set.
    bool Boolean = false;

    RequestCompleteBooleanMessage() = default;
    RequestCompleteBooleanMessage(const Guid& playerId, bool boolean) : PlayerId(playerId), Boolean(boolean) {}
    ULVAR_DERIVED_RECORD(RequestCompleteBooleanMessage, HalvexMessageBase, PlayerId, Boolean)
};

struct RequestCompleteIntegerMessage : MessageOf<RequestCompleteIntegerMessage, Home::Answers> {
    Guid PlayerId;
    int Integer = 0;

    RequestCompleteIntegerMessage() = default;
    RequestCompleteIntegerMessage(const Guid& playerId, int integer) : PlayerId(playerId), Integer(integer) {}
    ULVAR_DERIVED_RECORD(RequestCompleteIntegerMessage, HalvexMessageBase, PlayerId, Integer)
};

struct RequestCompleteIntegerListMessage : MessageOf<RequestCompleteIntegerListMessage, Home::Answers> {
    Guid PlayerId;
    std::optional<std::vector<int>> List;

    RequestCompleteIntegerListMessage() = default;
    // The list is taken by value and moved, which spares a copy for callers that pass a temporary.
    RequestCompleteIntegerListMessage(const Guid& playerId, std::vector<int> list)
        : PlayerId(playerId), List(std::move(list)) {}
    ULVAR_DERIVED_RECORD(RequestCompleteIntegerListMessage, HalvexMessageBase, PlayerId, List)
};

// Needs no payload beyond the player, because the type itself is the answer.
struct RequestEndTurnMessage : MessageOf<RequestEndTurnMessage, Home::Answers> {
    Guid PlayerId;

    RequestEndTurnMessage() = default;
    // Explicit, so a bare Guid isn't turned into an end of turn by an implicit conversion.
    explicit RequestEndTurnMessage(const Guid& playerId) : PlayerId(playerId) {}
    ULVAR_DERIVED_RECORD(RequestEndTurnMessage, HalvexMessageBase, PlayerId)
};

// Answers given ahead of a turn

struct RequestSavedEnumListMessage : MessageOf<RequestSavedEnumListMessage, Home::Answers> {
    Guid PlayerId;
    // Same data as in RequestCompleteEnumListMessage, but neither type derives from the other, so
    // one can't be passed for the other.
    std::optional<std::vector<Enumerated>> EnumeratedActions;

    RequestSavedEnumListMessage() = default;
    RequestSavedEnumListMessage(const Guid& playerId, std::vector<Enumerated> enumeratedActions)
        : PlayerId(playerId), EnumeratedActions(std::move(enumeratedActions)) {}
    ULVAR_DERIVED_RECORD(RequestSavedEnumListMessage, HalvexMessageBase, PlayerId, EnumeratedActions)
};

struct RequestSavedBooleanMessage : MessageOf<RequestSavedBooleanMessage, Home::Answers> {
    Guid PlayerId;
    bool Boolean = false;

    RequestSavedBooleanMessage() = default;
    RequestSavedBooleanMessage(const Guid& playerId, bool boolean) : PlayerId(playerId), Boolean(boolean) {}
    ULVAR_DERIVED_RECORD(RequestSavedBooleanMessage, HalvexMessageBase, PlayerId, Boolean)
};

struct RequestSavedIntegerMessage : MessageOf<RequestSavedIntegerMessage, Home::Answers> {
    Guid PlayerId;
    int Integer = 0;

    RequestSavedIntegerMessage() = default;
    RequestSavedIntegerMessage(const Guid& playerId, int integer) : PlayerId(playerId), Integer(integer) {}
    ULVAR_DERIVED_RECORD(RequestSavedIntegerMessage, HalvexMessageBase, PlayerId, Integer)
};

struct RequestSavedIntegerListMessage : MessageOf<RequestSavedIntegerListMessage, Home::Answers> {
    Guid PlayerId;
    // Absent means that no list was set, while an empty list is an answer without numbers.
    std::optional<std::vector<int>> List;

    RequestSavedIntegerListMessage() = default;
    RequestSavedIntegerListMessage(const Guid& playerId, std::vector<int> list)
        : PlayerId(playerId), List(std::move(list)) {}
    ULVAR_DERIVED_RECORD(RequestSavedIntegerListMessage, HalvexMessageBase, PlayerId, List)
};

struct RequestProcessNextOfflineActionMessage : MessageOf<RequestProcessNextOfflineActionMessage, Home::Answers> {
    Guid PlayerId;

    RequestProcessNextOfflineActionMessage() = default;
    // Explicit for the same reason as in RequestEndTurnMessage, which is also built from a Guid
    // alone.
    explicit RequestProcessNextOfflineActionMessage(const Guid& playerId) : PlayerId(playerId) {}
    ULVAR_DERIVED_RECORD(RequestProcessNextOfflineActionMessage, HalvexMessageBase, PlayerId)
};

// Differs from RequestProcessNextOfflineActionMessage in its type alone, so picking the wrong one
// still compiles.
struct RequestClearOfflineActionsMessage : MessageOf<RequestClearOfflineActionsMessage, Home::Answers> {
    Guid PlayerId;

    RequestClearOfflineActionsMessage() = default;
    explicit RequestClearOfflineActionsMessage(const Guid& playerId) : PlayerId(playerId) {}
    ULVAR_DERIVED_RECORD(RequestClearOfflineActionsMessage, HalvexMessageBase, PlayerId)
};

/// Every kind of message above.
using AnswerMessages =
    TypeList<RequestCompleteEnumListMessage, RequestCompleteBooleanMessage, RequestCompleteIntegerMessage,
             RequestCompleteIntegerListMessage, RequestEndTurnMessage, RequestSavedEnumListMessage,
             RequestSavedBooleanMessage, RequestSavedIntegerMessage, RequestSavedIntegerListMessage,
             RequestProcessNextOfflineActionMessage, RequestClearOfflineActionsMessage>;

}  // namespace ulvar
