#pragma once

#include "rules/model/Vocabulary.h"

namespace ulvar {

/// What people call the things that can be chosen in a turn.
enum class ChoiceKind { Exchange, PowerAction, QicAction, SpecialAction, Other };

ChoiceKind ChoiceKindOf(Enumerated choice);

}  // namespace ulvar
