#include "client/ports/commands/Lifecycle.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Players.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/actions/IUlvarMessageManager.h"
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
    say("To the first");
    EXPECT_EQ(first.shown, "To the first");

    EXPECT_TRUE(PlayerInfoManager::Instance().GetPlayerInfo({}).AnimateResources({}, {}, true, true).IsResolved());
    EXPECT_TRUE(GameLifecycle::Instance().DisplayReadyToPlay({})->Execute().IsResolved());
}

/// What a report or question of the engine looks like when it is kept for later.
struct Kept {
    virtual ~Kept() = default;
};
#define KEPT(Operation, ...)                                                                                 \
    struct Operation##Kept : Kept {                                                                          \
        explicit Operation##Kept(OPERATION_PARAMETERS(__VA_ARGS__)) : OPERATION_INITIALIZERS(__VA_ARGS__) {} \
        OPERATION_MEMBERS(__VA_ARGS__)                                                                       \
    };
#define DISPLAY KEPT
#define INTERACTION(Kind, ...) KEPT(Interaction##Kind, __VA_ARGS__)
#define REQUEST KEPT
#include "rules/actions/PortOperations.inc"

struct KeepingPort : IUlvarMessageManager {
#define KEEP(Operation, ...)                                                                 \
    void Operation(OPERATION_PARAMETERS(__VA_ARGS__)) override {                             \
        kept.push_back(std::make_unique<Operation##Kept>(OPERATION_ARGUMENTS(__VA_ARGS__))); \
    }
#define DISPLAY KEEP
#define INTERACTION(Kind, ...) KEEP(Interaction##Kind, __VA_ARGS__)
#define REQUEST KEEP
#include "rules/actions/PortOperations.inc"
    std::vector<std::unique_ptr<Kept>> kept;
};

TEST(Ports, EveryOperationOfTheEngineCanBeMadeFromTheList) {
    KeepingPort port;
    IUlvarMessageManager& engineSide = port;
    std::vector<Coordinate> locations{{1, 2}, {3, 4}};
    engineSide.DisplayFormFederation({}, locations);
    locations.clear();
    EXPECT_EQ(dynamic_cast<DisplayFormFederationKept&>(*port.kept.at(0)).Locations.size(), 2u);
}

TEST(Ports, PushedMessagesReachTheListenersOfTheirKind) {
    LPManager messages;
    std::string heard;
    messages.AddListener<NotifyEndTurnMessage>([&](const NotifyEndTurnMessage&, bool) { heard += "first "; });
    messages.AddListener<NotifyEndTurnMessage>(
        [&](const auto&, bool priority) { heard += priority ? "now" : "later"; });
    messages.AddListener<NotifyAiTakeOverMessage>([&](const auto&, bool) { heard += "wrong"; });

    messages.HandleMessage(NotifyEndTurnMessage(), true);
    messages.HandleMessage(NotifyNewChatMessage(), true);
    EXPECT_EQ(heard, "first now");
}

}  // namespace
}  // namespace ulvar::ports
