#pragma once

namespace ulvar {

/// How often the program has taken memory since its start.
long AllocationCount();

}  // namespace ulvar
