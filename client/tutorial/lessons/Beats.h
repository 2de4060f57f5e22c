#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/game/Panels.h"
#include "client/tutorial/lessons/TutorialManager.h"

/// The beats that lessons are written with. A step reads like a stage direction:
///
///     {"OxidePlanets", {SpeakOfPlanets({PlanetType::Oxide}), ShowFirstPlanet(PlanetType::Oxide), Read(5)}},
///     {"MineDemo", {Say(316), PointAtHex(188), Await(Step::SelectHex, 188)}},
namespace ulvar::beats {

using enum LessonSeat;

/// Calls a function. The lesson goes on at once.
Beat Do(std::function<void(TutorialManager& tutorial)> action);

// The guide says a text. The number names it: 5 is "Tutorial/Tutorial_005".
Beat Read(int text);
/// Like Read, but without the text's last paragraph: a task that the learner gets later or has already done.
Beat ReadAhead(int text);
Beat Say(int text);
Beat Tell(int text);
Beat Continue(int text);
/// Asks the learner. After a no the lesson goes on at the step `stepAfterNo`, or at the chapter's end if that is null.
Beat Ask(int text, const char* stepAfterNo = nullptr);
/// Shows a picture that explains the guide's text, until `NoPicture`.
Beat Picture(const char* name);
Beat NoPicture();
Beat SpeakOfLog(bool speaks = true);

// Parts of the screen that the guide speaks of, by their names on the screen
Beat Swell(QStringList parts, double scale);

// The board
Beat SpeakOfPlanets(std::vector<PlanetType> kinds);
Beat SpeakOfNothing();
/// Shows the details of the first planet of this kind, from close by.
Beat ShowFirstPlanet(PlanetType kind);
Beat ShowFirstPlanetOf(LessonSeat seat);
/// Lights free hexes by their distance from the nearest of the hexes `from`: the first color for distance 0, and so on.
Beat LightDistances(std::vector<int> from, std::vector<QColor> colors);
Beat LightNothing();
/// The lights of hexes where power can be gained, and of hexes in a ship's range, fainter with the distance.
inline const QColor PowerLight{201, 181, 255, 90};
inline const std::vector<QColor> RangeLights{
    {255, 255, 255, 110}, {255, 255, 255, 90}, {255, 255, 255, 60}, {255, 255, 255, 32}};

// What the learner does, and where the pointer shows it
Beat PointAt(const char* part);
Beat PointAtHex(int hex);
Beat PointAtNothing();
Beat Await(Step step, StepSubject subject = {});
Beat LeaveOpen(std::set<Step> steps);

// Moves that the lesson plays
/// Plays a whole turn: the action, the answers to the rules' questions about it, and the end of the turn.
Beat Turn(LessonSeat seat, std::vector<Enumerated> choices, std::vector<int> answers = {});
Beat Research(LessonSeat seat, ResearchArea track);
/// Ends the turn when the rules ask for its end.
Beat FinishTurn(LessonSeat seat);
Beat PassFor(SpecificRoundBooster booster, LessonSeat seat);
Beat UntilAsked(LessonSeat seat);
Beat UntilAsked();
/// Waits as long as panels take to move so many times.
Beat Rest(double movements);

// Panels
template <typename Panel>
Beat Open() {
    return Do([](TutorialManager&) { Panel::Instance().Show(); });
}
template <typename Panel>
Beat Close() {
    return Do([](TutorialManager&) { Panel::Instance().Hide(); });
}

}  // namespace ulvar::beats
