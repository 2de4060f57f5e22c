#pragma once

namespace ulvar {

class Program;

/// Registers the changes of the whole screen, each by the name with which the screens play it.
void AddScreenChanges(Program& program);

}  // namespace ulvar
