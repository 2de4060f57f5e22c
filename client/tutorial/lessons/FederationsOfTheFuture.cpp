/*
 * Writes the chapter on federations as two lessons, since its second half plays in another game.
 * The first lets the learner filter, select and adjust a plan, and ends by loading the second. The
 * second begins at the tutor's seat, where the beats exchange tokens and form a federation through
 * the tutor's answers to the rules, and then hands the focus back to the learner. The federations
 * panel is shared by both and supplies the suggestions that the tutor uses.
 */
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Federation.h"
#include "client/tutorial/lessons/Beats.h"
#include "client/tutorial/lessons/Parts.h"

namespace ulvar {

using namespace beats;

namespace {

ports::FederationsPanelManager& Panel() { return ports::FederationsPanelManager::Instance(); }
Beat OpenPanel() { return Open<ports::FederationsPanelManager>(); }

Beat AwaitFilter(LessonSeat seat) {
    // The player's id is known only in the running lesson, so the awaiting beat is made here and
    // called at once.
    return [seat](TutorialManager& tutorial) { return Await(Step::FederationFilter, tutorial.IdOf(seat))(tutorial); };
}

Beat AwaitSuggestion(int number) {
    return [number](TutorialManager& tutorial) {
        // The number names both the part on the screen and the awaited subject: 0 points at
        // "Suggestion0" and waits until suggestion 0 is selected.
        tutorial.Pointer.PointAt(QString("Suggestion%1").arg(number));
        return Await(Step::SelectSuggestion, number)(tutorial);
    };
}

/// Waits until the learner adds the hex to the federation or takes it out. The bar says what that does to the plan.
Beat AwaitHex(int hex) {
    return [hex](TutorialManager& tutorial) {
        tutorial.Swelling.Swell(parts::PlanInBar, 1.25);
        tutorial.Pointer.PointAtHex(hex);
        return Await(Step::ToggleFederationHex, hex)(tutorial);
    };
}

/// Starts the chapter's second half, which has a later game of its own, seen from the tutor's seat.
Beat GoToSecondHalf() {
    return [](TutorialManager& tutorial) -> Promise<> {
        tutorial.SetFocus(Tutor);
        ports::TransitionQueueManager::Instance().Play("ToLoadingScreen").Always(&tutorial, [] {
            MessageManager::Instance().DisplayStartTutorial(6);
        });
        // Nothing keeps this Deferred to resolve it, so the first lesson stays at its last step
        // and does not run on to its end while the other game is loaded.
        return Deferred<>();
    };
}

Beat SitDownAtTutorsSeat() {
    return Do([](TutorialManager& tutorial) {
        std::vector<Guid>& seats = GameHolder::Instance().CurrentGame().LocalPlayers;
        const Guid& tutor = tutorial.IdOf(Tutor);
        // The seats belong to the current game itself, so the change outlasts this beat. The check
        // keeps the tutor from being entered twice.
        if (!Contains(seats, tutor)) seats.push_back(tutor);
        tutorial.SetFocus(Tutor);
    });
}

/// Says in the bar that it is the player's turn. The bar still calls it an opponent's turn, as it began.
Beat TakeOverTurn() {
    return Do([](TutorialManager&) {
        ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/PlayerTurn"), false);
    });
}

Beat SelectFirstSuggestion() {
    return Do([](TutorialManager&) {
        const auto suggestions = Panel().SuggestedFederations();
        // Without a suggestion nothing is selected and the lesson goes on, whereas
        // FormTutorsFederation throws in that case, because it cannot play on without hexes.
        if (!suggestions.empty()) Panel().SelectHexes(suggestions.front());
    });
}

/// Forms the tutor's federation, slowly enough for the learner to watch.
Beat FormTutorsFederation() {
    return [](TutorialManager& tutorial) {
        const double pause = 4 * ParameterHolder::GUIMovementDuration;
        constexpr int token = +SpecificFederation::Score8Tokens2;
        // The suggestions are copied before the panel is hidden, and the first one is copied again
        // into the callback, which runs after this list is gone.
        const std::vector<std::vector<int>> suggestions = Panel().SuggestedFederations();
        if (suggestions.empty()) throw std::runtime_error("The tutor finds no federation");
        Panel().Hide();
        ports::GamePanelManager::Instance().AnyActionDone();
        tutorial.Answer(Tutor, std::vector{Enumerated::PlayerFormFederation});
        // From here on, each answer follows a pause or a question. The hexes go first, after a
        // pause; when the rules ask again and a second pause is over, the token is chosen. The
        // next turn question is answered with EndTurn, and the question after that allows the turn
        // to end. If the order changed, an answer would meet the wrong question.
        return tutorial.Rest(pause)
            .Then([&tutorial, hexes = suggestions.front()] {
                Panel().Hide();
                tutorial.Answer(Tutor, hexes);
                // The satellites are placed and paid for first.
                return tutorial.Questions.WhenAsked(QuestionWatch::Kind::Any, tutorial.IdOf(Tutor));
            })
            .Then([&tutorial, pause] { return tutorial.Rest(pause); })
            .Then([&tutorial] {
                tutorial.Answer(Tutor, token);
                return tutorial.Questions.WhenAsked(QuestionWatch::Kind::Turn, tutorial.IdOf(Tutor));
            })
            .Then([&tutorial] {
                Panel().Hide();
                tutorial.Answer(Tutor, std::vector{Enumerated::EndTurn});
                return tutorial.Questions.WhenAsked(QuestionWatch::Kind::EndOfTurn, tutorial.IdOf(Tutor));
            })
            .Then([&tutorial] {
                tutorial.EndTurn(Tutor);
                tutorial.SetFocus(Learner);
                // The beat is done only when the rules ask the learner something, so the next
                // step, which opens the panel for the learner, does not start during the tutor's
                // turn.
                return tutorial.Questions.WhenAsked(QuestionWatch::Kind::Any, tutorial.IdOf(Learner));
            });
    };
}

Beat ExchangeForTokens() {
    return [](TutorialManager& tutorial) {
        using enum Enumerated;
        // All six exchanges go into one answer, in this order. The wait for the turn question
        // afterwards shows that the tutor can still act, which FormTutorsFederation relies on.
        tutorial.Answer(Tutor, std::vector{Exch3c1o, Exch3c1o, Exch3c1o, Exch1o1t, Exch1o1t, Exch1o1t});
        return tutorial.Questions.WhenAsked(QuestionWatch::Kind::Turn, tutorial.IdOf(Tutor));
    };
}

}  // namespace

/// The chapter on what federations are, up to the point where a later game is loaded.
const Lesson& Lessons::FederationsOfTheFuture() {
    // Ask(509, "LoadSave") finds its target by the step's name, so both must be renamed together;
    // a no skips the six steps of rules, and a yes goes through them. The adjustments start from
    // suggestion 0, which the learner has just selected, and await hexes 209, 193, 177, 211, 228
    // and 245 one by one. These numbers fit only the map of this chapter's game.
    static const Lesson lesson{
        5,
        "FederationsOfTheFuture",
        {},
        {
            {"Introduction1", {Read(500)}},
            {"Introduction2", {Picture("federation-scoring"), Read(501)}},
            {"FederationsPanel", {NoPicture(), Say(502), PointAt("Federation"), Await(Step::FederationsPanel)}},
            {"FederationFilter1", {Say(503), PointAt("LitPlayer1"), AwaitFilter(Tutor)}},
            {"FederationFilter2", {PointAt("LitPlayer0"), AwaitFilter(Learner)}},
            {"Suggestions", {Say(504), Swell(parts::FederationPower, 1.125), AwaitSuggestion(0)}},

            {"AdjustmentsIntro", {PointAtNothing(), Swell(parts::PlanInBar, 1.25), Read(505)}},
            {"AdjustmentsDemo1", {Say(506), AwaitHex(209)}},
            {"AdjustmentsDemo2", {AwaitHex(193)}},
            {"AdjustmentsDemo3", {AwaitHex(177)}},
            {"AdjustmentsDemo4", {AwaitHex(211)}},
            {"AdjustmentsDemo5", {AwaitHex(228)}},
            {"AdjustmentsDemo6", {AwaitHex(245)}},
            {"CancelConfirm", {PointAtNothing(), Swell(parts::FederationAnswers, 1.2), Read(507)}},
            {"FormLater", {Read(508)}},

            {"SkipRules", {Ask(509, "LoadSave")}},
            {"FederationRules1", {Swell(parts::FederationPower, 1.125), Read(510)}},
            {"FederationRules2", {Read(511)}},
            {"FederationRules3", {Read(512)}},
            {"FederationRules4", {Read(513)}},
            {"FederationRules5", {Read(514)}},
            {"FederationRules6", {Read(515)}},
            {"LoadSave", {GoToSecondHalf()}},
        }};
    return lesson;
}

const Lesson& Lessons::FormingFederations() {
    // Texts 518 and 519 are each used twice: first they are read, and then they are told again
    // while the tutor's moves play. The panel must be open before SelectFirstSuggestion, and it is
    // opened again for FormTutorsFederation, which takes its hexes from there. That beat hides the
    // panel, so "Suggestion1" opens it once more before the learner is to select suggestions 0, 1
    // and 2 in turn.
    static const Lesson lesson{
        5,
        "FormingFederations",
        {SitDownAtTutorsSeat()},
        {
            {"TutorView", {TakeOverTurn(), Read(516)}},
            {"TutorSuggestion", {OpenPanel(), Read(517)}},
            {"TutorExchangeIntro", {SelectFirstSuggestion(), Read(518)}},
            {"TutorExchangeDemo", {Tell(518), Open<ports::ExchangePanelManager>(), Rest(2), ExchangeForTokens()}},
            {"TutorFederationIntro", {Close<ports::ExchangePanelManager>(), Picture("token"), Read(519)}},
            {"TutorFederationDemo", {Tell(519), OpenPanel(), FormTutorsFederation()}},

            {"Suggestion1", {NoPicture(), Say(520), OpenPanel(), AwaitSuggestion(0)}},
            {"Suggestion2", {AwaitSuggestion(1)}},
            {"Suggestion3", {AwaitSuggestion(2)}},
            {"FormLaterAgain", {PointAtNothing(), Picture("federation-round"), Read(521)}},
            {"FederationCredits", {NoPicture(), Swell(parts::FederationRules, 1.5), Read(522)}},
            {"ContinuePlaying", {Read(523)}},
        }};
    return lesson;
}

}  // namespace ulvar
