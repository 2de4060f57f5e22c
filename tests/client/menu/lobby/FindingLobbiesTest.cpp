/*
 * Exercises the lobby screen against a simulated platform whose handlers note the requests and
 * answer from state that each test sets. The fixture first registers handlers, then shows and
 * opens the page; a test changes what the platform would answer, acts on the screen and compares
 * the noted calls and signals with what the screen shows. Most answers pass through one helper
 * that can refuse a call by its name or hold it back until the test releases it, which makes races
 * repeatable. Tests that care about late answers switch to slow mode only after the page has
 * loaded what they need first.
 */
#include "client/core/Numbers.h"
#include "client/core/Preferences.h"
#include "client/menu/lobby/LobbyScreen.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/online/PushedMessages.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/SignedIn.h"

#include <QTest>

namespace ulvar {
namespace {

// Herself is the id given to the signed-in account, and AFriend is the one id that the fixture's
// friends repository accepts. Stranger is neither.
const Guid Herself{1, 1}, AFriend{1, 2}, Stranger{1, 3};

// The flags are kept as given, so a list may be shorter than five. Position 4 is the rule that the
// tests reach as "FactionAuction".
std::shared_ptr<UlvarAdditionalData> WithRules(std::vector<bool> rules) {
    auto settings = std::make_shared<UlvarAdditionalData>();
    settings->OptionalRules = std::move(rules);
    settings->NumSectors = 10;
    return settings;
}

// Makes a lobby whose first seat is the host and where an empty Guid is a free seat. The static
// counter gives each lobby its own id, so tests can tell lobbies apart by id even when their seats
// are alike.
CompactLobby Listed(const std::string& name, std::vector<Guid> seats, std::shared_ptr<IAdditionalGameData> settings) {
    static int number = 0;
    CompactLobby lobby;
    lobby.Id = {9, static_cast<std::uint64_t>(++number)};
    lobby.Host = seats.empty() ? Guid() : seats[0];
    lobby.Name = name;
    lobby.GameType = GameType::Casual;
    lobby.OpenForPublic = true;
    // The number of seats has to be read before the next line moves the vector away. No seat
    // starts out reserved.
    lobby.Reservation = std::make_shared<std::vector<bool>>(seats.size());
    lobby.Slots = std::make_shared<std::vector<Guid>>(std::move(seats));
    lobby.GameSettings = std::move(settings);
    return lobby;
}

/// The lobby's page before a platform that notes what it is asked.
class FindingLobbiesTest : public ScreenTest {
protected:
    // The handlers are in place before the page is shown, entered and opened at the end, because
    // opening may already ask the platform something.
    FindingLobbiesTest() : ScreenTest({1920, 1080}) {
        self.Id = Herself;
        platform.Accept(LobbyCalls::GlobalChat, LobbyCalls::QuitLobby, MatchMakingCalls::MatchMakingRequestInfo);
        Prefs().SetString("ProfileName", "Mira");
        lobbies = {
            Listed("Evening in the rift", {AFriend, Stranger, {}, {}}, WithRules({false, false, false, false, true}))};
        // Resolved directly and not through Answer, so this call is not noted, delayed or refused.
        // The counts are read when it is asked, so changing `hosted` takes effect the next time.
        platform.On(LobbyCalls::LobbysInfo, [this](const EmptySignal&) {
            LobbysInfoReplySignal counts;
            counts.OnlinePlayersCount = 214;
            counts.PublicLobbysCount = static_cast<int>(lobbies.size());
            counts.HostedLobbysCount = hosted;
            return Resolved(counts);
        });
        platform.On(LobbyCalls::PublicLobbys, [this](const EmptySignal&) { return List("public"); });
        platform.On(LobbyCalls::MyLobbys, [this](const EmptySignal&) { return List("own"); });
        platform.On(LobbyCalls::FilterPublicLobbys, [this](const LobbyFilterSignal& signal) {
            search = signal;
            return List("search");
        });
        // The seat is noted before the outcome is decided, so seatsTaken also holds requests that
        // were refused.
        platform.On(LobbyCalls::SetLobbySlot, [this](const LobbySlotSignal& signal) {
            seatsTaken.push_back(signal);
            return Answer<IntegerSignal>("seat");
        });
        // Echoes the request back as a lobby hosted by Herself, so the room shows what the form
        // has sent. `setup` keeps the last request, even a refused one.
        platform.On(LobbyCalls::CreateLobby, [this](const LobbySetupSignal& signal) {
            setup = signal;
            LobbyReplySignal reply;
            reply.Lobby =
                Lobby(Herself, signal.Name, signal.Type, signal.FastMode, signal.OpenForPublic, signal.SlotCount,
                      signal.MinRP, signal.MaxRP, signal.Autostart, signal.GameSettings, {});
            reply.Lobby->ChatThread->ChatThreadId = "lobbychat";
            return Answer("create", reply);
        });
        platform.On(LobbyCalls::LobbyInvite,
                    [this](const LobbyInviteSignal&) { return Answer<EmptySignal>("invite"); });
        platform.On(LobbyCalls::OnlinePlayers, [this](const EmptySignal&) {
            PlayerListReplySignal players;
            players.Players = {{.Id = Herself, .Name = "Mira", .Online = true, .LookingForGame = isLooking}};
            return Resolved(players);
        });
        platform.On(LobbyCalls::SetLookingForGame, [this](const BoolSignal& looks) {
            // Any refusal set by a test keeps the flag as it was. Without one it changes when
            // asked, even if the answer itself is held back.
            if (refused.empty()) isLooking = looks.Value;
            return Answer<EmptySignal>("looking");
        });
        platform.On(LobbyCalls::SetLobbyGameSettings, [this](const LobbyGameSettingsSignal& signal) {
            settings = *std::dynamic_pointer_cast<UlvarAdditionalData>(signal.GameSettings);
            return Answer<EmptySignal>("settings");
        });
        platform.On(GameCalls::Statistics, [this](const StatisticsSignal&) {
            StatisticsReplySignal reply;
            reply.GameStatistics = std::make_shared<IGameStatistics>();
            reply.GameStatistics->CurrentELOScore = rating;
            return Answer("rating", reply);
        });
        Show("Ulvar.Menu", "LobbyPage", {{"manager", QVariant::fromValue(&screen.Page)}});
        screen.Page.Page()->Enter();
        screen.Page.Open();
    }

    // Runs the loop for half a second so that the tab can load, then forgets the calls made on the
    // way. A later TakeAsked therefore sees only what the test does next; recorded signals such as
    // `search` and `seatsTaken` are kept.
    void GoTo(LobbyPageManager::Tab tab) {
        screen.Page.chooseTab(static_cast<int>(tab));
        loop.RunFor(0.5);
        asked.clear();
    }
    /// Refused when it is the one that a test refuses, and late as long as `isSlow`.
    template <class Reply>
    Promise<Reply> Answer(const std::string& call, Reply reply = {}) {
        // Noted before refusing or delaying, so `asked` tells what the screen has sent whatever
        // the outcome.
        asked += call + " ";
        if (refused == call) {
            Reply refusal;
            refusal.Error = "No";
            return Rejected(refusal);
        }
        // The refusal comes first, so a refused call fails at once even while isSlow is set.
        if (!isSlow) return Resolved(reply);
        Deferred<Reply> later;
        // The reply is copied here, so what is delivered later is the state at the time of the
        // question. Resolving this Deferred has to reach the one returned below.
        waiting.push_back([later, reply] { later.Resolve(reply); });
        return later;
    }
    Promise<CompactLobbyListReplySignal> List(const std::string& call) {
        CompactLobbyListReplySignal reply;
        reply.Lobbys = lobbies;
        return Answer(call, reply);
    }
    // Empties the record while reading it, so each expectation covers just the calls since the
    // previous one.
    std::string TakeAsked() { return std::exchange(asked, {}); }
    /// The platform answers what it has been asked so far, the latest question first.
    void AnswerAll() {
        // Taken out before the loop because an answer can make the screen ask again, which would
        // add to `waiting` during the iteration. Such new questions stay for the next AnswerAll.
        const auto answers = std::exchange(waiting, {});
        for (auto answer = answers.rbegin(); answer != answers.rend(); ++answer) (*answer)();
    }

    struct : ports::ProfileRepo {
        bool IsFriend(const Guid& id) const override { return id == AFriend; }
        // Stays pending until a test resolves `own`, as for somebody whose profile is still on its
        // way.
        Promise<HalvexAccountInfo> MyProfile() override { return own; }
        Deferred<HalvexAccountInfo> own;
    } friends;
    struct : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { said += text; }
        QStringList said;
    } notices;
    struct : ports::YesNoActionPanelManager {
        // Confirms at once, so a test goes straight on. Only the text of the latest question is
        // kept.
        Promise<bool> Show(const Question& question) override {
            text = question.Text.toStdString();
            return Resolved(true);
        }
        std::string text;
    } dialog;
    ports::LPManager messages;
    SignedIn self;
    PlatformStandIn platform;
    std::vector<CompactLobby> lobbies;
    int hosted = 1, rating = 1284;
    // `refused` is the name of the one call to turn down, empty for none. `asked` holds the names
    // in order, each followed by a space, as in "seat own ".
    std::string refused, asked;
    bool isSlow = false, isLooking = true;
    std::vector<std::function<void()>> waiting;
    LobbyFilterSignal search;
    LobbySetupSignal setup;
    UlvarAdditionalData settings;
    std::vector<LobbySlotSignal> seatsTaken;
    // Declared last, so it is built after the ports, the platform and the recorded state, and
    // destroyed before them.
    LobbyScreen screen;
};

using LobbyTab = LobbyPageManager::Tab;

TEST_F(FindingLobbiesTest, EachWishIsOneSearch) {
    GoTo(LobbyTab::BrowseLobbys);
    Click("FilterLobbiesWithFriends");
    EXPECT_TRUE(search.LobbiesWithFriends);
    screen.Filters.change("Slots", 4);  // 3 to 4
    EXPECT_EQ(std::pair(search.MinSlots, search.MaxSlots), std::pair(3, 4));
    screen.Filters.change("GameType", 0);
    EXPECT_TRUE(search.FilterType && search.GameSettingsFilter->GameType);
    EXPECT_EQ(search.GameSettings->GameType, GameType::Ranked);
    // Two lists work together: the filter marks which rules matter, here just position 4, and the
    // settings hold the value wanted there.
    screen.Filters.change("FactionAuction", 1);
    EXPECT_EQ(*search.GameSettingsFilter->OptionalRules, std::vector({false, false, false, false, true}));
    EXPECT_EQ(std::dynamic_pointer_cast<UlvarAdditionalData>(search.GameSettings)->OptionalRules->at(4), true);
    screen.Filters.change("FastMode", 1);
    EXPECT_TRUE(search.FilterFastMode && search.FastMode);
    screen.Filters.change("FactionSelectionMethod", 1);
    screen.Filters.change("NumberOfSectors", 1);
    EXPECT_TRUE(search.GameSettingsFilter->FactionSelectionMethod && search.GameSettingsFilter->NumSectors);
    EXPECT_EQ(std::dynamic_pointer_cast<UlvarAdditionalData>(search.GameSettings)->NumSectors, 9);
    // One click and six changes give seven searches, so no wish is sent twice or together with
    // another.
    EXPECT_EQ(TakeAsked(), "search search search search search search search ");
    SavePicture("lobby-filters");
    // The field showed 1 from the choice above. The preference under the same key is now 0, and
    // opening the page again must bring the field to 0.
    Prefs().SetInt("FactionAuction", 0);
    screen.Page.Open();
    loop.RunFor(0.1);
    EXPECT_EQ(Find("FactionAuction")->property("chosen"), 0) << "changed with the settings of games of one's own";
    TakeAsked();
    Click("ClearFilters");
    // Without filters the plain public list is loaded, not a search with empty wishes.
    EXPECT_EQ(TakeAsked(), "public ");

    // Before the platform has answered, only the newest wish counts.
    isSlow = true;
    // "r" goes out at once. While it waits, "ri", "rif" and "rift" replace each other, so the
    // first AnswerAll leads to one more search, for "rift", and the second leads to none.
    for (const char* text : {"r", "ri", "rif", "rift"}) screen.Filters.search(text);
    EXPECT_EQ(TakeAsked(), "search ");
    EXPECT_EQ(search.Name, "r");
    AnswerAll();
    EXPECT_EQ(TakeAsked(), "search ");
    EXPECT_EQ(search.Name, "rift");
    AnswerAll();
    EXPECT_EQ(TakeAsked(), "");
    EXPECT_EQ(screen.List.Title(), "Filtered lobbies (1)");
}

TEST_F(FindingLobbiesTest, ListsComeInTheChosenOrder) {
    GoTo(LobbyTab::BrowseLobbys);
    using enum LobbySortingMode;
    // The position in this table is the number given to setOrder: 3, for example, must send
    // Fullest with Ascending false. Hiding full lobbies has to survive each change of order.
    const std::pair<LobbySortingMode, bool> orders[] = {
        {Random, false}, {Newest, false}, {Newest, true}, {Fullest, false}, {Fullest, true}};
    screen.List.setHideFull(true);
    for (int order = 0; order < 5; order++) {
        screen.List.setOrder(order);
        EXPECT_EQ(std::pair(search.SortingMode, search.Ascending), orders[order]) << order;
        EXPECT_TRUE(search.HideFull);
    }
}

TEST_F(FindingLobbiesTest, AnswersForAnotherTabAreDropped) {
    isSlow = true;
    screen.Page.chooseTab(static_cast<int>(LobbyTab::BrowseLobbys));
    screen.Page.chooseTab(static_cast<int>(LobbyTab::MyLobbys));
    // Added between the visits, so only a question asked from here on is answered with two
    // lobbies. AnswerAll delivers that answer first and older ones after it; the title would fall
    // back to 1 if a late answer still counted.
    lobbies.push_back(Listed("Late", {AFriend}, nullptr));
    screen.Page.chooseTab(static_cast<int>(LobbyTab::BrowseLobbys));
    AnswerAll();
    EXPECT_EQ(screen.List.Title(), "Public lobbies (2)");
}

TEST_F(FindingLobbiesTest, WhateverPeopleWriteLobbiesStayInTheirRows) {
    auto foreign = std::make_shared<EmptyAdditionalGameData>();
    // The names try markup, extreme length, line breaks, right-to-left text and emptiness, while
    // the seats range from none to seven. Row 0 is the fixture's own lobby, so these become rows 1
    // to 5.
    lobbies.push_back(Listed("<b>Bold</b><img src='x'>", {Herself, AIGuids()[0], Stranger, {}}, WithRules({true})));
    lobbies.push_back(Listed(std::string(10'000, 'W'), {Stranger, {}}, foreign));
    lobbies.push_back(Listed("One\nline\nafter\nanother",
                             {Stranger, AFriend, Stranger, AFriend, Stranger, AFriend, Stranger}, nullptr));
    lobbies.push_back(Listed("ערב נעים לכולם", {}, WithRules({})));
    lobbies.push_back(Listed("", {AFriend, Herself, {}}, WithRules({true, false, false, false, true})));
    // The last lobby has no seat list at all, which differs from the empty list of the one before
    // it. Its row must still be built.
    lobbies.back().Slots.reset();
    lobbies.back().Invited = lobbies.back().FastMode = true;
    lobbies.back().OpenForPublic = false;
    GoTo(LobbyTab::BrowseLobbys);
    SavePicture("lobby-odd-names");
    const auto row = [&](int i) { return screen.List.Lobbies()->index(i, 0).data(Qt::UserRole).value<LobbyRow>(); };
    EXPECT_EQ(row(0).Seats, QStringList({"friend", "other", "nobody", "nobody"}));
    EXPECT_EQ(row(0).Signs, QStringList({"friends", "swap"}));
    EXPECT_EQ(row(1).Seats, QStringList({"own", "computer", "other", "nobody"}));
    // Compared with row 0 this lobby is closed, fast, invited and has its first rule on; lock,
    // timer and help come on top of the two signs of row 0.
    EXPECT_EQ(row(5).Signs, QStringList({"lock", "friends", "timer", "help", "swap"}));
    // Seven seats are cut to the four that a row has room for.
    EXPECT_EQ(row(3).Seats.size(), 4);
}

TEST_F(FindingLobbiesTest, SeveralLobbiesAreJoinedAtOnce) {
    const CompactLobby full = Listed("Full", {AFriend, Stranger}, nullptr);
    const CompactLobby own = Listed("Own seat", {AFriend, Herself, {}}, nullptr);
    const CompactLobby open = Listed("Open", {AFriend, {}}, nullptr);
    const CompactLobby other = Listed("Open too", {Stranger, {}}, nullptr);
    const CompactLobby reserved = Listed("Reserved", {AFriend, Herself}, nullptr);
    // Her id is already in this seat, but it is merely reserved, so the lobby may still be joined,
    // unlike "Own seat". The flags are shared through a pointer, so the copies in the cases below
    // see the change.
    reserved.Reservation->at(1) = true;

    // In the first case the full lobby and the one with her own seat are passed over, and the
    // other two are asked. In the second, 3 wanted minus 2 joined leaves 1 to open, which fits
    // because 2 are hosted and the limit is 3. In the third the limit is reached, so none is
    // opened. In the fourth a refused seat makes it try the next lobby although just 1 was wanted.
    struct {
        std::vector<CompactLobby> Found;
        int Wanted;
        bool Creates;
        int Hosted;
        const char* Refused;
        std::vector<Guid> Asked;
        const char* Summary;
    } const cases[] = {
        {{full, own, reserved, open}, 2, false, 0, "", {reserved.Id, open.Id}, "Lobbies joined: 2."},
        {{open, other}, 3, true, 2, "", {open.Id, other.Id}, "Lobbies joined: 2.\nLobbies opened: 1."},
        {{open}, 3, true, 3, "", {open.Id}, "Lobbies joined: 1.\nLobbies opened: 0.\nYou can host 3 at a time."},
        {{open, other}, 1, false, 0, "seat", {open.Id, other.Id}, "Lobbies joined: 0."},
        {{}, 2, true, 0, "create", {}, "Lobbies joined: 0.\nLobbies opened: 0.\nYou can host 3 at a time."},
    };
    for (const auto& c : cases) {
        lobbies = c.Found;
        hosted = c.Hosted;
        refused = c.Refused;
        // Loads the case's lobbies and hosting count; seats noted for the previous case are
        // cleared afterwards so that they don't mix with this one's.
        GoTo(LobbyTab::BrowseLobbys);
        seatsTaken.clear();
        screen.FastJoin.Count()->SetValue(c.Wanted);
        screen.FastJoin.setProperty("creates", c.Creates);
        Click("FastJoin");
        std::vector<Guid> joined;
        for (const LobbySlotSignal& seat : seatsTaken) joined.push_back(seat.LobbyId);
        EXPECT_EQ(joined, c.Asked) << c.Summary;
        EXPECT_EQ(dialog.text, c.Summary);
        EXPECT_EQ(screen.Page.CurrentTab(), static_cast<int>(LobbyTab::MyLobbys));
    }
    EXPECT_EQ(setup.Name, "Mira's lobby");

    // Without opening lobbies of one's own, the button depends on finding a seat: an empty list
    // and a list of full or already joined lobbies both disable it.
    screen.FastJoin.setProperty("creates", false);
    for (const auto& [found, canJoin] :
         {std::pair(std::vector<CompactLobby>{}, false), {{full, own}, false}, {{full, open}, true}}) {
        lobbies = found;
        GoTo(LobbyTab::BrowseLobbys);
        EXPECT_EQ(Find("FastJoin")->isEnabled(), canJoin) << found.size();
    }

    // Goes to the compact layout and back, since places left over from the small one could make
    // the two controls overlap.
    for (const bool isSmall : {true, false}) scene.Theme().setProperty("compact", isSmall);
    loop.RunFor(0.1);
    const auto placeOf = [&](const char* name) {
        const QQuickItem* item = Find(name);
        return item->mapRectToScene(item->boundingRect());
    };
    EXPECT_FALSE(placeOf("CreateIfTooFew").intersects(placeOf("FastJoin"))) << "after a look at a small window";

    lobbies = {open, other};
    refused = "seat";
    // Being offline tells this apart from the refused seats above, where the next lobby was tried:
    // here the joining ends after one question, with a different message.
    platform.Online = false;
    GoTo(LobbyTab::BrowseLobbys);
    seatsTaken.clear();
    screen.FastJoin.join();
    EXPECT_EQ(seatsTaken.size(), 1) << "nobody answers the second question either";
    EXPECT_EQ(dialog.text, "The platform no longer answers.") << "the seat may have been taken";
}

TEST_F(FindingLobbiesTest, WhoeverStopsWaitingForSeatsFindsThemAmongTheirLobbies) {
    struct : ports::LoadingBlockerManager {
        // Keeps the action offered with the blocker, so the test can leave while the seat is still
        // being waited for.
        void ShowBlock(const Block& block) override { leave = block.Action; }
        std::function<void()> leave;
    } blocker;
    lobbies = {Listed("Open", {AFriend, {}}, nullptr), Listed("Open too", {Stranger, {}}, nullptr)};
    // The list loads with quick answers, then slow mode holds back the seat request. Leaving in
    // that state asks for her own lobbies while the seat is open.
    const auto joinAndLeave = [&] {
        isSlow = false;
        GoTo(LobbyTab::BrowseLobbys);
        isSlow = true;
        screen.FastJoin.join();
        blocker.leave();
    };
    joinAndLeave();
    EXPECT_EQ(TakeAsked(), "seat own ");
    // The list of her lobbies is answered before the seat, so it may lack the new one and is asked
    // for again. With nobody waiting, the result comes as a notice, and the second lobby is no
    // longer asked for.
    AnswerAll();
    EXPECT_EQ(notices.said, QStringList("Lobbies joined: 1."));
    EXPECT_EQ(TakeAsked(), "own ") << "the list may be older than the seat";

    joinAndLeave();
    isSlow = false;
    // Answers from the second round are still held back here; they must not block the new search
    // or the joining after it.
    GoTo(LobbyTab::BrowseLobbys);
    screen.FastJoin.join();
    EXPECT_EQ(dialog.text, "Lobbies joined: 2.") << "a new search doesn't wait for the last answer to the earlier one";
}

TEST_F(FindingLobbiesTest, SeatsAreTakenInTheLobbiesOfTheLatestSearch) {
    GoTo(LobbyTab::BrowseLobbys);
    const CompactLobby fitting = Listed("Fitting", {AFriend, {}}, nullptr);
    lobbies = {fitting};
    // The search is pending while the earlier list, whose lobby has free seats, is still loaded.
    // Joining must wait for the new list instead of taking a seat from the old one.
    isSlow = true;
    screen.Filters.search("fit");
    screen.FastJoin.join();
    EXPECT_TRUE(seatsTaken.empty());
    // Switched off before the release, so the seat request that follows from the answer is itself
    // answered at once.
    isSlow = false;
    AnswerAll();
    ASSERT_EQ(seatsTaken.size(), 1u);
    EXPECT_EQ(seatsTaken[0].LobbyId, fitting.Id);
}

TEST_F(FindingLobbiesTest, ANewLobbyIsForPlayersOfTheChosenStrength) {
    // A step of the range is 50 points to each side: 100 with range 3 would be -50 to 250, and the
    // lower end stops at 0. Range 0 admits exactly the own rating.
    struct {
        int Rating, Range, Min, Max;
    } const cases[] = {{100, 3, 0, 250}, {1000, 10, 500, 1500}, {1284, 0, 1284, 1284}};
    for (const auto& c : cases) {
        rating = c.Rating;
        GoTo(LobbyTab::CreateLobby);
        screen.NewLobby.choose("RankingRange", c.Range);
        Click("OpenLobby");
        EXPECT_EQ(std::pair(setup.MinRP, setup.MaxRP), std::pair(c.Min, c.Max));
        EXPECT_EQ(screen.Room.Current()->Name, "Mira's lobby");
    }

    // Somebody cancels and goes into a game before the platform answers.
    const Guid before = screen.Room.Current()->Id;
    // The answer arrives after the page has been left, and must not replace the lobby that the
    // room already holds.
    isSlow = true;
    screen.NewLobby.open();
    screen.Page.Leave();
    AnswerAll();
    EXPECT_EQ(screen.Room.Current()->Id, before);

    isSlow = false;
    // Three hosted lobbies are the limit, so the form must not offer to open another.
    hosted = 3;
    GoTo(LobbyTab::CreateLobby);
    EXPECT_FALSE(screen.NewLobby.CanOpen());
    SavePicture("lobby-new-at-limit");
}

TEST_F(FindingLobbiesTest, WhoeverHasJustSignedInReadsTheNameThatIsSent) {
    Prefs().DeleteKey("ProfileName");
    GoTo(LobbyTab::CreateLobby);
    Prefs().SetString("ProfileName", "Eve");
    // The tab was opened while no name was stored. The field has to pick up the name once the
    // profile arrives, without the tab being opened again, so that the name read is the one sent.
    friends.own.Resolve({});
    EXPECT_EQ(Find("LobbyName")->property("text"), "Eve's lobby");
    Click("OpenLobby");
    EXPECT_EQ(setup.Name, "Eve's lobby");
}

TEST_F(FindingLobbiesTest, SettingsAreThoseThatThePlatformHasAccepted) {
    GoTo(LobbyTab::CreateLobby);
    screen.NewLobby.choose("GameType", 0);
    screen.NewLobby.open();
    // A choice from local games that lobbies don't offer.
    Prefs().SetInt("FactionSelectionMethod", 2);
    const auto shown = [&](int row) { return screen.Settings.Rows().at(row).Value; };

    // Changing one setting sends the whole set: choice 0 gives 8 sectors, and the ranked type
    // chosen at opening goes along. The stored selection method 2 must not slip in, so
    // PlayerChoice is sent.
    screen.Settings.change("NumberOfSectors", 0);
    EXPECT_EQ(std::tuple(settings.NumSectors, settings.GameType), std::tuple(8, GameType::Ranked));
    EXPECT_EQ(settings.FactionSelectionMethod, FactionSelectionMethod::PlayerChoice);

    isSlow = true;
    asked.clear();
    // The first rule goes out alone, and the others wait for its answer and then travel together.
    // The rows show each choice at once, before it is accepted.
    for (const char* rule : {"FirstGameSetup", "PassingPlayerOrder", "FactionAuction"}) screen.Settings.change(rule, 1);
    EXPECT_EQ(TakeAsked(), "settings ");
    EXPECT_EQ(shown(4), 1);
    AnswerAll();
    EXPECT_EQ(TakeAsked(), "settings ");
    EXPECT_EQ(*settings.OptionalRules, std::vector({true, true, false, false, true}));
    // Settles the second request, so nothing is left open when the refusal below is tried.
    AnswerAll();

    isSlow = false;
    refused = "settings";
    // A refused change is reported once and the row returns to 1, the value accepted last.
    screen.Settings.change("FirstGameSetup", 0);
    EXPECT_EQ(notices.said.size(), 1);
    EXPECT_EQ(shown(0), 1);
}

TEST_F(FindingLobbiesTest, GuestsAskForOtherSettings) {
    std::string line;
    platform.On(LobbyCalls::SendLobbyChatMessage, [&](const ChatMessageSignal& signal) {
        line = *signal.ChatThreadMessage->Message;
        return Resolved(EmptySignal());
    });
    // A friend is the host, so a change made here is not sent as a setting but as a request in the
    // chat. The rule list has one entry; position 4 counts as off.
    Lobby lobby(AFriend, "Bo's", GameType::Casual, false, true, 4, 0, 0, true, WithRules({true}), {});
    lobby.ChatThread->ChatThreadId = "lobbychat" + lobby.Id.ToString();
    screen.Room.Enter(lobby, {});
    const std::tuple<const char*, int, const char*> cases[] = {
        {"FactionAuction", 1, "Please enable <b>Faction Auction</b>."},
        {"FirstGameSetup", 0, "Please disable <b>First Game Setup</b>."},
        {"FactionSelectionMethod", 1, "Please set <b>Random</b> as the faction selection method."},
        {"NumberOfSectors", 0, "Please set the <b>number of sectors</b> for a three player game to <b>8</b>."}};
    for (const auto& [setting, value, words] : cases) {
        screen.Settings.change(setting, value);
        EXPECT_EQ(line, words);
    }
    // Asking changes neither the shown value nor the stored preference, since the host has yet to
    // agree.
    EXPECT_EQ(screen.Settings.Rows().at(4).Value, 0);
    EXPECT_EQ(Prefs().GetInt("FactionAuction", 0), 0);

    EXPECT_EQ(notices.said, QStringList()) << "the chat is in sight";
    // Puts the page in the narrow view, where the chat is out of sight, so the same request now
    // also gives a notice. It has to come after the check that the wide view gives none.
    struct : ports::DesktopViewManager {
        bool DesktopViewEnabled() const override { return false; }
    } phone;
    screen.Settings.change("FactionAuction", 1);
    EXPECT_EQ(notices.said, QStringList("Your request to the host is in the chat."));
}

TEST_F(FindingLobbiesTest, WhoeverIsNotSignedInReadsThatAndNothingElse) {
    {
        // Takes the place of the signed-in account for this block. When the block ends she is
        // signed in again.
        const ports::HalvexIdentityManager nobody;
        screen.Page.Open();
        for (const LobbyTab tab :
             {LobbyTab::GlobalChat, LobbyTab::BrowseLobbys, LobbyTab::CreateLobby, LobbyTab::MyLobbys}) {
            TakeAsked();
            screen.Page.chooseTab(static_cast<int>(tab));
            loop.RunFor(0.5);
            EXPECT_TRUE(Find("You are not signed in, so you cannot see lobbies and players."));
            EXPECT_EQ(TakeAsked(), "");
        }
        SavePicture("lobbies-signed-out");
    }
    // The message alone must make the page load again, as no tab is chosen after the account is
    // back.
    messages.HandleMessage(ports::LineIsBack(), false);
    loop.RunFor(0.5);
    EXPECT_TRUE(Find("RefreshLobbies")->isVisible());
    EXPECT_EQ(screen.List.Shown().size(), 1);
}

TEST_F(FindingLobbiesTest, TheChatIsLoadedAnewAfterSigningOut) {
    int loads = 0;
    platform.On(LobbyCalls::GlobalChat, [&](const EmptySignal&) {
        loads++;
        return Resolved(ChatThreadSignal());
    });
    for (const int expected : {1, 2}) {
        // Drops whatever chat was loaded before, so the first of the two visits loads it and the
        // second reuses it: one load per signing out.
        messages.HandleMessage(ports::SignedOut(), false);
        for (int visit = 0; visit < 2; visit++) GoTo(LobbyTab::GlobalChat);
        EXPECT_EQ(loads, expected);
    }
}

TEST_F(FindingLobbiesTest, NobodyFindsTheSearchOfAnotherAccount) {
    GoTo(LobbyTab::GlobalChat);
    // Key presses go to the window, so the field needs the focus first. "lena" doesn't match Mira,
    // the one player online, which leaves no rows.
    Find("SearchPlayers")->forceActiveFocus();
    for (const char letter : std::string("lena")) QTest::keyClick(&scene.Window(), letter);
    EXPECT_EQ(screen.Players.Players()->rowCount(), 0);
    messages.HandleMessage(ports::SignedOut(), false);
    // Signing out has to clear the search, or the list for the next account would still be
    // filtered and stay empty.
    screen.Players.Load();
    EXPECT_EQ(Find("SearchPlayers")->property("text"), "");
    EXPECT_EQ(screen.Players.Players()->rowCount(), 1);
}

TEST_F(FindingLobbiesTest, WhateverFailsIsSaid) {
    // Refuses one call during one action. Earlier notices are cleared so that counts belong to
    // this action, and the refusal is lifted afterwards so that the next attempt succeeds.
    const auto say = [&](const std::string& call, auto act) {
        notices.said.clear();
        refused = call;
        act();
        loop.RunFor(0.3);
        refused.clear();
    };
    for (const LobbyTab tab : {LobbyTab::BrowseLobbys, LobbyTab::MyLobbys}) {
        say(tab == LobbyTab::MyLobbys ? "own" : "public", [&] { GoTo(tab); });
        EXPECT_TRUE(Find("The lobbies could not be loaded."));
        Click("RefreshLobbies");
        EXPECT_EQ(screen.List.Shown().size(), 1);
    }
    // The invitation is what brings the Decline button, once the tab has loaded the list again. A
    // refused decline must leave the lobby in the list.
    lobbies[0].Invited = true;
    GoTo(LobbyTab::MyLobbys);
    say("invite", [&] { Click("Decline"); });
    EXPECT_EQ(notices.said.size(), 1);
    EXPECT_EQ(screen.List.Shown().size(), 1);

    // The rating is needed for the range of a new lobby, so opening is barred until it loads.
    // Visiting the tab again asks for it anew.
    say("rating", [&] { GoTo(LobbyTab::CreateLobby); });
    EXPECT_TRUE(Find("Not loaded. Open the tab again."));
    EXPECT_FALSE(screen.NewLobby.CanOpen());
    GoTo(LobbyTab::CreateLobby);
    say("create", [&] { Click("OpenLobby"); });
    EXPECT_EQ(notices.said, QStringList("The lobby could not be opened."));

    GoTo(LobbyTab::GlobalChat);
    EXPECT_TRUE(screen.Page.IsLooking()) << "the list of players says so";
    say("looking", [&] { Click("LookingForGame"); });
    EXPECT_EQ(notices.said.size(), 1);
    // The refused click leaves the switch as the platform has it. The next click is accepted, and
    // both sides then agree on false.
    EXPECT_TRUE(screen.Page.IsLooking());
    Click("LookingForGame");
    EXPECT_FALSE(isLooking || screen.Page.IsLooking());
}

}  // namespace
}  // namespace ulvar
