/*
 * Makes the beats of the lessons: each function returns a closure that runs later with the
 * lesson's TutorialManager and returns a promise for the moment when the beat is done. Beats made
 * with Do are done at once, while those that wait for the learner, the rules or a pause resolve
 * later. A played turn waits until the rules ask for it before it answers, so that no answer comes
 * ahead of the turn.
 */
#include "client/tutorial/lessons/Beats.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Screen.h"
#include "rules/board/MapController.h"

namespace ulvar::beats {

namespace {

using Tutorial = TutorialManager;
using Kind = QuestionWatch::Kind;

/// The guide's text with this number. Texts that phones need in other words have a version of their own.
QString TextOf(int text) {
    // The number is padded to three digits: 16 gives "Tutorial/Tutorial_016", and on a phone
    // "Tutorial/Tutorial_016_Mobile" if that term has a text.
    const QString term = QString("Tutorial/Tutorial_%1").arg(text, 3, 10, QChar('0'));
    return Translate(ports::IsOnPhone() && HasText(term + "_Mobile") ? term + "_Mobile" : term);
}

/// Shows the details of the first hex whose `member` has this value.
template <typename Value>
void ShowFirst(const Tutorial& tutorial, Value Hex::*member, const Value& value) {
    // If no hex matches, the panel is left as it is.
    const auto& hexes = tutorial.GameOnScreen().Map.Hexes;
    const auto found = std::ranges::find(hexes, value, member);
    if (found != hexes.end()) ports::PlanetDetailPanelManager::Instance().ShowPlanetDetail(found->Id);
}

// Gives the booster's position among this game's boosters, not its id, since PassFor sends the
// position as the answer. A booster that is not in the game throws, so that a lesson never passes
// with a wrong choice.
int IndexOfBooster(const Game& game, SpecificRoundBooster booster) {
    const auto found = std::ranges::find(game.RoundBoosters, +booster, &RoundBooster::Id);
    if (found == game.RoundBoosters.end()) throw std::runtime_error("This game has no " + NameOf(booster));
    return static_cast<int>(found - game.RoundBoosters.begin());
}

/// Plays a turn. `act` answers the rules' questions, and resolves when all answers have been given.
Promise<> PlayTurn(Tutorial& tutorial, LessonSeat seat, const std::function<Promise<>()>& act) {
    const auto whenItIsTheTurn = [&tutorial, seat] {
        return tutorial.Questions.WhenAsked(Kind::Turn, tutorial.IdOf(seat));
    };
    // The turn is awaited twice: once before the action, and again after it, when the rules ask
    // the seat what to do next. Only then is EndTurn a fitting answer. FinishTurn in turn waits
    // for the separate question about the end of the turn.
    return whenItIsTheTurn().Then(act).Then(whenItIsTheTurn).Then([&tutorial, seat] {
        tutorial.Answer(seat, std::vector{Enumerated::EndTurn});
        return FinishTurn(seat)(tutorial);
    });
}

Promise<> PlayTurn(Tutorial& tutorial, LessonSeat seat, const std::vector<Enumerated>& choices,
                   const std::vector<int>& answers) {
    // The choices and answers are copied, because this closure runs after the references given to
    // the function may be gone. All answers are sent in a row without waiting for a question
    // between them; Research needs such a wait and so has a closure of its own.
    return PlayTurn(tutorial, seat, [=, &tutorial] {
        tutorial.Answer(seat, choices);
        for (int answer : answers) tutorial.Answer(seat, answer);
        return Resolved();
    });
}

}  // namespace

Beat Do(std::function<void(Tutorial&)> action) {
    return [action = std::move(action)](Tutorial& tutorial) {
        action(tutorial);
        return Resolved();
    };
}

// The guide speaks

Beat Read(int text) {
    return [text](Tutorial& tutorial) { return tutorial.Dialog.Read(TextOf(text)); };
}
Beat ReadAhead(int text) {
    // Cuts at the last line break: "A\nB\nC" becomes "A\nB". A text without a line break would
    // leave nothing to read.
    return [text](Tutorial& tutorial) { return tutorial.Dialog.Read(TextOf(text).section('\n', 0, -2)); };
}
Beat Say(int text) {
    return Do([text](Tutorial& tutorial) { tutorial.Dialog.Say(TextOf(text)); });
}
Beat Tell(int text) {
    return Do([text](Tutorial& tutorial) { tutorial.Dialog.Tell(TextOf(text)); });
}
Beat Continue(int text) {
    return [text](Tutorial& tutorial) { return tutorial.Dialog.Continue(TextOf(text)); };
}

Beat Ask(int text, const char* stepAfterNo) {
    return [=](Tutorial& tutorial) -> Promise<> {
        // Only a yes resolves this promise. After a no it stays open for good, so the rest of this
        // step does not run, and GoTo alone decides where the lesson goes on.
        Deferred<> agreed;
        tutorial.Dialog.Ask(TextOf(text)).Done(&tutorial, [=, &tutorial](bool yes) {
            if (!yes) return tutorial.GoTo(stepAfterNo);
            agreed.Resolve();
        });
        return agreed;
    };
}

Beat Picture(const char* name) {
    return Do([name](Tutorial& tutorial) { tutorial.Dialog.SetPicture(name); });
}
Beat NoPicture() { return Picture(""); }
Beat SpeakOfLog(bool speaks) {
    return Do([speaks](Tutorial& tutorial) { tutorial.Dialog.SetSpeaksOfLog(speaks); });
}

Beat Swell(QStringList parts, double scale) {
    return Do([parts = std::move(parts), scale](Tutorial& tutorial) { tutorial.Swelling.Swell(parts, scale); });
}

// The board

Beat SpeakOfPlanets(std::vector<PlanetType> kinds) {
    return Do([kinds = std::move(kinds)](const Tutorial& tutorial) {
        // Collects the planets of all given kinds into one set, because the board is told of them
        // in a single call.
        Bitboard hexes;
        for (PlanetType kind : kinds) hexes |= tutorial.GameOnScreen().Map.PlanetTypeBitboards[kind];
        ports::Board().SpeakOf(hexes);
    });
}
Beat SpeakOfNothing() {
    return Do([](Tutorial&) { ports::Board().SpeakOf({}); });
}

Beat ShowFirstPlanet(PlanetType kind) {
    return Do([kind](const Tutorial& tutorial) { ShowFirst(tutorial, &Hex::Planet, kind); });
}
Beat ShowFirstPlanetOf(LessonSeat seat) {
    return Do([seat](const Tutorial& tutorial) { ShowFirst(tutorial, &Hex::PrimaryOwner, tutorial.IdOf(seat)); });
}

Beat LightDistances(std::vector<int> from, std::vector<QColor> colors) {
    return Do([=](const Tutorial& tutorial) {
        const UlvarMap& map = tutorial.GameOnScreen().Map;
        std::map<int, QColor> floors;
        for (int hex : map.HexesInPlay) {
            // The position in `colors` is the distance: with four colors, a free hex at distance 3
            // gets the last one and a hex at distance 4 stays dark. A negative distance would turn
            // into a huge unsigned number and be left out too.
            const auto distance = static_cast<std::size_t>(MapController::DistanceBetween(hex, Bitboard(from)));
            if (distance < colors.size() && map.Hexes[hex].PrimaryOwner.IsEmpty()) floors[hex] = colors[distance];
        }
        ports::Board().LightFloor(floors);
    });
}
Beat LightNothing() {
    return Do([](Tutorial&) { ports::Board().LightFloor({}); });
}

// What the learner does

Beat PointAt(const char* part) {
    return Do([part](Tutorial& tutorial) { tutorial.Pointer.PointAt(part); });
}
Beat PointAtHex(int hex) {
    return Do([hex](Tutorial& tutorial) { tutorial.Pointer.PointAtHex(hex); });
}
Beat PointAtNothing() {
    return Do([](Tutorial& tutorial) { tutorial.Pointer.Hide(); });
}

// The beat is done only when the learner has taken the step. Beats that show what to do, such as
// Say or PointAt, therefore come before it in a step.
Beat Await(Step step, StepSubject subject) {
    return [step, subject](Tutorial& tutorial) {
        // The step is registered before the bar is redrawn, or the bar would be drawn without it.
        const Promise<> taken = tutorial.Steps.Await(step, subject);
        // The action bar may now offer the awaited step, such as the end of the turn.
        ports::Bar().Redraw();
        return taken;
    };
}

Beat LeaveOpen(std::set<Step> steps) {
    return Do([steps = std::move(steps)](Tutorial& tutorial) { tutorial.Steps.LeaveOpen(steps); });
}

// Moves

Beat Turn(LessonSeat seat, std::vector<Enumerated> choices, std::vector<int> answers) {
    return [=](Tutorial& tutorial) { return PlayTurn(tutorial, seat, choices, answers); };
}
Beat Research(LessonSeat seat, ResearchArea track) {
    return [=](Tutorial& tutorial) {
        return PlayTurn(tutorial, seat, [=, &tutorial] {
            tutorial.Answer(seat, std::vector{Enumerated::PlayerAdvanceResearch});
            // The rules ask for the payment first, and then for the track.
            return tutorial.Questions.WhenAsked(Kind::Any, tutorial.IdOf(seat)).Then([=, &tutorial] {
                tutorial.Answer(seat, +track);
                return Resolved();
            });
        });
    };
}
// Turn, Research and PassFor already end with this beat. After one of them it would wait for the
// end of yet another turn.
Beat FinishTurn(LessonSeat seat) {
    return [seat](Tutorial& tutorial) {
        return tutorial.Questions.WhenAsked(Kind::EndOfTurn, tutorial.IdOf(seat)).Then([&tutorial, seat] {
            tutorial.EndTurn(seat);
            return Resolved();
        });
    };
}
Beat PassFor(SpecificRoundBooster booster, LessonSeat seat) {
    return [=](Tutorial& tutorial) {
        // The booster is looked up when the beat runs, because the game is not known while the
        // lesson's table is built.
        return PlayTurn(tutorial, seat, {Enumerated::Pass}, {IndexOfBooster(tutorial.GameOnScreen(), booster)});
    };
}
Beat UntilAsked(LessonSeat seat) {
    return [seat](Tutorial& tutorial) { return tutorial.Questions.WhenAsked(Kind::Any, tutorial.IdOf(seat)); };
}
// Any seat's question ends this wait, unlike the version above that names a seat.
Beat UntilAsked() {
    return [](Tutorial& tutorial) { return tutorial.Questions.WhenAsked(Kind::Any); };
}
Beat Rest(double movements) {
    // The factor counts panel movements: Rest(2) waits twice GUIMovementDuration.
    return [=](Tutorial& tutorial) { return tutorial.Rest(movements * ParameterHolder::GUIMovementDuration); };
}

}  // namespace ulvar::beats
