/*
 * Builds the script of one tutorial chapter as constant data: a list of named steps, each with the
 * beats that belong to it. A beat is a function that takes the TutorialManager and returns a
 * promise; the local ones wait for and release the income and Vessa phases, and the others come
 * from the beats namespace. The script mixes explanations, actions asked of the learner and
 * scripted turns of the tutor. A panel, picture or pointer that one step puts up is taken down by
 * a later one, so steps can't be moved or removed singly.
 */
#include "client/ports/game/Actions.h"
#include "client/ports/game/Research.h"
#include "client/tutorial/lessons/Beats.h"
#include "client/tutorial/lessons/Parts.h"

namespace ulvar {

using namespace beats;

namespace {

// Used in two places: the learner starts the project on this hex, and after the round has ended
// builds a mine on it. Another number has to suit both.
constexpr int ProjectHex = 188;
// The step after this mine awaits the learner's passive power gain, so the hex must be one where
// the tutor's mine offers the learner power.
constexpr int TutorsMine = 205;
constexpr int FarMine = 261;

/// Lets the game go on to the next round's income phase, which waits while the guide speaks.
Beat UntilIncomePhase() {
    // This beat waits but releases nothing. The phase stays held while text 311 is read, until
    // UntilVessaPhase releases it.
    return [](TutorialManager& tutorial) { return tutorial.IncomePhase.WhenReached(); };
}
Beat UntilVessaPhase() {
    return [](TutorialManager& tutorial) {
        // The promise is fetched before the income phase is released, because the release may let
        // the game run on to the Vessa phase at once.
        const Promise<> reached = tutorial.VessaPhase.WhenReached();
        tutorial.IncomePhase.Release();
        return reached;
    };
}
// Counterpart of UntilVessaPhase, played after text 312. Without it the Vessa phase would stay
// held, and the wait for the tutor's next turn that follows would not end.
Beat LetVessaPhasePass() {
    return Do([](TutorialManager& tutorial) { tutorial.VessaPhase.Release(); });
}

}  // namespace

/// The chapter on Vessa projects and the end of a round.
const Lesson& Lessons::VessaformingForYourGalaxy() {
    using enum Enumerated;
    // Built at the first call and shared by later ones. Where a step points at a hex and then
    // awaits its selection, both beats take the same constant, so that the learner is not shown
    // one hex while another is awaited.
    static const Lesson lesson{
        3,
        "VessaformingForYourGalaxy",
        {},
        {
            {"Introduction1", {SpeakOfPlanets({PlanetType::Transdim}), Read(300)}},
            {"Introduction2", {Read(301)}},
            {"VessaProjectIntro1",
             {SpeakOfNothing(), Open<ports::ResearchBoardPanelManager>(),
              Swell(parts::Track(+ResearchArea::VessaProject), 1.125), Read(302)}},
            {"VessaProjectIntro2", {Swell(parts::PowerBowls, 1.25), Read(303)}},
            {"VessaProjectIntro3", {Swell(parts::StepsOf(+ResearchArea::VessaProject, {1, 3, 4}), 1.125), Read(304)}},

            {"VessaProjectDemo1",
             {Close<ports::ResearchBoardPanelManager>(), Say(305), PointAt("VessaProject"),
              Await(Step::FilterVessaProjects)}},
            {"VessaProjectDemo2", {PointAtHex(ProjectHex), Await(Step::SelectHex, ProjectHex)}},
            {"VessaProjectDemo3", {PointAt(parts::ToVessaProject), Await(Step::StartVessaProject)}},
            {"VessaProjectDemo4", {PointAt("Confirm"), Await(Step::ConfirmPayment)}},
            {"VessaProjectDemo5", {PointAt("EndTurn"), Await(Step::EndTurn)}},
            {"VessaProjectWait", {PointAtNothing(), Read(306)}},

            {"PassivePowerGainIntro", {Turn(Tutor, {PlayerBuildMine}, {TutorsMine}), UntilAsked(Learner)}},
            {"PassivePowerGainDemo1", {Say(307), PointAt("Accept"), Await(Step::PassivePowerGain)}},
            {"PassivePowerGainDemo2", {PointAt("EndTurn"), Await(Step::EndTurn)}},

            {"BonusRangeActionIntro", {PointAtNothing(), Picture("bonus-range"), Read(308)}},
            {"BonusRangeActionDemo1", {NoPicture(), Say(309), PointAt("Mine"), Await(Step::FilterMines)}},
            {"BonusRangeActionDemo2", {PointAtHex(FarMine), Await(Step::SelectHex, FarMine)}},
            {"BonusRangeActionDemo3", {PointAt(parts::ToFarMine), Await(Step::BuildMineWithRangeAction)}},
            {"BonusRangeActionDemo4", {PointAt("Confirm"), Await(Step::ConfirmPayment)}},
            {"BonusRangeActionDemo5", {PointAt("EndTurn"), Await(Step::EndTurn)}},

            {"RoundBoosterIntro",
             {PointAtNothing(), Close<ports::PlanetDetailPanelManager>(),
              PassFor(SpecificRoundBooster::IncomeQIC2Credits, Tutor), UntilAsked(Learner)}},
            {"RoundBoosterDemo1", {Say(310), PointAt("Pass"), Await(Step::Pass)}},
            {"RoundBoosterDemo2",
             {UntilAsked(Learner), PointAt("Booster7"),
              Await(Step::SelectRoundBooster, SpecificRoundBooster::IncomeKnowledge_PassScore3PerResearchLab)}},
            {"RoundBoosterDemo3", {PointAt("Confirm"), Await(Step::ConfirmRoundBooster)}},
            {"RoundBoosterDemo4", {PointAt("EndTurn"), Await(Step::EndTurn)}},

            {"IncomePhaseIntro1", {PointAtNothing(), UntilIncomePhase()}},
            {"IncomePhaseIntro2", {Read(311)}},
            {"IncomePhaseDemo", {UntilVessaPhase()}},
            {"VessaPhaseIntro", {Read(312)}},
            {"VessaPhaseDemo", {LetVessaPhasePass(), UntilAsked(Tutor)}},
            {"Vessaformer1", {Read(313)}},
            {"Vessaformer2", {Read(314)}},

            {"PowerActionIntro", {Picture("knowledge-action"), Read(315)}},
            {"PowerActionDemo", {NoPicture(), Turn(Tutor, {Act4pw2k}), UntilAsked(Learner)}},

            {"VessaMineDemo1",
             {Say(316), Picture("vessa-scoring"), PointAtHex(ProjectHex), Await(Step::SelectHex, ProjectHex)}},
            {"VessaMineDemo2", {PointAt(parts::ToMine), Await(Step::BuildMine)}},
            {"VessaMineDemo3",
             {PointAt("Confirm"), Await(Step::ConfirmPayment), NoPicture(), PointAtNothing(), UntilAsked(Learner)}},
        }};
    return lesson;
}

}  // namespace ulvar
