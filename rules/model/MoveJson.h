#pragma once

#include "rules/model/Move.h"

#include <string>
#include <vector>

namespace ulvar {

/// A plan as the platform takes it: each value of an answer is an argument. In stored games, a list is one argument.
std::string PlanToSend(const std::vector<AIActionHolder>& plan);

}  // namespace ulvar
