/*
 * Pushes messages to a signed-in client and checks what it plays, what it holds back, when it asks
 * for missing messages and when it loads the whole game anew. Numbered chat lines stand for moves:
 * the listener writes their text into `heard`, and the platform's handler writes the first number
 * of each request into `asked`. The game starts at number 7, so 8 is the next one due. Push sends
 * a line "end" after each batch and waits for it, so the batch has been handled when it returns.
 */
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Games.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/Messages.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/client/online/OnlineTest.h"
#include "tests/support/platform/GameHash.h"

#include <QJsonDocument>

namespace ulvar {
namespace {

struct Download : ports::GameByTurnstepDownloader {
    Promise<GamePtr> GetGame(const Guid&) override {
        ++times;
        // Nobody settles this promise, so a load that has begun stays under way and only the count
        // matters.
        return Deferred<GamePtr>();
    }
    int times = 0;
};

class NewMessageReceiverTest : public OnlineTest {
protected:
    NewMessageReceiverTest() {
        messages.AddListener<NotifyNewChatMessage>([this](const NotifyNewChatMessage& message, bool) {
            if (message.ChatThreadId == "end") return void(++ends);
            // The text is noted before the exception, so even a line that fails counts as heard.
            heard += message.ChatThreadId.value_or("");
            if (message.ChatThreadId == "!") throw std::runtime_error("This one cannot be shown");
        });
        platform.On(GameCalls::RequestGameMessages, [this](const Guid&, const IntegerSignal& first) {
            asked += std::to_string(first.Integer) + ' ';
            return EmptySignal();
        });
        game = ShowGame().Id;
        Sequence() = 7;
        hub.Call(SocialCalls::Heartbeat);
        EXPECT_TRUE(Until([&] { return !asked.empty(); }));
        // The client asks once on its own after the start. That request is waited for and
        // forgotten, so tests count only their own.
        asked.clear();
    }

    int& Sequence() { return games.CurrentGame().Data->MetaGameInfos.CurrentMessageSequence; }

    /// A line of chat stands for a move.
    std::string Text(const std::string& text, std::optional<int> number = {}) {
        NotifyNewChatMessage message;
        message.ChatThreadId = text;
        message.Msg = ChatThreadMessage{.Message = "whisper", .Sender = identity.HalvexId()};
        message.GameId = game;
        message.GameMessageNumber = number;
        // A move that is sent twice keeps its id, while each line without a number gets a new one
        // from 1001 on.
        message.MessageID = Guid{1, static_cast<std::uint64_t>(number ? *number : 1000 + ++last)};
        return MessageToJson(message);
    }

    void Push(const std::vector<std::string>& batch) {
        platform.Push(identity.HalvexId(), batch);
        // This line has no number, so it gets through even while a move is missing or held back.
        platform.Push(identity.HalvexId(), {Text("end")});
        EXPECT_TRUE(Until([this, before = ends] { return ends > before; }));
    }

    Guid game;
    std::string heard, asked;
    int last = 0;
    int ends = 0;
};

TEST_F(NewMessageReceiverTest, KnowsWhenATurnEndsThatItHearsOfLate) {
    const Guid opponent{5, 5};
    platform.On(GameCalls::CompactGame, [=](const Guid&, const GuidSignal& about) {
        CompactGame now;
        now.Id = about.Guid;
        now.PlayerDueTimes->Set(opponent, {1234, DateTimeKind::Utc});
        return CompactGameReplySignal(now);
    });
    std::int64_t end = 0;
    // Nobody pushes such a message here. The client makes it from the answer about the game.
    messages.AddListener<NotifyGameTurnTimeInfo>(
        [&](const NotifyGameTurnTimeInfo& times, bool) { end = times.PlayerDueTimes.value()[opponent].Ticks; });
    NewMessageReceiver::AskForMissingMessages();
    EXPECT_TRUE(Until([&] { return end == 1234; }));
}

TEST_F(NewMessageReceiverTest, AsksForMovesOfAnotherDeviceButNotAfterAnOwnTurn) {
    games.CurrentGame().Data->AwaitingInputFromPlayers = {identity.HalvexId()};
    NotifyGameTurnTimeInfo times;
    times.GameId = game;
    times.Quotas.emplace();
    times.PlayerDueTimes.emplace();
    const GamePtr shown = games.CurrentGame().Data, left = std::make_shared<Game>();
    // The requests add up over the three cases. Times that are awaited from the shown game cause
    // none, and with no game or another game awaited the client asks from 8 on, once each.
    for (const auto& [sentFrom, expected] : {std::pair{shown, ""}, {GamePtr(), "8 "}, {left, "8 8 "}}) {
        port.AwaitsTimesOf = sentFrom;
        platform.Push(identity.HalvexId(), times);
        Push({});
        EXPECT_EQ(asked, expected);
    }
}

TEST_F(NewMessageReceiverTest, AsksForWhatHasComeWhileTheDeviceSlept) {
    ASSERT_TRUE(Until([&] { return port.CaughtUp.IsResolved(); }));
    asked.clear();
    // Half a second is an ordinary frame. After 30 seconds the client no longer counts as caught
    // up and asks again.
    for (const double seconds : {0.5, 30.0}) {
        loop.RunFrame(seconds);
        EXPECT_EQ(port.CaughtUp.IsResolved(), seconds < 1);
    }
    EXPECT_TRUE(Until([&] { return asked == "8 "; }));
}

TEST_F(NewMessageReceiverTest, LoadsNoGameAnewFromAPlatformInTrouble) {
    Download download;
    platform.Faults.Failing = 100;
    // Number 8 never comes, so each of these moves shows the gap again. While the platform fails,
    // that must not lead to a load.
    for (int number = 9; number < 30; ++number) {
        Push({Text("x", number)});
        RunFor(2);
    }
    EXPECT_EQ(download.times, 0);

    platform.Faults.Failing = 0;
    RunFor(31);
    // The gap is still there but the platform answers again, so now the game is loaded, and only
    // once.
    for (int number = 30; number < 36; ++number) Push({Text("x", number)});
    EXPECT_EQ(download.times, 1);
}

TEST_F(NewMessageReceiverTest, KeepsTheOrderOfAGame) {
    // The 9 comes too early and is not kept. Only 8 is played, and the client asks for what
    // follows 7.
    Push({Text("9", 9), Text("8", 8)});
    EXPECT_EQ(heard, "8");
    EXPECT_EQ(asked, "8 ");
    // The 8 is known already and is skipped, so 9 is heard once.
    Push({Text("8", 8), Text("9", 9)});
    EXPECT_EQ(heard, "89");
    EXPECT_EQ(Sequence(), 9);

    // While a turn is on its way, it may come back as news.
    port.LastTurn = TurnOnItsWay{game};
    // The 10 is held back while the turn is on its way, but chat without a number passes.
    Push({Text("10", 10), Text("a")});
    EXPECT_EQ(heard, "89a");
    port.LastTurn = {};
    // Unlike the early 9, the 10 was kept, so it is played without being sent again.
    Push({});
    EXPECT_EQ(heard, "89a10");
    // When its answer is lost, the news is all there is.
    port.LastTurn = TurnOnItsWay{game, Rejected()};
    Push({Text("11", 11)});
    EXPECT_EQ(heard, "89a1011");
}

TEST_F(NewMessageReceiverTest, LeavesOutWhatItCannotRead) {
    Download download;
    // The three in the middle are an unknown kind, an id of the wrong type and no object at all.
    // None has a game number, so no move is lost and no load is needed.
    Push({Text("a"), R"({"MessageType":"Nobody.Knows"})", R"({"MessageID":7})", "5", Text("b")});
    EXPECT_EQ(heard, "ab");
    EXPECT_EQ(download.times, 0);
    // A move that is lost for good would leave another game here than there.
    Push({Text("!", 8)});
    EXPECT_EQ(download.times, 1);
}

TEST_F(NewMessageReceiverTest, LooksForTheNextGameWhenAnotherOneWasLoadedAnew) {
    struct NextGame : ports::GoToNextGameManager {
        void UpdateData() override { ++times; }
        int times = 0;
    } next;
    // The screen shows a copy under another id, so the failing move below belongs to a game that
    // is not on it.
    Game onScreen(*games.CurrentGame().Data, true, false);
    onScreen.Id = Guid{6, 6};
    Show(std::move(onScreen), identity.HalvexId(), true);
    // Showing a game may already have caused an update, which must not count.
    next.times = 0;
    Push({Text("!", 8)});
    EXPECT_GT(next.times, 0);
}

TEST_F(NewMessageReceiverTest, LoadsAGameAnewWhenAMessageStaysAway) {
    const std::string unknown =
        R"({"MessageType":"Nobody.Knows","GameMessageNumber":8,"GameId":")" + game.ToString() + "\"}";
    // Either 8 itself cannot be read, or 9 comes and 8 stays away. Both leave the client at 7.
    for (const std::string& sentAgain : {unknown, Text("9", 9)}) {
        Download download;
        platform.On(GameCalls::RequestGameMessages, [&](const Guid&, const IntegerSignal& first) {
            asked += std::to_string(first.Integer) + ' ';
            // Every request is answered with the same useless message, so asking again never
            // closes the gap.
            platform.Push(identity.HalvexId(), {sentAgain});
            return EmptySignal();
        });
        // The game before this one is being loaded already.
        games.SetCurrentGameGuid({});
        platform.Push(identity.HalvexId(), {sentAgain});
        EXPECT_TRUE(Until([&] { return download.times > 0; })) << sentAgain;
        RunFor(5);
        EXPECT_EQ(download.times, 1);
        // The client asks five times for 8 before it loads. The requests are cleared for the
        // second case.
        EXPECT_EQ(std::exchange(asked, {}), "8 8 8 8 8 ");
    }
}

TEST_F(NewMessageReceiverTest, AsksForNewsOfTheGameThatIsPlanned) {
    struct Plan : ports::PlanningModeManager {
        Guid GameId() const override { return real; }
        Guid real;
    } plan;
    plan.real = game;
    Game copy(*games.CurrentGame().Data, true, false);
    copy.Id = Guid{6, 6};
    // The shown copy has an id of its own, while the plan names the real game. The request must go
    // to the real one.
    Show(std::move(copy), identity.HalvexId(), true);
    Guid askedFor;
    platform.On(GameCalls::RequestGameMessages, [&](const Guid&, const IntegerSignal& first) {
        askedFor = first.GameId;
        return EmptySignal();
    });
    NewMessageReceiver::AskForMissingMessages();
    EXPECT_TRUE(Until([&] { return !askedFor.IsEmpty(); }));
    EXPECT_EQ(askedFor, game);
}

TEST_F(NewMessageReceiverTest, SurvivesHundredThousandDamagedMessages) {
    // Only chats would be heard: whatever changes the game has got through by mistake.
    const std::uint64_t before = HashOf(*games.CurrentGame().Data);
    const std::string good = Text("x", 8);
    // The fixed seed makes every run damage the same messages.
    std::mt19937 luck(1);
    for (int batch = 0; batch < 1000; ++batch) {
        std::string list = "[";
        for (int i = 0; i < 100; ++i) {
            std::string text = good;
            // The ten characters are mostly those that give JSON its structure, so the damage hits
            // the form of a message as often as its values.
            for (int change = 0; change < 3; ++change) text[luck() % text.size()] = "\"{}[]:,0x\\"[luck() % 10];
            // Broken JSON would hide the rest of its batch.
            if (!QJsonDocument::fromJson(QByteArray::fromStdString(text)).isObject()) text = R"({"GameId":[]})";
            list += (i > 0 ? "," : "") + text;
        }
        Bytes packed = ZipHelper::ZipText(list + ']');
        // Every fourth batch also gets one flipped bit in its packed bytes, to damage the packing
        // and not only the text.
        if (batch % 4 == 0) packed[luck() % packed.size()] ^= 1 << luck() % 8;
        const QByteArray bytes(reinterpret_cast<const char*>(packed.data()), static_cast<qsizetype>(packed.size()));
        news.Receive({{"serializedPackedMessages", QString::fromLatin1(bytes.toBase64())}});
        loop.RunFrame();
    }
    // At most the one real move, number 8, may have got through.
    EXPECT_LE(Sequence(), 8);
    EXPECT_EQ(HashOf(*games.CurrentGame().Data), before);
}

}  // namespace
}  // namespace ulvar
