/*
 * Checks that calls to a port go to its youngest living implementation, or do no harm when there
 * is none, and that pushed messages reach just the listeners registered for their type, in the
 * order of registration.
 */
#include "client/ports/game/Panels.h"
#include "client/ports/game/Players.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/SocialMessages.h"

#include <gtest/gtest.h>

namespace ulvar::ports {
namespace {

TEST(Ports, TheYoungestIsInUseAndNobodyDoesNothing) {
    struct Prompt : CallToActionManager {
        void SetCallToAction(const QString& text, bool) override { shown = text; }
        QString shown;
    };
    const auto say = [](const char* text) { CallToActionManager::Instance().SetCallToAction(text, true); };

    say("Nobody listens");
    Prompt first;
    {
        Prompt second;
        say("To the second");
        EXPECT_EQ(second.shown, "To the second");
    }
    // The second prompt went out of scope with its block, so the first one is in use again.
    say("To the first");
    EXPECT_EQ(first.shown, "To the first");

    EXPECT_TRUE(PlayerInfoManager::Instance().GetPlayerInfo({}).AnimateResources({}, {}, true).IsResolved());
}

TEST(Ports, PushedMessagesReachTheListenersOfTheirKind) {
    LPManager messages;
    std::string heard;
    messages.AddListener<NotifyEndTurnMessage>([&](const NotifyEndTurnMessage&, bool) { heard += "first "; });
    messages.AddListener<NotifyEndTurnMessage>(
        [&](const auto&, bool priority) { heard += priority ? "now" : "later"; });
    messages.AddListener<NotifyAiTakeOverMessage>([&](const auto&, bool) { heard += "wrong"; });

    messages.HandleMessage(NotifyEndTurnMessage(), true);
    // Nobody has registered for this type, so the text heard must stay as the message before left
    // it.
    messages.HandleMessage(NotifyNewChatMessage(), true);
    EXPECT_EQ(heard, "first now");
}

}  // namespace
}  // namespace ulvar::ports
