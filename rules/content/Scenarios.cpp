/*
 * Holds one fixed row of setup data per playable scenario and answers two questions from it: the
 * whole preset, and the number of seats. Both answers go through the same linear search, so a
 * scenario without a row makes either of them throw, with one exception made for a test challenge.
 */
#include "rules/content/Scenarios.h"

#include "rules/content/NewGame.h"

namespace ulvar {

namespace {

// Turns a short list of positions into thirteen flags: {0, 1, 2, 3} sets the first four and leaves
// nine false. As the table is constexpr, a position above 12 stops the build.
constexpr std::array<bool, 13> Locations(std::initializer_list<std::size_t> inPlay) {
    std::array<bool, 13> flags{};
    for (const std::size_t location : inPlay) flags[location] = true;
    return flags;
}

using enum ChallengeType;
using enum Faction;

// Rows without a fourth entry leave SpecificSectors empty, which differs from thirteen false
// flags.
constexpr ScenarioPreset Presets[] = {
    {TheSpiceMustFlow, 41632253, {Zivav, Revorov, RezideRevedu, Vavirud}},
    {Fahrenheit451, 59123752, {Dizav, Revorov, Zerid, RezideRevedu}},
    {FinalFrontier, 65082431, {Revorov, ZizOvid}},
    {PropertyTax, 65096061, {RezideRevedu, Zerura}},
    {PlanetKiller, 70664131, {Vevizo, Rurud}},
    {TheHitchhikersGuideToTerraforming, 54815426, {Vavirud, Dizav, Zivav}},
    {RingWorld, 62982969, {Zerid, Derarid, Rarudir}, Locations({0, 3, 4, 5, 6, 7, 8, 9})},
    {AllHailTheBugKing, 54508467, {Vazerod, Derarid, ZizOvid}},
    {SquidProQuo, 56392571, {Zerura, Vevuvu, Vevizo, Vavirud}},
    {CrimsonPlague, 58250425, {Rurud, Dizav, Zerid, Vevizo}},
    {Reravadude, 61376154, {Vevuvu, Vavirud, Revorov, Zerura}},
    {MorePower, 62369381, {ZizOvid, Rurud, Vevizo, Rarudir}},
    {TheDroidAwakens, 44227502, {Rarudir, Vazerod, Vavirud, RezideRevedu}},
    {WaterWorld, 37007513, {Derarid, Zivav, Rurud, Vazerod}, Locations({0, 1, 2, 3})},
};

}  // namespace

const ScenarioPreset& PresetOf(ChallengeType challenge) {
    for (const ScenarioPreset& preset : Presets)
        if (preset.Challenge == challenge) return preset;
    throw RulesError("Unknown challenge");
}

// The seat count is the length of the faction list, so adding a faction to a row adds a player:
// FinalFrontier gives 2, RingWorld 3.
int GameLogicController::NumberOfPlayersInChallenge(ChallengeType challengeType) {
    // Seats are known for it, though no game can be created.
    if (challengeType == TestNewComponents) return 4;
    return static_cast<int>(PresetOf(challengeType).Factions.size());
}

}  // namespace ulvar
