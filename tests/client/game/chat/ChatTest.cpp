/*
 * Checks the chat of a game and the notes that players keep beside it, above all what happens when
 * the line to the platform fails. PlatformStandIn answers the calls, often with a Deferred that
 * the test settles later, so an answer can be late, lost or refused at a chosen moment. Lines and
 * notes must then be neither lost nor doubled, nor turn up in another game or for another person.
 * Some tests also show the real panels and check layout, scrolling and keys.
 */
#include "client/commands/core/GameHolder.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/foundation/input/Scroller.h"
#include "client/game/chat/GameChatManager.h"
#include "client/game/chat/NotesPanelManager.h"
#include "client/ports/online/PushedMessages.h"
#include "tests/client/support/GameRoomTest.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/SignedIn.h"
#include "tests/support/NewGames.h"

#include <QTemporaryDir>
#include <QTest>
#include <set>

namespace ulvar {
namespace {

class GameChatTest : public ScreenTest {
protected:
    GameChatTest() : ScreenTest({1920, 1080}) {
        scene.SetReferenceResolution({1920, 1080});
        identity.Id = SeatId(0);
        const auto game = std::make_shared<Game>(ReadyToStart(SettingsFor(4)));
        for (int seat = 0; seat < 4; seat++) game->Players[SeatId(seat)].Name = Names[seat];
        games.SetGame(game);
        // The platform has to know this call before Setup() below, which asks for the thread.
        platform.Accept(GameCalls::RequestChatThreadForGame);
        // Each line that is sent gets the reply of that moment, so a test can put a fresh Deferred
        // there before it sends and settle it later.
        platform.On(GameCalls::ChatInGame, [&](const ChatInGameSignal& signal) {
            sent = *signal.ChatThreadMessage->Message;
            return reply;
        });
        Show("Ulvar.Game", "ChatPanel", {{"manager", QVariant::fromValue(&chat)}});
        chat.Setup(game->Id, SeatId(0));
    }
    // Makes a line as it would come from the platform. The loop runs a little first, so that each
    // line has a later time than the one before; the order in the chat depends on it.
    ChatThreadMessage Written(int seat, const std::string& words) {
        loop.RunFor(0.1);
        ChatThreadMessage line;
        line.Message = words;
        line.TimeUTC = FrameLoop::UtcNow();
        line.Sender = SeatId(seat);
        return line;
    }

    // Markup, a line break and ten thousand letters: names that would upset the layout if they
    // were shown unchecked.
    const std::string Names[4]{"Mira", "Tomas", "<i>Juno</i>", "Li\nsa" + std::string(10'000, 'W')};
    ports::LPManager messages;
    GameHolder games;
    SignedIn identity;
    PlatformStandIn platform;
    std::string sent;
    Deferred<EmptySignal> reply;
    // Declared last, the chat is destroyed first, while the members above still exist.
    GameChatManager chat;
};

TEST_F(GameChatTest, WhatOthersWriteIsShownAsTheyWroteIt) {
    chat.AddChat(Written(1, "Hello!"));
    EXPECT_EQ(chat.Unread(), 1);
    chat.SetShown(true);
    EXPECT_EQ(chat.Unread(), 0);
    chat.AddChat(Written(2, "<size=900><b>me</b> & <img src='x'>"));
    chat.AddChat(Written(3, "Hi"));
    chat.AddChat(Written(9, "Nobody who plays"));
    loop.RunFor(0.2);
    EXPECT_TRUE(Find("<size=900><b>me</b> & <img src='x'>"));
    QQuickItem* head = Find("Author3")->parentItem();
    EXPECT_LE(head->childrenRect().right(), head->width()) << "even with the longest name";
    EXPECT_EQ(head->childItems().back()->property("text"), "") << "lines show no time";
    EXPECT_EQ(Find("Author3")->property("lineCount"), 1);

    EXPECT_TRUE(Find("Person3")) << "everybody who sits there";

    EXPECT_TRUE(chat.send("Good game"));
    EXPECT_EQ(sent, "Good game");
    EXPECT_FALSE(chat.send("  "));
    // True means here that the field may be emptied, not that something was sent, as the next
    // check shows.
    EXPECT_TRUE(chat.send("tramolquinesfarp")) << "the next line would begin with it";
    EXPECT_EQ(sent, "Good game") << "only support needs it";
    reply.Reject();
    loop.RunFor(0.2);
    SavePicture("chat");
    EXPECT_TRUE(Find("not sent"));
    // Three lines from players and the one that wasn't sent. The line from seat 9, where nobody
    // sits, isn't shown, and neither is the blank one.
    EXPECT_EQ(chat.Lines()->rowCount(), 4);
}

TEST_F(GameChatTest, TheNewestLineIsSeenWholeUntilTheUserScrollsUp) {
    QString newest;
    const auto write = [&](int words) {
        // The text is its own length repeated, so 3 gives "3 3 3".
        newest = QStringList(words, QString::number(words)).join(' ');
        chat.AddChat(Written(words % 4, newest.toStdString()));
    };
    const auto isSeenWhole = [&] {
        Picture();
        const QQuickItem* lines = Find("ChatLines");
        const QQuickItem* line = Find(newest);
        const QQuickItem* content = lines->property("contentItem").value<QQuickItem*>();
        const double top = lines->property("contentY").toDouble();
        const double spacing = lines->property("spacing").toDouble();
        // The top of the view may fall into the gap between two lines, so a second look is taken
        // one spacing further down.
        EXPECT_TRUE(content->childAt(1, top) || content->childAt(1, top + spacing)) << "a line is missing above";
        // The newest line counts as seen whole when its lower edge meets that of the list to
        // within a pixel.
        return std::abs(line->mapToItem(lines, {0, line->height()}).y() - lines->height()) < 1;
    };
    const auto resize = [&](QSize size) {
        scene.Window().resize(size);
        Picture();
    };
    // Mixes short and long lines: 17 words, then 34, 11, 28 and so on. None of the 29 lengths is 0
    // or comes twice.
    for (int i = 1; i < 30; i++) write(i * 17 % 40);
    chat.SetShown(true);
    EXPECT_TRUE(isSeenWhole());
    for (const int words : {70, 1, 30, 5, 50}) {
        write(words);
        EXPECT_TRUE(isSeenWhole()) << words;
    }
    for (const QSize size : {QSize(1920, 500), {1000, 1080}, {1920, 1080}}) {
        resize(size);
        EXPECT_TRUE(isSeenWhole()) << size.width() << " x " << size.height();
    }
    // As when a phone's keyboard comes.
    QQuickItem* panel = Find("ChatLines")->parentItem();
    panel->setHeight(panel->height() / 2);
    EXPECT_TRUE(isSeenWhole());

    const std::pair<const char*, std::function<void()>> ways[]{
        {"drag",
         [&] {
             const QPoint middle = Middle("ChatLines");
             Drag(middle, middle + QPoint(0, 300));
             Release(middle + QPoint(0, 300));
         }},
        {"wheel",
         [&] {
             const InputTypeHelper inputType;
             const FocusManager focus;
             const Steering steering;
             const QPointF middle = Middle("ChatLines");
             // 240 are two notches of a wheel, and a positive value scrolls up.
             QWheelEvent wheel(middle, middle, {}, {0, 240}, Qt::NoButton, {}, Qt::NoScrollPhase, false);
             QCoreApplication::sendEvent(&scene.Window(), &wheel);
             loop.RunFor(1);
             Picture();
         }},
        {"keys", [&] {
             Scroller().Push(*Find("ChatLines"), {0, 300});
         }}};
    int words = 60;
    for (const auto& [way, scrollUp] : ways) {
        SCOPED_TRACE(way);
        scrollUp();
        // Once people have scrolled up, a change of size must not throw them back to the end. A
        // new line does take them there.
        resize({1920, 500});
        EXPECT_FALSE(Find("ChatLines")->property("atYEnd").toBool());
        resize({1920, 1080});
        EXPECT_FALSE(Find("ChatLines")->property("atYEnd").toBool());
        write(words++);
        EXPECT_TRUE(isSeenWhole());
    }
    // A line comes while the list still moves, and then the keyboard.
    QMetaObject::invokeMethod(Find("ChatLines"), "flick", Q_ARG(qreal, 0), Q_ARG(qreal, 3000));
    loop.RunFor(0.1);
    EXPECT_TRUE(Find("ChatLines")->property("moving").toBool());
    write(words);
    EXPECT_TRUE(isSeenWhole());
    panel->setHeight(panel->height() / 2);
    EXPECT_TRUE(isSeenWhole());
}

TEST_F(GameChatTest, WhatIsWrittenWhileTheThreadLoadsStandsBehindIt) {
    const auto expect = [&](const QStringList& words) {
        QStringList lines;
        for (int row = 0; row < chat.Lines()->rowCount(); row++)
            lines << chat.Lines()->index(row, 0).data(Qt::UserRole).value<ChatLine>().Text;
        EXPECT_EQ(lines, words);
    };
    ChatThread thread;
    thread.AddChatMessage(Written(1, "Hello"));
    // A copy, so this thread keeps ending with "Hello" while the other one grows.
    const ChatThread early = thread;
    const ChatThreadMessage hi = Written(2, "Hi");
    thread.AddChatMessage(hi);
    chat.AddChat(hi);
    chat.send("Good luck");
    thread.AddChatMessage(Written(0, "Good luck"));
    chat.AddChat(Written(3, "To you, too"));

    // An answer older than what has come since is put in front of it. The full thread then brings
    // "Hi" and "Good luck" once more, which must not double them, and lacks "To you, too", which
    // must stay.
    chat.ShowThread(early);
    expect({"Hello", "Hi", "Good luck", "To you, too"});
    // The game is loaded anew.
    chat.ShowThread(thread);
    expect({"Hello", "Hi", "Good luck", "To you, too"});

    const auto other = std::make_shared<Game>(ReadyToStart(SettingsFor(4)));
    other->Id = {7, 7};
    games.SetGame(other);
    std::vector<Deferred<ChatThreadSignal>> answers;
    platform.On(GameCalls::RequestChatThreadForGame, [&](const GuidSignal&) { return answers.emplace_back(); });
    // Makes the chat ask for the thread of the first game again. That question is still open when
    // the chat moves on to the other game, so its answer has to be dropped.
    messages.HandleMessage(ports::LineIsBack(), false);
    chat.SetShown(true);
    Find("chatText")->setProperty("text", "Only for you");
    chat.Setup(other->Id, SeatId(0));
    chat.SetShown(true);
    EXPECT_EQ(Find("chatText")->property("text"), "");
    ChatThreadSignal late;
    late.ChatThread = thread;
    answers.at(0).Resolve(late);
    expect({});
}

TEST_F(GameChatTest, ItFollowsWhatThePlatformHasAndMarksWhatIsNew) {
    ChatThreadSignal has;
    has.ChatThread.emplace();
    const auto hear = [&](int seat, const char* words) { has.ChatThread->AddChatMessage(Written(seat, words)); };
    platform.On(GameCalls::RequestChatThreadForGame, [&](const GuidSignal&) { return Resolved(has); });
    const Guid game = games.Games.begin()->first;
    hear(1, "Before I came");
    // Leaving the game and coming back loads the thread anew. What it brings then doesn't count as
    // unread.
    chat.Setup({}, {});
    chat.Setup(game, SeatId(0));
    EXPECT_EQ(chat.Unread(), 0) << "it is old";

    // The answer is lost, and then the line.
    chat.send("Hello");
    hear(0, "Hello");
    // The platform has the line although its answer failed, so the chat must find it in the thread
    // instead of marking it as not sent.
    reply.Reject();
    const auto last = [&] {
        return chat.Lines()->index(chat.Lines()->rowCount() - 1, 0).data(Qt::UserRole).value<ChatLine>();
    };
    EXPECT_EQ(last().Text, "Hello");
    EXPECT_FALSE(last().NotSent);
    hear(2, "While the line was down");
    messages.HandleMessage(ports::LineIsBack(), false);
    EXPECT_EQ(last().Text, "While the line was down");
    EXPECT_EQ(chat.Lines()->rowCount(), 3);
    // The user's own "Hello" isn't counted.
    EXPECT_EQ(chat.Unread(), 1);

    // Somebody else was faster, if only by a moment that the platform's clock doesn't show.
    chat.send("Good luck");
    const ChatThreadMessage faster = Written(1, "Ready?");
    chat.AddChat(faster);
    EXPECT_EQ(last().Text, "Ready?");
    ChatThreadMessage second = Written(0, "Good luck");
    // With equal times the order of arrival decides, so the user's line moves behind the faster
    // one.
    second.TimeUTC = faster.TimeUTC;
    chat.AddChat(second);
    EXPECT_EQ(last().Text, "Good luck");
    // After a lost connection the platform repeats what wasn't heard.
    chat.send("You, too");
    const ChatThreadMessage repeated = Written(0, "You, too");
    chat.AddChat(Written(1, "Thanks"));
    // It comes last but was written before "Thanks", and its time puts it there.
    chat.AddChat(repeated);
    EXPECT_EQ(last().Text, "Thanks");
}

TEST_F(GameChatTest, OfTwoTriesTheOneThatWasLostStaysNotSent) {
    ChatThread thread;
    for (const bool comesWithThread : {false, true}) {
        SCOPED_TRACE(comesWithThread);
        const QString words = comesWithThread ? "Hello" : "Hi";
        reply = Deferred<EmptySignal>();
        chat.send(words);
        reply.Reject();
        // A Deferred is settled once, so the second try needs one of its own.
        reply = Deferred<EmptySignal>();
        chat.send(words);
        const ChatThreadMessage arrived = Written(0, words.toStdString());
        thread.AddChatMessage(arrived);
        comesWithThread ? chat.ShowThread(thread) : chat.AddChat(arrived);
        std::multiset<bool> areLost;
        for (int row = 0; row < chat.Lines()->rowCount(); row++) {
            const auto line = chat.Lines()->index(row, 0).data(Qt::UserRole).value<ChatLine>();
            if (line.Text == words) areLost.insert(line.NotSent);
        }
        // Exactly two lines have these words, one lost and one sent. The copy that arrived must
        // settle the second try and leave the first alone, whether it comes by itself or with the
        // thread.
        EXPECT_EQ(areLost, (std::multiset{false, true}));
    }
}

TEST_F(GameChatTest, WhatDidNotArriveIsStillThereAfterALookElsewhere) {
    const Guid game = games.Games.begin()->first;
    ChatThreadSignal has;
    has.ChatThread.emplace();
    platform.On(GameCalls::RequestChatThreadForGame, [&](const GuidSignal&) { return Resolved(has); });
    const auto comeBack = [&] {
        chat.Setup({}, {});
        EXPECT_EQ(chat.Lines()->rowCount(), 0);
        // The refusal comes while another place is open, and the line has to be marked all the
        // same.
        reply.Reject();
        chat.Setup(game, SeatId(0));
    };
    chat.send("Lost");
    chat.keep("Begun");
    comeBack();
    EXPECT_EQ(chat.begun(), "Begun");
    ASSERT_EQ(chat.Lines()->rowCount(), 1);
    EXPECT_TRUE(chat.Lines()->index(0, 0).data(Qt::UserRole).value<ChatLine>().NotSent);
    // Only the answer was lost.
    has.ChatThread->AddChatMessage(Written(0, "Lost"));
    // Now the thread has the line, so it replaces the one marked as lost instead of standing
    // beside it.
    comeBack();
    ASSERT_EQ(chat.Lines()->rowCount(), 1);
    EXPECT_FALSE(chat.Lines()->index(0, 0).data(Qt::UserRole).value<ChatLine>().NotSent);

    chat.send("Nobody else's business");
    // What one person left unsent or half written must not show up for the next. The one line left
    // comes from the platform.
    messages.HandleMessage(ports::SignedOut(), false);
    comeBack();
    EXPECT_EQ(chat.Lines()->rowCount(), 1);
    EXPECT_EQ(chat.begun(), "");
}

TEST_F(GameRoomTest, LettersGoIntoTheChatOnceItIsOpen) {
    Open("round-4");
    services.Games.CurrentGame().IsLocal = false;
    Click("Board");
    QString written;
    for (const char* word : {"Good", " luck"}) {
        Press(Qt::Key_P);
        loop.RunFor(0.5);
        for (const char letter : std::string(word)) QTest::keyClick(&scene.Window(), letter);
        Press(Qt::Key_Return);
        // The P that opens the chat isn't typed into it, and the text outlives Return and closing:
        // the second round adds " luck" to "Good".
        EXPECT_EQ(Find("chatText")->property("text"), written += word);
        Press(Qt::Key_Escape);
        EXPECT_FALSE(room.Chat.Shown());
    }
}

/// On a silent line people close their notes, and open them again at once.
TEST_F(ScreenTest, NotesStayUntilThePlatformHasTakenThem) {
    // The log tells what was lost.
    qInstallMessageHandler(nullptr);
    ports::LPManager messages;
    GameHolder games;
    PlatformStandIn platform;
    std::string online = "Old";
    Deferred<EmptySignal> answer;
    EmptySignal lost;
    lost.Error = "Timeout";
    platform.On(GameCalls::GetNotesForGame, [&](const EmptySignal&) {
        StringSignal reply;
        reply.String = online;
        return Resolved(reply);
    });
    // What is written reaches online when the test resolves the answer, not before. Each write
    // gets a new answer, so the test settles the latest one.
    platform.On(GameCalls::SetNotesForGame, [&](const StringSignal& notes) {
        answer = {};
        answer.Done([&online, text = *notes.String] { online = text; });
        return answer;
    });
    const auto game = std::make_shared<Game>();
    game->Id = {7, 7};
    game->MetaGameInfos.GameType = GameType::Casual;
    games.SetGame(game);
    games.SetCurrentGameGuid(game->Id);
    NotesPanelManager notes;
    // Closing sends the notes and opening shows them again. They must be editable at once, even
    // while the platform hasn't answered yet.
    const auto reopen = [&] {
        notes.Hide();
        notes.Show();
        EXPECT_TRUE(notes.IsEditable());
        return notes.Text().toStdString();
    };
    EXPECT_EQ(reopen(), "Old");
    const std::pair<const char*, std::function<void()>> retries[]{
        {"the line is back", [&] { messages.HandleMessage(ports::LineIsBack(), false); }},
        {"people close them once more", [&] { notes.Hide(); }}};
    for (const auto& [retry, tryAgain] : retries) {
        SCOPED_TRACE(retry);
        notes.write(retry);
        EXPECT_EQ(reopen(), retry) << "on its way";
        answer.Reject(lost);
        EXPECT_EQ(reopen(), retry) << "lost";
        // The panel shows the new text from its own memory, as the platform still has the old one.
        EXPECT_NE(online, retry);
        tryAgain();
        answer.Resolve({});
        EXPECT_EQ(online, retry);
        EXPECT_EQ(reopen(), retry);
    }

    // The line was silent when they were sent, and the user closes the window.
    notes.write("Silent");
    notes.Hide();
    // Stands for the moment before the window closes: the promise is settled once the platform has
    // answered for all that was unsent.
    const Promise<> all = notes.SendAll();
    answer.Resolve({});
    EXPECT_TRUE(all.IsResolved());
    EXPECT_EQ(reopen(), "Silent");

    notes.write("Refused");
    const Promise<> sent = notes.SendAll();
    answer.Reject();
    EXPECT_TRUE(sent.IsRejected());
    EXPECT_EQ(reopen(), "Refused");
    // The refused answer can't be resolved any more, so this one belongs to a new try, made since
    // by closing the panel.
    answer.Resolve({});
    EXPECT_EQ(online, "Refused");

    // The next person on the device has notes of their own.
    notes.write("Nobody else's business");
    notes.Hide();
    answer.Reject(lost);
    // The notes that never arrived are dropped with the person who wrote them, so there is nothing
    // left to send afterwards.
    messages.HandleMessage(ports::SignedOut(), false);
    online = "Theirs";
    EXPECT_EQ(reopen(), "Theirs");
    EXPECT_TRUE(notes.SendAll().IsResolved());

    // An open panel asks again for notes that have not come.
    notes.Hide();
    Promise<StringSignal> reply = Rejected(StringSignal());
    // The handler looks at reply when it is asked, so replacing reply changes the next answer. The
    // panel asks again by itself within the 6 seconds.
    platform.On(GameCalls::GetNotesForGame, [&](const EmptySignal&) { return reply; });
    notes.Show();
    EXPECT_FALSE(notes.IsEditable());
    reply = Resolved(StringSignal());
    loop.RunFor(6);
    EXPECT_TRUE(notes.IsEditable());
}

TEST_F(ScreenTest, EveryGameKeepsItsOwnNotes) {
    scene.SetReferenceResolution({1920, 1080});
    const QTemporaryDir disk;
    SavedGames saved(disk.path());
    ports::LPManager messages;
    GameHolder games;
    PlatformStandIn platform;
    std::map<Guid, std::string> online;
    std::function<void()> arrive;
    // Holds each answer back until arrive() is called. The text is fixed when the question is
    // asked, not when the answer is given.
    platform.On(GameCalls::GetNotesForGame, [&](const EmptySignal& question) {
        const Deferred<StringSignal> notes;
        StringSignal reply;
        reply.String = online[question.GameId];
        arrive = [=] { notes.Resolve(reply); };
        return notes;
    });
    platform.On(GameCalls::SetNotesForGame, [&](const StringSignal& notes) {
        online[notes.GameId] = *notes.String;
        return Resolved(EmptySignal());
    });
    InputTypeHelper inputType;
    const FocusManager focus;
    const Steering steering;
    NotesPanelManager notes;
    Show("Ulvar.Game", "NotesPanel", {{"manager", QVariant::fromValue(&notes)}});

    for (const GameType type : {GameType::Local, GameType::Casual}) {
        SCOPED_TRACE(NameOf(type));
        // The type is part of the id, so local and online games don't share notes.
        const std::array<Guid, 2> ids{Guid{1, static_cast<std::uint64_t>(type)},
                                      Guid{2, static_cast<std::uint64_t>(type)}};
        const auto open = [&](const Guid& id, bool isSlow = false) {
            const auto game = std::make_shared<Game>();
            game->Id = id;
            game->MetaGameInfos.GameType = type;
            games.SetGame(game);
            games.SetCurrentGameGuid(id);
            notes.Show();
            loop.RunFor(0.5);
            // A local game reads its notes from the disk, so no question waits for an answer. In
            // that first round arrive is still empty and can't be called.
            if (type != GameType::Local && !isSlow) arrive();
            loop.RunFor(0.5);
        };
        const auto kept = [&](const Guid& id) {
            return type == GameType::Local ? saved.Notes(id).toStdString() : online[id];
        };
        for (const Guid& id : ids) {
            open(id);
            Press(id == ids[0] ? Qt::Key_A : Qt::Key_B);
            Click("closeNotes");
            loop.RunFor(0.5);
        }
        open(ids[0]);
        Press(Qt::Key_C);
        // The panel is still open, so nothing but the end of the program makes it save. The C went
        // behind the A, which shows that the old text was loaded first.
        QMetaObject::invokeMethod(qGuiApp, "aboutToQuit");
        EXPECT_EQ(kept(ids[0]), "ac");
        EXPECT_EQ(kept(ids[1]), "b");
        notes.Hide();
        loop.RunFor(0.5);
        if (type == GameType::Local) continue;

        open(ids[0], true);
        // Opening the second game replaces arrive, so the first game's answer has to be kept here.
        // When it comes at last, it must not overwrite the notes now on the screen.
        const auto arriveLate = arrive;
        notes.Hide();
        open(ids[1]);
        arriveLate();
        EXPECT_EQ(notes.Text(), "b");
    }
    // A long text scrolls with the cursor.
    QQuickItem* field = Find("notes");
    field->setProperty("text", QString("A plan\n").repeated(100));
    // Seven characters a hundred times: 700 is the end of the text.
    field->setProperty("cursorPosition", 700);
    Picture();
    const QQuickItem* page = scene.Window().activeFocusItem();
    EXPECT_LT(page->mapToItem(field, page->property("cursorRectangle").toRectF().center()).y(), field->height());
}

}  // namespace
}  // namespace ulvar
