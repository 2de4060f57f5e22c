/*
 * Makes other people act on exactly what the person is looking at. LookAtOthers prepares something
 * that involves others, opens it and presses what leads on. LetOthersAct asks WhatIsShown what the
 * screen is about, picks a matching act on the platform, such as a changed friendship or a closed
 * lobby, and then compares what both sides know. The acts go straight to the platform in the
 * others' names, so the program learns of them only by news.
 */
#include "client/core/Texts.h"
#include "client/program/Program.h"
#include "tests/platform/GameStarts.h"
#include "tests/robot/Surprises.h"

#include <QTest>

/// What others do about the person, the lobby or the game that is on the screen here, just before the next press.
namespace ulvar {

namespace {

/// What leads on in a window that is about others.
const QStringList Ways{"Yes",          "AddFriend",    "RemoveFriend", "AcceptFriend", "DeclineFriend",
                       "WaitForGames", "AskStrangers", "WayOut",       "Commit",       "GiveUp",
                       "Give up",      "Claim",        "ClaimVictory", "PlayAgain"};

}  // namespace

void Surprises::LookAtOthers() {
    const Guid me = Self().Id;
    const Guid other = others_[Chance(2)];
    switch (Chance(7)) {
    case 0:
    case 1: {
        // The counter makes each name new, so a guest has no earlier friendship with the person.
        const QString name = QString("Gast%1").arg(++words_);
        const Guid guest = Register(name);
        const QString id = QString::fromStdString(guest.ToString());
        const bool isAsked = Chance(2) == 0;
        // Nobody has accepted anybody yet, so this makes the guest ask. Otherwise the person
        // searches for the guest and asks.
        if (isAsked) ChangeFriendship(guest);
        OpenProfile("Friends");
        if (!isAsked && robot_.Reaches("PlayerName")) {
            robot_.Write("PlayerName", name);
            Follow({"SearchPlayers", "Add" + id, "Yes"});
        }
        // Either way the guest should be in the list of friends now.
        Follow({"Friend" + id});
        break;
    }
    case 2:
        if (!PlayedOnline()) OpenGame();
        // The card of a player.
        robot_.Press(static_cast<Qt::Key>(Qt::Key_F1 + Chance(2)));
        break;
    case 3:
        if (!PlayedOnline()) OpenGame();
        Follow({"Menu"});
        break;
    case 4: {
        JoinQueueSignal wish;
        // At least two, so that some are still awaited after FindRankedGame has one found.
        wish.GameRequestCount = 2 + Chance(3);
        platform_.Ask(me, MatchMakingCalls::JoinQueue, wish);
        GoTo("Menuplay");
        Follow({"RankedGame"});
        break;
    }
    case 5: {
        // The person is host in one half of the cases and guest in the other, as both see
        // different things when the lobby ends.
        const bool isHost = Chance(2) == 0;
        const auto settings = std::make_shared<UlvarAdditionalData>(GameStarts::UsualSettings(3));
        const QString name = QString("Raum%1").arg(++words_);
        const LobbySetupSignal setup(name.toStdString(), GameType::Casual, false, true, 3, 0, 0, false, settings);
        const Guid lobby = platform_.Ask(isHost ? me : other, LobbyCalls::CreateLobby, setup).Lobby->Id;
        const Guid guest = isHost ? other : me;
        platform_.Ask(guest, LobbyCalls::SetLobbySlot, {lobby, -1, {}, guest, false});
        OpenLobby(name, true);
        break;
    }
    default: GoTo("Menurunning"); Follow({"Casual", "Refresh"});
    }
    robot_.Wait(1);
    for (int presses = 1 + Chance(4); presses > 0; presses--) {
        QStringList ways = Ways;
        // Chooses among what can be reached now, and does so again after each press, as the window
        // may have changed.
        ways.removeIf([this](const QString& way) { return !robot_.Reaches(way); });
        if (ways.isEmpty()) break;
        // Set before each press, not once for all of them.
        areOthersFast_ = true;
        Press(robot_.Find(ways[Chance(static_cast<int>(ways.size()))]));
    }
    ComeBack(false);
}

// Asks from the top down: a card may lie over a game, so it comes first. The person's own profile
// is passed over, as others can't act on it. When nothing fits, it is whatever the last press was
// for.
Guid Surprises::WhatIsShown() {
    Program& program = robot_.Behind();
    const ProfileManager& profile = program.Menu.People.Profile;
    if (const Guid person = program.Menu.People.Card.ShownFor(); !person.IsEmpty()) return person;
    if (const GameData* game = GameHolder::PlayedGameOrNull()) return game->Data->Id;
    if (program.Menu.People.Profile.Page()->IsShown() && !profile.IsOwn()) return profile.Profile().HalvexId;
    const std::optional<Lobby>& lobby = program.Menu.Lobbies.Room.Current();
    return lobby ? lobby->Id : pressedFor_;
}

bool Surprises::LetOthersAct() {
    const Faults& faults = platform_.Faults;
    // The sum is 0 only if none of these faults is set. On a broken line news could be missing for
    // a good reason, and the comparison below would prove nothing.
    const bool isLineFine = faults.Silent + faults.Cut + faults.Failing + faults.RefusesWith == 0;
    if (!isLineFine || !robot_.Behind().Online.Hub.IsOnline()) return false;
    const Guid about = WhatIsShown();
    // A copy, since the room's own lobby may vanish while EndLobby still needs its host and kind.
    const std::optional<Lobby> lobby = robot_.Behind().Menu.Lobbies.Room.Current();
    // Taken from the platform, which knows of an end before the program does.
    const bool isPlaying = Contains(platform_.Games.RunningGamesOf(Self().Id), about);
    if (robot_.Behind().Menu.Lobbies.Ranked.Panel()->Current() == "Enter") {
        FindRankedGame();
    } else if (lobby && lobby->Id == about) {
        EndLobby(*lobby);
    } else if (about != Self().Id && platform_.People.Find(about)) {
        for (int changes = 1 + Chance(2); changes > 0; changes--) ChangeFriendship(about);
    } else if (isPlaying && robot_.Behind().Foundation.YesNo.Active()) {
        // The person is being asked something about a running game, and the game ends under the
        // open question.
        EndGame(about);
        // The person answers before the news is here.
        return true;
    } else if (!isPlaying && GameHolder::Instance().CurrentGameGuid() == about && robot_.Sees("PlayAgain") &&
               IsPlayedOnline(*GameHolder::Instance().CurrentGame().Data)) {
        InviteAgain(platform_.Games.Find(about).State());
    } else {
        return false;
    }
    HearNews();
    // Comes after the news, as the two sides may differ until then.
    witness_.Compare(Self().Id);
    return true;
}

/// However fast the person's time runs, news needs its own.
void Surprises::HearNews() {
    QTest::qWait(50);
    robot_.Wait(1);
}

// Each call takes the next step from where the two stand: the other ends what they have accepted,
// answers if only the person has accepted, or asks if neither has. LetOthersAct may call it twice
// in a row, so that one piece of news follows close on another.
void Surprises::ChangeFriendship(const Guid& other) {
    const Guid me = Self().Id;
    if (platform_.Known.HasAccepted(other, me)) {
        platform_.Ask(other, SocialCalls::RemoveFriend, GuidSignal(me));
    } else if (platform_.Known.HasAccepted(me, other)) {
        platform_.Ask(other, SocialCalls::AnswerFriendRequest, {Chance(3) > 0, false, me});
    } else {
        platform_.Ask(other, SocialCalls::PublishFriendRequest, FriendInfoSignal({.HalvexAccountID = me}));
    }
}

void Surprises::FindRankedGame() {
    RankedGamesManager& dialog = robot_.Behind().Menu.Lobbies.Ranked;
    // What the platform still looks for on the person's behalf, or 0 without a request.
    const auto awaited = [this] {
        const auto wishes = platform_.Ask(Self().Id, MatchMakingCalls::MatchMakingRequestInfo);
        return wishes.MatchMakingQueueRequest ? static_cast<int>(wishes.MatchMakingQueueRequest->RequestedGamesCount)
                                              : 0;
    };
    const int before = awaited();
    const int shown = dialog.Games()->Value();
    JoinQueueSignal wish;
    wish.GameRequestCount = 1;
    // Somebody new who wants a single game, so at most one of the person's wishes is met by this
    // guest.
    platform_.Ask(Register(QString("Gast%1").arg(++words_)), MatchMakingCalls::JoinQueue, wish);
    HearNews();
    // Subtracts what has been found meanwhile from what the dialog showed. With 3 shown and the
    // platform going from 3 to 2, 2 are left.
    const int left = std::max(0, shown - (before - awaited()));
    if (dialog.Panel()->Current() == "Enter" && dialog.Games()->Value() != left)
        Fault(QString("The dialog waits for %1 games, of which only %2 are still to be found").arg(shown).arg(left));
}

void Surprises::EndGame(const Guid& game) {
    const Game& state = platform_.Games.Find(game).State();
    // Delays the news, so that the person's answer reaches a game that has ended already.
    platform_.Faults.Milliseconds = 1000;
    // Runs over a copy, as giving up changes the game. Its end is asked about anew for each
    // player, so nobody gives up once it is over.
    for (const Guid& player : std::vector(state.PlayerGuidsSorted))
        if (player != Self().Id && !state.Players[player].IsAI && !state.MetaGameInfos.GameEnded)
            platform_.Ask(player, GameCalls::SurrenderGame, GuidSignal::OfGame(game));
    platform_.Faults.Milliseconds = 0;
}

/// To play with the same person once more. The user may decline on a phone.
void Surprises::InviteAgain(const Game& last) {
    // Computer players have no account on the platform and can't invite anybody.
    const auto isOther = [this](const Guid& player) { return player != Self().Id && platform_.People.Find(player); };
    const auto other = std::ranges::find_if(last.PlayerGuidsSorted, isOther);
    if (other == last.PlayerGuidsSorted.end()) return;
    CustomGameDescription request;
    request.TurnTimeInMinutes = GameStarts::UsualMinutes;
    request.SerializedAdditionalGameData = ToJson(GameStarts::UsualSettings(2));
    request.Invitees = {GameStarts::SeatFor(platform_, Self().Id)};
    const Guid game = platform_.Ask(*other, GameCalls::CustomGame, CustomGameSignal(request)).Guid;
    HearNews();
    // Comes after the news, so the invitation is known here before it is declined elsewhere. In
    // the other half of the cases it stays open.
    if (Chance(2) == 0) platform_.Ask(Self().Id, GameCalls::CustomGameReply, {false, game});
}

void Surprises::EndLobby(const Lobby& lobby) {
    const bool isRanked = lobby.GameType == GameType::Ranked;
    bool hasBegun = Chance(3) > 0;
    try {
        // The platform may refuse to begin, for instance with too few people. Then the lobby is
        // closed instead, so it ends in either case.
        if (hasBegun)
            platform_.Ask(lobby.Host, isRanked ? LobbyCalls::CreateRankedGame : LobbyCalls::CreateCasualGame,
                          GuidSignal(lobby.Id));
    } catch (const std::exception&) {
        hasBegun = false;
    }
    if (!hasBegun) platform_.Ask(lobby.Host, LobbyCalls::CloseLobby, GuidSignal(lobby.Id));
    // Whoever ended the lobby needs no message about it, and none is awaited for fast games.
    if (lobby.Host == Self().Id || lobby.FastMode) return;
    const QString news = Translate(hasBegun ? "LobbyRoom/ClosedGameStarted" : "LobbyRoom/ClosedClosedByHost");
    const YesNoActionPanelManager& dialog = robot_.Behind().Foundation.YesNo;
    // The text has to fit the way it ended, so a dialog with the other reason counts as a fault
    // too.
    if (!robot_.WaitFor([&] { return dialog.Active() && dialog.Text() == news; })) Fault("Nobody is told: " + news);
}

}  // namespace ulvar
