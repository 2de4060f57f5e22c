/*
 * Builds the lesson with chapter number 1 as a constant table of steps that play one continuous
 * stretch of a game. The learner turns the mine on one hex into a trading station and ends the
 * turn, and the tutor builds nearby. The learner then tries an institute, undoes it and builds a
 * research lab instead. Two beats defined here open the faction board to show buildings and close
 * it again before the learner has to pick a hex.
 */
#include "client/ports/game/Factions.h"
#include "client/tutorial/lessons/Beats.h"
#include "client/tutorial/lessons/Parts.h"

namespace ulvar {

using namespace beats;

namespace {

/// The learner's second mine, which becomes a trading station and then a research lab.
constexpr int UpgradedHex = 189;
// Here the tutor builds a trading station in PassivePowerGainDemo, and the step then waits until
// the learner is asked.
constexpr int TutorsHex = 122;

Beat OpenOwnFactionBoard() {
    return Do([](const TutorialManager& tutorial) {
        ports::FactionBoardPanelManager& board = ports::FactionBoardPanelManager::Instance();
        // The player is chosen before the board is shown, so it comes up with the learner's
        // faction and not with one selected earlier.
        board.SetSelectedPlayerId(tutorial.IdOf(Learner));
        board.Show();
    });
}
Beat CloseFactionBoard() { return Close<ports::FactionBoardPanelManager>(); }

}  // namespace

/// The chapter on building and upgrading.
const Lesson& Lessons::PlanetaryPlanning() {
    // Texts 103 and 105 each appear twice: first with the faction board open, then as the task
    // once it is closed. The order of the steps matters: UndoDemo has to take back the institute
    // before ResearchLabDemo1, because both upgrades start from the trading station on the same
    // hex. A step that opens the board needs a later one to close it, as ResearchNext does at the
    // end.
    static const Lesson lesson{
        1,
        "PlanetaryPlanning",
        {},
        {
            {"Introduction", {OpenOwnFactionBoard(), Swell(parts::BuildingPrices, 1.25), Read(100)}},
            {"FactionBoard", {Swell(parts::Mines(), 1.5), Read(101)}},
            {"FilterMines1", {CloseFactionBoard(), Say(102), PointAt("Mine"), Await(Step::FilterMines)}},
            {"FilterMines2", {PointAt("Mine"), Await(Step::CancelAction)}},

            {"TradingStationDemo1",
             {PointAtNothing(), OpenOwnFactionBoard(), Swell(parts::TradingStations(), 1.5), ReadAhead(103)}},
            {"TradingStationDemo2",
             {CloseFactionBoard(), Say(103), PointAtHex(UpgradedHex), Await(Step::SelectHex, UpgradedHex)}},
            {"TradingStationDemo3", {PointAt(parts::ToTradingStation), Await(Step::UpgradeToTradingStation)}},
            {"TradingStationDemo4", {PointAt("Confirm"), Await(Step::ConfirmPayment)}},
            {"TradingStationCommit", {PointAt("EndTurn"), Await(Step::EndTurn)}},

            {"PassivePowerGainIntro",
             {PointAtNothing(), LightDistances({UpgradedHex}, {PowerLight, PowerLight, PowerLight}), Read(104)}},
            {"PassivePowerGainDemo",
             {LightNothing(), Turn(Tutor, {Enumerated::PlayerBuildTradingStation}, {TutorsHex}), UntilAsked(Learner)}},

            {"PlanetaryInstituteDemo1", {OpenOwnFactionBoard(), Swell(parts::Institute, 1.5), ReadAhead(105)}},
            {"PlanetaryInstituteDemo2",
             {CloseFactionBoard(), Say(105), PointAtHex(UpgradedHex), Await(Step::SelectHex, UpgradedHex)}},
            {"PlanetaryInstituteDemo3", {PointAt(parts::ToInstitute), Await(Step::UpgradeToPlanetaryInstitute)}},
            {"PlanetaryInstituteDemo4", {PointAt("Confirm"), Await(Step::ConfirmPayment)}},
            {"UndoDemo", {PointAtNothing(), Say(106), Rest(8), PointAt("Undo"), Await(Step::Undo), UntilAsked()}},

            {"ResearchLabDemo1", {PointAtHex(UpgradedHex), Await(Step::SelectHex, UpgradedHex)}},
            {"ResearchLabDemo2", {PointAt(parts::ToResearchLab), Await(Step::UpgradeToResearchLab)}},
            {"ResearchLabDemo3", {PointAt("Confirm"), Await(Step::ConfirmPayment)}},
            {"TechTileDemo1",
             {PointAtNothing(), Say(107), UntilAsked(Learner), PointAt("Tile4"),
              Await(Step::SelectTechTile, SpecificStandardTechTile::IncomeKnowledgeCredit)}},
            {"TechTileDemo2", {PointAt("Confirm"), Await(Step::ConfirmTechTile)}},

            {"AcademyInfo1", {PointAtNothing(), OpenOwnFactionBoard(), Swell(parts::KnowledgeAcademy, 1.5), Read(108)}},
            {"AcademyInfo2", {Swell(parts::QicAcademy, 1.5), Read(109)}},
            {"ResearchNext", {Read(110), CloseFactionBoard()}},
        }};
    return lesson;
}

}  // namespace ulvar
