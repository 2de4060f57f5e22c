#pragma once

#include "rules/model/Vocabulary.h"

namespace ulvar {

/// The kinds of choices in a turn, as players call them.
enum class ChoiceKind { Exchange, PowerAction, QicAction, SpecialAction, Other };

ChoiceKind ChoiceKindOf(Enumerated choice);

}  // namespace ulvar
