#include "client/commands/core/GameHolder.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/game/chat/GameChatManager.h"
#include "client/game/chat/NotesPanelManager.h"
#include "client/ports/online/PushedMessages.h"
#include "tests/client/support/GameRoomTest.h"
#include "tests/client/support/PlatformStandIn.h"

#include <QTemporaryDir>
#include <QTest>

namespace ulvar {
namespace {

TEST_F(ScreenTest, WhatOthersWriteIsShownAsTheyWroteIt) {
    scene.SetReferenceResolution({1920, 1080});
    GameHolder games;
    PlatformStandIn platform;
    std::string sent;
    Deferred<EmptySignal> reply;
    platform.On(GameCalls::ChatInGame, [&](const ChatInGameSignal& signal) {
        sent = *signal.ChatThreadMessage->Message;
        return reply;
    });
    GameChatManager chat;
    Show("Ulvar.Game", "ChatPanel", {{"manager", QVariant::fromValue(&chat)}});
    chat.Setup("Mira", {1, 1}, 0, true, {2, 1});
    chat.AddChat("Hello!", 1, "Tomas", true, loop.UtcNow());
    EXPECT_EQ(chat.Unread(), 1);
    chat.SetShown(true);
    EXPECT_EQ(chat.Unread(), 0);
    chat.AddChat("<size=900><b>me</b> & <img src='x'>", 2, "<i>Juno</i>", true, loop.UtcNow());
    chat.AddChat("Hi", 3, "Li\nsa" + QString(10'000, 'W'), true, loop.UtcNow());
    loop.RunFor(0.2);
    EXPECT_TRUE(Find("<size=900><b>me</b> & <img src='x'>"));
    QQuickItem* head = Find("Author3")->parentItem();
    EXPECT_LE(head->childrenRect().right(), head->width()) << "the time stands beside the longest name";
    EXPECT_EQ(Find("Author3")->property("lineCount"), 1);

    EXPECT_TRUE(chat.send("Good game"));
    EXPECT_EQ(sent, "Good game");
    EXPECT_FALSE(chat.send("  "));
    reply.Reject();
    loop.RunFor(0.2);
    SavePicture("chat");
    EXPECT_TRUE(Find("not sent"));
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
        EXPECT_EQ(Find("chatText")->property("text"), written += word);
        Press(Qt::Key_Escape);
        EXPECT_FALSE(room.Chat.Shown());
    }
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
    NotesPanelManager notes;
    Show("Ulvar.Game", "NotesPanel", {{"manager", QVariant::fromValue(&notes)}});

    for (const GameType type : {GameType::Local, GameType::Casual}) {
        SCOPED_TRACE(NameOf(type));
        const std::array<Guid, 2> ids{Guid{1, static_cast<std::uint64_t>(type)},
                                      Guid{2, static_cast<std::uint64_t>(type)}};
        const auto open = [&](const Guid& id) {
            const auto game = std::make_shared<Game>();
            game->Id = id;
            game->MetaGameInfos.GameType = type;
            games.SetGame(game);
            games.SetCurrentGameGuid(id);
            notes.Show();
            loop.RunFor(0.5);
            if (type != GameType::Local) arrive();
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
        Press(Qt::Key_End);
        Press(Qt::Key_C);
        QMetaObject::invokeMethod(qGuiApp, "aboutToQuit");
        EXPECT_EQ(kept(ids[0]), "ac");
        EXPECT_EQ(kept(ids[1]), "b");
        notes.Hide();
        loop.RunFor(0.5);
    }
}

}  // namespace
}  // namespace ulvar
