/*
 * Checks the developers' panel, the choice of another platform for a single run, and the tools
 * meant for administrators. The first fixture works the panel by keys and clicks while nobody is
 * confirmed as an administrator. The second marks the profile as one, but the view learns of that
 * only through a heartbeat, so its tests call Confirm before they expect an action to work. Some
 * try the action beforehand as well and expect it to do nothing.
 */
#include "client/core/Options.h"
#include "client/foundation/GameParameters.h"
#include "client/online/diagnostics/DebugViewManager.h"
#include "client/online/hub/BackendAddress.h"
#include "client/online/news/NewMessageReceiver.h"
#include "client/online/web/WebClient.h"
#include "client/ports/game/Players.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Options.h"
#include "tests/client/online/OnlineTest.h"
#include "tests/client/support/ScreenTest.h"

namespace ulvar {
namespace {

class DeveloperTest : public ScreenTest {
protected:
    // The order matters: members are destroyed in reverse, so the view goes before the hub and the
    // web helper it was built with, and the hub before its receiver.
    NewMessageReceiver news;
    CoreHub hub{news};
    WebServiceHelper web;
    DebugViewManager view{hub, web};
};

TEST_F(DeveloperTest, OpensTheirPanelByKeys) {
    Show("Ulvar.Online", "DebugView", {{"manager", QVariant::fromValue(&view)}});
    // Three keys of the sequence aren't enough; the second PageDown completes it.
    for (const Qt::Key key : {Qt::Key_PageUp, Qt::Key_PageUp, Qt::Key_PageDown}) Press(key);
    EXPECT_FALSE(view.IsShown());
    Press(Qt::Key_PageDown);
    ASSERT_TRUE(view.IsShown());
    Db::Log("Something happened");
    loop.RunFor(1);
    EXPECT_EQ(view.Lines().last().Text, "Something happened");
    // Takes the place of the game's options, so that the click can be followed from the button to
    // the setting and back to the view.
    struct : ports::OptionsManager {
        bool SuperFastPlayMode() const override { return IsFast; }
        void SetSuperFastPlayMode(bool on) override { IsFast = on; }
        bool IsFast = false;
    } options;
    Click("SuperFast");
    EXPECT_TRUE(view.PlaysSuperFast());
    SavePicture("developer");

    // Nobody knows this one as an administrator.
    view.restartOn("elsewhere.example");
    // The choice for the next start is kept under this key, so its absence shows that the request
    // was turned down.
    EXPECT_FALSE(Prefs().HasKey("DomainOnStartup"));
    Click("CloseDeveloper");
    EXPECT_FALSE(view.IsShown());
}

TEST_F(DeveloperTest, GoElsewhereForOneRun) {
    ConnectionOptions& options = Options<ConnectionOptions>();
    options.ApiSettings.CoreHub = "https://usual.example/core";
    // Nothing has been chosen yet, so the usual address has to stay.
    BackendAddress::Prepare();
    EXPECT_EQ(options.ApiSettings.CoreHub, "https://usual.example/core");

    // Host and port are replaced while each address keeps its own path: usual.example/core becomes
    // other.example:8443/core, and the token endpoint still ends in /connect/token.
    BackendAddress::ChooseForNextStart("other.example:8443");
    BackendAddress::Prepare();
    EXPECT_EQ(options.ApiSettings.CoreHub, "https://other.example:8443/core");
    EXPECT_EQ(options.ApiSettings.Content, "https://other.example:8443/");
    EXPECT_EQ(options.IdentitySettings.TokenEndpoint, "https://other.example:8443/connect/token");

    // Puts the address back as a fresh start would find it. The choice was used up by the Prepare
    // above, so this one changes nothing.
    options.ApiSettings.CoreHub = "https://usual.example/core";
    BackendAddress::Prepare();
    EXPECT_EQ(options.ApiSettings.CoreHub, "https://usual.example/core");
    EXPECT_FALSE(Prefs().HasKey("DomainOnStartup"));
}

class AdministratorTest : public OnlineTest {
protected:
    AdministratorTest() { identity.Me->IsAdministrator = true; }

    // The flag in the profile alone has no effect on the view; the answer to a heartbeat has to
    // bring it. A failed ASSERT leaves only this helper, and the calling test goes on.
    void Confirm(DebugViewManager& view) {
        view.sendHeartbeat();
        ASSERT_TRUE(Until([&] { return view.Developer(); }));
    }

    WebServiceHelper commands;
};

TEST_F(AdministratorTest, AcceptsAllInvitationsToTheTournamentOnScreen) {
    struct : ports::TournamentManager {
        Guid HostedTournament() const override { return Hosted; }
        Guid Hosted;
    } page;
    // Remembers whether the view has passed the wish on, which it may do only for a confirmed
    // administrator.
    struct : ports::MatchmakingSelectManager {
        Promise<> SetFastQueue(bool isWaiting) override { return IsWaiting = isWaiting, Resolved(); }
        bool IsWaiting = false;
    } queue;
    DebugViewManager view(hub, commands);
    view.setFastQueue(true);
    EXPECT_FALSE(queue.IsWaiting) << "nobody knows yet who asks";
    Confirm(view);
    view.setFastQueue(true);
    EXPECT_TRUE(queue.IsWaiting);
    EXPECT_EQ(GameParameters::Current().DefaultAi, 0);

    CreateKoTournamentSignal wanted;
    // With exactly two places, the tournament consists of its host and the invited Ben.
    wanted.MinPlayers = wanted.MaxPlayers = 2;
    wanted.Invites = {platform.People.Register("ben@example.org", "s3cret", "Ben")->Profile.HalvexId};
    page.Hosted = platform.Ask(identity.HalvexId(), TournamentCalls::CreateKoTournament, wanted).KoTournament->Id;
    view.acceptInvites();
    // Ben never answers for himself, so his place, Participants[1], can become Accepted only
    // through acceptInvites. The platform is asked directly and afresh each time.
    EXPECT_TRUE(Until([&] {
        const auto now = platform.Ask(identity.HalvexId(), TournamentCalls::GetKoTournament, GuidSignal(page.Hosted));
        return now.KoTournament->PlayGroup->Participants[1].ParticipantState == ParticipantState::Accepted;
    }));
}

TEST_F(AdministratorTest, LeavesNothingToTheNextAccount) {
    DebugViewManager view(hub, commands);
    Confirm(view);
    view.toggle();
    hub.Logout();
    // Signing out has to take away both the rights and the open panel.
    ports::LPManager::Instance().HandleMessage(ports::SignedOut(), false);
    EXPECT_FALSE(view.Developer());
    EXPECT_FALSE(view.IsShown());
    Confirm(view);
    hub.Logout();
    ports::LPManager::Instance().HandleMessage(ports::SignedOut(), false);
    identity.Me->IsAdministrator = false;
    view.sendHeartbeat();
    // Now the same view serves an account without the flag. The wait is meant to run its full 5
    // seconds, since a late answer could still grant the rights.
    EXPECT_FALSE(Until([&] { return view.Developer(); }, 5));
}

TEST_F(AdministratorTest, TriesCallsThatNoScreenMakes) {
    const WebClient web;
    microsecondsOfFrame = 1000;
    Options<ConnectionOptions>().IdentitySettings.AccountApi = platform.Url();
    const std::string game = ShowGame().Id.ToString();
    // The raw string can't take in the identifier of the game, so the object is put together and
    // closed by hand.
    const std::string choice =
        R"({"$type":"Halvex.Logic.Ulvar.Messages.Signals.RequestCompleteIntegerSignal, Halvex.Logic.Ulvar","GameId":")" +
        game + "\"}";
    // Each case gives a call, the JSON to send and a piece of text that its answer must contain.
    // All share one game, and the questions about it come before the two cases that end the turn.
    // The last one sends valid JSON that holds no record, which has to come back as a readable
    // error.
    const struct {
        const char* Name;
        std::string Sent;
        std::string Answer;
    } cases[] = {
        {"MyGames", "", "Model.Game,"},
        {"MultipleGames", "{\"Values\":[\"" + game + "\"]}", "Model.Game,"},
        {"MyRunningGamesIdWhereItsMyTurn", "", game},
        {"MyRunningGamesCount", "", "\"Integer\": 1"},
        {"RankName", "", "\"Rank"},
        {"AccountMergeInfos", "", "\"AccountName\": \"Ann\""},
        {"GetAdditionalGameDataAsJson", "{\"GameId\":\"" + game + "\"}", R"(\"NumSectors\":7)"},
        {"GetGameSetting", R"({"String":"Colour"})", "no setting Colour"},
        {"Web/CheckVersion", "", "\"Error\": null"},
        {"Web/MergeKeySetRequest", "", "\"AccountName\": \"Ann\""},
        {"Web/TokenByCreds", R"({"UserPrincipalName":"ann@example.org"})", "Nobody is known"},
        {"Web/RegisterOrLoginUserWithSteam", R"({"Ticket":"t"})", "\"DisplayName\": \"Player"},
        {"EndTurn", choice, "\"Error\": null"},
        {"EndTurn", "null", "lacks a record"},
    };
    TrialCalls calls(hub, commands);
    for (const auto& [name, sent, answer] : cases) {
        calls.make(name, QString::fromStdString(sent));
        // The answer arrives some frames after make has returned, so the text is looked for until
        // it appears.
        EXPECT_TRUE(Until([&] { return calls.Answer().contains(QString::fromStdString(answer)); }))
            << name << ": " << calls.Answer().toStdString();
    }
}

TEST_F(AdministratorTest, GivesTheirSeatToTheComputerAndAppearsInOtherGames) {
    struct : ports::PlayerInfoManager {
        Guid FocusPlayer() const override { return Focus; }
        Guid Focus;
    } strips;
    Game& game = ShowGame(true);
    // The seat to be switched is the one in focus, here the user's own.
    strips.Focus = identity.HalvexId();
    DebugViewManager view(hub, commands);
    view.switchSeat();
    EXPECT_FALSE(game.Players[strips.Focus].IsAI) << "nobody knows yet who asks";
    Confirm(view);
    view.switchSeat();
    EXPECT_TRUE(game.Players[strips.Focus].IsAI);

    // A reference to the platform's own record, so the entry shows up in it without another
    // question.
    const auto& seen = platform.ProfileOf(identity.HalvexId()).GamesInfo.LastOnlineSpecificGameUTC;
    view.appearIn("fer");
    EXPECT_TRUE(Until([&] { return seen.Contains("fer"); }, 40));
}

}  // namespace
}  // namespace ulvar
