/*
 * Builds the lesson with chapter number 0 as one constant table of named steps, each a list of
 * beats that run in order. The beats mostly come from the shared set, while the two defined here
 * give an answer in the learner's place, so that the learner can watch the move. Both need the
 * matching question to be open when they start. They end when the learner is next asked for a
 * turn, so the step after them finds that question waiting.
 */
#include "client/ports/game/Actions.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Rounds.h"
#include "client/tutorial/lessons/Beats.h"
#include "client/tutorial/lessons/Parts.h"

namespace ulvar {

using namespace beats;

namespace {

/// Gives the learner's answer, and takes the question off the screen.
template <typename Choice>
void AnswerForLearner(TutorialManager& tutorial, const Choice& choice) {
    // This goes before the answer. If the answer brought up the next question straight away, a
    // later call would reach that question's panels instead.
    ports::GamePanelManager::Instance().AnyActionDone();
    tutorial.Answer(Learner, choice);
}

// Plays the rest of the learner's turn in a chain: booster, end of turn, then the wait for the
// next turn.
Beat TakeFirstBooster() {
    return [](TutorialManager& tutorial) {
        const auto& boosters = tutorial.GameOnScreen().RoundBoosters;
        // The answer is the booster's position in the list, not its id: a booster in third place
        // gives 2. The prepared game must therefore offer this booster.
        const auto booster =
            std::ranges::find(boosters, +SpecificRoundBooster::Income2Power_TempRange3, &RoundBooster::Id);
        AnswerForLearner(tutorial, static_cast<int>(booster - boosters.begin()));
        const Guid& learner = tutorial.IdOf(Learner);
        // The inner step keeps its own copy of the learner's id but only a reference to the
        // tutorial, which must outlive the wait. WhenAsked also accepts a question that is already
        // open, so it doesn't matter if EndTurn brings up the next one at once.
        return tutorial.Questions.WhenAsked(QuestionWatch::Kind::EndOfTurn, learner).Then([&tutorial, learner] {
            tutorial.EndTurn(Learner);
            return tutorial.Questions.WhenAsked(QuestionWatch::Kind::Turn, learner);
        });
    };
}

// Sends both burns as one answer. Nothing ends the turn here, unlike after the booster, because
// the later exchange steps go on in it.
Beat BurnPowerTwice() {
    return [](TutorialManager& tutorial) {
        AnswerForLearner(tutorial, std::vector{Enumerated::PlayerBurn, Enumerated::PlayerBurn});
        return tutorial.Questions.WhenAsked(QuestionWatch::Kind::Turn, tutorial.IdOf(Learner));
    };
}

}  // namespace

/// The chapter on planets, power and resources.
const Lesson& Lessons::FirstContact() {
    using enum PlanetType;
    // Steps lean on earlier ones. The "planets" picture stays up for the steps on single planets
    // until SkipResources removes it, and the exchange panel opened in ExchangeDemo1 is closed
    // only in PowerVessa.
    static const Lesson lesson{
        0,
        "FirstContact",
        {Close<ports::RoundInfoPanelManager>()},
        {
            {"Introduction1", {Read(0)}},
            {"Introduction2", {Read(1)}},

            {"TerraPlanets", {SpeakOfPlanets({Terra}), ShowFirstPlanetOf(Learner), Read(2)}},
            {"TerraformingSteps", {SpeakOfNothing(), Picture("planets"), Swell(parts::PlanetKinds, 1.5), Read(3)}},
            {"IcePlanets", {SpeakOfPlanets({Ice}), ShowFirstPlanet(Ice), Swell({"Ice"}, 1.5), Read(4)}},
            {"OxidePlanets", {SpeakOfPlanets({Oxide}), ShowFirstPlanetOf(Tutor), Swell({"Oxide"}, 1.5), Read(5)}},
            {"OtherPlanets",
             {SpeakOfPlanets({Volcanic, Desert, Swamp, Titanium}), Close<ports::PlanetDetailPanelManager>(),
              Swell({"Volcanic", "Desert", "Swamp", "Titanium"}, 1.5), Read(6)}},
            {"VessaPlanets", {SpeakOfPlanets({Vessa}), ShowFirstPlanet(Vessa), Swell({"Vessa"}, 1.5), Read(7)}},
            {"TransdimPlanets",
             {SpeakOfPlanets({Transdim}), ShowFirstPlanet(Transdim), Swell({"Transdim"}, 1.5), Read(8)}},
            {"SkipResources", {SpeakOfNothing(), Close<ports::PlanetDetailPanelManager>(), NoPicture(), Ask(9)}},

            {"PowerBowls", {Swell(parts::PowerBowls, 1.25), Picture("power"), Read(10)}},
            {"GainPowerIntro", {Picture("booster"), Read(11)}},
            {"GainPowerDemo", {NoPicture(), TakeFirstBooster()}},
            {"BurnPowerIntro1", {Picture("burn"), Read(12)}},
            {"BurnPowerIntro2", {NoPicture(), Read(13)}},
            {"BurnPowerDemo", {BurnPowerTwice()}},

            {"ExchangeDemo1",
             {Say(14), Open<ports::ExchangePanelManager>(), PointAt("Exch1pw1c"),
              Await(Step::SelectExchange, Enumerated::Exch1pw1c)}},
            {"ExchangeDemo2", {PointAt("ExchangeCount/plus"), Await(Step::IncreaseExchange, 2)}},
            {"ExchangeDemo3", {PointAt("ConfirmExchange"), Await(Step::ConfirmExchange), UntilAsked()}},
            {"UndoDemo", {PointAtNothing(), Say(15), Rest(8), PointAt("Undo"), Await(Step::Undo), UntilAsked()}},

            {"PowerVessa",
             {PointAtNothing(), Close<ports::ExchangePanelManager>(), Swell(parts::VessaArea, 1.5), Read(16)}},
            {"OreInfo", {Swell(parts::Ore, 3), Read(17)}},
            {"CreditsInfo", {Swell(parts::Credits, 3), Read(18)}},
            {"KnowledgeInfo", {Swell(parts::Knowledge, 3), Read(19)}},
            {"QicInfo", {Swell(parts::Qic, 3), Read(20)}},
            {"CapacityInfo", {Read(21)}},
        }};
    return lesson;
}

}  // namespace ulvar
