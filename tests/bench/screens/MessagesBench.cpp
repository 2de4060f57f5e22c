#include "client/foundation/media/CloudAssetRepository.h"
#include "client/menu/messages/MessagesManager.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/PushedMessages.h"
#include "tests/bench/screens/DrawnFrames.h"
#include "tests/client/support/PlatformStandIn.h"

#include <QTemporaryDir>

/// What a frame of a thread with 2,000 lines costs without a graphics card, beside 500 other threads.
namespace ulvar {
namespace {

const Guid Reader{1, 1};
const Guid Writer{2, 0};

ChatThreadMessage LineOf(int number) {
    ChatThreadMessage line;
    line.Message = "Line " + std::to_string(number);
    for (int i = 0; i < number * 7 % 40; i++) *line.Message += " and so on";
    line.TimeUTC = FrameLoop::UtcNow();
    line.Sender = number % 3 ? Writer : Reader;
    return line;
}

struct ManyLetters : PlatformStandIn, ports::HalvexIdentityManager {
    ManyLetters() {
        On(SocialCalls::MyChatThreadInfosWithFriends, [](const EmptySignal&) {
            ChatThreadInfosWithFriendsSignal all;
            all.ChatThreadWithFriendInfos.emplace();
            for (std::uint64_t i = 0; i < 500; i++) {
                const Guid id{2, i};
                all.ChatThreadWithFriendInfos->push_back(
                    {ChatThreadMarker{.ChatThreadId = MessagesManager::ThreadOf(Reader, id).toStdString()},
                     FriendInfo{.HalvexAccountID = id, .DisplayName = "Friend " + std::to_string(i)}});
            }
            return Resolved(all);
        });
        On(SocialCalls::RequestChatThreadForUser, [](const GuidSignal&) {
            ChatThreadSignal reply;
            reply.ChatThread.emplace().ChatThreadId = MessagesManager::ThreadOf(Reader, Writer).toStdString();
            for (int i = 0; i < 2000; i++) reply.ChatThread->AddChatMessage(LineOf(i));
            return Resolved(reply);
        });
    }
    Guid HalvexId() const override { return Reader; }
    Promise<QString> RegisterOrLogin() override { return Resolved(QString()); }
};

struct ThreadOnScreen {
    ThreadOnScreen() {
        QQuickItem& page = scene.Add(
            {SceneLayer::Screens, "Ulvar.Menu", "MessagesPage", {{"manager", QVariant::fromValue(&messages)}}});
        messages.Open();
        messages.Page()->Enter();
        messages.openThread(MessagesManager::ThreadOf(Reader, Writer));
        for (int i = 0; i < 60; i++) frames.Next();
        lines = page.findChild<QQuickItem*>("ChatLines");
    }

    FrameLoop loop;
    Scene scene;
    QTemporaryDir folder;
    CloudAssetRepository pictures{folder.path()};
    ports::LPManager news;
    ManyLetters platform;
    MessagesManager messages;
    DrawnFrames frames{loop, scene};
    QQuickItem* lines = nullptr;
};

void ScrollingMessages(benchmark::State& state) {
    ThreadOnScreen screen;
    Frames frames{state, {}};
    int frame = 0;
    for (auto _ : state) {
        const int place = frame++ % 600;
        screen.lines->setProperty("contentY", -700 - 90 * (place < 300 ? place : 600 - place));
        frames.Add(screen.frames.Next());
    }
}
BENCHMARK(ScrollingMessages)->UseManualTime()->Unit(benchmark::kMillisecond);

void MessageThatArrives(benchmark::State& state) {
    ThreadOnScreen screen;
    Frames frames{state, {}};
    NotifyNewChatMessage message;
    message.ChatThreadId = MessagesManager::ThreadOf(Reader, Writer).toStdString();
    for (auto _ : state) {
        message.Msg = LineOf(static_cast<int>(frames.seconds.size()));
        message.Msg->Sender = Writer;
        QElapsedTimer change;
        change.start();
        screen.messages.NewChatMessageReceived(message);
        const double changing = static_cast<double>(change.nsecsElapsed()) * 1e-9;
        frames.Add(changing + screen.frames.Next());
    }
}
BENCHMARK(MessageThatArrives)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ulvar
