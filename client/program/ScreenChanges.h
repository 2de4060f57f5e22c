#pragma once

namespace ulvar {

class Program;

/// Every change of the whole screen, by the name that screens ask for.
void AddScreenChanges(Program& program);

}  // namespace ulvar
