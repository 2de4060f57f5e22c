/*
 * Defines the answers a client sends, each tied to a game by the id that the AnswerSignal
 * constructor stores; none of them has a player field. The kinds are gathered in the AnswerSignals
 * list, which TypeNameOf searches to build the full type name, so a kind left out of the list gets
 * an empty name. DerivedRecords offers the same list to code that starts from HalvexBaseSignal.
 */
#pragma once

#include "rules/protocol/Signal.h"

/// The answers of a client's player on their way to the platform, which takes the player from the sender's account.
namespace ulvar {

/// An answer to the game with this id.
struct AnswerSignal : HalvexBaseSignal {
    // TypeNameOf joins this, a dot and the kind's RecordName, so changing the text changes every
    // name it returns for an answer.
    static constexpr std::string_view TypeNamespace = "Halvex.Logic.Ulvar.Messages.Signals";

    AnswerSignal() = default;
    // GameId is inherited, so it is assigned in the body; a member of the base can't stand in the
    // initialiser list.
    explicit AnswerSignal(const Guid& gameId) { GameId = gameId; }
};

struct RequestCompleteEnumListSignal : AnswerSignal {
    // Absent after default construction; the other constructor sets it even when the list is
    // empty.
    std::optional<std::vector<Enumerated>> EnumeratedActions;

    RequestCompleteEnumListSignal() = default;
    RequestCompleteEnumListSignal(const Guid& gameId, std::vector<Enumerated> enumeratedActions)
        : AnswerSignal(gameId), EnumeratedActions(std::move(enumeratedActions)) {}
    // Names HalvexBaseSignal as the base and passes over AnswerSignal, which adds no data fields
    // of its own.
    ULVAR_DERIVED_RECORD(RequestCompleteEnumListSignal, HalvexBaseSignal, EnumeratedActions)
};

struct RequestCompleteBooleanSignal : AnswerSignal {
    bool Boolean = false;

    RequestCompleteBooleanSignal() = default;
    RequestCompleteBooleanSignal(const Guid& gameId, bool boolean) : AnswerSignal(gameId), Boolean(boolean) {}
    ULVAR_DERIVED_RECORD(RequestCompleteBooleanSignal, HalvexBaseSignal, Boolean)
};

struct RequestCompleteIntegerSignal : AnswerSignal {
    int Integer = 0;

    RequestCompleteIntegerSignal() = default;
    RequestCompleteIntegerSignal(const Guid& gameId, int integer) : AnswerSignal(gameId), Integer(integer) {}
    ULVAR_DERIVED_RECORD(RequestCompleteIntegerSignal, HalvexBaseSignal, Integer)
};

struct RequestCompleteIntegerListSignal : AnswerSignal {
    std::optional<std::vector<int>> List;

    RequestCompleteIntegerListSignal() = default;
    RequestCompleteIntegerListSignal(const Guid& gameId, std::vector<int> list)
        : AnswerSignal(gameId), List(std::move(list)) {}
    ULVAR_DERIVED_RECORD(RequestCompleteIntegerListSignal, HalvexBaseSignal, List)
};

// Adds no data, so it inherits the constructor that takes the game id. The default constructor is
// generated, since inheriting constructors doesn't bring it along.
struct RequestEndTurnSignal : AnswerSignal {
    using AnswerSignal::AnswerSignal;
    ULVAR_DERIVED_RECORD(RequestEndTurnSignal, HalvexBaseSignal)
};

// Answers given ahead of a turn

struct RequestSavedEnumListSignal : AnswerSignal {
    std::optional<std::vector<Enumerated>> EnumeratedActions;

    RequestSavedEnumListSignal() = default;
    RequestSavedEnumListSignal(const Guid& gameId, std::vector<Enumerated> enumeratedActions)
        : AnswerSignal(gameId), EnumeratedActions(std::move(enumeratedActions)) {}
    ULVAR_DERIVED_RECORD(RequestSavedEnumListSignal, HalvexBaseSignal, EnumeratedActions)
};

struct RequestSavedBooleanSignal : AnswerSignal {
    bool Boolean = false;

    RequestSavedBooleanSignal() = default;
    RequestSavedBooleanSignal(const Guid& gameId, bool boolean) : AnswerSignal(gameId), Boolean(boolean) {}
    ULVAR_DERIVED_RECORD(RequestSavedBooleanSignal, HalvexBaseSignal, Boolean)
};

struct RequestSavedIntegerSignal : AnswerSignal {
    int Integer = 0;

    RequestSavedIntegerSignal() = default;
    RequestSavedIntegerSignal(const Guid& gameId, int integer) : AnswerSignal(gameId), Integer(integer) {}
    ULVAR_DERIVED_RECORD(RequestSavedIntegerSignal, HalvexBaseSignal, Integer)
};

struct RequestSavedIntegerListSignal : AnswerSignal {
    // Same payload as in RequestCompleteIntegerListSignal; the type alone marks the answer as
    // saved.
    std::optional<std::vector<int>> List;

    RequestSavedIntegerListSignal() = default;
    RequestSavedIntegerListSignal(const Guid& gameId, std::vector<int> list)
        : AnswerSignal(gameId), List(std::move(list)) {}
    ULVAR_DERIVED_RECORD(RequestSavedIntegerListSignal, HalvexBaseSignal, List)
};

struct RequestProcessNextOfflineActionSignal : AnswerSignal {
    using AnswerSignal::AnswerSignal;
    ULVAR_DERIVED_RECORD(RequestProcessNextOfflineActionSignal, HalvexBaseSignal)
};

// Holds the same data as RequestProcessNextOfflineActionSignal and RequestEndTurnSignal, so just
// the type tells the three apart.
struct RequestClearOfflineActionsSignal : AnswerSignal {
    using AnswerSignal::AnswerSignal;
    ULVAR_DERIVED_RECORD(RequestClearOfflineActionsSignal, HalvexBaseSignal)
};

/// Every kind of answer. They travel together as the payloads of an ended turn, which can hold no other kind.
using AnswerSignals =
    TypeList<RequestCompleteEnumListSignal, RequestCompleteBooleanSignal, RequestCompleteIntegerSignal,
             RequestCompleteIntegerListSignal, RequestEndTurnSignal, RequestSavedEnumListSignal,
             RequestSavedBooleanSignal, RequestSavedIntegerSignal, RequestSavedIntegerListSignal,
             RequestProcessNextOfflineActionSignal, RequestClearOfflineActionsSignal>;

// The pointer type selects this overload and the return type carries the kinds, so code can get
// from the base to its answers at compile time. A kind added to AnswerSignals appears here without
// further changes.
AnswerSignals DerivedRecords(const HalvexBaseSignal*);

/// The full name of an answer's type; empty for other payloads.
std::string TypeNameOf(const HalvexBaseSignal& answer);

}  // namespace ulvar
