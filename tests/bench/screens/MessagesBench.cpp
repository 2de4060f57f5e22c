/*
 * Measures frames of the messages page with one long thread open. ManyLetters is both the server
 * and the signed-in identity: it lists the threads with friends and answers a request for one with
 * its lines. ThreadOnScreen shows the page, opens the thread between Reader and Writer and keeps
 * hold of its list. The changes then open the thread again, scroll it or add a line.
 */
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
// The same id as the first of the friends below, so the thread that is opened is also one of those
// listed.
const Guid Writer{2, 0};

ChatThreadMessage LetterOf(int number) {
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
        // Gives the same thread whoever is asked for, and builds its lines anew for each request
        // rather than keeping them.
        On(SocialCalls::RequestChatThreadForUser, [](const GuidSignal&) {
            ChatThreadSignal reply;
            reply.ChatThread.emplace().ChatThreadId = MessagesManager::ThreadOf(Reader, Writer).toStdString();
            for (int i = 0; i < 2000; i++) reply.ChatThread->AddChatMessage(LetterOf(i));
            return Resolved(reply);
        });
    }
    Guid HalvexId() const override { return Reader; }
    // Already resolved, so whoever waits for the login can go on without a real one.
    Promise<QString> RegisterOrLogin() override { return Resolved(QString()); }
};

struct ThreadOnScreen {
    ThreadOnScreen() {
        QQuickItem& page = scene.Add(
            {SceneLayer::Screens, "Ulvar.Menu", "MessagesPage", {{"manager", QVariant::fromValue(&messages)}}});
        messages.Open();
        messages.Page()->Enter();
        messages.OpenThread(MessagesManager::ThreadOf(Reader, Writer));
        for (int i = 0; i < 60; i++) frames.Next();
        // Looked up only after the thread has been opened and drawn, when its list has had time to
        // come into being. Scroll uses the pointer without a check, so the name must match the one
        // in the page.
        lines = page.findChild<QQuickItem*>("ChatLines");
    }

    FrameLoop loop;
    Workers workers{1};
    Scene scene;
    QTemporaryDir folder;
    CloudAssetRepository pictures{folder.path()};
    ports::LPManager news;
    ManyLetters platform;
    MessagesManager messages;
    DrawnFrames frames{loop, scene};
    QQuickItem* lines = nullptr;
};

void Thread(benchmark::State& state, void (*change)(ThreadOnScreen& screen, int frame)) {
    ThreadOnScreen screen;
    Measure(state, screen, change);
}

MEASURE_FRAMES(Thread, Open, [](ThreadOnScreen& screen, int) {
    screen.messages.OpenThread(MessagesManager::ThreadOf(Reader, Writer));
});
MEASURE_FRAMES(Thread, Scroll, [](ThreadOnScreen& screen, int frame) {
    // Places are negative here: -700 in frame 0, -27700 in frame 300 and -790 in frame 599, then
    // from the start again.
    const int place = frame % 600;
    screen.lines->setProperty("contentY", -700 - 90 * (place < 300 ? place : 600 - place));
});
MEASURE_FRAMES(Thread, LineArrives, [](ThreadOnScreen& screen, int frame) {
    NotifyNewChatMessage message;
    message.ChatThreadId = MessagesManager::ThreadOf(Reader, Writer).toStdString();
    message.Msg = LetterOf(frame);
    // LetterOf would make every third line the Reader's own; a line that arrives is from the other
    // side.
    message.Msg->Sender = Writer;
    screen.messages.NewChatMessageReceived(message);
});

}  // namespace
}  // namespace ulvar
