#pragma once

#include "rules/base/Guid.h"

namespace ulvar {

class PlatformServer;

/// Fills the platform with people who can be found and ranked. The account gets a past among them: results,
/// achievements, so many friends, somebody who wants to be one, a thread of so many lines with the first, and replays.
void MakeUpPeople(PlatformServer& platform, const Guid& account, int friends = 6, int lines = 5);

}  // namespace ulvar
