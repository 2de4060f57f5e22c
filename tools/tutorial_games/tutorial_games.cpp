/*
 * Plays one scripted game on a single Table and saves it at seven points, as packed files numbered
 * 0 to 6. The turns build on one another, so changing one alters the saves after it and can make a
 * later turn fail. Errors travel as exceptions up to main, which turns them into a message and an
 * exit status.
 */
#include "rules/protocol/ZipHelper.h"
#include "tools/tutorial_games/Table.h"

#include <filesystem>
#include <fstream>
#include <iostream>

namespace ulvar {
namespace {

using enum Enumerated;
using enum Seat;

// Takes the table as const, so a save can stand between two turns without disturbing the game.
// Chapter 3 becomes Tutorial_3.game, and an older file of that name is replaced.
void Write(const std::filesystem::path& folder, int chapter, const Table& table) {
    const std::filesystem::path path = folder / ("Tutorial_" + std::to_string(chapter) + ".game");
    const Bytes packed = ZipHelper::ZipText(table.Save(chapter));
    // The content is packed, so a text stream's newline conversion on Windows would corrupt it.
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(packed.data()), static_cast<std::streamsize>(packed.size()));
    // A failed open or write leaves the stream in a failed state, so this one test covers them
    // too. The destructor would flush as well, but drop the error.
    if (!file.flush()) throw std::runtime_error("Can't write " + path.string());
    std::cout << path.filename().string() << ", " << table.Describe() << "\n";
}

/// The tile of a research track, as an answer.
std::vector<int> TileBelow(ResearchArea track) { return {1, +track}; }

/// One game from the first booster to the fifth round. The lessons play the same turns, so each chapter goes on where
/// the one before has ended; what lies between two chapters prepares the next one.
void MakeGames(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    Table table;
    Write(folder, 0, table);
    // The booster question is open outside a turn, hence Choose. File 0 is saved before it is
    // answered.
    table.Choose(Learner, table.IndexOfBooster(SpecificRoundBooster::Income2Power_TempRange3));

    // Buildings
    Write(folder, 1, table);
    table.Turn(Learner, {PlayerBuildTradingStation}, {189});
    table.Turn(Tutor, {PlayerBuildTradingStation}, {122});
    table.Turn(Learner, {PlayerBuildResearchLab}, {189, TileBelow(ResearchArea::Economy)});
    table.Turn(Tutor, {PlayerBuildResearchLab}, {122, TileBelow(ResearchArea::Intelligence)});

    // Research. The tutor burns power to have four to spend in the next round.
    Write(folder, 2, table);
    table.Turn(Learner, {PlayerAdvanceResearch}, {+ResearchArea::Navigation});
    // Only the research asks for something, so one answer serves four choices.
    table.Turn(Tutor, {PlayerBurn, PlayerBurn, PlayerBurn, PlayerAdvanceResearch}, {+ResearchArea::Navigation});

    // Vessa projects
    Write(folder, 3, table);
    table.Turn(Learner, {PlayerStartVessaProject}, {188});
    table.Turn(Tutor, {PlayerBuildMine}, {205});
    table.Turn(Learner, {PlayerBooster}, {0, 261});
    // The seat that passes first opens the next round, here and in the later rounds: the tutor.
    table.Pass(Tutor, SpecificRoundBooster::IncomeQIC2Credits);
    table.Pass(Learner, SpecificRoundBooster::IncomeKnowledge_PassScore3PerResearchLab);
    table.Turn(Tutor, {Act4pw2k});
    // Builds on 188, where the learner started the project in the round before.
    table.Turn(Learner, {PlayerBuildMine}, {188});

    // Points. The lesson shows an academy that could be built.
    table.AtLeast(Learner, Resource::Ore, 8);
    // Both amounts must be in place before the save, and they stay in the game for the turns that
    // follow.
    table.AtLeast(Learner, Resource::Credits, 10);
    Write(folder, 4, table);
    table.Turn(Tutor, {PlayerAdvanceResearch}, {+ResearchArea::Navigation});
    table.Turn(Learner, {PlayerAdvanceResearch}, {+ResearchArea::Navigation});
    table.Turn(Tutor, {PlayerBuildMine}, {134});
    table.Turn(Learner, {PlayerBuildMine}, {173});
    table.Turn(Tutor, {PlayerBuildTradingStation}, {224});
    table.Turn(Learner, {Act4pw7c});

    table.Pass(Tutor, SpecificRoundBooster::Income2Credits_FreeStep);
    // The vector is spelled out because a bare {189, 1} can't convert to an Answer.
    table.Turn(Learner, {PlayerBuildAcademy}, {std::vector{189, 1}, TileBelow(ResearchArea::VessaProject)});
    table.Pass(Learner, SpecificRoundBooster::IncomeOre2Tokens);

    table.Turn(Tutor, {PlayerBuildTradingStation}, {205});
    table.Turn(Learner, {PlayerBuildMine}, {192});
    table.Turn(Tutor, {PlayerBuildTradingStation}, {134});
    table.Turn(Learner, {PlayerBuildTradingStation}, {173});
    table.Turn(Tutor, {PlayerBuildResearchLab}, {205, TileBelow(ResearchArea::Economy)});
    table.Turn(Learner, {PlayerAcademyExhaustableAction});
    table.Pass(Tutor, SpecificRoundBooster::IncomeQIC2Credits);
    table.Pass(Learner, SpecificRoundBooster::Income2Power_TempRange3);

    table.Turn(Tutor, {PlayerAdvanceResearch}, {+ResearchArea::Terraforming});
    table.Turn(Learner, {PlayerBurn, PlayerBurn, Act3pw1step}, {225});
    table.Turn(Tutor, {Act4pw7c});
    table.Turn(Learner, {PlayerAdvanceResearch}, {+ResearchArea::Science});
    table.Pass(Tutor, SpecificRoundBooster::Income2Credits_FreeStep);
    table.Pass(Learner, SpecificRoundBooster::IncomeKnowledge_PassScore3PerResearchLab);
    // Upgrades the trading station that the tutor built on 224 in the second round.
    table.Turn(Tutor, {PlayerBuildPlanetaryInstitute}, {224});

    // Federations, and the one that the tutor forms
    Write(folder, 5, table);
    table.Turn(Learner, {PlayerAdvanceResearch}, {+ResearchArea::Science});
    Write(folder, 6, table);
}

}  // namespace
}  // namespace ulvar

int main(int argc, char** argv) {
    if (argc != 2) {
        std::cerr << "tutorial_games FOLDER\nWrites the games from which the tutorial's chapters start.\n";
        return 2;
    }
    try {
        // Files written before an error stay in the folder, perhaps beside older ones.
        ulvar::MakeGames(argv[1]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
