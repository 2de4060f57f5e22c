#include "client/core/Preferences.h"
#include "client/menu/lobby/LobbyChat.h"
#include "client/ports/online/PushedMessages.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/SignedIn.h"

#include <QTest>

namespace ulvar {
namespace {

const Guid WriterId{1, 1};
const Guid TomasId{2, 2};
const Guid ChatLobby{3, 3};

ChatThreadMessage Written(const Guid& sender, const std::string& author, const std::string& words) {
    ChatThreadMessage line;
    line.Sender = sender;
    line.Author = author;
    line.Message = words;
    line.TimeUTC = FrameLoop::UtcNow();
    return line;
}

class ChatTest : public ScreenTest {
protected:
    ChatTest() : ScreenTest({1040, 640}) {
        scene.SetReferenceResolution({1040, 640});
        self.Id = WriterId;
        platform.On(LobbyCalls::SendLobbyChatMessage, [this](const ChatMessageSignal& signal) -> Promise<EmptySignal> {
            sent.push_back(signal.ChatThreadMessage->Message.value());
            return reply;
        });
        QQuickItem& view = Show("Ulvar.Menu", "ChatView", {{"manager", QVariant::fromValue<ChatManager*>(&chat)}});
        view.setSize({1040, 640});
    }

    static ChatThread Thread(int lines) {
        ChatThread thread;
        thread.ChatThreadId = "lobbychat" + ChatLobby.ToString();
        for (int i = 0; i < lines; i++) thread.AddChatMessage(Written(TomasId, "Tomas", "Line " + std::to_string(i)));
        return thread;
    }
    void Push(const Guid& lobby, const ChatThreadMessage& line, ChatTargetType type = ChatTargetType::Lobby) {
        NotifyNewChatMessage message;
        message.ChatThreadId = "lobbychat" + lobby.ToString();
        message.TargetType = type;
        message.Msg = line;
        messages.HandleMessage(message, false);
        loop.RunFor(0.1);
    }
    // Row 0 is the newest line. The result holds markup and more than the bare message, so callers
    // search in it instead of comparing it.
    std::string Words(int row) {
        return chat.Lines()->index(row, 0).data(Qt::UserRole).value<WrittenLine>().Words().toStdString();
    }
    void Write(const QString& text) {
        Find("ChatWords")->setProperty("text", text);
        Click("ChatSend");
    }

    ports::LPManager messages;
    SignedIn self;
    PlatformStandIn platform;
    // Answers every send until it is replaced. Once settled it settles later sends at once, so a
    // test assigns {} where an answer has to stay open.
    Deferred<EmptySignal> reply;
    std::vector<std::string> sent;
    LobbyChat chat{ChatTargetType::Lobby};
};

TEST_F(ChatTest, LinesOfThisLobbyAloneArriveAndOwnOnesOnce) {
    chat.Open(Thread(1), ChatLobby);
    // Three lines that must not show: one of another lobby, one for another kind of target, and
    // one of the user's own that this chat has not sent.
    Push({4, 4}, Written(TomasId, "Tomas", "Elsewhere"));
    Push(ChatLobby, Written(TomasId, "Tomas", "To everybody"), ChatTargetType::Global);
    Push(ChatLobby, Written(WriterId, "Mira", "Mine"));
    EXPECT_EQ(chat.Lines()->rowCount(), 1);
    Push(ChatLobby, Written(TomasId, "Tomas", "Here"));
    EXPECT_EQ(chat.Lines()->rowCount(), 2);
    // On a slow line the thread overtakes the news.
    const ChatThread thread = Thread(3);
    chat.Open(thread, ChatLobby);
    Push(ChatLobby, thread.ChatMessages.back());
    EXPECT_EQ(chat.Lines()->rowCount(), 3);
}

TEST_F(ChatTest, EverybodySeesTheSameOrder) {
    chat.Open(Thread(0), ChatLobby);
    Write("Mine");
    reply.Resolve({});
    Push(ChatLobby, Written(TomasId, "Tomas", "Faster"));
    EXPECT_NE(Words(0).find("Faster"), std::string::npos);
    // The platform put the own line after Tomas's. Its news moves the line that is already there
    // to the top, so there are still two rows.
    Push(ChatLobby, Written(WriterId, "Mira", "Mine"));
    EXPECT_NE(Words(0).find("Mine"), std::string::npos);
    EXPECT_EQ(chat.Lines()->rowCount(), 2);
}

TEST_F(ChatTest, LinesStandInThePlatformsOrderHoweverTheyArrive) {
    const ChatThread thread = [] {
        ChatThread whole = Thread(3);
        whole.AddChatMessage(Written(WriterId, "Mira", "Mine"));
        for (int i = 4; i < 7; i++) whole.AddChatMessage(Written(TomasId, "Tomas", "Line " + std::to_string(i)));
        return whole;
    }();
    const auto expect = [&] {
        ASSERT_EQ(chat.Lines()->rowCount(), 7);
        for (int row = 0; row < 7; row++) {
            const std::string& words = *thread.ChatMessages[static_cast<std::size_t>(6 - row)].Message;
            EXPECT_NE(Words(row).find(words), std::string::npos) << row;
        }
    };
    chat.Open(Thread(3), ChatLobby);
    Write("Mine");
    reply.Resolve({});
    // Numbers 5 and 4 overtake the user's own line, which is number 3, and must still end above
    // it. The older thread opened afterwards lacks all four and must not remove them.
    for (const std::size_t number : {5, 4, 3, 6}) Push(ChatLobby, thread.ChatMessages[number]);
    expect();
    // A thread that the platform has sent before those lines.
    chat.Open(Thread(3), ChatLobby);
    expect();
}

TEST_F(ChatTest, WhatIsWrittenWhileAThreadIsOnItsWayJoinsIt) {
    for (const std::size_t known : {0, 2, 3}) {
        SCOPED_TRACE(known);
        chat.Clear();
        chat.Await();
        ChatThread thread = Thread(3);
        // Pushed before the thread is cut, as the cut takes this line away. With 0 known lines it
        // stands alone; with 2 it is added as the third; with 3 the thread already has it, and it
        // must not be doubled.
        Push({}, thread.ChatMessages.back());
        thread.ChatMessages.resize(known);
        chat.Open(thread);
        EXPECT_EQ(chat.Lines()->rowCount(), known == 0 ? 1 : 3);
        EXPECT_NE(Words(0).find("Line 2"), std::string::npos);
    }
}

TEST_F(ChatTest, NothingIsLostOrDoubledHoweverAnswersAndNewsOvertakeEachOther) {
    // Tomas says A and C, and the user B, which is sent (S) and answered (R). The thread (T) was read before or after.
    for (const std::size_t old : {0, 2}) {
        ChatThread whole = Thread(static_cast<int>(old));
        whole.AddChatMessage(Written(TomasId, "Tomas", "A"));
        whole.AddChatMessage(Written(WriterId, "Mira", "B"));
        whole.AddChatMessage(Written(TomasId, "Tomas", "C"));
        // Lines made in quick succession can carry the same time. Adding 1, 2, 3 and so on makes
        // each later than the one before.
        for (std::size_t i = 0; i < whole.ChatMessages.size(); i++) whole.ChatMessages[i].TimeUTC.Ticks += 1 + i;
        std::string order = "ABCRST";
        do {
            for (std::size_t known = 0; known <= 3; known++) {
                const auto isBefore = [&](char one, char other) { return order.find(one) < order.find(other); };
                // News and answer cannot come before the line is sent, nor can a thread that holds
                // B, which is known from 2 on. Of the 720 orders 240 are left for 0 and 1 known
                // lines and 180 for 2 and 3, so 840 rounds for each value of old.
                if (!isBefore('S', 'B') || !isBefore('S', 'R')) continue;
                if (known >= 2 && !isBefore('S', 'T')) continue;
                SCOPED_TRACE(order + ", " + std::to_string(old) + " old lines and " + std::to_string(known));
                // Makes the chat forget the lines of the round before, which would otherwise be
                // found in this one.
                messages.HandleMessage(ports::SignedOut(), false);
                chat.Open(Thread(0), ChatLobby);
                reply = {};
                for (const char step : order) {
                    ChatThread thread = whole;
                    thread.ChatMessages.resize(old + known);
                    switch (step) {
                    case 'S': chat.send("B"); break;
                    case 'R': reply.Resolve({}); break;
                    case 'T': chat.Open(thread, ChatLobby); break;
                    default: chat.Add(whole.ChatMessages[old + static_cast<std::size_t>(step - 'A')]);
                    }
                }
                std::string words;
                for (int row = chat.Lines()->rowCount() - 1; row >= 0; row--)
                    words += *chat.Lines()->index(row, 0).data(Qt::UserRole).value<WrittenLine>().Line->Message + "/";
                ASSERT_EQ(words, old == 0 ? "A/B/C/" : "Line 0/Line 1/A/B/C/");
            }
        } while (std::ranges::next_permutation(order).found);

        // News of a line that came with its thread are none of the same words said again.
        chat.Open(whole, ChatLobby);
        reply = {};
        // A second B is now on its way while the first is in the thread. The news below belongs to
        // the first, so the second is still unanswered when it is rejected, and must be marked.
        chat.send("B");
        chat.Add(whole.ChatMessages[old + 1]);
        reply.Reject();
        EXPECT_TRUE(chat.Lines()->index(0, 0).data(Qt::UserRole).value<WrittenLine>().IsNotSent);
    }
}

TEST_F(ChatTest, WordsLeaveAtOnceAndAreMarkedWhenTheyAreLost) {
    chat.Open(Thread(3), ChatLobby);
    loop.RunFor(0.1);
    Write("Fine by me");
    EXPECT_EQ(Find("ChatWords")->property("text"), "");
    // What is typed meanwhile outlasts whatever happens to the lobby.
    for (const char letter : std::string("And then")) QTest::keyClick(&scene.Window(), letter);
    reply.Reject();
    loop.RunFor(0.1);
    EXPECT_TRUE(Find("not sent"));
    // Five lines of the thread and the lost one make six. The lost line is kept, but not sent
    // again by itself.
    chat.Open(Thread(5), ChatLobby);
    loop.RunFor(0.1);
    EXPECT_TRUE(Find("not sent"));
    EXPECT_EQ(chat.Lines()->rowCount(), 6);
    EXPECT_EQ(Find("ChatWords")->property("text"), "And then");
    EXPECT_EQ(sent, std::vector<std::string>{"Fine by me"});

    // The same words have arrived once, but not the second time.
    ChatThread heard = Thread(5);
    heard.AddChatMessage(Written(WriterId, "Mira", "Fine by me"));
    chat.Open(heard, ChatLobby);
    EXPECT_EQ(chat.Lines()->rowCount(), 6);
    loop.RunFor(1);
    // The reply is still the rejected one, so this line is lost at once. The thread knows the
    // words from a second earlier, but that is another line: six and the lost one make seven. When
    // the thread brings the second one too, it takes the place of the lost line, and there are
    // still seven.
    chat.send("Fine by me");
    const ChatThreadMessage again = Written(WriterId, "Mira", "Fine by me");
    chat.Open(heard, ChatLobby);
    EXPECT_EQ(chat.Lines()->rowCount(), 7);
    // Or only the reply was lost.
    heard.AddChatMessage(again);
    chat.Open(heard, ChatLobby);
    EXPECT_EQ(chat.Lines()->rowCount(), 7);

    chat.Open({.ChatThreadId = "another"}, {5, 5});
    EXPECT_EQ(Find("ChatWords")->property("text"), "");
}

TEST_F(ChatTest, WhatDidNotArriveIsStillThereAfterALookElsewhere) {
    const auto lookElsewhere = [&](bool atAnotherThread) {
        atAnotherThread ? chat.Open({.ChatThreadId = "another"}, {4, 4}) : chat.Clear();
    };
    for (const int steps : {0, 1, 2}) {
        SCOPED_TRACE("the answer is lost after so many steps: " + std::to_string(steps));
        ChatThread thread = Thread(2);
        chat.Open(thread, ChatLobby);
        reply = {};
        Write("Lost");
        // The answer is lost before people look elsewhere, while they are there, or after they are
        // back. In each case the line has to be found as not sent when the thread is open again.
        if (steps == 0) reply.Reject();
        lookElsewhere(steps == 1);
        if (steps == 1) reply.Reject();
        chat.Open(thread, ChatLobby);
        if (steps == 2) reply.Reject();
        ASSERT_EQ(chat.Lines()->rowCount(), 3);
        EXPECT_TRUE(chat.Lines()->index(0, 0).data(Qt::UserRole).value<WrittenLine>().IsNotSent);

        // Only the answer was lost.
        lookElsewhere(true);
        thread.AddChatMessage(Written(WriterId, "Mira", "Lost"));
        chat.Open(thread, ChatLobby);
        ASSERT_EQ(chat.Lines()->rowCount(), 3);
        EXPECT_FALSE(chat.Lines()->index(0, 0).data(Qt::UserRole).value<WrittenLine>().IsNotSent);

        Write("Nobody else's business");
        lookElsewhere(steps == 1);
        // Lost words are forgotten with the sign-out, so that whoever comes next does not find
        // them. The three lines of the thread are left.
        messages.HandleMessage(ports::SignedOut(), false);
        chat.Open(thread, ChatLobby);
        EXPECT_EQ(chat.Lines()->rowCount(), 3);
        chat.Clear();
    }
}

TEST_F(ChatTest, NastyWordsStayInTheirPlace) {
    ChatThread thread = Thread(1);
    const std::string letters(3000, 'w');
    for (const auto& [author, words] :
         std::vector<std::pair<std::string, std::string>>{{"<img src=x>", "<h1>Big</h1> & <b>bold</b>"},
                                                          {"\u202Eesrever", "\u05E9\u05DC\u05D5\u05DD 12"},
                                                          {"Two\nlines", "one\ntwo"},
                                                          {"", ""},
                                                          {letters, letters}}) {
        thread.AddChatMessage(Written(TomasId, author, words));
    }
    thread.AddChatMessage(Written(TomasId, "Tomas", "Please enable <b>Turn order by passing</b>."));
    thread.AddChatMessage(Written(WriterId, "Mira", "Fine by me."));
    chat.Open(thread, ChatLobby);
    loop.RunFor(0.2);
    SavePicture("chat-nasty");
    // Of eight lines row 6 is the second oldest, the one with the headline. Its h1 and its & are
    // escaped while the b stays markup, as the line about turn order needs it.
    EXPECT_NE(Words(6).find("&lt;h1&gt;Big&lt;/h1&gt; &amp; <b>bold</b>"), std::string::npos) << Words(6);
}

TEST_F(ChatTest, ReadersOfOldLinesStayThere) {
    chat.Open(Thread(2000), ChatLobby);
    loop.RunFor(0.2);
    // The view puts U+2068 and U+2069 around the words, which isolate their writing direction, so
    // the search has to include them. The result is the height in the scene, or -1 if there is no
    // such line.
    const auto placeOf = [&](const char* words) {
        const QQuickItem* line = Find(QChar(0x2068) + QString(words) + QChar(0x2069));
        return line ? line->mapToScene({}).y() : -1;
    };
    const double foot = placeOf("Line 1999");
    Push(ChatLobby, Written(TomasId, "Tomas", "Newest"));
    EXPECT_EQ(placeOf("Newest"), foot);

    // Pulls the list down towards older lines. A new line then must not move what is being read,
    // whereas before, at the foot, it took the place of the last one.
    QTest::mousePress(&scene.Window(), Qt::LeftButton, {}, {500, 100});
    for (int y = 100; y <= 500; y += 20) QTest::mouseMove(&scene.Window(), {500, y});
    loop.RunFor(1);
    // After a rest it stays where it is.
    QTest::mouseRelease(&scene.Window(), Qt::LeftButton, {}, {500, 500}, 150);
    loop.RunFor(3);
    SavePicture("chat-scrolled");
    const double before = placeOf("Line 1990");
    Push(ChatLobby, Written(TomasId, "Tomas", "Later"));
    EXPECT_EQ(placeOf("Line 1990"), before);
}

TEST_F(ChatTest, WhatPeopleAreWritingWaitsWithItsThread) {
    const auto words = [&] { return Find("ChatWords")->property("text").toString(); };
    chat.Open(Thread(1), ChatLobby);
    Find("ChatWords")->setProperty("text", "Half a");
    // They are led elsewhere, and write to others meanwhile.
    chat.Clear();
    EXPECT_EQ(words(), "");
    chat.Open({.ChatThreadId = "another"}, {4, 4});
    Write("Sent");
    chat.Open(Thread(1), ChatLobby);
    EXPECT_EQ(words(), "Half a");
    chat.Open({.ChatThreadId = "another"}, {4, 4});
    EXPECT_EQ(words(), "");
    messages.HandleMessage(ports::SignedOut(), false);
    chat.Open(Thread(1), ChatLobby);
    EXPECT_EQ(words(), "");
}

}  // namespace
}  // namespace ulvar
