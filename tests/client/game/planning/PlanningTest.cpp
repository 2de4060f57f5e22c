#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/stage/Surfaces.h"
#include "rules/model/Json.h"
#include "tests/client/support/OnlineRoomTest.h"

namespace ulvar {
namespace {

/// An online game in round 4, in which somebody else is at turn.
class PlanningTest : public OnlineRoomTest {
protected:
    struct Dialog : ports::YesNoActionPanelManager {
        Promise<bool> Show(const QString& text) override {
            asked.push_back(text.toStdString());
            return Resolved(answer);
        }
        std::vector<std::string> asked;
        bool answer = true;
    } dialog;
    std::vector<std::string> sent;

    PlanningTest() {
        platform.On(GameCalls::SendOfflineActions, [this](const SendOfflineActionsSignal& plan) {
            sent.push_back(*plan.SerializedAiActionHolderList);
            return Resolved(EmptySignal());
        });
    }
};

TEST_F(PlanningTest, ATurnIsPlannedOnACopyAndPlayedWhenItComes) {
    Game& real = OpenOnline("round-4");
    const std::vector<Guid> awaited = std::exchange(real.AwaitingInputFromPlayers, {real.PlayerGuidsSorted[2]});
    room.Bar.SetCallToAction("Juno is playing", true);
    loop.RunFor(0.2);
    SavePicture("planning-offered");

    real.AwaitingInputFromPlayers = awaited;  // the copy begins with the planner's turn
    Click("Plan");
    loop.RunFor(1);
    ASSERT_TRUE(room.Planning.Planning());
    EXPECT_NE(services.Games.CurrentGameGuid(), real.Id);
    Look("planning");
    Click("Pass");
    loop.RunFor(0.5);
    const auto free =
        std::ranges::find_if(Current().RoundBoosters, [](const auto& tile) { return tile.Owner.IsEmpty(); });
    Click("Booster" + QString::number(free->Id));
    loop.RunFor(0.2);
    Click("Confirm");
    loop.RunFor(0.5);
    Look("planning-done");
    Click("EndTurn");
    loop.RunFor(1);

    EXPECT_EQ(services.Games.CurrentGameGuid(), real.Id);
    EXPECT_EQ(services.Games.Games.size(), 1u) << "the copy is gone";
    // The real game waits for the same player, so the plan's time has come at once.
    EXPECT_EQ(dialog.asked,
              (std::vector<std::string>{"Save this plan: pass?",
                                        "You have planned this for your turn: pass. Do you want to play it now?"}));
    EXPECT_TRUE(Current().Players[account.id].HasPassed);
    EXPECT_TRUE((*Current().StoredOfflineActions)[account.id].empty());
    EXPECT_EQ(sent.size(), 2u) << "saved, and dropped when it was played";
}

TEST_F(PlanningTest, NobodyPlansATurnThatIsAboutToBegin) {
    Game& game = OpenOnline("round-4");
    const std::vector<Guid> awaited = std::exchange(game.AwaitingInputFromPlayers, {game.PlayerGuidsSorted[2]});
    const auto canPlan = [this] { return std::ranges::count(room.Bar.Asides(), "Plan", &BarButton::Name) > 0; };
    room.Bar.SetCallToAction("Juno is playing", true);
    EXPECT_TRUE(canPlan());
    Dispatcher::Instance().SetMessagePlaybackPause(true);  // as while Juno's move is shown
    game.AwaitingInputFromPlayers = awaited;
    room.Screen.LoadInteraction(services.Games.CurrentGame().Data);
    loop.RunFrame();
    EXPECT_FALSE(canPlan());
}

TEST_F(PlanningTest, ASecondPressOnEndTurnPlansNothing) {
    Game& game = OpenOnline("round-4");
    Click("Pass");
    loop.RunFor(0.5);
    room.Commit.Activate(account.id);
    loop.RunFor(0.2);
    const QPointF place = MiddleOf(*Find("EndTurn"));
    room.Commit.Deactivate();
    game.AwaitingInputFromPlayers = {game.PlayerGuidsSorted[2]};
    room.Bar.SetCallToAction("Juno is playing", true);
    loop.RunFor(0.2);
    EXPECT_FALSE(Surfaces(scene.Window()).Gets(*Find("Plan"), place));
}

TEST_F(PlanningTest, APlanThatTheRulesRefuseIsDropped) {
    Game& game = OpenOnline("round-4");
    AIActionHolder mine{.ActionIdentifier = MoveKind::RequestCompleteEnumList};
    mine.Arguments = {+Enumerated::PlayerBuildMine};
    AIActionHolder place{.ActionIdentifier = MoveKind::RequestCompleteInteger};
    const int ownLab = 175;
    place.Arguments = {ownLab};
    game.StoredOfflineActions->Set(account.id, {mine, place});
    room.Screen.LoadInteraction(services.Games.CurrentGame().Data);
    // The log tells what was wrong.
    const QtMessageHandler strict = qInstallMessageHandler([](auto...) {});
    loop.RunFor(3);
    qInstallMessageHandler(strict);
    EXPECT_EQ(dialog.asked.size(), 2u) << "whether to play it, and that it did not work";
    EXPECT_EQ(dialog.asked.back(), Translate("Specific/PlannedError").toStdString());
    EXPECT_TRUE((*Current().StoredOfflineActions)[account.id].empty());
    EXPECT_FALSE(Current().Players[account.id].TakenMainAction);
    Look("planning-refused");
    EXPECT_TRUE(Find("Mine")->isEnabled()) << "the turn begins anew";
}

}  // namespace
}  // namespace ulvar
