/*
 * Turns the summary of a game or tournament into a row of a list, with its texts, tone, action and
 * players. Describe is the way in for games: it settles invitations and ended games early, lets
 * DescribeTurn write the title of a running one, and then calls NameLocalGame or AddClock, which
 * may replace that title and its tone. These steps can't be swapped, because the later ones
 * overwrite the earlier ones. The constructor of ListedTournament builds the row of a tournament
 * by itself. The functions keep no state between calls.
 */
#include "client/menu/games/GameRow.h"

#include "client/core/DeviceClock.h"
#include "client/core/Numbers.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/elements/AvatarKeys.h"
#include "client/elements/PlayerNames.h"

#include <algorithm>
#include <bit>

namespace ulvar {

namespace {

// The pointer leads into game.Players and is good only as long as that list is unchanged. Null
// means that the list is missing or doesn't hold the player.
const PlayerIdNamePic* FindPlayer(const CompactGame& game, const Guid& id) {
    if (!game.Players) return nullptr;
    const auto player = std::ranges::find(*game.Players, id, &PlayerIdNamePic::Id);
    return player == game.Players->end() ? nullptr : &*player;
}

/// The player's name on the screen. Like `NameOnScreen`, but for a game of which only the summary is known.
QString NameOfPlayer(const ListedGame& listed, const Guid& id) {
    const std::vector<Guid> seats = SeatsOf(listed);
    // The names of all seats are gathered though only one is wanted, because ToldApart has to see
    // them together. An index outside the list gives the question mark.
    QStringList names;
    for (const Guid& seat : seats) {
        const PlayerIdNamePic* player = FindPlayer(listed.Game, seat);
        const QString name = player ? ToQString(player->Name) : QStringLiteral("?");
        names << (player && player->isAI ? ParameterHolder::TrimAIName(name) : name);
    }
    return ToldApart(names).value(IndexOf(seats, id), QStringLiteral("?"));
}

// The flag isAI belongs to the player, while AiPlayers also names people whose seat a computer has
// taken. HasLeft relies on the second.
bool IsComputer(const CompactGame& game, const PlayerIdNamePic& player) {
    return player.isAI || (game.AiPlayers && Contains(*game.AiPlayers, player.Id));
}

const CompactPlayerState* StateOf(const ListedGame& listed, const Guid& player) {
    const auto& state = listed.Board.State;
    return state && state->Players ? state->Players->Find(player) : nullptr;
}

// On this device the avatar tells a guest from the owner. Online, the account does.
QString RoleOf(const PlayerIdNamePic& player, bool isLocal, const Guid& account) {
    if (isLocal) return AvatarKeys::AreOfGuest(AvatarKeys::OfLocalPlayer(player.AvatarElements)) ? "guest" : "own";
    return player.Id == account ? "own" : "friend";
}

QList<ListedPlayer> PlayersOf(const ListedGame& listed, const Guid& account) {
    const CompactGame& game = listed.Game;
    QList<ListedPlayer> players;
    for (const Guid& id : SeatsOf(listed)) {
        const PlayerIdNamePic* info = FindPlayer(game, id);
        // The size before the player is added is the seat's number, so the first seat is 0.
        ListedPlayer player{.Name = NameOfPlayer(listed, id), .Seat = static_cast<int>(players.size())};
        const CompactPlayerState* state = StateOf(listed, id);
        // The score of a dropout counts only after the end. While the game runs, the seat is shown
        // as that of a computer.
        player.GaveUp = game.GameEnded && state && state->Score == Player::DroppedOutScore;
        // After the end of the game a player who gave up is shown again, and not the computer that took the seat.
        const bool isComputer = info && IsComputer(game, *info) && !player.GaveUp;
        // A computer that has taken a seat in an online game has the name of the player before it.
        if (isComputer && !listed.IsLocal()) player.Name = Translate("Games/Bot").arg(player.Name);
        // A seat that the list of players doesn't know is shown as a friend, with a question mark
        // for its name.
        player.Role = isComputer ? "computer" : info ? RoleOf(*info, listed.IsLocal(), account) : "friend";
        if (info && !listed.IsLocal()) {
            player.Elements = AvatarKeys::From(info->AvatarElements);
            player.Rank = info->AvatarRank;
        }
        player.IsCurrent =
            !listed.IsInvitation && !game.GameEnded && game.CurrentPlayers && Contains(*game.CurrentPlayers, id);
        // Before the game has a board there is neither faction nor score, and the row keeps the
        // defaults.
        if (state) {
            player.Faction = +state->Faction;
            player.Score = static_cast<int>(state->Score);
        }
        players += player;
    }
    return players;
}

/// The player for whom the game waits: the user, if the user has to move, or else the player whose time ends first.
Guid AwaitedPlayer(const CompactGame& game, const Guid& account) {
    // The empty id means that the game waits for nobody; AddClock and DescribeTurn both allow for
    // it.
    if (!game.CurrentPlayers || game.CurrentPlayers->empty()) return {};
    if (Contains(*game.CurrentPlayers, account)) return account;
    const auto due = [&](const Guid& id) {
        const DateTime* time = game.PlayerDueTimes ? game.PlayerDueTimes->Find(id) : nullptr;
        // Somebody without a due time comes last. If A's time ends at tick 500 and B has none, the
        // answer is A; if nobody has one, it is the first of the current players.
        return time ? time->Ticks : std::numeric_limits<std::int64_t>::max();
    };
    return *std::ranges::min_element(*game.CurrentPlayers, {}, due);
}

void AddClock(GameRow& row, const ListedGame& listed, const Guid& account, DateTime now) {
    const CompactGame& game = listed.Game;
    Guid player = AwaitedPlayer(game, account);
    // When nobody is awaited, the due time of the first player stands for the game.
    if (player.IsEmpty() && game.Players && !game.Players->empty()) player = game.Players->front().Id;
    const DateTime* due = game.PlayerDueTimes ? game.PlayerDueTimes->Find(player) : nullptr;
    if (!due) return;
    const TimeSpan left = FromPlatform(*due) - now;
    // With exactly nothing left the clock still shows; the time is up only after that.
    if (left >= TimeSpan()) {
        row.Clock = ToClock(left);
        return;
    }
    row.Tone = "cannot";
    const bool isOwn = player == account;
    row.Title = isOwn ? Translate("Games/YourTimeIsUp") : Translate("Games/TimeIsUp").arg(NameOfPlayer(listed, player));
    const PlayerIdNamePic* info = FindPlayer(game, player);
    const bool isAlone = game.CurrentPlayers && game.CurrentPlayers->size() == 1;
    // The victory can be claimed only from one single late player who is a person and not the
    // user. With two late players, or a computer in the seat, the row keeps its action.
    if (isAlone && !isOwn && info && !IsComputer(game, *info)) row.Action = "claim";
}

void DescribeEnded(GameRow& row, const ListedGame& listed, const Guid& account) {
    row.Title = Translate("Games/Ended");
    row.Tone = "soft";
    row.Action = listed.IsLocal() ? "remove" : "putAway";
    // Whoever left gets no place, even if the board holds a score for the seat.
    if (HasLeft(listed.Game, account)) return void(row.Detail = Translate("Games/YouLeft"));
    const CompactPlayerState* own = StateOf(listed, account);
    if (!own) return;
    // The place is one more than the number of better scores. With 40, 30, 30 and 20, both players
    // with 30 are second and the one with 20 is fourth.
    const auto better = std::ranges::count_if(*listed.Board.State->Players,
                                              [&](const auto& player) { return player.second.Score > own->Score; });
    row.Detail = Translate("Games/Place" + QString::number(better + 1));
}

void DescribeTurn(GameRow& row, const ListedGame& listed, const Guid& account) {
    const CompactGame& game = listed.Game;
    const Guid awaited = AwaitedPlayer(game, account);
    const PlayerIdNamePic* player = FindPlayer(game, awaited);
    const bool isPersonHere = listed.IsLocal() && player && !player->isAI;
    // A sole person on this device is told that it is their turn, whatever the account. If several
    // people share the device, the next branch names the one who has to move.
    if (listed.IsAwaited(account) || (isPersonHere && PeopleOf(game).size() == 1)) {
        row.Title = Translate("Games/YourTurn");
        row.Tone = "can";
    } else if (isPersonHere) {
        row.Title = Translate("Games/TurnOf").arg(NameOfPlayer(listed, awaited));
        row.Tone = "can";
    } else {
        // Reached for computers, for other people online and when nobody is awaited. In the last
        // case there is no name to show.
        row.Title =
            player ? Translate("Games/WaitingFor").arg(NameOfPlayer(listed, awaited)) : Translate("Games/Waiting");
    }
}

/// Gives the row the title of its scenario, or the name of a file that was put there by hand.
void NameLocalGame(GameRow& row, const ListedGame& listed) {
    const CompactGameState* state = listed.Board.State.get();
    if (state && state->Challenge != ChallengeType::NONE) {
        const QString title = QStringLiteral("Scenarios/Scenario%1Title").arg(+state->Challenge);
        // A scenario without a text of its own keeps the title from DescribeTurn, but still gets
        // its stars and its tone.
        if (HasText(title)) row.Title = Translate(title);
        row.Stars = state->ChallengeStars;
        row.Tone = "text";
    } else if (listed.File != QString::fromStdString(listed.Game.Id.ToString())) {
        row.Title = listed.File;
        row.Tone = "text";
    }
}

}  // namespace

std::vector<Guid> SeatsOf(const ListedGame& listed) {
    std::vector<Guid> seats;
    // The board decides the order of the seats. Only if it has no players yet does the summary's
    // list take its place.
    if (listed.Board.State && listed.Board.State->Players) {
        for (const auto& [id, state] : *listed.Board.State->Players) seats.push_back(id);
    }
    if (seats.empty() && listed.Game.Players) {
        for (const PlayerIdNamePic& player : *listed.Game.Players) seats.push_back(player.Id);
    }
    return seats;
}

std::vector<Guid> PeopleOf(const CompactGame& game) {
    std::vector<Guid> people;
    for (const PlayerIdNamePic& player : game.Players.value_or(std::vector<PlayerIdNamePic>()))
        if (!IsComputer(game, player)) people.push_back(player.Id);
    return people;
}

// False for an account that isn't in the game at all; only a listed player whose seat counts as a
// computer's has left.
bool HasLeft(const CompactGame& game, const Guid& account) {
    const PlayerIdNamePic* player = FindPlayer(game, account);
    return player && IsComputer(game, *player);
}

ListedGame::ListedGame(CompactGame game, QString file, bool isInvitation)
    : Game(std::move(game)), File(std::move(file)), IsInvitation(isInvitation) {
    // Taken from the member, because the parameter of almost the same name has been moved from.
    Board.State = Game.GameState;
}

ListedGame::ListedGame(const LocalGameSummary& game, const QString& file, const QDateTime& saved)
    : ListedGame(CompactGame(game), file) {
    Saved = saved;
    // Only the summary of a local game brings the free planets. Online games come through the
    // other constructor and keep the default.
    if (const auto& planets = game.FreePlanets) Board.FreePlanets = QList<int>(planets->begin(), planets->end());
}

bool ListedGame::IsAwaited(const Guid& account) const {
    // An invitation waits for an answer whoever the account is. An empty account, as without a
    // sign-in, is never awaited, nor is a user whose seat a computer holds.
    return IsInvitation || (!Game.GameEnded && !account.IsEmpty() && Game.CurrentPlayers &&
                            Contains(*Game.CurrentPlayers, account) && !HasLeft(Game, account));
}

/// In a game for two the inviter is the other player, even if the platform doesn't say so.
Guid InviterOf(const ListedGame& listed, const Guid& account) {
    const std::vector<Guid> ready = listed.Game.ReadyPlayers.value_or(std::vector<Guid>());
    std::vector<Guid> others = SeatsOf(listed);
    std::erase(others, account);
    const Guid inviter = !ready.empty() ? ready.front() : others.size() == 1 ? others.front() : Guid();
    // The first ready player may be the user or somebody without a seat, and then no inviter is
    // named. With the user A and the others B and C, ready = {C} gives C, and an empty list gives
    // nobody, because two could have invited.
    return Contains(others, inviter) ? inviter : Guid();
}

GameRow Describe(const ListedGame& listed, const Guid& account, DateTime now) {
    const CompactGame& game = listed.Game;
    GameRow row{.Id = listed.Id(),
                .Saved = TranslateTime("Dates/Moment", listed.Saved.toLocalTime()),
                .Players = PlayersOf(listed, account),
                .Board = listed.Board};
    if (listed.IsInvitation) {
        const Guid inviter = InviterOf(listed, account);
        row.Title = inviter.IsEmpty() ? Translate("Games/InvitedBySomebody")
                                      : Translate("Games/Invited").arg(NameOfPlayer(listed, inviter));
        row.Detail = Translate("Games/GameFor" + QString::number(SeatsOf(listed).size()));
        row.Action = "answer";
        return row;
    }
    if (game.GameEnded) {
        DescribeEnded(row, listed, account);
        return row;
    }
    // RoundIndex counts from 0, so index 0 is shown as round 1. Without a board the number is 0,
    // which means that the game is still being set up.
    const int round = listed.Board.State ? listed.Board.State->RoundIndex + 1 : 0;
    row.Detail = round > 0 ? Translate("Games/Round").arg(round).arg(Game::LastRound + 1) : Translate("Games/SetUp");
    row.Action = listed.IsLocal() ? "remove" : "surrender";
    DescribeTurn(row, listed, account);
    listed.IsLocal() ? NameLocalGame(row, listed) : AddClock(row, listed, account, now);
    // A computer has taken the user's seat, so the user can only put the game away.
    if (!listed.IsLocal() && HasLeft(game, account)) row.Action = "putAway";
    return row;
}

bool IsInvitedTo(const KoTournament& tournament, const Guid& account) {
    // Once a tournament is no longer open, an unanswered invitation counts for nothing.
    if (tournament.CompetitionState != CompetitionState::Open || !tournament.PlayGroup) return false;
    return std::ranges::any_of(tournament.PlayGroup->Participants, [&](const Participant& member) {
        return member.Id == account && member.ParticipantState == ParticipantState::Invited;
    });
}

ListedTournament::ListedTournament(KoTournament tournament, const Guid& account) : Tournament(std::move(tournament)) {
    const std::vector<Participant> members = Tournament.PlayGroup.value_or(PlayGroup()).Participants;
    IsParticipant = std::ranges::find(members, account, &Participant::Id) != members.end();
    for (const Round& round : Tournament.Rounds) {
        for (const Match& match : round.Matches) {
            // Later rounds overwrite earlier ones, so Game ends up as the user's match in the last
            // round that has one.
            if (match.CompactGame && Contains(match.Participants, Participant{.Id = account})) Game = match.CompactGame;
        }
    }

    const bool isOpen = Tournament.CompetitionState == CompetitionState::Open;
    const auto accepted = std::ranges::count(members, ParticipantState::Accepted, &Participant::ParticipantState);
    // Once it has begun, players who are already out count, too.
    const int players = static_cast<int>(isOpen ? accepted : std::ssize(members));
    // In a knockout each round halves the field, so this is the logarithm to base 2, rounded up: 8
    // players give bit_width(7) = 3, 5 give bit_width(4) = 3, and 2 give 1. The max keeps an empty
    // field at 0 rounds instead of letting -1 wrap around.
    const int rounds = std::bit_width(static_cast<unsigned>(std::max(players, 1) - 1));
    Row.Id = QString::fromStdString(Tournament.Id.ToString());
    Row.Title = ToQString(Tournament.Name).simplified();
    // simplified() has removed the spaces, so a name made of blanks gets the general title, too.
    if (Row.Title.isEmpty()) Row.Title = Translate("Tournament/Title");
    Row.Detail = Translate("Tournament/Kind");
    // While the tournament is open, this compares those who accepted with the places there are;
    // later, with all its members.
    Row.Facts = {Translate("Tournament/PlayersOf").arg(accepted).arg(isOpen ? Tournament.MaxPlayerCount : players),
                 Translate("Tournament/" + QString::fromStdString(NameOf(Tournament.CompetitionState))),
                 Translate("Tournament/RoundOf").arg(Tournament.Rounds.size()).arg(rounds)};
    if (IsInvitedTo(Tournament, account)) {
        // Phones have no room beside the round.
        Row.Facts.back() += '\n' + Translate("Tournament/YouAreInvited");
        Row.Tone = "can";
    }
}

}  // namespace ulvar
