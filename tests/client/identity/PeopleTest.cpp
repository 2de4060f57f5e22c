#include "client/core/DeviceClock.h"
#include "client/ports/online/ContentServer.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/client/identity/IdentityTest.h"
#include "tests/client/support/PlatformStandIn.h"

#include <QBuffer>
#include <random>

namespace ulvar {
namespace {

const Guid Me{1, 1};
const Guid Friend{2, 2};
const Guid Asked{3, 3};
const Guid Asks{4, 4};

struct Self : ports::HalvexIdentityManager {
    Guid HalvexId() const override { return Id; }
    void SetHalvexId(const Guid& id) override { Id = id; }
    Guid Id;
};

/// Knows these people, and answers late if the test wants it.
struct SocialHub : PlatformStandIn {
    SocialHub() {
        On(SocialCalls::Friends, [this](const GuidSignal&) -> Promise<FriendInfosSignal> {
            // Counted before the reply is chosen, so failed and late calls count as well.
            Calls++;
            if (IsSlow) return Late;
            return IsDown ? Rejected(FriendInfosSignal()) : Resolved(All());
        });
        On(SocialCalls::MyProfile, [](const EmptySignal&) { return Resolved(ProfileOf(Me)); });
        On(SocialCalls::Profile, [](const GuidSignal& id) { return Resolved(ProfileOf(id.Guid)); });
    }
    static FriendInfosSignal All() {
        FriendInfosSignal reply;
        reply.Friends.emplace();
        // Both flags make a friend. Only AcceptedSelf means that we have asked, only AcceptedOther
        // that they ask us.
        for (const auto& [id, self, other] :
             {std::tuple(Friend, true, true), {Asked, true, false}, {Asks, false, true}})
            reply.Friends->push_back({.HalvexAccountID = id, .AcceptedSelf = self, .AcceptedOther = other});
        return reply;
    }
    static AccountInfoSignal ProfileOf(const Guid& id) {
        AccountInfoSignal reply;
        reply.AccountInfo = {.HalvexId = id, .DisplayName = "Fresh", .ProfilePicUrl = "muj_7"};
        // No "Z" at the end: the test of times further down relies on this one being taken as the
        // device's own.
        reply.AccountInfo->GamesInfo.LastOnlineGlobalUTC = *DateTime::Parse("2026-07-01T12:00:00");
        reply.AvatarRank = 9;
        return reply;
    }

    int Calls = 0;
    bool IsDown = false;
    bool IsSlow = false;
    // Shared by all calls made while IsSlow is set, so one Resolve answers them together.
    Deferred<FriendInfosSignal> Late;
};

class FriendsTest : public ClientTest {
protected:
    ports::LPManager messages;
    Self self;
    SocialHub hub;
    // Last, so that the hub, the identity and the messages exist before it and outlive it.
    ProfileRepo people;
};

TEST_F(FriendsTest, FriendsAreFetchedOnceInThreeMinutes) {
    hub.IsDown = true;
    // The failure may be logged; these messages are dropped until the handler from before returns.
    const QtMessageHandler log = qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString&) {});
    EXPECT_TRUE(people.MyFriends().IsRejected());
    qInstallMessageHandler(log);
    hub.IsDown = false;
    hub.IsSlow = true;
    const Promise<std::vector<FriendInfo>> first = people.MyFriends();
    const Promise<std::vector<FriendInfo>> second = people.Friends(self.Id);
    // One call failed and one is shared by both promises. A failure isn't kept as an answer, and
    // asking for one's own id is the same as MyFriends.
    EXPECT_EQ(hub.Calls, 2);
    hub.IsSlow = false;
    hub.Late.Resolve(SocialHub::All());
    EXPECT_TRUE(first.IsResolved() && second.IsResolved());
    // 179 seconds after the answer it is still good; one more second makes 180, the full three
    // minutes, and the next question goes to the platform.
    loop.RunFrame(179);
    EXPECT_TRUE(people.MyFriends().IsResolved());
    EXPECT_EQ(hub.Calls, 2);
    loop.RunFrame(1);
    people.MyFriends();
    EXPECT_EQ(hub.Calls, 3);
    people.Friends(Asked);
    EXPECT_EQ(hub.Calls, 4) << "those of others are always asked for";
}

TEST_F(FriendsTest, NewsAndProfilesChangeWhatIsKnown) {
    // Gives one word with a space for each person known and nothing for a stranger, so the words
    // of several people can be joined and compared at once.
    const auto describe = [&](const Guid& id) {
        const auto known = people.Find(id);
        return !known ? std::string() : people.IsFriend(id) ? "friend " : known->AcceptedSelf ? "asked " : "asks ";
    };
    EXPECT_EQ(describe(Friend), "") << "nobody has asked the platform";
    people.MyFriends();
    EXPECT_EQ(describe(Friend) + describe(Asked) + describe(Asks), "friend asked asks ");

    NotifyFriendRequestAnswer answer;
    answer.FriendInfo = {.HalvexAccountID = Asked, .AcceptedSelf = true, .AcceptedOther = true};
    messages.HandleMessage(answer, false);
    NotifyRemovedFromFriendList removal;
    removal.FriendInfo = {.HalvexAccountID = Friend};
    messages.HandleMessage(removal, false);
    // Carries no FriendInfo and must change nothing.
    messages.HandleMessage(NotifyFriendRequest(), false);
    EXPECT_EQ(describe(Friend) + describe(Asked) + describe(Asks), "friend asks ");
    // An answer that isn't an acceptance removes the person altogether.
    answer.FriendInfo->AcceptedOther = false;
    messages.HandleMessage(answer, false);
    EXPECT_EQ(describe(Asked), "");

    answer.FriendInfo->AcceptedOther = true;
    messages.HandleMessage(answer, false);
    people.Profile(Asked).Done([](const HalvexAccountInfo& profile) {
        EXPECT_EQ(profile.AvatarElements, std::vector<std::string>{"avatars/muj_7"});
        EXPECT_EQ(profile.AvatarRank, 9);
    });
    // Only Asked is left as a friend: Friend was removed, and Asks still waits for our answer. The
    // name comes from the profile just fetched, as the message had none.
    ASSERT_EQ(people.GetFriends().size(), 1u);
    EXPECT_EQ(people.GetFriends()[0].DisplayName, "Fresh");
}

TEST_F(FriendsTest, SigningOutForgetsThemEvenIfTheyAreStillOnTheirWay) {
    people.MyProfile();
    EXPECT_EQ(self.Id, Me);
    // The profile is also kept in the preferences: "Fresh" is the name, and "muj_7" the picture.
    EXPECT_EQ(Prefs().GetString("ProfileName") + Prefs().GetString("ProfileImage"), "Freshmuj_7");
    hub.IsSlow = true;
    const Promise<std::vector<FriendInfo>> friends = people.MyFriends();
    people.Logout();
    EXPECT_EQ(Prefs().GetInt("AvatarRank", 0), 0) << "a negative rank has no rim";
    EXPECT_TRUE(friends.IsRejected());
    // The answer comes after the sign-out and must not bring the friends back.
    hub.Late.Resolve(SocialHub::All());
    EXPECT_FALSE(people.IsFriend(Friend));
    hub.IsSlow = false;
    people.MyFriends();
    // The request that was cut off doesn't serve the next user, so a second one is sent.
    EXPECT_EQ(hub.Calls, 2);
    EXPECT_TRUE(people.IsFriend(Friend));
}

TEST_F(FriendsTest, TimesWithoutAMarkAreTheDevicesOwn) {
    // In this notation the sign is reversed: "XYZ-2" lies two hours ahead of UTC, so noon here is
    // 10:00 UTC. tzset makes the change take effect.
    qputenv("TZ", "XYZ-2");
    tzset();
    const DateTime noon = *DateTime::Parse("2026-07-01T12:00:00");
    EXPECT_EQ(ToUtc(noon).ToString(), "2026-07-01T10:00:00Z");
    // A time that is already UTC isn't shifted a second time.
    EXPECT_EQ(ToUtc(ToUtc(noon)).ToString(), "2026-07-01T10:00:00Z");
    EXPECT_EQ(ToUtc({}).Ticks, 0) << "never stays never";
    EXPECT_EQ(ToCalendar(noon).toString("d. hh:mm"), "1. 12:00");
    EXPECT_EQ(ToCalendar(ToUtc(noon)).toString("d. hh:mm"), "1. 10:00");
    EXPECT_EQ(ToCalendar(ToUtc(noon)).toLocalTime().toString("d. hh:mm"), "1. 12:00");
    people.MyProfile().Done([](const HalvexAccountInfo& profile) {
        EXPECT_EQ(profile.GamesInfo.LastOnlineGlobalUTC.ToString(), "2026-07-01T10:00:00Z");
    });
    qunsetenv("TZ");
    // The time zone belongs to the whole process, so it is put back for the tests that follow.
    tzset();
}

class ProfilePicsTest : public IdentityTestOf<ClientTest> {
protected:
    struct Content : ports::ContentServer {
        QString BaseUrl() const override { return "https://content.test/"; }
    } content;

    static QByteArray Picture(const QColor& color) {
        QImage image(4, 4, QImage::Format_RGB32);
        image.fill(color);
        QBuffer buffer;
        buffer.open(QBuffer::WriteOnly);
        image.save(&buffer, "PNG");
        return buffer.data();
    }
    /// The colour of the picture, or "none".
    std::string Get(const QString& name) {
        std::string color = "none";
        const Promise<QImage> picture = pictures->GetProfilePic(name);
        loop.RunFrame();
        loop.RunFrame();
        picture.Done([&](const QImage& image) { color = image.pixelColor(1, 1).name().toStdString(); });
        return color;
    }
    // The last two parts of the address, folder and file, of the latest request.
    QString Asked() const { return web.Sent.empty() ? "nothing" : web.Sent.back().Url.section('/', -2); }

    // Optional, so that a test can replace it with a new one on the same folder, as after a
    // restart.
    std::optional<ProfilePicsRepo> pictures{folder.path()};
};

TEST_F(ProfilePicsTest, APictureHasOneNameAndIsDownloadedOnce) {
    web.Reply = {200, Picture(Qt::red)};
    // Five spellings of one picture: all have to lead to ulvar_7, with a single download.
    for (const char* name : {"muj7", "avatars/ULVAR_7", "7", "ulvar_7", "ulvar_7.png"}) EXPECT_EQ(Get(name), "#ff0000");
    EXPECT_EQ(Asked(), "profilepics/ulvar_7.png");
    EXPECT_EQ(web.Sent.size(), 1u);
    EXPECT_TRUE(pictures->IsTextureLoaded("avatars/ulvar_7"));
    // Drops the picture from memory only; the file stays, so the next Get sends no request.
    pictures->UnloadTexture2D("ulvar_7");
    EXPECT_FALSE(pictures->IsTextureLoaded("ulvar_7"));
    EXPECT_EQ(Get("ulvar_7"), "#ff0000");
    EXPECT_EQ(web.Sent.size(), 1u) << "from the disk";

    // What is damaged there is downloaded anew.
    QFile file(folder.filePath("profilepics/ulvar_7.png"));
    // 20 bytes are too few for a whole PNG. The new repository has nothing in memory and must read
    // this file, and blue instead of red proves the new download.
    ASSERT_TRUE(file.resize(20));
    pictures.emplace(folder.path());
    web.Reply = {200, Picture(Qt::blue)};
    EXPECT_EQ(Get("7"), "#0000ff");
    EXPECT_FALSE(pictures->GetProfilePic("").IsRejected()) << "the standard picture is built in";
    EXPECT_EQ(web.Sent.size(), 2u);
}

TEST_F(ProfilePicsTest, NoNameLeadsElsewhere) {
    web.Reply = {200, Picture(Qt::red)};
    // These names would leave the folder, change the request or hold characters that no picture
    // name has. Each must fail before anything is sent.
    for (const char* name : {"avatars/../../x_y", "..", "a_b/../c", "/etc/x_y", "x_y?a=b", "x_y#", "x_%2e%2e%2fy",
                             "x_\\y", "x_ö", "x y_z", "x_\n"})
        EXPECT_EQ(Get(name), "none") << name;
    EXPECT_TRUE(web.Sent.empty());
}

TEST_F(ProfilePicsTest, DamagedPicturesAreRefused) {
    // Drawings are refused as a format, since they can refer to other files.
    web.Reply = {200, R"(<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"><image href="/etc/x"/></svg>)"};
    EXPECT_EQ(Get("ulvar_drawing"), "none");
    const QByteArray whole = Picture(Qt::red);
    // A fixed seed, so the same damage is done in every run.
    std::mt19937 random(1);
    int good = 0;
    for (int i = 0; i < 300; i++) {
        // Cuts off 0 to 19 bytes at the end; then three random bytes are overwritten.
        QByteArray bytes = whole.left(whole.size() - static_cast<int>(random() % 20));
        for (int changes = 0; changes < 3; changes++) bytes[random() % bytes.size()] = static_cast<char>(random());
        web.Reply = {200, bytes};
        // A new name for each picture, so none is served from memory or disk.
        good += Get(QString("ulvar_x%1").arg(i)) != "none";
    }
    EXPECT_LT(good, 150);
    // Exactly as many files as pictures that could be shown: nothing that failed to load was
    // written.
    EXPECT_EQ(QDir(folder.filePath("profilepics")).entryList(QDir::Files).size(), good) << "only pictures are kept";
}

TEST_F(ProfilePicsTest, PeopleChooseFromWhatThePlatformOffers) {
    PlatformStandIn hub;
    hub.Accept(SocialCalls::ReportOnline);
    hub.On(SocialCalls::AvailableProfilePics, [](const EmptySignal&) {
        AvailableProfilePicsSignal reply;
        // A name with a count stands for numbered pictures: "ulvar" with 2 gives ulvar_0 and
        // ulvar_1. Of the additional names, the one that leads out of the folder is left out.
        reply.AvailablePics.emplace().Set("ulvar", 2);
        reply.AdditionalPics = {"special_one", "../secret"};
        return Resolved(reply);
    });
    web.Reply = {200, Picture(Qt::red)};
    for (int i = 0; i < 2; i++) {
        QStringList names;
        const auto available = pictures->GetAvailableProfilePics();
        loop.RunFrame();
        available.Done([&](const std::vector<ports::ProfilePic>& all) {
            for (const ports::ProfilePic& each : all) names += each.Name;
        });
        EXPECT_EQ(names, (QStringList{"ulvar_0", "ulvar_1", "special_one"}));
    }
    // Three pictures over two rounds: the second round downloads none again.
    EXPECT_EQ(web.Sent.size(), 3u);
}

}  // namespace
}  // namespace ulvar
