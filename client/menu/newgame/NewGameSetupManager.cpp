/*
 * Fills a table of seats from a list of candidates, tells the page what still stands in the way of
 * a start, and hands the seated players to GameStarts. InitLocalGame has its candidates at once;
 * InitCustomGame first shows an empty table and fills it when LoadFriends has the user's profile
 * and friends. Both go through Begin, which builds the SeatPlan anew. A change to the seats or
 * settings ends in the signal `changed`, upon which the page reads seats, hints and errors again,
 * since they are computed on demand and not stored.
 */
#include "client/menu/newgame/NewGameSetupManager.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/elements/AvatarKeys.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/GameParameters.h"
#include "client/menu/people/Friendships.h"
#include "client/menu/people/Person.h"
#include "client/menu/start/GameStarts.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/Diagnostics.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/engine/GameLogicController.h"

#include <algorithm>

namespace ulvar {

namespace {

// Caps the table even if GameParameters allows more players: a MaxPlayerCount of 8 still gives 6
// seats.
constexpr int MostSeats = 6;

Candidate OwnPlayer(const QString& name) {
    return {.Is = Candidate::Role::Own, .Name = name, .Detail = Translate("Matchmaking/You"), .GameName = name};
}

Candidate Guest() {
    const QString name = Translate("Game/Guest");
    return {
        .Is = Candidate::Role::Guest, .Name = name, .Detail = Translate("Matchmaking/OnThisDevice"), .GameName = name};
}

// `level` counts from 0 and is the place in the lists of names and difficulties. Strength counts
// from 1, so that 0 can mean "no computer". Level 2 thus gets Strength 3 and the picture
// avatars/AI_2.
Candidate Computer(int level) {
    Candidate computer{.Is = Candidate::Role::Computer,
                       .Name = ParameterHolder::AINames.at(level),
                       .Detail = Translate("Matchmaking/" + ParameterHolder::AIDifficulties.at(level)),
                       .GameName = NameOfComputer(level),
                       .Strength = level + 1};
    // The computer as an account, for games on the platform.
    computer.Account.IsAI = true;
    computer.Account.AiLevel = level + 1;
    computer.Account.DisplayName = "AI";
    computer.Account.AvatarElements = {"avatars/AI_" + std::to_string(level)};
    return computer;
}

/// All computers, in the order in which the user chooses from them.
std::vector<Candidate> AllComputers() {
    const std::vector<int>& order = GameParameters::Current().AiDifficultyOrder;
    std::vector<Candidate> computers;
    for (int i = 0; i < ParameterHolder::AINames.size(); i++) {
        // A place beyond the end of the order stands for itself: with 3 entries in the order, i =
        // 3 gives level 3. Levels without a difficulty are left out, because Computer looks the
        // difficulty up by level.
        const int level = i < static_cast<int>(order.size()) ? order[i] : i;
        if (level < ParameterHolder::AIDifficulties.size()) computers.push_back(Computer(level));
    }
    return computers;
}

Candidate Friend(const FriendInfo& info) {
    const QString name = Person::NameFrom(info.DisplayName);
    return {.Is = Candidate::Role::Friend,
            .Name = name,
            .Detail = Translate("Matchmaking/Friend"),
            .GameName = name,
            .Account = info};
}

// Looked up by the number of a Candidate::Role, so the order must be that of the enum, and a new
// role needs its name at the same place.
constexpr const char* RoleNames[] = {"own", "guest", "computer", "friend"};

void PlaySound(const char* sound) { ports::SoundManager::Instance().Play(sound); }

}  // namespace

NewGameSetupManager::NewGameSetupManager() {
    // These two connections form a ring: new settings announce a change of the page, and a change
    // of the page tells the settings the number of players. It comes to rest only if SetPlayers
    // emits nothing when the number is the same as before.
    connect(&settings_, &GameSettings::changed, this, &NewGameSetupManager::changed);
    connect(this, &NewGameSetupManager::changed, &settings_, [this] { settings_.SetPlayers(plan_.Count()); });
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(this, [this](const ports::LineIsBack&) {
        // Tries again only if the friends are missing and the user is looking at this page. A
        // table that is already filled is left alone.
        if (hasFailed_ && !isLocal_ && PlayButtonShown()) InitCustomGame();
    });
}

// Runs twice for a game with friends: without candidates, which means that they are still loading,
// and again once they are there. That is why the callers count `begun_`, and not this method.
void NewGameSetupManager::Begin(bool isLocal, std::vector<Candidate> candidates) {
    question_.Begin();
    isLocal_ = isLocal;
    isLoading_ = !isLocal && candidates.empty();
    hasFailed_ = false;
    plan_ = SeatPlan(std::min(GameParameters::Current().MaxPlayerCount, MostSeats), std::move(candidates));
    // The first candidate gets the first seat at once, so callers must put the user at the front
    // of the list.
    if (!plan_.Candidates.empty()) plan_.Sit(0, 0);
    settings_.SetLocal(isLocal);
    Q_EMIT changed();
}

void NewGameSetupManager::InitLocalGame() {
    begun_++;
    const QString name = Prefs().GetString(pref::ProfileName);
    std::vector<Candidate> candidates{OwnPlayer(name.isEmpty() ? Translate("Game/Local Player") : name), Guest()};
    for (Candidate& computer : AllComputers()) candidates.push_back(std::move(computer));
    Begin(true, std::move(candidates));
}

void NewGameSetupManager::InitCustomGame() {
    begun_++;
    // The mark is taken away as it is read, so a failed order keeps the table for one return only.
    const Guid unanswered = std::exchange(unanswered_, {});
    // Keeps the seats as they are if the same account comes back after an order without an answer.
    // A local game begun in between has replaced the table, so then the friends are loaded again.
    if (!isLocal_ && !unanswered.IsEmpty() && unanswered == OwnId()) return Q_EMIT changed();
    Begin(false, {});
    // After a failure the table stays empty, and Missing blocks the start until loadFriends or a
    // returning connection leads to another try.
    LoadFriends().Fail(question_, [this] {
        isLoading_ = false;
        hasFailed_ = true;
        Db::LogError("NewGameSetupManager::InitCustomGame: the platform does not answer");
        Q_EMIT changed();
    });
}

// Asks for three things in turn, since each needs the one before: the login, the profile of the
// account, and the friends of that profile. A failure at any step rejects the same promise, so the
// caller needs just one handler.
Promise<> NewGameSetupManager::LoadFriends() {
    const Deferred<> loaded;
    const auto fail = [loaded] { loaded.Reject(); };
    const auto show = [=, this](const HalvexAccountInfo& profile, const std::vector<FriendInfo>& friends) {
        Candidate own = OwnPlayer(ToQString(profile.DisplayName));
        own.Account.HalvexAccountID = profile.HalvexId;
        own.Account.DisplayName = profile.DisplayName;
        own.Account.AvatarElements = profile.AvatarElements;
        own.Account.AvatarRank = profile.AvatarRank;
        std::vector<Candidate> candidates{own};
        // A game with friends needs two people, as Missing demands. At a table for two a computer
        // could therefore never join, and isn't offered.
        const bool hasRoomForComputer = GameParameters::Current().MaxPlayerCount > 2;
        if (!friends.empty() && hasRoomForComputer) {
            candidates.push_back(Computer(GameParameters::Current().DefaultAi));
        }
        for (const FriendInfo& info : friends) {
            if (info.IsFriend() && Friendships::PlaysThisGame(info)) candidates.push_back(Friend(info));
        }
        Begin(false, std::move(candidates));
        loaded.Resolve();
    };

    ports::HalvexIdentityManager::Instance().RegisterOrLogin().Fail(fail).Done(question_, [=, this] {
        const Guid account = OwnId();
        const auto profile = ports::ProfileRepo::Instance().Profile(account);
        profile.Fail(fail).Done(question_, [=, this](const HalvexAccountInfo& own) {
            ports::Platform::Instance()
                .Call(SocialCalls::Friends, GuidSignal(own.HalvexId))
                .Fail(fail)
                .Done(question_, [=](const FriendInfosSignal& all) {
                    // An answer without a list counts as an empty one: the user still gets a seat
                    // and is told that there are no friends.
                    show(own, all.Friends.value_or(std::vector<FriendInfo>()));
                });
        });
    });
    return loaded;
}

QString NewGameSetupManager::Title() const {
    return Translate(isLocal_ ? "Matchmaking/Local Game" : "Matchmaking/Casual Game");
}

// `candidate` is a place in the list of candidates, and becomes the Id by which the page names the
// player in later calls. The user's picture and rank come from AvatarKeys and not from the
// candidate, whose account is not filled in for a local game.
Sitter NewGameSetupManager::Describe(int candidate) const {
    const Candidate& who = plan_.Candidates.at(candidate);
    const bool isOwn = who.Is == Candidate::Role::Own;
    return {.Id = candidate,
            .Name = who.Name,
            .Detail = who.Detail,
            .Role = RoleNames[static_cast<int>(who.Is)],
            .Elements = isOwn ? AvatarKeys::own() : AvatarKeys::From(who.Account.AvatarElements),
            .Rank = isOwn              ? AvatarKeys::ownRank()
                    : who.IsComputer() ? RankOfComputer(who.Strength - 1)
                                       : who.Account.AvatarRank,
            .Strength = who.Strength};
}

QList<Sitter> NewGameSetupManager::Seats() const {
    QList<Sitter> sitters;
    for (int i = 0; i < static_cast<int>(plan_.Seats.size()); i++) {
        const SeatPlan::Seat& seat = plan_.Seats[i];
        Sitter sitter = seat.Sitter < 0 ? Sitter() : Describe(seat.Sitter);
        if (sitter.Strength) sitter.Detail = Translate("Matchmaking/ComputerOfLevel").arg(sitter.Detail.toLower());
        sitter.Faction = static_cast<int>(seat.Faction);
        // Factions are stored on the seats even when the user doesn't choose them. Clashes among
        // them count only when the user does, or Error would block the game for something that the
        // page doesn't let the user choose.
        sitter.Clash = AreFactionsAssigned() && plan_.HasClash(i);
        sitters += sitter;
    }
    return sitters;
}

QList<Sitter> NewGameSetupManager::Waiting() const {
    QList<Sitter> waiting;
    for (const int candidate : plan_.Waiting()) waiting += Describe(candidate);
    return waiting;
}

QString NewGameSetupManager::Hint() const {
    // The order matters: while loading and after a failure the list is empty too, and would
    // otherwise be taken for a lack of friends.
    if (isLoading_) return Translate("Generic/Loading");
    if (hasFailed_) return Translate("Matchmaking/FriendsNotLoaded");
    return plan_.Waiting().empty() && !isLocal_ ? Translate("Matchmaking/NoFriends") : QString();
}

// The place of a name in this list is the number that Sitter::Faction holds and that chooseFaction
// takes.
QStringList NewGameSetupManager::Factions() const {
    QStringList names;
    for (int faction = 0; faction < static_cast<int>(Faction::COUNT); faction++) {
        names += Translate("Factions/" + QString::fromStdString(NameOf(static_cast<Faction>(faction))));
    }
    return names;
}

QString NewGameSetupManager::Missing() const {
    if (isLoading_ || hasFailed_) return Hint();
    if (!isLocal_ && !plan_.IsOwnSeated()) return Translate("Matchmaking/WithoutYou");
    // Computers don't count as company: the user with two computers makes 3 - 2 = 1 person, which
    // is too few for a game with friends.
    if (!isLocal_ && plan_.Count() - plan_.Computers() < 2) return Translate("Matchmaking/WithoutFriends");
    return plan_.Count() < GameParameters::Current().MinPlayerCount ? Translate("Matchmaking/TooFew") : QString();
}

QString NewGameSetupManager::Error() const {
    if (std::ranges::any_of(Seats(), &Sitter::Clash)) return Translate("Settings/ErrorSamePlanet");
    // Developers may let computers play without a player.
    const bool isAnybodyThere = plan_.Count() > plan_.Computers() || ports::DebugViewManager::Instance().Developer();
    // Silent while players are missing, so that an empty table is reported by Missing alone. Three
    // computers on their own give 3 > 3, which is false, and so the error.
    if (Missing().isEmpty() && !isAnybodyThere) return Translate("Settings/ErrorOnlyComputers");
    return SettingsError();
}

QString NewGameSetupManager::SettingsError() const {
    using namespace GameLogicController;
    // The factions are left out here, because Error has already looked for clashes on the seats.
    const GameSettingsError error = ValidateGameSettings(GameSettings::Read({}), plan_.Computers() > 0, !isLocal_);
    if (error == GameSettingsError::Valid) return {};
    return Translate("Settings/Error" + QString::fromStdString(NameOf(error)));
}

// Both have to be asked, since Error can be empty while players are still missing.
bool NewGameSetupManager::PlayButtonEnabled() const { return Missing().isEmpty() && Error().isEmpty(); }

QString NewGameSetupManager::Outline() const {
    const int players = plan_.Count();
    return TranslateCounted("Matchmaking/Outline", players).arg(GameSettings::SectorsFor(players));
}

bool NewGameSetupManager::HasScenarios() const {
    return isLocal_ && GameParameters::Current().AllowScenarios && ports::ScenariosPage::IsThere();
}

void NewGameSetupManager::seat(int candidate) {
    const int place = plan_.PlaceFor(candidate);
    // There is no place for a guest or a computer at a full table; the call then does nothing and
    // makes no sound.
    if (place >= 0) seatAt(candidate, place);
}

void NewGameSetupManager::seatAt(int candidate, int seat) {
    PlaySound("Drop");
    plan_.Sit(candidate, seat);
    Q_EMIT changed();
}

void NewGameSetupManager::move(int from, int to) {
    PlaySound("Drop");
    plan_.Move(from, to);
    Q_EMIT changed();
}

void NewGameSetupManager::getUp(int seat) {
    PlaySound("Drop");
    plan_.GetUp(seat);
    Q_EMIT changed();
}

void NewGameSetupManager::chooseFaction(int seat, int faction) {
    // A clash isn't refused here. It shows on both seats and blocks the start through Error, so
    // the user can swap two factions one after the other.
    plan_.Seats.at(seat).Faction = static_cast<Faction>(faction);
    Q_EMIT changed();
}

void NewGameSetupManager::PlayClicked() {
    // Checked again because `play` can be called whatever state the button is in.
    if (!PlayButtonEnabled()) return;
    std::vector<GameStarts::Seat> seats;
    for (int i = 0; i < static_cast<int>(plan_.Seats.size()); i++) {
        const Candidate* sitter = plan_.SitterOn(i);
        if (!sitter) continue;
        seats.push_back({{sitter->GameName, sitter->IsComputer()}, sitter->Account, plan_.Seats[i].Faction});
    }
    if (isLocal_) return GameStarts::StartLocal(std::move(seats));
    // The account is noted when the order is sent, not when it fails, so that InitCustomGame can
    // tell whether somebody else has logged in since.
    GameStarts::StartCustom(std::move(seats)).Fail(Anywhere(), [this, account = OwnId()] { unanswered_ = account; });
}

void NewGameSetupManager::openScenarios() { ports::MenuScreenManager::Instance().GoToTab(MenuTab::Scenarios); }

void NewGameSetupManager::back() { ports::MenuScreenManager::Instance().PlayClicked(); }

}  // namespace ulvar
