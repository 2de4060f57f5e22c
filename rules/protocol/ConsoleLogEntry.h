#pragma once

#include "rules/base/DateTime.h"

namespace ulvar {

/// One line of a client's log as a bug report carries it.
struct ConsoleLogEntry {
    DateTime Time;
    std::string Condition;
    /// Where it was written, if that is known.
    std::string Trace;
    /// Log, Warning or Error, and how often it was repeated since.
    std::string Type;
    ULVAR_RECORD(ConsoleLogEntry, Time, Condition, Trace, Type)
};

}  // namespace ulvar
