/*
 * Reads a stored game's JSON file whole into a string and has LoadGame make a Game of it.
 */
#include "tests/support/GameFixtures.h"

#include "rules/protocol/StoredGame.h"

#include <fstream>
#include <sstream>

namespace ulvar {

Game GameFixture(const std::string& name) {
    const std::ifstream file(ULVAR_TEST_DATA "/games/" + name + ".json");
    std::ostringstream text;
    text << file.rdbuf();
    return LoadGame(text.str());
}

}  // namespace ulvar
