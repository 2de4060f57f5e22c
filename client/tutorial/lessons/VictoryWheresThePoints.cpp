/*
 * Builds the script of the chapter on scoring and the log as constant data, with a few beats of
 * its own for things the shared beats don't cover. The first half walks through the round,
 * research and action panels, then the labels and the faction board. The second half opens the
 * history panel and lets tutor and learner take turns while it is shown. Panels are opened by the
 * learner's awaited steps or by the script, and closed by the script before the next subject, so
 * the order of the steps matters.
 */
#include "client/ports/game/Actions.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/Factions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Research.h"
#include "client/ports/game/Rounds.h"
#include "client/tutorial/lessons/Beats.h"
#include "client/tutorial/lessons/Parts.h"

namespace ulvar {

using namespace beats;

namespace {

// The tutor's mine goes here in HistoryMineOtherDemo, just before the learner builds on a Vessa
// planet too. The two hexes must differ.
constexpr int TutorsVessaPlanet = 134;
constexpr int LearnersVessaPlanet = 173;
// The tutor turns the building on this hex into a trading station. The next step awaits the
// learner's passive power gain, so the hex must lie where the upgrade offers the learner power.
constexpr int TutorsUpgrade = 224;
// The learner selects this hex for an upgrade but then cancels twice, and spends the turn on
// Act4pw7c instead. The script therefore doesn't count on a changed building here.
constexpr int LearnersUpgrade = 189;

// The learner's id is known only from the running tutorial, not when the static lesson is built.
// So the Await beat is made inside the lambda, at the moment it plays, and is called at once with
// the same tutorial.
Beat OpenFactionOfLearner() {
    return [](TutorialManager& tutorial) { return Await(Step::FactionPanel, tutorial.IdOf(Learner))(tutorial); };
}

/// The tiles and the booster may lie beyond the lower edge of the faction board. The learner sees its top first.
Beat SwellTilesAndBooster() {
    // The function given to Do returns nothing, so the lesson doesn't wait for the rest: the
    // following ReadAhead beat starts while the delay still runs, and the swelling comes in later
    // by itself.
    return Do([](TutorialManager& tutorial) {
        tutorial.Rest(1.5).Done(&tutorial, [&tutorial] { tutorial.Swelling.Swell(parts::OwnTilesAndBooster, 1.125); });
    });
}

// The labels stay up after this beat ends, through the whole of the InfoLayer step. HideLabels has
// to follow in a later step.
Beat ShowLabels() {
    return Do([](TutorialManager&) { ports::InfoLayer::Instance().Show(); });
}
// Played first in FactionBoard1, so that the labels are gone before the guide points at the
// learner's face.
Beat HideLabels() {
    return Do([](TutorialManager&) { ports::InfoLayer::Instance().Hide(); });
}

/// Steps that only show something, which the learner may take freely.
const std::set<Step> Looking{Step::SelectTechTile,     Step::SelectAdvancedTechTile, Step::SelectPQSAction,
                             Step::SelectRoundBooster, Step::SelectRoundScoring,     Step::SelectEndScoring,
                             Step::RoundPanel,         Step::ResearchPanel,          Step::ActionsPanel,
                             Step::ClosePanel};

}  // namespace

/// The chapter on scoring and on the log.
const Lesson& Lessons::VictoryWheresThePoints() {
    using enum Enumerated;
    // LeaveOpen sets what the learner may do besides the script. SpecialActions allows one step,
    // Federations widens this to the Looking set, and InfoLayer takes it back with an empty set.
    // Since Looking lets the learner open the round, research and action panels, InfoLayer then
    // closes all three, whichever is open. In the same way SpeakOfLog() at HistoryPanel is undone
    // by SpeakOfLog(false) in the last step, which also closes the history panel.
    static const Lesson lesson{
        4,
        "VictoryWheresThePoints",
        {},
        {
            {"RoundTab", {Say(400), PointAt("RoundBar"), Await(Step::RoundPanel)}},
            {"RoundScoringTiles", {PointAtNothing(), Swell(parts::RoundScorings, 1.125), Read(401)}},
            {"EndScoringTiles", {Swell(parts::EndScorings, 1.125), Read(402)}},
            {"RoundBoosters", {Swell(parts::Boosters, 1.125), Read(403)}},

            {"ResearchTab1",
             {Close<ports::RoundInfoPanelManager>(), Say(404), PointAt("ResearchPart"), Await(Step::ResearchPanel)}},
            {"ResearchTab2",
             {PointAtNothing(), Swell({"FreeTile0", "FreeTile2"}, 1.125),
              Swell({"AdvancedTile0", "AdvancedTile1", "AdvancedTile4", "AdvancedTile5"}, 1.25), ReadAhead(404)}},
            {"ResearchLevel", {Swell(parts::Steps(3) + parts::Steps(4) + parts::Steps(5), 1.125), Read(405)}},

            {"ActionsTab1",
             {Close<ports::ResearchBoardPanelManager>(), Say(406), PointAt("SharedActions"),
              Await(Step::ActionsPanel)}},
            {"ActionsTab2", {PointAtNothing(), Swell(parts::Actions, 1.125), ReadAhead(406)}},
            {"SpecialActions", {LeaveOpen({Step::SelectPQSAction}), Continue(407)}},
            {"Federations",
             {Close<ports::PQSActionsPanelManager>(), LeaveOpen(Looking), Swell(parts::Headings, 1.25), Continue(408)}},

            {"InfoLayer",
             {LeaveOpen({}), Close<ports::RoundInfoPanelManager>(), Close<ports::ResearchBoardPanelManager>(),
              Close<ports::PQSActionsPanelManager>(), ShowLabels(), Swell(parts::RoundButtons + parts::Faces, 1.5),
              Read(409)}},
            {"FactionBoard1", {HideLabels(), Say(410), PointAt("Face0"), OpenFactionOfLearner()}},
            {"FactionBoard2", {PointAtNothing(), SwellTilesAndBooster(), ReadAhead(410)}},
            {"InfoTabs",
             {Close<ports::FactionBoardPanelManager>(), Rest(1), Swell(parts::RoundButtons, 1.5), Read(411)}},

            {"HistoryPanel", {SpeakOfLog(), Open<ports::HistoryPanelManager>(), Read(412)}},
            {"HistoryResearchIntro", {Read(413)}},
            {"HistoryResearchOtherDemo", {Tell(413), Research(Tutor, ResearchArea::Navigation), UntilAsked(Learner)}},
            {"HistoryResearchDemo1", {Say(413), PointAt("Research"), Await(Step::PayForResearch)}},
            {"HistoryResearchDemo2", {PointAt("Track1"), Await(Step::AdvanceResearch, ResearchArea::Navigation)}},
            {"HistoryResearchDemo3", {PointAt("EndTurn"), Await(Step::EndTurn)}},

            {"HistoryMineIntro", {PointAtNothing(), Read(414)}},
            {"HistoryMineOtherDemo",
             {Tell(414), Turn(Tutor, {PlayerBuildMine}, {TutorsVessaPlanet}), UntilAsked(Learner)}},
            {"HistoryMineDemo1", {Say(415), PointAt("Mine"), Await(Step::FilterMines)}},
            {"HistoryMineDemo2", {PointAtHex(LearnersVessaPlanet), Await(Step::SelectHex, LearnersVessaPlanet)}},
            {"HistoryMineDemo3", {Say(416), PointAt(parts::ToMine), Await(Step::BuildMine)}},
            {"HistoryMineDemo4", {PointAt("EndTurn"), Await(Step::EndTurn)}},

            {"HistoryUpgradeOtherDemo",
             {PointAtNothing(), Turn(Tutor, {PlayerBuildTradingStation}, {TutorsUpgrade}), UntilAsked(Learner)}},
            {"HistoryAcceptPower", {PointAt("Accept"), Await(Step::PassivePowerGain), FinishTurn(Learner)}},
            {"HistoryUpgradeDemo1", {UntilAsked(Learner), Say(417), PointAt("Upgrade"), Await(Step::FilterUpgrades)}},
            {"HistoryUpgradeDemo2", {PointAtHex(LearnersUpgrade), Await(Step::SelectHex, LearnersUpgrade)}},
            {"HistoryUpgradeDemo3",
             {Say(418), PointAt("Upgrade"), Await(Step::CancelAction), Await(Step::CancelAction)}},
            {"HistoryPowerActionDemo1", {PointAt("PowerQic"), Await(Step::ListActions)}},
            {"HistoryPowerActionDemo2", {PointAt("Act4pw7c"), Await(Step::SelectPQSAction, Act4pw7c)}},
            {"HistoryPowerActionDemo3", {PointAt("EndTurn"), Await(Step::EndTurn)}},

            {"FederationsNext", {PointAtNothing(), Close<ports::HistoryPanelManager>(), SpeakOfLog(false), Read(419)}},
        }};
    return lesson;
}

}  // namespace ulvar
