/*
 * Names the kinds of choice and declares the function that sorts them.
 */
#pragma once

#include "rules/model/Vocabulary.h"

namespace ulvar {

enum class ChoiceKind { Exchange, PowerAction, QicAction, SpecialAction, Other };

ChoiceKind ChoiceKindOf(Enumerated choice);

}  // namespace ulvar
