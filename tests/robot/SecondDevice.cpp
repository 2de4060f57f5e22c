/*
 * Lets the same account act on the platform, as if from a phone, while the robot's device is busy
 * with the same matter. UseSecondDevice() draws a member that brings the device into the middle of
 * something, may spoil the line with MayLoseLine(), acts through platform_.Ask() or an
 * OnlineClient, and goes on here to see how the two fit. playedElsewhere_ holds the message number
 * that a phone's act has reached; IsBehind() measures the open game against it, and HearOfTurn()
 * judges incoming turns by that. Faults may still be set when a member returns, so ComeBack() has
 * to follow.
 */
#include "client/commands/core/MessageManager.h"
#include "client/program/Program.h"
#include "tests/platform/GameStarts.h"
#include "tests/robot/Surprises.h"
#include "tests/support/platform/OnlineClient.h"

/// What the person does on a phone, which the platform sees, while the device here is in the middle of the same thing.
namespace ulvar {

namespace {

/// As long as a person may look for a line, or not notice that it is gone.
constexpr int MostSecondsWithoutLine = 30;

bool IsAwaited(const HostedGame& host, const Guid& person) {
    return Contains(host.State().AwaitingInputFromPlayers, person);
}

}  // namespace

// PlayElsewhere stands in the table twice, so it comes up in two of six draws, and the others in
// one each.
void Surprises::UseSecondDevice() {
    constexpr void (Surprises::*kinds[])(){&Surprises::PlayElsewhere,   &Surprises::PlayElsewhere,
                                           &Surprises::WriteElsewhere,  &Surprises::AnswerElsewhere,
                                           &Surprises::GiveUpElsewhere, &Surprises::RenameElsewhere};
    (this->*kinds[Chance(std::size(kinds))])();
    // Clears the faults that a member has left and waits for the line. It passes false because
    // nothing done here ends a sign-in, so being asked for the password counts as a fault.
    ComeBack(false);
}

// Of three fates, 0 leaves the line alone, 1 sets Silent to 1, and 2 sets Cut to 100 and cuts the
// lines that are open. True means that a fault is set, and it stays set after the return until the
// caller or ComeBack() clears it.
bool Surprises::MayLoseLine() {
    const int fate = Chance(3);
    if (fate == 0) return false;
    (fate == 1 ? platform_.Faults.Silent : platform_.Faults.Cut) = fate == 1 ? 1 : 100;
    if (fate == 2) platform_.CutAll();
    robot_.Wait(Chance(10));
    return true;
}

// Tells whether the open game here still lacks messages that a phone's act has made. With 57 noted
// for the phone and 55 here it is behind, until 57 has come. For a copy that is given up,
// isBehind_ keeps its last value; without a game the answer is false.
bool Surprises::IsBehind() {
    const GameData* game = GameHolder::PlayedGameOrNull();
    // In a copy that is given up, messages still count.
    if (game && !MessageManager::Instance().IsGivenUp(game->Data))
        isBehind_ = game->Data->MetaGameInfos.CurrentMessageSequence < playedElsewhere_[game->Data->Id];
    return game && isBehind_;
}

// A turn that is sent again carries the same S and is judged only the first time. This runs inside
// the platform's OnDone, so the finding waits in wrong_ until NoteWords() raises it at a later
// beat.
void Surprises::HearOfTurn(const QByteArray& argument) {
    const auto turn = FromJson<EndTurnSignal>(argument.toStdString());
    const bool isNew = turns_.insert(turn.S).second;
    if (isNew && IsBehind() && GameHolder::Instance().CurrentGameGuid() == Unpack(turn).GameId)
        wrong_ = "The platform has taken a turn that was begun before another device has played";
}

void Surprises::PlayElsewhere() {
    if (!PlayedOnline()) OpenGame();
    if (!PlayedOnline()) return;
    const Guid id = PlayedOnline()->Data->Id;
    // Plays here until isEnough() holds, but stops after 30 seconds of the frame loop's time or
    // when the game can't be played any more. Callers don't learn which of these it was.
    const auto playUntil = [&](const std::function<bool()>& isEnough) {
        const double end = FrameLoop::Instance().Now() + MostSecondsWithoutLine;
        player_.PlayUntil([&] { return !PlayedOnline() || FrameLoop::Instance().Now() > end || isEnough(); });
    };
    // A turn has to be begun here before the phone plays, so that the phone's turn makes it out of
    // date.
    playUntil([this] { return robot_.Behind().Game.Screen.CanUndo(); });
    MayLoseLine();
    HostedGame& host = platform_.Games.Find(id);
    OnlineClient phone(Self().Id, host, Chance(1000));
    if (!phone.IsAwaited()) return;
    phone.PlayTurn();
    // Noted before GoOnWith() and the others' turns, so that IsBehind() compares with the state
    // that the phone's own turn has left.
    playedElsewhere_[id] = host.State().MetaGameInfos.CurrentMessageSequence;
    platform_.GoOnWith(host);
    // Five rounds at most bring the turn back to this person. After that the device may send a
    // turn again, and HearOfTurn() sees whether it was begun on the old state.
    for (int turns = 0; turns < 5 && !IsAwaited(host, Self().Id); turns++) {
        LetOthersPlay();
        robot_.Wait(0.3);
    }
    playUntil([&] { return MessageManager::Instance().IsSendingTurnOf(id); });
}

void Surprises::WriteElsewhere() {
    if (!PlayedOnline()) OpenGame();
    if (PlayedOnline()) WriteNotes(true);
}

void Surprises::WriteNotesElsewhere(const Guid& game) {
    StringSignal notes;
    notes.GameId = game;
    EmptySignal question;
    question.GameId = game;
    // The phone adds to what the platform holds, so older notes stay. NewNote() also enters the
    // words in notes_, and from then on WriteNotes() and CheckWords() look for them.
    notes.String = platform_.Ask(Self().Id, GameCalls::GetNotesForGame, question).String.value_or("") +
                   NewNote(game, "phone").toStdString();
    platform_.Ask(Self().Id, GameCalls::SetNotesForGame, notes);
}

// Makes an invitation to a game, a friend request or a tournament, and lets the phone and then the
// device answer it. The two answers are drawn separately, so the phone may accept what is declined
// here.
void Surprises::AnswerElsewhere() {
    const Guid me = Self().Id;
    const Guid host = others_[Chance(2)];
    const bool acceptsThere = Chance(2) == 0;
    const bool accepts = Chance(3) > 0;
    // Both functions are called after the case that fills them has ended, so they capture its
    // locals by value. button() looks the item up anew at each call, because the page may have
    // been rebuilt in between.
    std::function<void()> answer;
    std::function<const QQuickItem*()> button;
    const auto find = [this](const QString& name) { return robot_.Sees(name) ? &robot_.Find(name) : nullptr; };
    switch (Chance(3)) {
    case 0: {
        HostedGame& game = GameStarts::StartCasual(platform_, host, {GameStarts::SeatFor(platform_, me)},
                                                   GameStarts::UsualSettings(2), GameStarts::UsualMinutes, false);
        const Guid id = game.State().Id;
        game.SetReady(host);
        GoTo("Menurunning");
        Follow({"Casual", "Refresh"});
        answer = [=, this] { platform_.Ask(me, GameCalls::CustomGameReply, {acceptsThere, id}); };
        button = [=] {
            const QQuickItem* row = find("Game" + QString::fromStdString(id.ToString()));
            return row ? PartOf(*row, accepts ? "Accept" : "Decline") : nullptr;
        };
        break;
    }
    case 1: {
        const Guid guest = Register(QString("Gast%1").arg(++words_));
        platform_.Ask(guest, SocialCalls::PublishFriendRequest, FriendInfoSignal({.HalvexAccountID = me}));
        OpenProfile("Friends");
        answer = [=, this] { platform_.Ask(me, SocialCalls::AnswerFriendRequest, {acceptsThere, false, guest}); };
        button = [=] { return find((accepts ? "Accept" : "Decline") + QString::fromStdString(guest.ToString())); };
        break;
    }
    default: {
        CreateKoTournamentSignal wishes;
        wishes.Name = "Cup";
        wishes.Invites = {me};
        wishes.MinPlayers = 2;
        wishes.MaxPlayers = 4;
        const Guid id = platform_.Ask(host, TournamentCalls::CreateKoTournament, wishes).KoTournament.value().Id;
        GoTo("Menurunning");
        Follow({"Tournaments", "Refresh", "Game" + QString::fromStdString(id.ToString())});
        ReplyCompetitionInviteSignal reply;
        reply.CompetitionId = id;
        reply.Accept = acceptsThere;
        answer = [=, this] { platform_.Ask(me, TournamentCalls::ReplyCompetition, reply); };
        button = [=] { return find(accepts ? "Commit" : "WayOut"); };
    }
    }
    // The button has to be in sight before the phone answers, or there would be nothing to
    // contradict. If it doesn't come, the attempt ends without a fault.
    if (!robot_.WaitFor([&] { return button() != nullptr; })) return;
    robot_.Wait(1);
    const bool isLineDown = MayLoseLine();
    answer();
    // From here on told_ gathers only what is said after the phone's answer, and that is what
    // CheckTruth() reads below.
    told_.clear();
    if (const QQuickItem* there = button()) robot_.Click(*there);
    AwaitAnswer();
    // Without a line, nobody knows better.
    if (!isLineDown) CheckTruth("There was an answer from a phone");
}

void Surprises::GiveUpElsewhere() {
    if (!PlayedOnline() && Chance(2) == 0) OpenGame();
    std::vector<Guid> games = platform_.Games.RunningGamesOf(Self().Id);
    // Where the person's seat has IsAI set, the person is out already and has nothing left to give
    // up.
    std::erase_if(games, [&](const Guid& id) { return platform_.Games.Find(id).State().Players[Self().Id].IsAI; });
    if (games.empty()) return BeginGames(Self());
    const Guid id = PlayedOnline() && Contains(games, PlayedOnline()->Data->Id) ? PlayedOnline()->Data->Id : games[0];
    MayLoseLine();
    // The reply to the surrender carries the new message number, so IsBehind() holds until the
    // device has caught up with it.
    playedElsewhere_[id] =
        platform_.Ask(Self().Id, GameCalls::SurrenderGame, GuidSignal::OfGame(id)).CurrentMessageSequence;
    GoOn();
    LetOthersPlay();
    platform_.Faults = {};
    CheckEnd(id);
}

// A dialog that was opened under the old name is confirmed after the phone has set a new one.
// Neither a new picture nor a confirmed old name may undo that.
void Surprises::RenameElsewhere() {
    GoTo("Menuperson");
    const bool choosesPicture = Chance(2) == 0;
    Follow(choosesPicture ? QStringList{"ChangeAvatar", "Portrait"} : QStringList{"ChangeName"});
    const bool isLineDown = MayLoseLine();
    HalvexAccountInfo& profile = platform_.ProfileOf(Self().Id);
    // The counter makes the name new, as "Adalinde" and 12 give "Adalinde12". It still contains
    // the old name, so the person's mark is found in it by CheckTracesHere().
    const QString name = Self().Name + QString::number(++words_);
    platform_.Ask(Self().Id, SocialCalls::SetDisplayName, {name.toStdString(), profile.ProfilePicUrl});
    choosesPicture ? Follow({QString("avatars/comets_%1").arg(Chance(4)), "UseAvatar"}) : Follow({"KeepName"});
    AwaitAnswer();
    platform_.Faults = {};
    if (isLineDown) robot_.Wait(SecondsUntilLineIsBack);
    Follow({"CancelAvatar"});
    if (profile.DisplayName != name.toStdString())
        Fault("The name from the phone is gone: " + QString::fromStdString(*profile.DisplayName));
    GoTo("Menuperson");
    if (!robot_.WaitFor([&] { return TextOf("ProfileName") == name; }, SecondsUntilLineIsBack))
        Fault("The profile shows " + TextOf("ProfileName") + ", and a phone has made it " + name);
}

}  // namespace ulvar
