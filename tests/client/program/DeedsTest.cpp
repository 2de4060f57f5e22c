/*
 * Goes through a table of things a person can do in the menu, against a platform that can hold its
 * answers back, and checks that each is done and reported as the table says. A row prepares its
 * page while answers are quick. The loop at the end then makes the platform slow, presses,
 * dismisses the waiting cover, and presses again where the row allows it. After that the answers
 * are let through and the outcome, the notices and the cover are compared. The rows share one
 * device, one server and the variables tournament and game, which Prepare overwrites, so IsDone
 * speaks of the row prepared last.
 */
#include "tests/client/support/Destinations.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/platform/GameStarts.h"

namespace ulvar {
namespace {

class DeedsTest : public ScreenTest {
protected:
    /// The log tells of what is refused, which is no fault here.
    DeedsTest() { qInstallMessageHandler(nullptr); }
};

/// Somebody stops waiting for each deed, and presses once more where the same button is still there.
TEST_F(DeedsTest, AreDoneOnceAndToldAsTheyAre) {
    Device device(loop);
    device.SignIn(0);
    // Puts a space after each notice, so the expected texts in the table end in one, and a notice
    // given twice makes a longer string that no longer matches.
    struct : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { Said += text.toStdString() + ' '; }
        std::string Said;
    } notices;
    Program& program = *device.program;
    WholePlatform& platform = *device.platform;
    PlatformServer& server = platform.Server;
    // The device is signed in as the first person. The second has no client here and acts by
    // direct calls on the server.
    const Guid own = device.people[0], other = device.people[1];

    TournamentManager& page = program.Menu.Tournament;
    Guid tournament;
    const auto open = [&](std::vector<Guid> invited, PlayGroupAccessMode mode) {
        // Nothing happens until Prepare runs this inner function, so each row gets a tournament of
        // its own. The list and the mode are captured by value because the parameters are gone by
        // then.
        return [&, invited, mode] {
            CreateKoTournamentSignal wanted;
            wanted.Invites = invited;
            wanted.MinPlayers = 2;
            wanted.MaxPlayers = 8;
            wanted.PlayGroupAccessMode = mode;
            const KoTournament made = *server.Ask(other, TournamentCalls::CreateKoTournament, wanted).KoTournament;
            tournament = made.Id;
            page.Init(made);
        };
    };
    // Asks the server as the other person, so the result does not depend on what the page shows.
    // Being absent from the list and being there in a state other than Accepted both count as not
    // being in.
    const auto isIn = [&] {
        const auto now = server.Ask(other, TournamentCalls::GetKoTournament, GuidSignal(tournament)).KoTournament;
        const auto& members = now->PlayGroup->Participants;
        const auto member = std::ranges::find(members, own, &Participant::Id);
        return member != members.end() && member->ParticipantState == ParticipantState::Accepted;
    };
    // Adds up the public and the private list, either of which may be missing from the reply. A
    // tournament created twice would make the count two higher than before and fail the comparison
    // with one more.
    const auto hosted = [&] {
        int count = 0;
        const auto all = server.Ask(own, TournamentCalls::AvailableKoTournaments);
        for (const auto* list : {&all.PublicTournaments, &all.PrivateTournaments})
            for (const KoTournament& each : list->value_or(std::vector<KoTournament>()))
                count += each.PlayGroup->Owner == own;
        return count;
    };
    Guid game;
    const auto invite = [&] {
        CustomGameDescription request = RequestFor(2, 0, 1);
        request.Invitees->front().HalvexAccountID = own;
        game = server.Games.StartCustomGame({.Id = other, .Name = "Tomasin"}, request).State().Id;
        program.Menu.Screen.RunningClicked(game);
    };
    const auto answerGame = [&](bool accept) {
        program.Menu.Running.answer(QString::fromStdString(game.ToString()), accept);
    };
    // The pointer to member lets one check serve both the running games and the invitations. The
    // reply must carry the list asked for, because it is dereferenced directly.
    const auto isListed = [&](std::optional<std::vector<CompactGame>> MyGamesCompactReplySignal::*list) {
        const auto games = server.Ask(own, GameCalls::MyGamesCompact);
        return std::ranges::find(*(games.*list), game, &CompactGame::Id) != (games.*list)->end();
    };
    LobbyScreen& lobbies = program.Menu.Lobbies;
    const auto openLobbyForm = [&] {
        program.Menu.Screen.GoToTab(MenuTab::Lobbys);
        lobbies.Page.chooseTab(static_cast<int>(LobbyPageManager::Tab::CreateLobby));
    };
    // Counted before the first row, because this person may already have lobbies and tournaments
    // on the server. The rows then expect exactly one more.
    const std::size_t ownLobbies = server.Ask(own, LobbyCalls::MyLobbys).Lobbys->size();
    const int ownTournaments = hosted();
    const std::string key = *server.Ask(other, SocialCalls::MergeKey).String;

    // Said is compared as a whole, so an empty one means that no notice may appear. IsRepeated is
    // false where a second press is not to be tried.
    const struct {
        const char* Name;
        std::function<void()> Prepare;
        std::function<void()> Press;
        std::function<bool()> IsDone;
        const char* Said;
        bool IsRepeated = true;
    } deeds[]{
        {"a new tournament", [&] { page.Init({}); },
         [&] {
             page.create();
             // The profile is read first.
             platform.AnswerAll();
         },
         [&] { return hosted() == ownTournaments + 1; }, "Your tournament is ready. ", false},
        {"joining", open({}, PlayGroupAccessMode::Public), [&] { page.go(); }, isIn, ""},
        {"accepting", open({own}, PlayGroupAccessMode::Friends), [&] { page.go(); }, isIn, ""},
        {"declining", open({own}, PlayGroupAccessMode::Friends), [&] { page.goOut(); }, [&] { return !isIn(); }, ""},
        {"accepting a game", invite, [&] { answerGame(true); },
         [&] { return isListed(&MyGamesCompactReplySignal::RunningGames); }, "", false},
        {"declining a game", invite, [&] { answerGame(false); },
         [&] { return !isListed(&MyGamesCompactReplySignal::Invites); }, "", false},
        {"giving up a game",
         [&] {
             // The first click, inside invite(), comes before this person is ready, so the game is
             // clicked again once the server has been told.
             invite();
             server.Games.Find(game).SetReady(own);
             program.Menu.Screen.RunningClicked(game);
         },
         [&] {
             program.Menu.Running.act(QString::fromStdString(game.ToString()));
             program.Foundation.YesNo.answer(true);
         },
         [&] { return !isListed(&MyGamesCompactReplySignal::RunningGames); }, ""},
        {"a new lobby", openLobbyForm, [&] { lobbies.NewLobby.open(); },
         [&] { return server.Ask(own, LobbyCalls::MyLobbys).Lobbys->size() == ownLobbies + 1; },
         "Your lobby is open. "},
        {"a new name", [&] { program.Menu.Screen.GoToTab(MenuTab::Profile); },
         [&] { program.Menu.People.Profile.rename("Mirabel"); },
         [&] { return program.Menu.People.Profile.Described().Name == "Mirabel"; }, ""},
        {"merging accounts", [&] { program.Identity.Merger.Show(); },
         [&] { program.Identity.Merger.merge(QString::fromStdString(key)); }, [] { return true; },
         "Your accounts are now one. "},
    };
    LoadingBlockerManager& cover = program.Foundation.Blocker;
    for (const auto& deed : deeds) {
        SCOPED_TRACE(deed.Name);
        deed.Prepare();
        program.Menu.Running.CountInvitations();
        loop.RunFor(2);
        // Whatever the preparation has said does not count.
        notices.Said.clear();
        // Set after the preparation, which needs its answers at once.
        platform.IsSlow = true;
        for (int press = 0; press < (deed.IsRepeated ? 2 : 1); press++) {
            deed.Press();
            // By the end of this wait the cover must be up and offer its button.
            loop.RunFor(7);
            EXPECT_TRUE(cover.Cover()->IsShown() && cover.IsButtonVisible());
            cover.buttonClicked();
            loop.RunFor(1);
            EXPECT_FALSE(cover.Cover()->IsShown());
            // To stop waiting is neither a success nor a failure, so nothing may be reported while
            // the answer is still due.
            EXPECT_EQ(notices.Said, "");
        }
        platform.IsSlow = false;
        // An answer can lead to another request, so this goes on until nothing is awaited.
        while (platform.IsAwaited()) {
            platform.AnswerAll();
            loop.RunFor(1);
        }
        // For merging accounts this is true in any case; there the notice below is what tells of
        // success.
        EXPECT_TRUE(deed.IsDone());
        EXPECT_EQ(program.Menu.Screen.Count(MenuTab::RunningGames), 0) << "no invitation waits any more";
        EXPECT_EQ(notices.Said, deed.Said);
        EXPECT_FALSE(cover.Cover()->IsShown()) << cover.Text().toStdString();
    }
}

}  // namespace
}  // namespace ulvar
