/*
 * Writes a chapter as a table of named steps, each a list of beats that change the screen, let the
 * guide speak or wait for the learner. What a beat sets can outlast its step: a picture stays
 * until NoPicture, and steps left open are closed by an empty LeaveOpen. A step that is moved or
 * removed may therefore need its counterpart in a later step moved too.
 */
#include "client/ports/game/Research.h"
#include "client/tutorial/lessons/Beats.h"
#include "client/tutorial/lessons/Parts.h"

namespace ulvar {

using namespace beats;

namespace {

Beat OpenResearch() { return Open<ports::ResearchBoardPanelManager>(); }
Beat CloseResearch() { return Close<ports::ResearchBoardPanelManager>(); }
// Belongs after the steps in which the learner may select a tile, so that the next explanation
// starts from a board without a choice.
Beat ForgetChosenTile() {
    return Do([](TutorialManager&) {
        // The chosen tile stays on the research board until the board is opened anew.
        ports::ResearchBoardPanelManager::Instance().Hide();
        ports::ResearchBoardPanelManager::Instance().Show();
    });
}

}  // namespace

/// The chapter on research and tech tiles.
const Lesson& Lessons::AllAboutTechnology() {
    using enum ResearchArea;
    // The table is built on the first call and shared by later ones, so its beats get the running
    // lesson as an argument and keep nothing of it. "NavigationInfo2" closes the research board
    // before it lights the map around hexes 103 and 189; the four colors of RangeLights reach
    // distances 0 to 3. "NavigationInfo3" then undoes the picture and the lights and opens the
    // board again, which the tracks after it need. In the demo the learner must first advance in
    // Navigation and then confirm the payment, as two separate awaited steps.
    static const Lesson lesson{
        2,
        "AllAboutTechnology",
        {},
        {
            {"ResearchBoard", {OpenResearch(), Swell(parts::StepPrice, 1.5), Read(200)}},
            {"ResearchLevel", {Read(201)}},
            {"VessaProjectLevel", {Swell(parts::VessaProjectMarker, 1.5), Read(202)}},

            {"TerraformingInfo1", {Swell(parts::Track(+Terraforming), 1.125), Read(203)}},
            {"TerraformingInfo2", {Swell(parts::StepsOf(+Terraforming, {2, 3}), 1.125), Read(204)}},
            {"TerraformingInfo3", {Swell(parts::TerraformingToken, 1.5), Read(205)}},
            {"Level5Info1", {Swell(parts::PowerOfLevel3, 1.5), Read(206)}},
            {"Level5Info2", {Swell(parts::TokenForLevel5, 1.5), Picture("flip"), Read(207)}},

            {"NavigationInfo1", {NoPicture(), Swell(parts::Track(+Navigation), 1.125), Read(208)}},
            {"NavigationInfo2",
             {CloseResearch(), LightDistances({103, 189}, RangeLights), Picture("range"), Read(209)}},
            {"NavigationInfo3",
             {NoPicture(), LightNothing(), OpenResearch(), Swell(parts::LostPlanet, 1.5), Read(210)}},

            {"ArtificialIntelligenceInfo", {Swell(parts::Track(+Intelligence), 1.125), Read(211)}},
            {"VessaProjectInfo", {Swell(parts::Track(+VessaProject), 1.125), Read(212)}},
            {"VessaProjectLater", {Read(213)}},
            {"EconomyScienceInfo1", {Swell(parts::Track(+Economy) + parts::Track(+Science), 1.125), Read(214)}},
            {"EconomyScienceInfo2",
             {Swell(parts::StepsOf(+Economy, {5}) + parts::StepsOf(+Science, {5}), 1.125), Read(215)}},

            {"StandardTechTiles1", {LeaveOpen({Step::SelectTechTile}), Continue(216)}},
            {"StandardTechTiles2", {LeaveOpen({}), ForgetChosenTile(), Read(217)}},
            {"StandardTechTiles3", {Swell(parts::TrackTiles, 1.125), Read(218)}},
            {"StandardTechTiles4", {Swell(parts::FreeTiles, 1.125), Read(219)}},

            {"AdvancedTechTiles1", {Swell(parts::AdvancedTiles, 1.25), Read(220)}},
            {"AdvancedTechTiles2", {Read(221)}},
            {"AdvancedTechTiles3", {Swell(parts::Steps(4) + parts::Steps(5), 1.125), Picture("advanced"), Read(222)}},
            {"AdvancedTechTiles4", {NoPicture(), Swell({"Tile0", "Tile3", "FreeTile0"}, 1.125), Read(223)}},
            {"AdvancedTechTiles5", {LeaveOpen({Step::SelectAdvancedTechTile}), Continue(224)}},

            {"AdvanceResearchDemo1",
             {LeaveOpen({}), ForgetChosenTile(), Say(225), PointAt("Track1"),
              Await(Step::AdvanceResearch, Navigation)}},
            {"AdvanceResearchDemo2", {PointAt("Confirm"), Await(Step::ConfirmPayment)}},
            {"VessaProjectNext", {PointAtNothing(), Read(226), CloseResearch()}},
        }};
    return lesson;
}

}  // namespace ulvar
