/*
 * Completes paths from macros that the build has to define.
 */
#include "tests/support/Places.h"

namespace ulvar {

std::string TestData(const std::string& name) { return ULVAR_TEST_DATA "/" + name; }
std::string PicturesFolder() { return ULVAR_PICTURES; }

}  // namespace ulvar
