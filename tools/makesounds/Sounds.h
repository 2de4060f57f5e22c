#pragma once

#include "tools/makesounds/Synth.h"

#include <map>

/// Every sound by its name in the client. They are all of one family: struck glass and wood for what a player does,
/// breath for what happens, in D.
std::map<std::string, synth::Samples> MakeEffects();

/// Quiet pieces for the menu, the home planets and the factions.
std::map<std::string, synth::Samples> MakeMusic();
