#pragma once

#include "rules/model/ActionRecords.h"

namespace ulvar {

/// What the rules can ask of a player.
enum class QuestionKind : std::int32_t {
#define INTERACTION(Kind, ...) Kind,
#include "rules/actions/PortOperations.inc"
};
constexpr std::string_view EnumMemberList(QuestionKind) {
#define INTERACTION(Kind, ...) #Kind ","
    return
#include "rules/actions/PortOperations.inc"
        ;
}

/// A decision that waits for a player, as a value that can be kept, sent to another thread and answered later.
struct Question {
    QuestionKind Kind{};
    Guid PlayerId;
    /// The power offered or owed, the power to convert, or the most tech tiles that can be paid for.
    int Amount = 0;
    /// The terraforming steps and the range that come free with a mine or a Vessa project.
    int FreeSteps = 0;
    int BonusRange = 0;
    Structure StructureType = Structure::None;
    /// The one that can be declined.
    ActionPtr Action;
    /// Those to select from.
    ActionList Actions;
    /// What is about to be paid.
    ResourceList Price;
    /// Those that are bid for.
    std::vector<Faction> Factions;
};

}  // namespace ulvar
