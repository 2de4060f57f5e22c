#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/Lifecycle.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/End.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "rules/protocol/AnswerMessages.h"
#include "rules/protocol/AnswerSignals.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/StoredGame.h"
#include "tests/client/support/GameTest.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/support/FirstTurn.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

/// The first turn of a game of two, and it is that of the person at this device.
class AnswersTest : public GameTest {
protected:
    // Each sending adds one entry to turns and one to replies. Some tests empty turns between
    // rounds but never replies, so the two indexes can drift apart and the tests reach for the
    // newest reply with back().
    struct Hub : PlatformStandIn {
        Hub() {
            On(GameCalls::EndTurn, [this](const EndTurnSignal& signal) {
                turns.push_back(signal);
                return replies.emplace_back();
            });
            Accept(GameCalls::RequestGameMessages);
        }
        // Answers the newest sending only. A refusal can come this way too, as a fulfilled reply
        // with a non-empty Error, while a bare Reject on the Deferred stands for a reply that
        // never came.
        void Reply(std::string error, int sequence) {
            GameCommandReplySignal reply;
            reply.Error = std::move(error);
            reply.CurrentMessageSequence = sequence;
            replies.back().Resolve(reply);
        }
        std::vector<EndTurnSignal> turns;
        std::vector<Deferred<GameCommandReplySignal>> replies;
    };
    struct Screen : ports::MainGameScreenManager {
        void LoadInteraction(const GamePtr&) override { timesAsked++; }
        // Keeps the game that is current when loading begins, so a test can tell by the pointer
        // which copy was opened. It is never reset.
        void BeginLoading() override { opened = GameHolder::Instance().CurrentGame().Data; }
        GameStage Stage() const override { return stage; }
        bool HasBegunTurn() const override { return hasBegunTurn; }
        int timesAsked = 0;
        GamePtr opened;
        GameStage stage = GameStage::Playing;
        bool hasBegunTurn = false;
    };
    struct Account : ports::HalvexIdentityManager {
        Guid HalvexId() const override { return id; }
        Guid id = SeatId(0);
    };
    struct Dialog : ports::YesNoActionPanelManager {
        Promise<bool> Show(const Question&) override { return questions.emplace_back(); }
        void Answer(bool yes) override { questions.back().Resolve(yes); }
        void Hide() override {
            if (!questions.empty()) questions.back().Reject();
        }
        std::vector<Deferred<bool>> questions;
    };
    struct Downloads : ports::GameByTurnstepDownloader {
        // Once later is set it wins over onPlatform, and the test decides when the download ends.
        // Otherwise the download is over at once. The id is ignored.
        Promise<GamePtr> GetGame(const Guid&) override { return later ? *later : Resolved(onPlatform); }
        GamePtr onPlatform;
        std::optional<Promise<GamePtr>> later;
    };
    struct Notices : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { last = text; }
        QString last;
    };

    // Each call builds the first turn afresh, so opening the online game a second time gives a new
    // board under the same id, without the answers played before.
    Game& Open(bool isLocal) {
        FirstTurn start({Faction::Revorov, Faction::Zivav});
        start.game.Id = isLocal ? localId : onlineId;
        Game& game = Show(std::move(start.game), me, isLocal);
        port.InteractionPlayerTurn(me);
        loop.RunFrame();
        return game;
    }

    /// Advances research and pays for it, which takes four answers.
    void PlayTurn(ResearchArea area = ResearchArea::Economy) {
        // All four answers are handed over before the single frame below. The area changes only
        // the number in the third one, so Economy and Science give different turns of the same
        // kinds.
        port.RequestCompleteEnumList(me, {Enumerated::PlayerAdvanceResearch}, games.CurrentGameGuid());
        port.RequestCompleteEnumList(me, {}, games.CurrentGameGuid());
        port.RequestCompleteInteger(me, +area, games.CurrentGameGuid());
        // This answer finishes the choices but sends nothing; in an online game the four wait in
        // Unsent until EndTurn is called.
        port.RequestCompleteEnumList(me, {Enumerated::EndTurn}, games.CurrentGameGuid());
        loop.RunFrame();
    }
    void EndTurn() {
        port.RequestEndTurn(me, games.CurrentGameGuid());
        loop.RunFrame();
    }

    /// The line breaks before the platform has answered.
    void LoseTurn() {
        PlayTurn();
        EndTurn();
        // Online goes down first, so that the client finds the line broken when the rejection
        // reaches it. It then asks the user at once, whereas with the line up it would first send
        // the turn again.
        hub.Online = false;
        hub.replies.back().Reject();
    }
    void Leave() {
        // Leaving doesn't call back a turn that is under way: its reply can still be settled
        // afterwards, with no game open.
        games.SetCurrentGameGuid(Guid::Empty);
        dispatcher.EmptyQueues();
    }

    /// The turn has arrived there, or another one like it.
    static void EndTurnOf(const Guid& player, Game& there, ResearchArea area = ResearchArea::Economy) {
        using Choices = std::vector<Enumerated>;
        // emplace replaces any steps from an earlier call, so the history holds just this one
        // turn. The board itself isn't played on; only the messages and the sequence number
        // change.
        std::vector<std::shared_ptr<HalvexMessageBase>>& messages = there.TurnSteps.emplace().emplace_back().Actions;
        messages = {
            std::make_shared<RequestCompleteEnumListMessage>(player, Choices{Enumerated::PlayerAdvanceResearch}),
            std::make_shared<RequestCompleteEnumListMessage>(player, Choices{}),
            std::make_shared<RequestCompleteIntegerMessage>(player, +area),
            std::make_shared<RequestCompleteEnumListMessage>(player, Choices{Enumerated::EndTurn}),
            std::make_shared<NotifyEndTurnMessage>(player)};
        // Numbers go on from the game's own counter, so the five messages take a game at 0 to 5.
        for (const auto& message : messages) message->GameMessageNumber = ++there.MetaGameInfos.CurrentMessageSequence;
    }

    template <typename Message>
    void Push(Message message, const Guid& gameId, bool priority = false) {
        message.GameId = gameId;
        messages.HandleMessage(message, priority);
    }

    // Names the kinds in order, each followed by a space, hence the space at the end of turn.
    // Turns that differ only in the area look alike here.
    static std::string KindsOf(const std::vector<AnswerPtr>& answers) {
        std::string kinds;
        for (const AnswerPtr& answer : answers) kinds += ClassName(*answer) + " ";
        return kinds;
    }

    const Guid localId{1, 1};
    const Guid onlineId{1, 2};
    const Guid me = SeatId(0);
    const Guid opponent = SeatId(1);
    const std::string turn =
        "RequestCompleteEnumListSignal RequestCompleteEnumListSignal RequestCompleteIntegerSignal "
        "RequestCompleteEnumListSignal ";
    Hub hub;
    Account account;
    Screen screen;
    Dialog dialog;
    Downloads downloads;
};

TEST_F(AnswersTest, ATurnLeavesAsOneSignalAndEndsWithTheReply) {
    Game& game = Open(false);
    EndTurn();
    EXPECT_TRUE(hub.turns.empty()) << "the turn isn't over yet";
    PlayTurn();
    EXPECT_EQ(KindsOf(games.CurrentGame().Unsent), turn);

    EndTurn();
    ASSERT_EQ(hub.turns.size(), 1u);
    EXPECT_EQ(KindsOf(*hub.turns[0].Signals), turn);
    EXPECT_EQ(hub.turns[0].GameId, game.Id);
    EXPECT_TRUE(games.CurrentGame().Unsent.empty());
    EXPECT_EQ(game.CurrentPlayer, me);

    // The opponent's move overtakes the reply, and still comes after the end of the turn.
    Push(RequestCompleteEnumListMessage(opponent, {Enumerated::PlayerAdvanceResearch}), game.Id);
    Push(RequestCompleteEnumListMessage(opponent, {}), game.Id);
    Push(RequestCompleteIntegerMessage(opponent, +ResearchArea::Economy), game.Id);
    loop.RunFrame();
    // 5 is the sequence after four answers and the end of the turn, as EndTurnOf numbers them. The
    // opponent's three moves have waited until now and take effect with this reply, without
    // another frame.
    hub.Reply("", 5);
    EXPECT_EQ(game.CurrentPlayer, opponent);
    EXPECT_EQ(game.Players[opponent].ResearchLevels[ResearchArea::Economy], 1);
    EXPECT_EQ(game.MetaGameInfos.CurrentMessageSequence, 5);
}

TEST_F(AnswersTest, ATurnThatThePlatformDoesNotTakeIsNotLost) {
    Game& game = Open(false);
    downloads.onPlatform = CopyToPlayOn(game);
    PlayTurn();
    const std::string before = SaveGame(game);

    EndTurn();
    hub.Reply("Not now", 7);
    EXPECT_TRUE(dialog.questions.empty()) << "it is sent once more";
    hub.Reply("Not your turn", 7);
    EXPECT_EQ(SaveGame(game), before);
    ASSERT_EQ(dialog.questions.size(), 1u);
    dialog.questions[0].Resolve(false);
    EXPECT_EQ(KindsOf(games.CurrentGame().Unsent), turn);
    loop.RunFrame();
    EXPECT_EQ(screen.timesAsked, 1);

    EndTurn();
    hub.Online = false;
    hub.replies.back().Reject();
    ASSERT_EQ(dialog.questions.size(), 2u);
    // A finished turn of somebody else in the history must not pass for this one, so the yes still
    // leads to a sending.
    EndTurnOf(opponent, *downloads.onPlatform);
    dialog.questions[1].Resolve(true);
    loop.RunFrame();
    // The first EndTurn was sent twice because of the refusal, the second once, and the yes adds
    // one: 2 + 1 + 1 = 4.
    ASSERT_EQ(hub.turns.size(), 4u);
    EXPECT_EQ(KindsOf(*hub.turns[3].Signals), turn);

    // The platform had the turn, and only its reply was lost.
    EndTurnOf(me, *downloads.onPlatform);
    hub.replies.back().Reject();
    dialog.questions.at(2).Resolve(true);
    EXPECT_EQ(screen.opened, downloads.onPlatform);
    EXPECT_EQ(hub.turns.size(), 4u);
}

TEST_F(AnswersTest, ALostTurnThatHasArrivedIsNotSentAgain) {
    for (const bool isToBeSentAgain : {false, true}) {
        const Notices notices;
        Game& game = Open(false);
        game.Players[me].IsAI = false;
        const Deferred<GamePtr> download;
        downloads.later = download;
        LoseTurn();
        const Deferred<bool> question = dialog.questions.back();
        const GamePtr there = CopyToPlayOn(game);
        Push(RequestCompleteEnumListMessage(me, {Enumerated::PlayerAdvanceResearch}), game.Id);
        if (isToBeSentAgain) question.Resolve(true);
        download.Resolve(there);
        loop.RunFor(0.1);
        // In the first round nobody answers, so the client itself has to settle the question when
        // the turn turns out to have arrived.
        EXPECT_TRUE(question.IsFulfilled());
        EXPECT_EQ(screen.opened, there);
        EXPECT_EQ(std::exchange(hub.turns, {}).size(), 1u);
        EXPECT_EQ(screen.timesAsked, 0) << "before it is loaded";
        EXPECT_EQ(notices.last, Translate("Notifications/TurnArrived"));
        hub.Online = true;
    }
}

TEST_F(AnswersTest, WhoeverTakesBackATurnThatHasArrivedHearsThatItCounts) {
    // In each case the user takes the lost turn back and then something else happens. The
    // platform's game is opened and nothing more is sent; HasArrived only says whether the user is
    // told.
    const struct {
        const char* What;
        std::function<void(Game& game)> GoOn;
        bool HasArrived = true;
    } cases[]{
        {"the line is back",
         [this](Game& game) {
             game.Players[me].IsAI = false;
             Push(RequestCompleteEnumListMessage(me, {Enumerated::PlayerAdvanceResearch}), game.Id);
         }},
        {"another turn is sent",
         [this](Game&) {
             EndTurnOf(me, *downloads.onPlatform);
             // The answers were taken back, so this asks for a second sending. That the count
             // stays at 1 shows that the platform's game is looked at before anything goes out.
             EndTurn();
         }},
        {"the computer plays on and the line is back",
         [this](Game& game) {
             game.Players[me].IsAI = false;
             Push(NotifyAiTakeOverMessage(me), game.Id);
             Push(RequestCompleteEnumListMessage(me, {Enumerated::PlayerAdvanceResearch}), game.Id);
         },
         false},
        {"the computer plays on and another turn is sent",
         [this](Game&) {
             EndTurnOf(me, *downloads.onPlatform);
             downloads.onPlatform->Players[me].DroppedOut = true;
             EndTurn();
         },
         false},
        {"the game has ended without it",
         [this](Game&) {
             downloads.onPlatform->AwaitingInputFromPlayers.clear();
             EndTurn();
         },
         false},
    };
    for (const auto& [what, goOn, hasArrived] : cases) {
        SCOPED_TRACE(what);
        const Notices notices;
        Game& game = Open(false);
        downloads.onPlatform = CopyToPlayOn(game);
        LoseTurn();
        dialog.questions.back().Resolve(false);
        goOn(game);
        loop.RunFor(0.1);
        EXPECT_EQ(notices.last, hasArrived ? Translate("Notifications/TurnArrived") : "");
        EXPECT_EQ(std::exchange(hub.turns, {}).size(), 1u);
        EXPECT_EQ(screen.opened, downloads.onPlatform);
    }
}

TEST_F(AnswersTest, WhoeverHasBegunATurnHearsThatAnotherDeviceHasEndedIt) {
    for (const bool hasBegun : {false, true}) {
        const Notices notices;
        Game& game = Open(false);
        game.Players[me].IsAI = false;
        downloads.onPlatform = CopyToPlayOn(game);
        screen.hasBegunTurn = hasBegun;
        // Nothing was sent from here, so this move of the player's own seat comes from another
        // device. hasBegunTurn decides about the notice only; the game is opened either way.
        Push(RequestCompleteEnumListMessage(me, {Enumerated::PlayerAdvanceResearch}), game.Id);
        loop.RunFor(0.1);
        EXPECT_EQ(notices.last, hasBegun ? Translate("Notifications/TurnArrived") : "");
        EXPECT_EQ(screen.opened, downloads.onPlatform);
    }
}

TEST_F(AnswersTest, ARefusedTurnIsNotSentForEver) {
    Game& game = Open(false);
    downloads.onPlatform = CopyToPlayOn(game);
    PlayTurn();
    EndTurn();
    GameCommandReplySignal reply;
    reply.Error = "Not expecting input from you";
    for (int sendings = 0; sendings < 2; ++sendings) hub.replies.back().Reject(reply);
    // The question stays open for the whole minute and nothing is sent by itself. After a refusal,
    // the yes below loads the platform's game instead of trying a third time.
    loop.RunFor(60);
    EXPECT_EQ(screen.opened, nullptr) << "the turn would be lost without a word";
    dialog.questions.at(0).Resolve(true);
    loop.RunFrame();
    EXPECT_EQ(screen.opened, downloads.onPlatform);
    EXPECT_EQ(hub.turns.size(), 2u);
}

TEST_F(AnswersTest, ALostTurnIsSentAgainForWhoeverHasWalkedAway) {
    downloads.onPlatform = CopyToPlayOn(Open(false));
    LoseTurn();
    // While the line is down, the time that passes sends nothing. Once it is back, a sending comes
    // within 31 seconds after each silence, which gives 2 and then 3.
    loop.RunFor(95);
    EXPECT_EQ(hub.turns.size(), 1u) << "the line is still broken";
    hub.Online = true;
    GameCommandReplySignal silence;
    silence.Error = "Timeout";
    for (const std::size_t sendings : {2, 3}) {
        loop.RunFor(31);
        EXPECT_EQ(hub.turns.size(), sendings);
        hub.replies.back().Reject(silence);
    }
    // A user who is there can still take the turn back.
    loop.RunFor(29);
    // After 29 seconds the next sending isn't due yet, so the no comes in time. The following
    // minute shows that it stops the repeats.
    dialog.questions.back().Resolve(false);
    loop.RunFor(60);
    EXPECT_EQ(hub.turns.size(), 3u);
    EXPECT_EQ(KindsOf(games.CurrentGame().Unsent), turn);
}

TEST_F(AnswersTest, NothingHappensInAGameThatIsLoadedAnew) {
    Game& game = Open(false);
    downloads.onPlatform = CopyToPlayOn(game);
    const Deferred<GamePtr> download;
    downloads.later = download;
    const std::string before = SaveGame(game);
    int failures = 0;
    QObject::connect(&dispatcher, &Dispatcher::commandFailed, [&] { failures++; });

    // The loaded game has these moves, whether they came before or while it is on its way.
    const auto pushMoves = [&] {
        Push(RequestCompleteIntegerMessage(opponent, +ResearchArea::Economy), game.Id);
        Push(NotifyEndTurnMessage(opponent), game.Id);
    };
    pushMoves();
    // No frame has run since the moves were pushed, so they are still waiting and have to be
    // dropped here. Those pushed afterwards must not reach the old board either, nor may the
    // player's own answers.
    port.LoadAnew();
    pushMoves();
    PlayTurn();
    EXPECT_EQ(failures, 0);
    EXPECT_EQ(SaveGame(game), before);
    EXPECT_TRUE(games.CurrentGame().Unsent.empty());

    download.Resolve(downloads.onPlatform);
    loop.RunFor(0.1);
    EXPECT_EQ(screen.opened, downloads.onPlatform);
    PlayTurn();
    EXPECT_EQ(KindsOf(games.CurrentGame().Unsent), turn);
}

TEST_F(AnswersTest, WhoeverComesBackWhileAGameIsLoadedAnewKeepsTheTurn) {
    downloads.onPlatform = CopyToPlayOn(Open(false));
    const Deferred<GamePtr> download;
    downloads.later = download;
    port.LoadAnew();
    Leave();
    Open(false);
    PlayTurn();
    // The download belongs to the visit that has ended. If it replaced the reopened game, the four
    // unsent answers would be gone.
    download.Resolve(downloads.onPlatform);
    loop.RunFor(0.1);
    EXPECT_EQ(KindsOf(games.CurrentGame().Unsent), turn);
}

TEST_F(AnswersTest, AGameThatIsLoadedAnewTwiceIsTheNewerOne) {
    std::vector<Deferred<GamePtr>> answers(2);
    for (const Deferred<GamePtr>& answer : answers) {
        Leave();
        Open(false);
        downloads.later = answer;
        port.LoadAnew();
    }
    // The older download ends first. Each gets a copy of its own, and the last check compares with
    // the second, so the older one must not be what stays open.
    for (const Deferred<GamePtr>& answer : answers) {
        downloads.onPlatform = CopyToPlayOn(*games.CurrentGame().Data);
        answer.Resolve(downloads.onPlatform);
        loop.RunFor(0.1);
    }
    EXPECT_EQ(screen.opened, downloads.onPlatform);
}

TEST_F(AnswersTest, ALateReplyLeavesAGameThatWasOpenedAnewAlone) {
    // IsTaken says that the reply arrives, IsMissing that the newly opened game lacks the turn.
    // The case in which a game is loaded has to stay last, because screen.opened is never reset
    // and the others expect it to be null.
    const struct {
        bool IsTaken, IsMissing;
        const char* Notice;
        bool IsOver = false;
    } cases[]{{false, true, "Notifications/TurnUncertain"},
              {false, true, nullptr, true},
              {false, false, nullptr},
              {true, false, nullptr},
              {true, true, "Notifications/TurnArrived"}};
    for (const auto& [isTaken, isMissing, notice, isOver] : cases) {
        const Notices notices;
        hub.Online = true;
        Game& game = Open(false);
        PlayTurn();
        EndTurn();
        games.SetGame(downloads.onPlatform = CopyToPlayOn(game));
        downloads.onPlatform->MetaGameInfos.GameEnded = isOver;
        if (!isMissing) EndTurnOf(me, *downloads.onPlatform);
        // The reply names 7: a game at 2 is behind it and lacks the turn, one at 7 is up to date.
        downloads.onPlatform->MetaGameInfos.CurrentMessageSequence = isMissing ? 2 : 7;
        hub.Online = false;
        isTaken ? hub.Reply("", 7) : void(hub.replies.back().Reject());
        loop.RunFrame();
        EXPECT_TRUE(dialog.questions.empty());
        EXPECT_TRUE(games.CurrentGame().Unsent.empty());
        EXPECT_EQ(screen.opened, isTaken && isMissing ? downloads.onPlatform : nullptr);
        EXPECT_EQ(notices.last, notice ? Translate(notice) : "");
    }
}

TEST_F(AnswersTest, AMissingTurnIsSentAgainThoughItsPlayerHasLeft) {
    const Notices notices;
    for (const bool isMissing : {false, true}) {
        const GamePtr there = CopyToPlayOn(Open(false));
        if (!isMissing) EndTurnOf(me, *there);
        const Deferred<GamePtr> download;
        downloads.later = download;
        LoseTurn();
        dialog.questions.back().Resolve(true);
        Leave();
        const std::size_t sentBefore = hub.turns.size();
        hub.Online = true;
        download.Resolve(there);
        // isMissing counts as 0 or 1 here: a turn that the download already has isn't sent again,
        // one it lacks goes out once.
        EXPECT_EQ(hub.turns.size(), sentBefore + isMissing);
        EXPECT_EQ(KindsOf(*hub.turns.back().Signals), turn);
        EXPECT_EQ(notices.last, "");
        EXPECT_EQ(port.IsSendingTurnOf(there->Id), isMissing) << "so the window waits";
        for (int tries = 0; isMissing && tries < 2; ++tries) hub.replies.back().Reject();
        EXPECT_FALSE(port.IsSendingTurnOf(there->Id));
        EXPECT_EQ(notices.last, isMissing ? Translate("Notifications/TurnUncertain") : "");
        hub.Online = true;
    }
}

TEST_F(AnswersTest, WhoeverComesBackWhileATurnIsSentAgainPlaysItAnew) {
    const GamePtr there = CopyToPlayOn(Open(false));
    const Deferred<GamePtr> download;
    downloads.later = download;
    LoseTurn();
    dialog.questions.back().Resolve(true);
    Leave();
    Open(false);
    // The player is back on a board without the turn before the download ends. The old turn must
    // not compete with the one played anew, so the count stays at 1.
    download.Resolve(there);
    EXPECT_EQ(hub.turns.size(), 1u);
    PlayTurn();
    EXPECT_EQ(KindsOf(games.CurrentGame().Unsent), turn);
}

TEST_F(AnswersTest, WhoeverHasLeftHearsOfATurnThatMayBeLost) {
    const Notices notices;
    // The taken turn has to come first, because the text about a lost one would still be there in
    // the next round.
    for (const bool isTaken : {true, false}) {
        downloads.onPlatform = CopyToPlayOn(Open(false));
        PlayTurn();
        EndTurn();
        Leave();
        isTaken ? hub.Reply("", 7) : void(hub.replies.back().Reject());
        EXPECT_EQ(notices.last, "");
        // It is tried twice more, again in vain.
        for (int tries = 0; !isTaken && tries < 2; ++tries) hub.replies.back().Reject();
        EXPECT_EQ(notices.last.isEmpty(), isTaken);
    }
}

TEST_F(AnswersTest, WhoeverHasLeftHearsOfAnotherTurnThatCounts) {
    // Economy is what PlayTurn chose, so the platform has the same turn and nothing is said. With
    // Science only the number differs, which is enough to make it another turn.
    for (const ResearchArea area : {ResearchArea::Economy, ResearchArea::Science}) {
        const Notices notices;
        downloads.onPlatform = CopyToPlayOn(Open(false));
        PlayTurn();
        EndTurn();
        Leave();
        EndTurnOf(me, *downloads.onPlatform, area);
        hub.replies.back().Reject();
        EXPECT_EQ(notices.last, area == ResearchArea::Economy ? "" : Translate("Notifications/TurnReplaced"));
    }
}

TEST_F(AnswersTest, WhoeverPlaysALostTurnAnewHearsNothingAgainstIt) {
    Notices notices;
    downloads.onPlatform = CopyToPlayOn(Open(false));
    PlayTurn();
    EndTurn();
    Leave();
    hub.Online = false;
    for (int tries = 0; tries < 3; ++tries) hub.replies.back().Reject();
    EXPECT_EQ(std::exchange(notices.last, {}), Translate("Notifications/TurnUncertain"));
    EndTurnOf(me, *downloads.onPlatform, ResearchArea::Science);
    // By now the next attempt is due. The platform has the Science turn, which the player may have
    // played anew, so no word of a replaced turn follows.
    loop.RunFor(31);
    EXPECT_EQ(notices.last, "");
}

TEST_F(AnswersTest, ATurnThatWasPlayedAnewIsNeitherSentAgainNorSpokenOf) {
    for (const bool isTaken : {true, false}) {
        const Notices notices;
        downloads.onPlatform = CopyToPlayOn(Open(false));
        PlayTurn();
        EndTurn();
        // Kept as a copy, because after the second EndTurn back() is the reply to the other turn.
        const Deferred<GameCommandReplySignal> firstReply = hub.replies.back();
        Leave();
        Open(false);
        PlayTurn(ResearchArea::Science);
        EndTurn();
        if (isTaken) {
            EndTurnOf(me, *downloads.onPlatform, ResearchArea::Science);
            hub.Reply("", 5);
        }
        hub.turns.clear();
        firstReply.Reject();
        // The loss of the older turn must not start a sending of its own; only the second turn is
        // under way, as long as it has no reply.
        EXPECT_EQ(port.IsSendingTurnOf(onlineId), !isTaken);
        Leave();
        if (!isTaken) hub.replies.back().Reject();
        EXPECT_EQ(notices.last, "");
        // What is sent behind the player is the turn that was played last.
        ASSERT_EQ(hub.turns.size(), !isTaken);
        if (isTaken) continue;
        // The third of the four answers holds the area, and KindsOf wouldn't show it. The
        // reference cast throws if the answer is of another kind.
        const auto& area = dynamic_cast<const RequestCompleteIntegerSignal&>(*hub.turns[0].Signals->at(2));
        EXPECT_EQ(area.Integer, +ResearchArea::Science);
    }
}

TEST_F(AnswersTest, WhoeverIsLeavingIsToldOfATurnThatMayBeLostAndNotAsked) {
    for (const bool isAsked : {false, true}) {
        Notices notices;
        screen.stage = GameStage::Playing;
        hub.Online = true;
        Leave();
        downloads.onPlatform = CopyToPlayOn(Open(false));
        PlayTurn();
        EndTurn();
        hub.Online = false;
        if (isAsked) hub.replies.back().Reject();
        screen.stage = GameStage::Leaving;
        // Either the open question is hidden, or the loss comes when the player is already leaving
        // and no question is put. Two more failures then lead to the notice.
        isAsked ? dialog.Hide() : void(hub.replies.back().Reject());
        for (int tries = 0; tries < 2; ++tries) hub.replies.back().Reject();
        EXPECT_EQ(dialog.questions.size(), isAsked);
        EXPECT_EQ(notices.last, Translate("Notifications/TurnUncertain"));
        EXPECT_EQ(KindsOf(games.CurrentGame().Unsent), turn) << "so the game is downloaded anew";

        // The turn is sent until the platform answers, or until somebody else signs in who plays in the same game.
        notices.last.clear();
        const std::size_t sentBefore = hub.turns.size();
        for (int tries = 0; tries < 2; ++tries) {
            loop.RunFor(31);
            hub.replies.back().Reject();
        }
        // The platform's game waits for the person now signed in, so the sending stops because the
        // turn isn't theirs.
        if (isAsked) downloads.onPlatform->AwaitingInputFromPlayers = {account.id = SeatId(1)};
        loop.RunFor(31);
        hub.Reply("Not your turn", 7);
        loop.RunFor(31);
        // Two sendings come from the loop. The third goes out only where the account hasn't
        // changed, and the refusal that answers it ends the series, so the last 31 seconds add
        // nothing.
        EXPECT_EQ(hub.turns.size(), sentBefore + (isAsked ? 2 : 3));
        EXPECT_EQ(notices.last, "") << "told twice";
    }
}

TEST_F(AnswersTest, ARefusedAnswerChangesNothingAndTheQuestionIsAskedAgain) {
    Game& game = Open(false);
    port.RequestCompleteEnumList(me, {Enumerated::PlayerAdvanceResearch}, game.Id);
    port.RequestCompleteEnumList(me, {}, game.Id);
    loop.RunFrame();
    const std::string before = SaveGame(game);

    // Two numbers that are no area and an answer of the wrong kind wait for the same frame.
    // Together they lead to one renewed question, not three.
    for (const int area : {99, -1}) port.RequestCompleteInteger(me, area, game.Id);
    port.RequestCompleteBoolean(me, true, game.Id);
    loop.RunFrame();
    EXPECT_EQ(SaveGame(game), before);
    EXPECT_TRUE(dispatcher.AreQueuesEmpty());
    loop.RunFrame();
    EXPECT_EQ(screen.timesAsked, 1);
    EXPECT_EQ(games.CurrentGame().Unsent.size(), 2u);

    port.RequestCompleteInteger(me, +ResearchArea::Economy, game.Id);
    loop.RunFrame();
    EXPECT_EQ(game.Players[me].ResearchLevels[ResearchArea::Economy], 1);
}

TEST_F(AnswersTest, ALocalGameSendsNothing) {
    Game& game = Open(true);
    port.RequestSavedInteger(me, 3);
    PlayTurn();
    EndTurn();
    EXPECT_TRUE(hub.turns.empty());
    // A local game waits for no reply: the turn has passed on within the frame of EndTurn.
    EXPECT_EQ(game.CurrentPlayer, opponent);
    EXPECT_EQ((*game.StoredOfflineActions)[me].size(), 1u);

    // What was entered ahead there doesn't travel with the turn of another game.
    Open(false);
    PlayTurn();
    EndTurn();
    EXPECT_EQ(KindsOf(*hub.turns.at(0).Signals), turn);
}

TEST_F(AnswersTest, EachAnswerFindsItsGame) {
    struct NextGame : ports::GoToNextGameManager {
        void UpdateData() override { updates++; }
        int updates = 0;
    } nextGame;
    Game& other = Open(true);
    Game& game = Open(false);

    port.RequestCompleteInteger(me, 1, other.Id);
    EXPECT_TRUE(dispatcher.AreQueuesEmpty());
    port.RequestCompleteInteger(me, 1, game.Id);
    EXPECT_NE(dispatcher.NextRequest(), nullptr);
    // Cleared without running a frame, so that the answer doesn't reach the board that is compared
    // below.
    dispatcher.ClearQueues();

    const RequestCompleteEnumListMessage move(me, {Enumerated::PlayerAdvanceResearch});
    // A move for a game in the background is carried out at once, without waiting in the queues.
    Push(move, other.Id);
    EXPECT_NE(other.RoundDescription.ActionToComplete->Type, game.RoundDescription.ActionToComplete->Type);
    EXPECT_EQ(nextGame.updates, 1);
    EXPECT_TRUE(dispatcher.AreQueuesEmpty());
    Push(move, {9, 9});
    const RequestCompleteEnumListMessage cheat(me, {Enumerated::MaxResources});
    EXPECT_THROW(Push(cheat, other.Id), RulesError);
    EXPECT_THROW(Push(cheat, game.Id), RulesError);

    Push(move, game.Id);
    EXPECT_TRUE(dispatcher.QueuedDisplays().empty());
    Push(move, game.Id, true);
    EXPECT_EQ(dispatcher.QueuedDisplays().size(), 1u) << "a message that is fed again comes first";
}

TEST_F(AnswersTest, ASeatThatTheComputerTakesOverEndsTheGameHere) {
    struct Ranking : ports::ScoringBoardPanelManager {
        bool Show() override { return ++timesShown > 0; }
        int timesShown = 0;
    } ranking;
    Game& other = Open(true);
    Game& game = Open(false);
    // In a local game the takeover ends nothing; in the online game it ends the game at this
    // device and shows the ranking once.
    Push(NotifyAiTakeOverMessage(me), other.Id);
    EXPECT_FALSE(other.MetaGameInfos.GameEnded);

    Push(NotifyAiTakeOverMessage(me), game.Id);
    loop.RunFrame();
    EXPECT_TRUE(game.MetaGameInfos.GameEnded);
    EXPECT_EQ(ranking.timesShown, 1);
}

TEST_F(AnswersTest, ThePlanKeepsItsPlayersAnswers) {
    struct Plan : ports::PlanningModeManager {
        void AddMove(const AIActionHolder& move) override { Moves.push_back(move); }
        std::vector<AIActionHolder> Moves;
    } planning;
    const Game& game = Open(true);
    port.RequestCompleteEnumList(me, {Enumerated::PlayerAdvanceResearch}, game.Id);
    loop.RunFrame();
    ASSERT_EQ(planning.Moves.size(), 1u);
    EXPECT_EQ(planning.Moves[0].Arguments, std::vector{+Enumerated::PlayerAdvanceResearch});
}

TEST_F(AnswersTest, QuestionsThatWaitForAPlayer) {
    Open(true);
    port.InteractionDestroyPlanet(me);
    port.DisplayBuildMine(me, {});
    // No frame is run in between. Neither of the first two calls counts as a question the player
    // has to answer; the selection of an action does.
    EXPECT_FALSE(port.HasInteractionQueuedForPlayer(me));
    port.InteractionSelectAction(me, {});
    EXPECT_TRUE(port.HasInteractionQueuedForPlayer(me));
    EXPECT_FALSE(port.HasInteractionQueuedForPlayer(opponent));
}

}  // namespace
}  // namespace ulvar
