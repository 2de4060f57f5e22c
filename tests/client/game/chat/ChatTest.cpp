#include "client/commands/core/GameHolder.h"
#include "client/game/chat/GameChatManager.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"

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
    loop.RunFor(0.2);
    EXPECT_TRUE(Find("<size=900><b>me</b> & <img src='x'>"));

    EXPECT_TRUE(chat.send("Good game"));
    EXPECT_EQ(sent, "Good game");
    EXPECT_FALSE(chat.send("  "));
    reply.Reject();
    loop.RunFor(0.2);
    SavePicture("chat");
    EXPECT_TRUE(Find("not sent"));
}

}  // namespace
}  // namespace ulvar
