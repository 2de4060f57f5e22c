#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/game/Panels.h"
#include "client/tutorial/lessons/TutorialManager.h"

/// What lessons are written with. A step reads like a stage direction:
///
///     {"OxidePlanets", {SpeakOfPlanets({PlanetType::Oxide}), ShowFirstPlanet(PlanetType::Oxide), Read(5)}},
///     {"MineDemo", {Say(316), PointAtHex(188), Await(Step::SelectHex, 188)}},
namespace ulvar::beats {

using enum LessonSeat;

/// Something that is done at once.
Beat Do(std::function<void(TutorialManager& tutorial)> action);

// The guide speaks. The number names the text: 5 is "Tutorial/Tutorial_005".
Beat Read(int text);
/// The same without the last paragraph: the task that it ends with comes later, or has been done.
Beat ReadAhead(int text);
Beat Say(int text);
Beat Tell(int text);
Beat Continue(int text);
/// With a no the lesson goes on elsewhere: at this step, or without a name at the chapter's end.
Beat Ask(int text, const char* stepAfterNo = nullptr);
/// A picture that explains the text, until `NoPicture`.
Beat Picture(const char* name);
Beat NoPicture();
Beat SpeakOfLog(bool speaks = true);

// Parts of the screen that are spoken of, by their names there
Beat Swell(QStringList parts, double scale);

// The board
Beat SpeakOfPlanets(std::vector<PlanetType> kinds);
Beat SpeakOfNothing();
/// From close by.
Beat ShowFirstPlanet(PlanetType kind);
Beat ShowFirstPlanetOf(LessonSeat seat);
/// Lights free hexes by their distance from the nearest of these.
Beat LightDistances(std::vector<int> from, std::vector<QColor> colors);
Beat LightNothing();
/// Where power can be gained, and how far ships fly: the fainter, the farther.
inline const QColor PowerLight{201, 181, 255, 90};
inline const std::vector<QColor> RangeLights{
    {255, 255, 255, 110}, {255, 255, 255, 90}, {255, 255, 255, 60}, {255, 255, 255, 32}};

// The learner does something. The pointer shows where.
Beat PointAt(const char* part);
Beat PointAtHex(int hex);
Beat PointAtNothing();
Beat Await(Step step, StepSubject subject = {});
Beat LeaveOpen(std::set<Step> steps);

// Moves are played
/// A whole turn: what is done, the answers to what is asked about it, and the end of the turn.
Beat Turn(LessonSeat seat, std::vector<Enumerated> choices, std::vector<int> answers = {});
Beat Research(LessonSeat seat, ResearchArea track);
Beat PassFor(SpecificRoundBooster booster, LessonSeat seat);
Beat UntilAsked(LessonSeat seat);
Beat UntilAsked();
Beat Rest(double seconds);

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
