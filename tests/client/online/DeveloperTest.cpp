#include "client/core/Options.h"
#include "client/core/ParameterHolder.h"
#include "client/online/diagnostics/DebugViewManager.h"
#include "client/online/hub/BackendAddress.h"
#include "client/online/news/NewMessageReceiver.h"
#include "client/ports/menu/Lobby.h"
#include "tests/client/online/OnlineTest.h"
#include "tests/client/support/ScreenTest.h"

namespace ulvar {
namespace {

class DeveloperTest : public ScreenTest {
protected:
    ~DeveloperTest() override { Options<ConnectionOptions>() = {}; }

    NewMessageReceiver news;
    CoreHub hub{news};
    DebugViewManager view{hub};
};

TEST_F(DeveloperTest, OpensTheirPanelByKeys) {
    ParameterHolder::DebugBuild = true;
    Db::Log("Something happened");
    ParameterHolder::DebugBuild = false;
    Show("Ulvar.Online", "DebugView", {{"manager", QVariant::fromValue(&view)}});
    for (const Qt::Key key : {Qt::Key_PageUp, Qt::Key_PageUp, Qt::Key_PageDown}) Press(key);
    EXPECT_FALSE(view.IsShown());
    Press(Qt::Key_PageDown);
    ASSERT_TRUE(view.IsShown());
    EXPECT_EQ(view.Lines().last().Text, "Something happened");
    SavePicture("developer");

    // Nobody knows this one as an administrator.
    view.restartOn("elsewhere.example");
    EXPECT_FALSE(Prefs().HasKey("DomainOnStartup"));
    Click("CloseDeveloper");
    EXPECT_FALSE(view.IsShown());
}

TEST_F(DeveloperTest, GoElsewhereForOneRun) {
    ConnectionOptions& options = Options<ConnectionOptions>();
    options.ApiSettings.CoreHub = "https://usual.example/core";
    BackendAddress::Prepare();
    EXPECT_EQ(options.ApiSettings.CoreHub, "https://usual.example/core");

    BackendAddress::ChooseForNextStart("other.example:8443");
    BackendAddress::Prepare();
    EXPECT_EQ(options.ApiSettings.CoreHub, "https://other.example:8443/core");
    EXPECT_EQ(options.ApiSettings.Content, "https://other.example:8443/");
    EXPECT_EQ(options.IdentitySettings.TokenEndpoint, "https://other.example:8443/connect/token");

    options.ApiSettings.CoreHub = "https://usual.example/core";
    BackendAddress::Prepare();
    EXPECT_EQ(options.ApiSettings.CoreHub, "https://usual.example/core");
    EXPECT_FALSE(Prefs().HasKey("DomainOnStartup"));
}

using AdministratorTest = OnlineTest;

TEST_F(AdministratorTest, AcceptsAllInvitationsToTheTournamentOnScreen) {
    struct : ports::TournamentManager {
        Guid HostedTournament() const override { return Hosted; }
        Guid Hosted;
    } page;
    struct : ports::MatchmakingSelectManager {
        void SetFastQueue(bool isWaiting) override { IsWaiting = isWaiting; }
        bool IsWaiting = false;
    } queue;
    identity.Me->IsAdministrator = true;
    DebugViewManager view(hub);
    view.setFastQueue(true);
    EXPECT_FALSE(queue.IsWaiting) << "nobody knows yet who asks";
    view.sendHeartbeat();
    ASSERT_TRUE(Until([&] { return view.Developer(); }));
    view.setFastQueue(true);
    EXPECT_TRUE(queue.IsWaiting);

    CreateKoTournamentSignal wanted;
    wanted.MinPlayers = wanted.MaxPlayers = 2;
    wanted.Invites = {platform.People.Register("ben@example.org", "s3cret", "Ben")->Profile.HalvexId};
    page.Hosted = platform.Ask(identity.HalvexId(), TournamentCalls::CreateKoTournament, wanted).KoTournament->Id;
    view.acceptInvites();
    EXPECT_TRUE(Until([&] {
        const auto now = platform.Ask(identity.HalvexId(), TournamentCalls::GetKoTournament, GuidSignal(page.Hosted));
        return now.KoTournament->PlayGroup->Participants[1].ParticipantState == ParticipantState::Accepted;
    }));
}

}  // namespace
}  // namespace ulvar
