/*
 * Runs a knockout tournament's page through its stages: a form, a list of players and a bracket of
 * matches. Init shows the given tournament and then loads it anew; the user's actions go through
 * Change, which calls the platform and leads back to Load. Load replaces tournament_ and names_,
 * and Update then rebuilds what is derived from them (bracket_, rounds_ and friends_) before it
 * signals a change. The texts and buttons are computed on demand from tournament_, placed_ and the
 * user's role. Since answers arrive late, handlers are bound to a visit or question, or check
 * which tournament is shown.
 */
#include "client/menu/tournament/TournamentManager.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/Message.h"
#include "client/foundation/dialogs/SignInFailure.h"
#include "client/menu/people/Friendships.h"
#include "client/menu/tournament/PlayerNumbers.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/Options.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "client/stage/FrameLoop.h"
#include "rules/protocol/KoTournament.h"

#include <algorithm>

namespace ulvar {

namespace {

// These numbers have to be powers of the number of players in a game, like the results of
// PlayerNumbers. For games of two they are the 2nd, 6th and 8th power.
constexpr int UsualFewest = 4;
constexpr int UsualMost = 64;
constexpr int MostPlayers = 256;
/// Longer names are cut off.
constexpr int LongestName = 80;

QString ToId(const Guid& id) { return QString::fromStdString(id.ToString()); }
// Whitespace is collapsed before the cut, so that padding doesn't use up the permitted length.
QString ToName(const Text& name) { return ToQString(name).simplified().left(LongestName); }

// The static empty list makes it possible to return a reference even without a tournament or play
// group, so callers can loop over the members without a check.
const std::vector<Participant>& MembersOf(const std::optional<KoTournament>& tournament) {
    static const std::vector<Participant> nobody;
    return tournament && tournament->PlayGroup ? tournament->PlayGroup->Participants : nobody;
}

// The result points into the tournament's own list. It must not be kept across a load, which
// replaces that list.
const Participant* FindMember(const std::optional<KoTournament>& tournament, const Guid& id) {
    const std::vector<Participant>& members = MembersOf(tournament);
    const auto member = std::ranges::find(members, id, &Participant::Id);
    return member == members.end() ? nullptr : &*member;
}

Guid IdOf(const TournamentFriend& known) { return known.Info->HalvexAccountID; }

// A tournament without a play group counts as private, so LookFromOutside then closes the page.
bool IsPublic(const KoTournament& tournament) {
    return tournament.PlayGroup && tournament.PlayGroup->AccessMode == PlayGroupAccessMode::Public;
}

int CountAccepted(const std::optional<KoTournament>& tournament) {
    return static_cast<int>(
        std::ranges::count(MembersOf(tournament), ParticipantState::Accepted, &Participant::ParticipantState));
}

// `round` counts from 0, and the last three rounds are named by their distance from the end, even
// if one of them is the first. Of five rounds, 0 is the first round (4 left), 1 is "round 2" (3
// left), and 2, 3 and 4 use the terms ending in 2, 1 and 0.
QString NameOfRound(int round, int rounds) {
    const int left = rounds - 1 - round;
    if (left <= 2) return Translate(QStringLiteral("Tournament/RoundBeforeEnd%1").arg(left));
    return round == 0 ? Translate("Tournament/FirstRound") : Translate("Tournament/Round").arg(round + 1);
}

}  // namespace

bool TournamentFriend::Plays() const { return Friendships::PlaysThisGame(*Info); }

Person TournamentFriend::Describe() const {
    Person person = Person::From(*Info);
    person.Name = ToName(Info->DisplayName);
    // The list shows no ranks, because they aren't known for all friends.
    person.Rank = -1;
    person.Line = Plays() ? QString() : Translate("Tournament/NeverPlayed");
    return person;
}

TournamentManager::TournamentManager() {
    settings_.SetLocal(false);
    for (Counter* counter : {&fewest_, &most_}) {
        // The counter still holds the old value here, so SnapFrom can tell a step up from a step
        // down: from 4, a 5 becomes 8 and a 3 becomes 2.
        counter->ValidateValue = [counter](int value) {
            return PlayerNumbers::SnapFrom(counter->Value(), value, KoTournaments::PlayersPerGame);
        };
        connect(counter, &Counter::valueChanged, this, &TournamentManager::KeepOrder);
    }
    connect(&settings_, &GameSettings::changed, this, &TournamentManager::changed);
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(this, [this](const auto&) {
        if (isOpen_ && tournament_) Load();
    });
}

// The given tournament is shown at once, without waiting for the platform; Load then brings its
// current state along with the names and friends. Without a tournament the page is the form, and
// there is nothing to load.
void TournamentManager::Init(const std::optional<KoTournament>& tournament) {
    ports::ParentalLockManager::InitIfOn([this, tournament] {
        Show(tournament);
        if (!isOpen_) ports::MenuScreenManager::Instance().Bring(*this);
        if (tournament) Load();
    });
}

// Everything that belongs to the previous tournament is dropped together, so that its names or
// placed friends can't turn up in the next one. This only resets and redraws; the caller has to
// call Load for the rest.
void TournamentManager::Show(const std::optional<KoTournament>& tournament) {
    BeginVisit();
    tournament_ = tournament;
    isLeaving_ = false;
    names_.clear();
    known_.clear();
    noFriends_ = "Generic/Loading";
    placed_.clear();
    if (!tournament) Reset();
    Update();
}

// Every state except Open counts as Matches, whether the tournament is still running or not.
int TournamentManager::CurrentStage() const {
    if (!tournament_) return New;
    return tournament_->CompetitionState == CompetitionState::Open ? Players : Matches;
}

// Membership is checked first. This also covers the lack of a tournament or play group, so the
// lines below may dereference both. An owner who isn't among the participants has no role.
TournamentManager::Role TournamentManager::RoleOfUser() const {
    const Guid account = OwnId();
    const Participant* member = FindMember(tournament_, account);
    if (!member) return Role::None;
    if (tournament_->PlayGroup->Owner == account) return Role::Host;
    return member->ParticipantState == ParticipantState::Invited ? Role::Invited : Role::Member;
}

Guid TournamentManager::HostedTournament() const { return RoleOfUser() == Role::Host ? tournament_->Id : Guid(); }

void TournamentManager::back() {
    ports::MenuScreenManager& menu = ports::MenuScreenManager::Instance();
    menu.GoToTab(menu.Tab());
}

// A new tournament

/// Sets the form's usual numbers. The bounds come first, because old ones would change the numbers.
void TournamentManager::Reset() {
    for (Counter* counter : {&fewest_, &most_}) {
        counter->MinValue = KoTournaments::PlayersPerGame;
        counter->MaxValue = MostPlayers;
    }
    // The values are set without a notice so that KeepOrder runs once, when both are in place.
    // After the first alone it would bind one counter to the other's old value.
    fewest_.SetValueWithoutNotify(UsualFewest);
    most_.SetValueWithoutNotify(UsualMost);
    KeepOrder();
    isOpenToAll_ = false;
}

// Each counter's value is a bound of the other, and they may be equal. With 4 and 64, the smallest
// number can go up to 64 and the largest down to 4.
void TournamentManager::KeepOrder() {
    fewest_.MaxValue = most_.Value();
    most_.MinValue = fewest_.Value();
    for (Counter* counter : {&fewest_, &most_}) counter->UpdateValue();
}

QList<SettingRow> TournamentManager::Summary() const { return settings_.SummaryFor(KoTournaments::PlayersPerGame); }

void TournamentManager::openToAll(bool isOpen) {
    isOpenToAll_ = isOpen;
    Q_EMIT changed();
}

/// Leads to the list of tournaments. If nobody knows whether a new one has been made, the user can see it there.
void TournamentManager::LookInList() {
    ports::OnlinePlayManager::Instance().OpenNextAtGamesOf(GameType::Competition);
    ports::MenuScreenManager::Instance().RunningClicked();
}

// Creating takes three steps: sign in, wait for the user's profile, then send the order. The
// form's values are read only in the last step, after the waiting.
void TournamentManager::create() {
    const auto fail = [] { ShowNotice(Translate("Tournament/NotCreated")); };
    const auto order = [this, fail](const HalvexAccountInfo&) {
        CreateKoTournamentSignal wanted;
        wanted.Prefix = ParameterHolder::Prefix.toStdString();
        wanted.Name = Prefs().GetString(pref::ProfileName).toStdString();
        wanted.MinPlayers = fewest_.Value();
        wanted.MaxPlayers = most_.Value();
        wanted.PlayGroupAccessMode = isOpenToAll_ ? PlayGroupAccessMode::Public : PlayGroupAccessMode::Friends;
        const auto deed = ports::Platform::Instance().CallOnce(TournamentCalls::CreateKoTournament, wanted);
        // Goes to the list at once and reports success whenever it comes. The inner handler uses
        // nothing of this page, because the page may show something else by then.
        const auto leave = [deed] {
            LookInList();
            deed.Done([] {
                ShowNotice(Translate("Tournament/Created"));
                ports::OnlinePlayManager::Instance().CountInvitations();
            });
        };
        CoverDeed(deed, leave)
            .Done(this,
                  [this](const SingleKoTournamentReplySignal& reply) {
                      // Show puts up the tournament from the reply, but that has no names or
                      // pictures for its participants, so Load has to follow.
                      if (!reply.KoTournament) return;
                      Show(reply.KoTournament);
                      Load();
                  })
            .Fail(fail)
            .Fail(this, [](const SingleKoTournamentReplySignal& reply) {
                // After a refusal nothing was made, and the form stays for another try. Without a
                // clear refusal the tournament may exist, so the user is led to the list after the
                // message.
                if (!ports::Platform::Instance().HasRefused(reply)) LookInList();
            });
    };
    ports::HalvexIdentityManager::Instance()
        .RegisterOrLogin()
        .Done(this,
              [=, this] {
                  const auto profile = ports::ProfileRepo::Instance().MyProfile();
                  // Waiting under the cover can also end without the profile having failed. Only a
                  // profile that really failed is reported.
                  CoverUntil(profile).Done(this, order).Fail([=] {
                      if (profile.IsRejected()) fail();
                  });
              })
        .Fail(this, TellWhyNotSignedIn);
}

// Loading the tournament

void TournamentManager::Load(const char* trouble) {
    // Needs a tournament in tournament_. The handlers of this load, including those in
    // ExplainFailure and LoadFriends, are bound to question_, so that answers to an earlier load
    // don't mix with this one's.
    question_.Begin();
    const GuidSignal id(tournament_->Id);
    ports::Platform& platform = ports::Platform::Instance();
    const auto fresh = platform.Call(TournamentCalls::GetKoTournament, id);
    const auto named = platform.Call(TournamentCalls::PlayersInCompetition, id);
    When({fresh, named})
        .Done(question_,
              [=, this] {
                  if (trouble) ShowNotice(Translate(trouble));
                  fresh.Done([this](const SingleKoTournamentReplySignal& reply) {
                      // A reply without a tournament keeps the one already shown. The steps below
                      // read tournament_, so it has to be replaced before them.
                      if (reply.KoTournament) tournament_ = reply.KoTournament;
                  });
                  named.Done([this](const PlayersInCompetitionSignal& reply) {
                      names_.clear();
                      if (!reply.Players) return;
                      for (const IdNamePicTuple& player : *reply.Players) names_[player.AccountId] = player;
                  });
                  // Placed friends who have become participants are taken off placed_, or they
                  // would have two places. With 3 members and 2 placed friends, PlayerCount gives
                  // 5; after the invitations it is still 5, now all members. Friends who aren't
                  // participants yet keep their places.
                  std::erase_if(placed_, [this](const Guid& player) { return FindMember(tournament_, player); });
                  // Only someone who may invite needs the friends. LoadFriends ends in Update
                  // itself, hence the return.
                  if (CurrentStage() == Players && MayInvite()) return LoadFriends();
                  // Thousands of matches take a frame of their own.
                  FrameLoop::Instance().NextFrame(question_, [this] { Update(); });
              })
        .Fail(question_, [=, this] { ExplainFailure(trouble ? trouble : "Tournament/NotLoaded"); });
}

/// Tells the user of a failure. If the platform no longer lists the tournament, the reason is that it was cancelled or
/// the user was removed, and the page closes.
void TournamentManager::ExplainFailure(const char* trouble) {
    // If this call fails as well, nothing is known about the tournament's fate, so only the
    // original trouble is told and the page stays open. Until then tournament_ holds the state
    // before the failed load, and the role and access mode below are the last known ones.
    ports::Platform::Instance()
        .Call(TournamentCalls::AvailableKoTournaments)
        .Fail(question_, [trouble] { ShowNotice(Translate(trouble)); })
        .Done(question_, [=, this](const KoTournamentsReplySignal& reply) {
            const auto isListed = [this](const std::optional<std::vector<KoTournament>>& list) {
                return list && std::ranges::find(*list, tournament_->Id, &KoTournament::Id) != list->end();
            };
            if (isListed(reply.PublicTournaments) || isListed(reply.PrivateTournaments))
                return ShowNotice(Translate(trouble));
            // A player who was only invited may have declined on another device.
            const char* reason = IsPublic(*tournament_)          ? "Tournament/Cancelled"
                                 : RoleOfUser() == Role::Invited ? trouble
                                                                 : "Tournament/CancelledOrRemoved";
            if (!isLeaving_) ShowNotice(Translate(reason));
            back();
        });
}

void TournamentManager::LoadFriends() {
    const auto friends = ports::ProfileRepo::Instance().MyFriends();
    // The list of friends is usually in memory. If not, the page shows what is known until it has been loaded.
    if (!friends.IsFulfilled()) Update();
    // The first two handlers only set the list or the reason for its absence, and the last one
    // redraws in both cases. After a failure known_ keeps the friends of an earlier load.
    friends
        .Done(question_,
              [this](const std::vector<FriendInfo>& all) {
                  known_.clear();
                  noFriends_ = "Matchmaking/NoFriends";
                  for (const FriendInfo& info : all) {
                      // Rows are equal if they share the same record, because the comparison goes
                      // by pointer. Updates between two loads therefore see unchanged rows, while
                      // each load makes new ones.
                      if (info.IsFriend()) known_.push_back({std::make_shared<FriendInfo>(info)});
                  }
              })
        .Fail(question_,
              [this] {
                  noFriends_ = "Matchmaking/FriendsNotLoaded";
                  ShowNotice(Translate(noFriends_));
              })
        .Always(question_, [this] { Update(); });
}

// The order matters: DescribeRounds reads the new bracket_, and the signal comes last, when all
// derived values fit together. Outside the matches an empty bracket replaces the old one.
void TournamentManager::Update() {
    bracket_ = CurrentStage() == Matches ? Bracket(*tournament_, OwnId()) : Bracket();
    rounds_ = DescribeRounds();
    // A sorted copy is searched instead of placed_ itself, whose order decides which place each
    // friend has in placeAt.
    std::vector<Guid> placed = placed_;
    for (const Participant& member : MembersOf(tournament_)) placed.push_back(member.Id);
    std::ranges::sort(placed);
    std::vector<TournamentFriend> waiting;
    for (const TournamentFriend& each : known_)
        if (!std::ranges::binary_search(placed, IdOf(each))) waiting.push_back(each);
    friends_.Set(std::move(waiting));
    Q_EMIT changed();
}

/// A player's name and picture. A player whom the platform doesn't describe is shown as unknown.
Person TournamentManager::PersonOf(const Participant& member) const {
    Person person{.Id = ToId(member.Id),
                  .Name = Translate(member.AiParticipant ? "LobbyRoom/Computer" : "People/Unknown"),
                  .Role = member.AiParticipant   ? "computer"
                          : member.Id == OwnId() ? "own"
                                                 : "friend"};
    // The texts above are defaults. A name or picture from the platform replaces them only if
    // something is left of it once whitespace is removed.
    const auto known = names_.find(member.Id);
    if (known == names_.end()) return person;
    if (const QString name = ToName(known->second.DisplayName); !name.isEmpty()) person.Name = name;
    if (const QString picture = ToName(known->second.ProfilePic); !picture.isEmpty())
        person.Elements = {"avatars/" + picture};
    return person;
}

// The players before the start

QString TournamentManager::Count() const {
    if (CurrentStage() != Players) return {};
    // Each arg fills the lowest marker left in the text, so the order is: accepted players,
    // largest number, smallest number.
    return Translate("Tournament/Count")
        .arg(CountAccepted(tournament_))
        .arg(tournament_->MaxPlayerCount)
        .arg(tournament_->MinPlayerCount);
}

int TournamentManager::PlayerCount() const { return static_cast<int>(MembersOf(tournament_).size() + placed_.size()); }

// More people than places are possible if others join while friends are placed. With 8 places, 7
// members and 2 placed friends, 9 places are shown so that nobody is hidden.
int TournamentManager::PlaceCount() const {
    return CurrentStage() == Players ? std::max(tournament_->MaxPlayerCount, PlayerCount()) : 0;
}

// Only the host may remove players, and never himself. The member must come from the tournament's
// own list, which guarantees that there is a play group.
bool TournamentManager::MayRemove(const Participant& member) const {
    const Guid account = OwnId();
    return tournament_->PlayGroup->Owner == account && member.Id != account;
}

// The members come first, then the placed friends, then the free places. With 5 members and 2
// placed friends, index 6 is placed_[1], and 7 is a free place with an empty state.
TournamentPlace TournamentManager::placeAt(int index) const {
    if (CurrentStage() != Players || index < 0 || index >= PlayerCount()) return {};
    const std::vector<Participant>& members = MembersOf(tournament_);
    if (index >= std::ssize(members)) {
        const auto known = std::ranges::find(known_, placed_[index - members.size()], IdOf);
        if (known == known_.end()) return {};
        TournamentPlace place{.Player = known->Describe(), .State = "placed", .IsRemovable = true};
        place.Player.Line = Translate("Tournament/NotYetInvited");
        return place;
    }
    const Participant& member = members[index];
    const bool isThere = member.ParticipantState == ParticipantState::Accepted;
    const bool isOwn = member.Id == OwnId();
    const bool isHost = member.Id == tournament_->PlayGroup->Owner;
    // An open invitation outweighs everything else. A player with none of these marks keeps the
    // line that PersonOf gave.
    const char* line = !isThere ? "Tournament/Invited"
                       : isHost ? (isOwn ? "Tournament/YouHost" : "Tournament/Host")
                       : isOwn  ? "Matchmaking/You"
                                : nullptr;
    TournamentPlace place{
        .Player = PersonOf(member), .State = isThere ? "accepted" : "invited", .IsRemovable = MayRemove(member)};
    if (line) place.Player.Line = Translate(line);
    return place;
}

// The first case that fits wins. If all 8 of 8 places are taken but only 6 players have accepted,
// the user is told to come back, not that the tournament is full. The reason for a missing list of
// friends comes last, since it matters only while there is room.
QString TournamentManager::Hint() const {
    if (!MayInvite()) return {};
    const bool isAnybodyAwaited = CountAccepted(tournament_) < std::ssize(MembersOf(tournament_));
    if (placed_.empty() && isAnybodyAwaited) return Translate("Tournament/ComeBack");
    if (PlayerCount() >= PlaceCount()) return Translate(placed_.empty() ? "Tournament/Full" : "Tournament/FullUnsent");
    return Translate(known_.empty() ? noFriends_ : "Tournament/HowToInvite");
}

QString TournamentManager::WayOut() const {
    // While friends are placed there is no way out; they have to be invited or taken back first.
    if (CurrentStage() != Players || !placed_.empty()) return {};
    switch (RoleOfUser()) {
    case Role::None: return {};
    case Role::Invited: return Translate("Games/Decline");
    case Role::Member: return Translate("Tournament/Leave");
    case Role::Host: return Translate("Tournament/Cancel");
    }
    return {};
}

// The text has to match what go does for the same state, including the precedence of placed
// friends. Someone invited and someone from outside read the same text, although go answers an
// invitation for one and joins for the other.
QString TournamentManager::Commit() const {
    if (CurrentStage() != Players) return {};
    const int placed = static_cast<int>(placed_.size());
    if (placed > 0) return TranslateCounted("Tournament/Send", placed);
    const Role role = RoleOfUser();
    if (role == Role::Member) return {};
    return Translate(role == Role::Host ? "Tournament/Start" : "Tournament/Join");
}

// Only the host's start has a condition. With a smallest number of 4, three accepted players and
// any number of invited ones aren't enough.
bool TournamentManager::CanCommit() const {
    return !placed_.empty() || RoleOfUser() != Role::Host || CountAccepted(tournament_) >= tournament_->MinPlayerCount;
}

void TournamentManager::place(const QString& id) {
    const Guid player = Guid::Parse(id.toStdString()).value();
    const auto known = std::ranges::find(known_, player, IdOf);
    if (known == known_.end() || Contains(placed_, player)) return;
    if (!known->Plays()) {
        ports::YesNoActionPanelManager::Instance().Show(
            {.Text = Translate("Tournament/LinkToStore").arg(known->Describe().Name), .OnlyTells = true});
        return;
    }
    // Placed friends count as well. With 8 places, 6 members and 2 placed friends, the next one is
    // turned down.
    if (PlayerCount() >= tournament_->MaxPlayerCount) return ShowNotice(Translate("Tournament/Full"));
    ports::SoundManager::Instance().Play("Drop");
    placed_.push_back(player);
    Update();
}

void TournamentManager::remove(const QString& id) {
    const Guid player = Guid::Parse(id.toStdString()).value();
    // The platform hasn't been told about a placed friend, so this needs neither a question nor a
    // call. Removing a participant needs both.
    if (std::erase(placed_, player) > 0) {
        ports::SoundManager::Instance().Play("Drop");
        return Update();
    }
    const Participant* member = FindMember(tournament_, player);
    if (member && MayRemove(*member)) Kick(player, PersonOf(*member).Name);
}

// Sends a change once and returns the promise of its answer, to which callers add what follows
// success. Failures are handled here, so callers needn't do it. The tournament's id is kept from
// the start, because the page may be closed or show another tournament when the answer comes.
template <class Sent>
Promise<> TournamentManager::Change(const HubCall<Sent, EmptySignal>& call, const Sent& signal, const char* failure) {
    const Guid id = tournament_->Id;
    const Promise<EmptySignal> deed = ports::Platform::Instance().CallOnce(call, signal);
    deed.Done([] { ports::OnlinePlayManager::Instance().CountInvitations(); });
    const auto load = [this, id] {
        if (IsShown(id)) Load();
    };
    // The first load may be quicker than the change and bring the old state, so another follows
    // once the change has been made.
    const Promise<EmptySignal> answer = CoverDeed(deed, [=] {
        load();
        deed.Done(load);
    });
    // The platform may have made the change although its answer was lost, so the tournament is loaded anew.
    answer.Fail(Anywhere(), [this, failure, id](const EmptySignal& reply) {
        // A refusal means that nothing has changed: the user is still in the tournament, so
        // isLeaving_ is cleared, and Load shows the message or finds a better reason. Without a
        // refusal the outcome is open: isLeaving_ stays as it is, the message comes at once, and
        // the load shows what happened. If the page is gone, the message comes at once in both
        // cases.
        const bool isRefused = ports::Platform::Instance().HasRefused(reply);
        isLeaving_ &= !isRefused;
        if (!isRefused || !IsShown(id)) ShowNotice(Translate(failure));
        if (IsShown(id)) Load(isRefused ? failure : nullptr);
    });
    return answer;
}

// The id, player and name are copied into the handler, because a load during the question may
// replace the list they came from.
void TournamentManager::Kick(const Guid& player, const QString& name) {
    const Guid id = tournament_->Id;
    AskDuring(CurrentVisit(), {Translate("Tournament/Kick").arg(name)}).Done(this, [=, this](bool yes) {
        if (!yes) return;
        RemovePlayerFromCompetitionSignal removal;
        removal.CompetitionId = id;
        removal.Participant = player;
        Change(TournamentCalls::RemovePlayer, removal, "Tournament/NotKicked").Done(this, [this] { Load(); });
    });
}

void TournamentManager::go() {
    // Whoever acts here wants to stay, so a tournament that vanishes later has to be explained
    // again.
    isLeaving_ = false;
    if (!placed_.empty()) return SendInvitations();
    switch (RoleOfUser()) {
    case Role::Host: return Start();
    case Role::Invited: return Answer(true);
    default: return Join();
    }
}

void TournamentManager::SendInvitations() {
    InviteToCompetitionSignal invitation;
    invitation.CompetitionId = tournament_->Id;
    // placed_ isn't cleared here. The next load takes off those who have become participants, and
    // after a failure the others can be invited again without being placed anew.
    invitation.Invites = placed_;
    Change(TournamentCalls::InviteToCompetition, invitation, "Tournament/NotInvited").Done(this, [this] { Load(); });
}

void TournamentManager::Start() {
    Change(TournamentCalls::StartCompetition, GuidSignal(tournament_->Id), "Tournament/NotStarted")
        .Done(this, [id = tournament_->Id] { ports::MenuScreenManager::Instance().RunningClicked(id); });
}

void TournamentManager::Join() {
    Change(TournamentCalls::JoinCompetition, GuidSignal(tournament_->Id), "Tournament/NotJoined").Done(this, [this] {
        Load();
    });
}

// Declining counts as leaving, for the message as well as for what follows: the page stays only if
// the tournament is public.
void TournamentManager::Answer(bool accept) {
    ReplyCompetitionInviteSignal reply;
    reply.CompetitionId = tournament_->Id;
    reply.Accept = accept;
    Change(TournamentCalls::ReplyCompetition, reply, accept ? "Tournament/NotJoined" : "Tournament/NotLeft")
        .Done(this, [this, accept] { accept ? Load() : LookFromOutside(); });
}

void TournamentManager::Cancel() {
    AskDuring(CurrentVisit(), {Translate("Tournament/CancelConfirmation")}).Done(this, [this](bool yes) {
        if (!yes) return;
        Change(TournamentCalls::CancelCompetition, GuidSignal(tournament_->Id), "Tournament/NotCancelled")
            .Done(this, [] { ports::MenuScreenManager::Instance().PlayClicked(); });
    });
}

void TournamentManager::goOut() {
    // Set before any call, because a load during the change may already find the tournament gone.
    isLeaving_ = true;
    const Guid id = tournament_->Id;
    switch (RoleOfUser()) {
    case Role::Host: Cancel(); break;
    case Role::Invited: Answer(false); break;
    default:
        Change(TournamentCalls::LeaveCompetition, GuidSignal(id), "Tournament/NotLeft").Done(this, [this] {
            LookFromOutside();
        });
    }
}

/// When the user has left the tournament, it can only be seen if it is open to everybody.
void TournamentManager::LookFromOutside() { IsPublic(*tournament_) ? Load() : back(); }

// The matches

QString TournamentManager::Host() const {
    // A new tournament gets its maker's profile name in create, which is why the name is shown as
    // that of the host.
    const QString name = tournament_ ? ToName(tournament_->Name) : QString();
    return name.isEmpty() ? QString() : Translate("Tournament/By").arg(name);
}

QStringList TournamentManager::Facts() const {
    if (CurrentStage() != Matches) return {};
    // The last text is looked up by the state's name, so each state except Open needs a term of
    // its own.
    return {Translate("Tournament/Kind"),
            TranslateCounted("Tournament/Players", static_cast<int>(MembersOf(tournament_).size())),
            Translate("Tournament/" + QString::fromStdString(NameOf(tournament_->CompetitionState)))};
}

QVariantList TournamentManager::DescribeRounds() const {
    QVariantList rounds;
    const int count = static_cast<int>(bracket_.Rounds().size());
    for (int round = 0; round < count; round++) {
        // The bracket can have more rounds than the tournament's own list, whose last one is
        // current. With 2 in that list and 4 in the bracket, it is index 1. Without rounds the
        // loop doesn't run, so a missing tournament isn't touched.
        const bool isCurrent = tournament_->CompetitionState == CompetitionState::Running &&
                               round + 1 == static_cast<int>(tournament_->Rounds.size());
        rounds += QVariantMap{{"name", NameOfRound(round, count)},
                              {"count", static_cast<int>(bracket_.Rounds()[round].size())},
                              {"current", isCurrent}};
    }
    return rounds;
}

QPointF TournamentManager::OwnMatch() const {
    const auto& rounds = bracket_.Rounds();
    for (auto round = rounds.rbegin(); round != rounds.rend(); ++round) {
        const auto match = std::ranges::find_if(*round, &BracketMatch::IsOwn);
        // Searching from the end finds the latest match first. The iterator runs backwards, so its
        // index is computed: in the last of 4 rounds, 4 - 0 - 1 = 3.
        if (match != round->end()) return {static_cast<double>(rounds.rend() - round - 1), match->Place};
    }
    return {};
}

// Works on a copy, so bracket_ keeps no persons. A player who isn't there or isn't a participant
// is returned unchanged.
BracketPlayer TournamentManager::Describe(BracketPlayer player) const {
    const Participant* member = player.IsThere ? FindMember(tournament_, player.Id) : nullptr;
    if (member) player.Player = std::make_shared<Person>(PersonOf(*member));
    return player;
}

QVariant TournamentManager::match(int round, int index) const {
    const auto& rounds = bracket_.Rounds();
    const bool isThere = round >= 0 && round < static_cast<int>(rounds.size()) && index >= 0 &&
                         index < static_cast<int>(rounds[round].size());
    if (!isThere) return {};
    // Persons are added to a copy at each request, so names from a later load appear without
    // changes to the bracket, and only requested matches cost a lookup.
    BracketMatch match = rounds[round][index];
    for (BracketPlayer& player : match.Players) player = Describe(player);
    return QVariant::fromValue(match);
}

}  // namespace ulvar
