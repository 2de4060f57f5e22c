/*
 * Plays whole games by random input until they end, and expects that no click leads to a failed
 * command or a refused answer. PlayToEnd runs the loop frame by frame, and when the queues are
 * empty Act makes a move: it serves an open dialog or panel first, and only then the question of
 * the rules. Questions for the bar or the board go to Click, the others to RandomPlayer. The
 * counter clicks links them: PlayToEnd sets it back after a decision, and Click grows less choosy
 * as it rises.
 */
#include "ai/QuestionPort.h"
#include "ai/RandomPlayer.h"
#include "client/commands/core/EngineCommands.h"
#include "rules/actions/PreconditionController.h"
#include "tests/client/support/GameRoomTest.h"

#include <random>

namespace ulvar {
namespace {

/// All seats are played by people who do anything that the bar, the board and the panels offer. Factions, boosters,
/// research and federations are chosen elsewhere.
class AnybodysGameTest : public ClientTest {
protected:
    struct Refusals : ports::AIHolder {
        void AnswerRefused(const Guid&) override { count++; }
        int count = 0;
    };

    /// Nobody waits for what moves.
    struct AtOnce : ports::OptionsManager {
        double CurrentAnimationSpeedMultiplier() const override { return 0.01; }
    } atOnce;

    Game& Current() { return *services.Games.CurrentGame().Data; }

    // Seeds 0, 1 and 2 hand 2, 3 and 4 to SettingsFor, and seed 3 begins again with 2.
    void PlayToEnd(int seed) {
        random.seed(static_cast<unsigned>(seed));
        GameLogicController::NewGameSettings settings = SettingsFor(2 + seed % 3);
        settings.RandomSeed = seed + 1;
        StartAtOneDevice(settings, services, room);

        int undos = 0;
        std::size_t decisions = 0;
        for (clicks = 0; !Current().MetaGameInfos.GameEnded; clicks++) {
            loop.RunFrame();
            // The exchange stores the new size and returns the old one, so a history that an undo
            // has made shorter counts as a change too.
            if (std::exchange(decisions, Current().GameHistory.size()) != decisions) clicks = 0;
            // A move may have used up what the next question takes.
            if (clicks % 1000 == 999) {
                // This is reached after 1000 frames without a decision. Undos are counted over the
                // whole game: 19 are allowed, and the twentieth fails the test.
                ASSERT_LT(++undos, 20) << room.Bar.Title().toStdString();
                room.Screen.OnUndoClicked();
            }
            if (services.Queues.AreQueuesEmpty()) Act();
        }
    }

    void Act() {
        if (room.Dialog.Shown()) {
            if (Flip()) return room.Dialog.confirm();
            room.Dialog.cancel();
            // It may take a move back. Nobody is so fast that they press anything before that has happened.
            return loop.RunFor(0.1);
        }
        if (room.ChargePower.Shown()) return Flip() ? room.ChargePower.accept() : room.ChargePower.decline();
        if (room.PowerOrder.Shown()) {
            // While gains are open, a call places one of them. The confirmation waits for a call
            // that finds none open.
            const int open = static_cast<int>(room.PowerOrder.Open().size());
            return open > 0 ? room.PowerOrder.putLast(Below(open)) : room.PowerOrder.confirm();
        }
        if (room.TerranResources.Shown()) {
            // Confirming too early leaves the panel open, so the next call can add more.
            room.TerranResources.Counters()[Below(4)]->plus();
            return room.TerranResources.confirm();
        }
        const auto* command = dynamic_cast<const InteractionCommand*>(services.Queues.CurrentInteraction().get());
        if (!command) return;
        QuestionPort questions(Current());
        command->AskOn(questions);
        const Question question = questions.TakeQuestion();
        switch (question.Kind) {
        case QuestionKind::PlayerTurn:
            // The dice come first, so the preconditions are looked up in about one of 60 cases.
            // Research goes straight to the port instead of through clicks, and without
            // CanResearch it could be refused, which fails the test.
            if (Below(60) == 0 && CanResearch(question.PlayerId)) {
                room.Panels.AnyActionDone();
                return services.Port.RequestCompleteEnumList(question.PlayerId, {Enumerated::PlayerAdvanceResearch},
                                                             Current().Id);
            }
            return Click();
        case QuestionKind::EndTurn:
        case QuestionKind::BuildMine:
        case QuestionKind::StartVessaProject:
        case QuestionKind::SelectAction:
        case QuestionKind::PlaceStructureFreely:
        case QuestionKind::PlaceLostPlanet:
        case QuestionKind::PlaceSpaceStation:
        case QuestionKind::SwapPlanetaryInstitute:
        case QuestionKind::DowngradeResearchLab:
        case QuestionKind::ExchangeBeforeBuying: return Click();
        default: Answer(Current(), question, elsewhere, services.Port);
        }
    }

    bool CanResearch(const Guid& playerId) {
        const Player& player = Current().Players[playerId];
        return !player.TakenMainAction &&
               PreconditionController::CheckAllPreconditions(*player.AdvanceResearchAction, Current(), player, true);
    }

    void Click() {
        // After 300 frames without a decision, the shared actions are closed so that they can't go
        // on taking the clicks, and Pass no longer needs luck.
        const bool isAtALoss = clicks > 300;
        if (isAtALoss) room.SharedActions.close();
        if (room.SharedActions.Shown() && Flip()) {
            const auto cells = Flip() ? room.SharedActions.Power() : room.SharedActions.Special();
            if (!cells.isEmpty()) return room.SharedActions.choose(AnyOf(cells).Name);
        }
        if (room.Exchange.Shown() && Flip()) {
            room.Exchange.choose(Below(static_cast<int>(room.Exchange.Offers().size())));
            // Mostly the choice is left open, so that others can follow before it is sent.
            if (Below(8) == 0) room.Exchange.confirm();
            return;
        }
        const int choices = static_cast<int>(room.Bar.Choices().size());
        switch (Below(4)) {
        case 0: return room.Bar.confirm();
        case 1: {
            const int choice = choices > 0 ? Below(choices) : -1;
            // Nobody passes while there is more to do.
            const bool isPass = choice >= 0 && room.Bar.Choices()[choice].Name == "Pass";
            if (choice >= 0 && (!isPass || isAtALoss || Below(20) == 0)) room.Bar.choose(choice);
            return;
        }
        case 2: {
            const QString name = Flip() ? "Exchange" : "Cancel";
            for (int i = 0; i < room.Bar.Asides().size(); i++) {
                if (room.Bar.Asides()[i].Name == name) return room.Bar.chooseAside(i);
            }
            return;
        }
        default: {
            std::vector<int> hexes;
            for (const auto& [hex, ring] : board.GetRings()) hexes.push_back(hex);
            const auto& all = Current().Map.HexesInPlay;
            // Hexes with rings are preferred, but about one time in three it may be any hex in
            // play, also one that doesn't answer the question.
            if (hexes.empty() || Below(3) == 0) hexes.assign(all.begin(), all.end());
            board.Click(AnyOf(hexes), {});
        }
        }
    }

    // The limit is a divisor and has to be above 0. For AnyOf this means a list that isn't empty.
    int Below(int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); }
    bool Flip() { return Below(2) == 0; }
    template <typename List>
    typename List::value_type AnyOf(const List& list) {
        return list[static_cast<typename List::size_type>(Below(static_cast<int>(list.size())))];
    }

    std::minstd_rand random;
    /// Since the last decision.
    int clicks = 0;
    RandomPlayer elsewhere;
    GameServices services;
    // Has to stay above the room, which takes it when it is built: members are built in the order
    // of their declaration.
    MapViewController board;
    GameRoom room{board};
    Refusals refusals;
};

TEST_F(AnybodysGameTest, ComesToItsEnd) {
    int failures = 0;
    QObject::connect(&services.Queues, &Dispatcher::commandFailed, [&] { failures++; });
    // ULVAR_GAMES can only raise the number above 8, since a variable that is unset or not a
    // number counts as 0.
    const int games = std::max(8, qEnvironmentVariableIntValue("ULVAR_GAMES"));
    for (int seed = 0; seed < games && !HasFailure(); seed++) {
        SCOPED_TRACE(seed);
        PlayToEnd(seed);
        // Both counts run on from game to game, but the loop stops at the first failure, so each
        // game starts with 0.
        EXPECT_EQ(failures + refusals.count, 0) << "every click leads to an answer that counts";
    }
}

}  // namespace
}  // namespace ulvar
