/*
 * Drives the messages page on a drawn screen, with in-memory ports in place of the platform, the
 * menu and the notifications, and checks both what the reader sees and what the platform is told.
 * Letters answers the calls from its own fields, so a test changes those fields and then clicks,
 * pushes a message or reports that the line is back. The fixture opens the page with three threads
 * before a test begins. Clicks and pushes let the loop run, because rows, chat and toasts are read
 * right afterwards. The last test needs no screen and checks how threads are named.
 */
#include "client/core/Texts.h"
#include "client/foundation/media/CloudAssetRepository.h"
#include "client/menu/messages/MessagesManager.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/PushedMessages.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"

#include <QTemporaryDir>
#include <algorithm>

namespace ulvar {
namespace {

const Guid MiraHere{1, 1};
const Guid OkonThere{2, 2};
const Guid TomasThere{3, 3};
// Computed at start-up from the ids above, which therefore have to stand first: constants of one
// file are initialised from top to bottom. The ids may come in either order, as with Tomas.
const std::string WithOkon = MessagesManager::ThreadOf(MiraHere, OkonThere).toStdString();
const std::string WithTomas = MessagesManager::ThreadOf(TomasThere, MiraHere).toStdString();
const std::string WithNobody = MessagesManager::ThreadOf(MiraHere, {}).toStdString();

// Writes down where the menu is told to go. MenuTab::Count means that nobody has asked for a tab,
// and -1 that no number has been set, so neither can be mistaken for a real answer.
struct MessagesMenu : ports::MenuScreenManager {
    bool Shown() const override { return true; }
    void SetCount(MenuTab, int count) override { Count = count; }
    void GoToTab(MenuTab tab) override { Wanted = tab; }
    void PlayClicked() override { Wanted = MenuTab::NewGame1; }
    int Count = -1;
    MenuTab Wanted = MenuTab::Count;
};

struct Toasts : ports::NotificationsManager {
    void NewNotification(const QString& text, std::function<void()> onClick) override {
        Last = text;
        // Kept instead of called, so that a test can read the text first and press the toast
        // later.
        Press = onClick;
    }
    QString Last;
    std::function<void()> Press;
};

/// The platform that keeps what Mira and her friends have written.
struct Letters : PlatformStandIn, ports::HalvexIdentityManager, ports::ProfileRepo {
    Letters() {
        for (const auto& [thread, person, name] : {std::tuple{WithOkon, OkonThere, "Okon"},
                                                   {WithTomas, TomasThere, "Tomas"},
                                                   {WithNobody, Guid(), "The platform"}}) {
            // With 5 of 7 messages read, a thread counts as unread unless Mira herself wrote last.
            // That is the case with Tomas, so Unread() starts as "Okon The platform ".
            infos.push_back({ChatThreadMarker{.ChatThreadId = thread,
                                              .NewestReadMessage = 5,
                                              .TotalMessageCount = 7,
                                              .LastActiveUTC = *DateTime::Parse("2026-05-14T09:42:00Z"),
                                              .LastActiveUser = person == TomasThere ? MiraHere : person},
                             FriendInfo{.HalvexAccountID = person, .DisplayName = name, .AvatarRank = 14}});
            // The key is the person and not the thread, because RequestChatThreadForUser asks with
            // the person's id. Write() uses the same key, whoever the sender is.
            threads[person].ChatThreadId = thread;
        }
        // The handlers look at the fields when they are called, so a change to infos or isReached
        // counts from the next request on.
        On(SocialCalls::MyChatThreadInfosWithFriends, [this](const EmptySignal&) {
            ChatThreadInfosWithFriendsSignal reply;
            reply.ChatThreadWithFriendInfos = infos;
            return isReached ? Resolved(reply) : Rejected(reply);
        });
        On(SocialCalls::RequestChatThreadForUser, [this](const GuidSignal& person) -> Promise<ChatThreadSignal> {
            ChatThreadSignal reply;
            if (isReached) reply.ChatThread = threads.at(person.Guid);
            // Whoever is slow gets the unresolved answer, whatever isReached says. The initial {9,
            // 9} is none of the three partners, so nobody is slow until a test wants it.
            return person.Guid == slow ? late : isReached ? Resolved(reply) : Rejected(reply);
        });
        On(SocialCalls::MarkChatThreadRead, [this](const MarkChatThreadReadSignal& signal) {
            read.emplace_back(signal.ChatThreadID.value(), signal.ReadUntil);
            return Resolved(EmptySignal());
        });
        On(SocialCalls::ChatToUser, [this](const ChatToUserSignal& signal) {
            sent = signal;
            return isReached ? Resolved(StringSignal()) : Rejected(StringSignal());
        });
    }
    void Write(const Guid& sender, const Guid& thread, const std::string& words, const char* time) {
        threads.at(thread).AddChatMessage({.Message = words, .TimeUTC = *DateTime::Parse(time), .Sender = sender});
    }
    Guid HalvexId() const override { return MiraHere; }
    // Looks through the same infos that the thread list is made from, so somebody whom a test
    // erases there is unknown here, too.
    std::optional<FriendInfo> Find(const Guid& id) const override {
        const auto isIt = [&](const ChatThreadWithFriendInfo& info) { return info.FriendInfo->HalvexAccountID == id; };
        const auto known = std::ranges::find_if(infos, isIt);
        return known == infos.end() ? std::nullopt : known->FriendInfo;
    }
    Promise<QString> RegisterOrLogin() override { return isSignedIn ? Resolved(QString()) : Rejected(QString()); }

    std::vector<ChatThreadWithFriendInfo> infos;
    std::map<Guid, ChatThread> threads;
    std::vector<std::pair<std::string, std::int64_t>> read;
    ChatToUserSignal sent;
    bool isReached = true;
    bool isSignedIn = true;
    Guid slow{9, 9};
    Deferred<ChatThreadSignal> late;
};

class MessagesTest : public ScreenTest {
protected:
    MessagesTest() : ScreenTest({1920, 1080}) {
        scene.SetReferenceResolution({1920, 1080});
        platform.Write(OkonThere, OkonThere, "That last round was close. One more federation and you had me.",
                       "2026-05-14T09:34:00Z");
        platform.Write(MiraHere, OkonThere, "I kept two power tokens for it and then forgot them.",
                       "2026-05-14T09:36:00Z");
        platform.Write(OkonThere, OkonThere, "Again tonight? Ten sectors, just the two of us.", "2026-05-14T09:41:00Z");
        Show("Ulvar.Menu", "MessagesPage", {{"manager", QVariant::fromValue(&messages)}});
        // Open() comes before Enter(), which tells the page that it is seen. That matters for
        // reading: what arrives after Exit() has to stay unread.
        messages.Open();
        messages.Page()->Enter();
        loop.RunFor(1);
    }
    void Choose(const QString& name) {
        Click(name);
        loop.RunFor(0.5);
    }
    // Hands the message to the manager as news and doesn't store it in platform.threads. A thread
    // that is requested later comes without it, unless the test also calls Write().
    void Push(const Guid& sender, const std::string& thread, const std::string& words) {
        NotifyNewChatMessage news;
        news.ChatThreadId = thread;
        news.Msg =
            ChatThreadMessage{.Message = words, .TimeUTC = *DateTime::Parse("2026-05-14T10:00:00Z"), .Sender = sender};
        messages.NewChatMessageReceived(news);
        loop.RunFor(0.5);
    }
    /// Who waits to be read.
    std::string Unread() {
        // Joins the names in the order of the rows, a space after each, so that a comparison
        // checks the order of the threads as well.
        std::string names;
        for (int row = 0; row < messages.Threads()->rowCount(); row++) {
            const auto thread = messages.Threads()->index(row, 0).data(Qt::UserRole).value<ThreadRow>();
            if (thread.IsUnread) names += thread.With.Name.toStdString() + " ";
        }
        return names;
    }
    int Lines() { return messages.Chat()->Lines()->rowCount(); }

    // The order of the members matters: pictures needs the path of the folder, and the ports have
    // to exist before messages is made and until it is gone.
    QTemporaryDir folder;
    CloudAssetRepository pictures{folder.path()};
    ports::LPManager news;
    Toasts toasts;
    MessagesMenu menu;
    Letters platform;
    MessagesManager messages;
};

TEST_F(MessagesTest, FriendsReadAndWrite) {
    EXPECT_EQ(Unread(), "Okon The platform ") << "the own last words need no reading";
    Choose("Okon");
    EXPECT_EQ(Unread(), "The platform ");
    EXPECT_EQ(menu.Count, 1);
    // The fixture has written three lines into this thread, so it is read up to 3.
    EXPECT_EQ(platform.read.back(), std::pair(WithOkon, std::int64_t{3}));

    Find("ChatWords")->setProperty("text", "Yes! I set it up at eight.");
    SavePicture("messages-open");
    Choose("ChatSend");
    EXPECT_EQ(platform.sent.AccountId, OkonThere);
    EXPECT_EQ(platform.sent.ChatThreadMessage->ChatThreadId, WithOkon);
    EXPECT_EQ(platform.sent.ChatThreadMessage->Message, "Yes! I set it up at eight.");
    Push(OkonThere, WithOkon, "Then I take the ice this time.");
    // Three lines from the start, the one just sent and the one just pushed: 3 + 1 + 1 = 5.
    EXPECT_EQ(Lines(), 5);
    EXPECT_EQ(platform.read.back(), std::pair(WithOkon, std::int64_t{5})) << "people see it as it comes";
    EXPECT_EQ(toasts.Last, "");

    // The platform's own list has to agree with the push: Tomas moves to the front and becomes the
    // last writer. Otherwise a list that is loaded anew would show him second and as read.
    std::swap(platform.infos[0], platform.infos[1]);
    platform.infos[0].Marker->LastActiveUser = TomasThere;
    Push(TomasThere, WithTomas, "And me?");
    EXPECT_EQ(Lines(), 5);
    EXPECT_EQ(Unread(), "Tomas The platform ");
    EXPECT_EQ(toasts.Last, "Tomas has written to you.");
    toasts.Press();
    EXPECT_EQ(menu.Wanted, MenuTab::Messages);

    EXPECT_EQ(Unread(), "Tomas The platform ") << "who has written last stands on top";

    Choose("Tomas");
    EXPECT_EQ(Unread(), "The platform ");
    NotifyCustomTwoPlayerGameCreated invitation;
    invitation.CreatorID = TomasThere;
    messages.NewCustomTwoPlayerGameCreated(invitation);
    EXPECT_EQ(Unread(), "Tomas The platform ") << "an invitation is to be seen there, too";
    EXPECT_EQ(menu.Count, 2);
    Choose("Okon");

    // Since the swap above, Okon stands at index 1. Tomas and the platform remain, hence two rows
    // below.
    platform.infos.erase(platform.infos.begin() + 1);
    news.HandleMessage(NotifyRemovedFromFriendList(), false);
    loop.RunFor(0.5);
    EXPECT_EQ(Lines(), 0) << "who is no friend any more is gone";
    EXPECT_EQ(messages.Threads()->rowCount(), 2);

    Choose("The platform");
    EXPECT_FALSE(Find("ChatLines")->parentItem()->property("writable").toBool());
    SavePicture("messages-of-nobody");
}

TEST_F(MessagesTest, WhatIsLostOrLateStandsNowhereElse) {
    Choose("Okon");
    platform.isReached = false;
    Find("ChatWords")->setProperty("text", "Hello?");
    Choose("ChatSend");
    EXPECT_TRUE(Find("not sent"));
    // The thread can't be loaded, so the chat has to stay with Okon instead of showing an empty
    // thread under the name of Tomas.
    Choose("Tomas");
    EXPECT_EQ(toasts.Last, Translate("Profile/ThreadNotReached"));
    EXPECT_EQ(messages.Chat()->Thread().toStdString(), WithOkon);

    // The line is back: what was missed comes, what was lost stays marked.
    platform.isReached = true;
    platform.Write(OkonThere, OkonThere, "Are you there?", "2026-05-14T09:50:00Z");
    news.HandleMessage(ports::LineIsBack(), false);
    loop.RunFor(0.5);
    // Four lines from the platform, with the one written meanwhile, and the unsent "Hello?", which
    // the platform doesn't know: 4 + 1 = 5.
    EXPECT_EQ(Lines(), 5);
    EXPECT_TRUE(Find("not sent"));

    platform.slow = OkonThere;
    Choose("Okon");
    Choose("Tomas");
    ChatThreadSignal reply;
    // Okon's thread as it is now, with four lines. It arrives after Tomas has been chosen and must
    // not take his place.
    reply.ChatThread = platform.threads[OkonThere];
    platform.late.Resolve(reply);
    EXPECT_EQ(messages.Chat()->Thread().toStdString(), WithTomas);
    // A new answer that is still open. The old one is resolved already and would come at once.
    platform.late = {};
    Choose("Okon");
    Push(OkonThere, WithOkon, "Now I am.");
    platform.late.Resolve(reply);
    EXPECT_EQ(Lines(), 6) << "also what came while the thread was on its way, and what was lost";
    EXPECT_EQ(platform.read.back(), std::pair(WithOkon, std::int64_t{5}));
    Choose("Tomas");

    // Nobody sees the page any more.
    messages.Page()->Exit();
    Push(TomasThere, WithTomas, "Still there?");
    EXPECT_EQ(Lines(), 0);
    EXPECT_NE(Unread().find("Tomas"), std::string::npos);
}

TEST_F(MessagesTest, LeadElsewhereWhenTheyAreNotThere) {
    // Whether Mira is signed in, whether the platform is reached, and the tab that is asked for.
    // Count means that she stays where she is.
    const std::tuple<bool, bool, MenuTab> cases[]{
        {false, true, MenuTab::NewGame1}, {true, true, MenuTab::Count}, {true, false, MenuTab::Profile}};
    for (const auto& [isSignedIn, isReached, next] : cases) {
        platform.isSignedIn = isSignedIn;
        platform.isReached = isReached;
        menu.Wanted = MenuTab::Count;
        messages.Open();
        loop.RunFor(0.5);
        EXPECT_EQ(menu.Wanted, next);
    }
    EXPECT_EQ(toasts.Last, Translate("Profile/NotReached"));

    // Nobody has to go because news is missing.
    menu.Wanted = MenuTab::Count;
    // The last case is still in force, signed in but not reached. Open() leads away then, but this
    // check in the background must not.
    messages.CheckForMessages();
    EXPECT_EQ(menu.Wanted, MenuTab::Count);
}

TEST_F(MessagesTest, WhoIsNoLongerSignedInIsAskedToSignIn) {
    for (const bool isSignedIn : {false, true}) {
        // In the first pass both the thread and the sign-in are refused. The missing sign-in
        // explains it, so no toast may blame the line.
        platform.isSignedIn = platform.isReached = isSignedIn;
        Choose("Okon");
        EXPECT_EQ(Lines() > 0, isSignedIn);
        EXPECT_EQ(toasts.Last, "") << "the platform can be reached";
    }
}

TEST_F(MessagesTest, NastyWordsAndNamesStayInTheirPlace) {
    const std::string nasty[]{"<h1>Big</h1> & <b>bold</b><img src='x'>", std::string(10'000, 'W'), "\u202Eliame on",
                              "One\nTwo\r\nThree", "\u05E9\u05DC\u05D5\u05DD 12"};
    for (const std::string& words : nasty) {
        platform.Write(OkonThere, OkonThere, words, "2026-05-14T09:50:00Z");
        // Copies Okon's entry and then gives it another thread id and name, so that the list has
        // one more row for each nasty text. Appending an element of the same vector is allowed,
        // even when the vector has to grow.
        platform.infos.push_back(platform.infos.front());
        platform.infos.back().Marker->ChatThreadId = words;
        platform.infos.back().FriendInfo->DisplayName = words;
    }
    platform.Write(MiraHere, OkonThere, "As you say.", "2026-05-14T09:50:00Z");
    messages.Open();
    for (const bool phone : {false, true}) {
        scene.Window().resize(phone ? QSize(1280, 720) : QSize(1920, 1080));
        scene.SetReferenceResolution(phone ? QSizeF(1280, 720) : QSizeF(1920, 1080));
        scene.Theme().setProperty("compact", phone);
        loop.RunFor(0.5);
        Choose("Okon");
        SavePicture(phone ? "messages-nasty-mobile" : "messages-nasty");
        const QQuickItem* lines = Find("ChatLines");
        // U+2068 and U+2069 isolate the direction of the text between them, so a right-to-left
        // override in one message can't turn its neighbours. The line has to be looked up with
        // both marks.
        const QQuickItem* last = Find(QChar(0x2068) + QString("As you say.") + QChar(0x2069));
        // Mira's own line must end within the list, even below a word of 10,000 letters. Half a
        // pixel is left for rounding.
        EXPECT_LE(last->mapRectToItem(lines, {0, 0, last->width(), last->height()}).right(), lines->width() + 0.5);
    }
}

TEST(MessageThreads, AreNamedAfterBothWhoeverBegins) {
    const Guid lesser = *Guid::Parse("1a2b3c4d-0000-0000-0000-000000000001");
    const Guid greater = *Guid::Parse("a0000000-0000-0000-0000-000000000002");
    // The greater id stands first and nothing separates the two: "a0000000-…" is followed directly
    // by "1a2b3c4d-…". Both sides thus arrive at the same thread without asking each other.
    const QString thread = "a0000000-0000-0000-0000-0000000000021a2b3c4d-0000-0000-0000-000000000001";
    EXPECT_EQ(MessagesManager::ThreadOf(lesser, greater), thread);
    EXPECT_EQ(MessagesManager::ThreadOf(greater, lesser), thread);
}

}  // namespace
}  // namespace ulvar
