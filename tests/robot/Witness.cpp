/*
 * Turns the state of the program and the answers of the platform into pairs of strings that can be
 * compared directly. Facts builds this list afresh on every call, and Compare has the robot repeat
 * that until all pairs agree or the time is over. Watch makes its one check at once, without
 * waiting, and Badges reads the menu alone. Questions to the platform are asked in the name of the
 * person handed in, so that must be the person whose program the robot runs.
 */
#include "tests/robot/Witness.h"

#include "client/commands/core/MessageManager.h"
#include "client/program/Program.h"

#include <algorithm>

namespace ulvar {

namespace {

// The limit that Compare gives to the robot's wait. A pair that differs for a shorter time is no
// error.
constexpr double SecondsUntilKnown = 90;

QString Word(bool is) { return is ? "yes" : "no"; }

/// The lobby's seats, or nothing for a lobby that isn't there.
QString SeatsOf(const std::optional<Lobby>& lobby) {
    // The order of the seats counts, so the same people in other places are a difference. Without
    // a lobby the list stays empty and the result is an empty string.
    QStringList seats;
    if (lobby)
        for (const Guid& seat : *lobby->Slots) seats << QString::fromStdString(seat.ToString()).left(8);
    return seats.join(' ');
}

}  // namespace

void Witness::Watch(const Guid& person) const {
    const GameData* game = GameHolder::PlayedGameOrNull();
    const MessageManager& port = MessageManager::Instance();
    // The order matters: game has to be tested for null before its fields are read. Without unsent
    // entries there is no begun turn to lose.
    if (!game || game->IsLocal || !port.IsGivenUp(game->Data) || game->Unsent.empty()) return;
    const Game& there = platform_.Games.Find(game->Data->Id).State();
    if (!there.MetaGameInfos.GameEnded && Contains(there.AwaitingInputFromPlayers, person))
        throw DeadEnd("A begun turn is loaded away, although the platform waits for it");
}

std::vector<Witness::Fact> Witness::Facts(const Guid& person) const {
    Program& program = robot_.Behind();
    const auto queues = platform_.Ask(person, MatchMakingCalls::MatchMakingRequestInfo);
    const RankedGamesManager& wishes = program.Menu.Lobbies.Ranked;
    std::vector<Fact> facts{{"Whether somebody waits for a fast game", Word(wishes.IsFastAwaited()),
                             Word(queues.FastQueueMatchMakingRequest.has_value())},
                            {"Whether somebody waits for ranked games", Word(wishes.AwaitedGames() > 0),
                             Word(queues.MatchMakingQueueRequest.has_value())}};
    if (const std::optional<Lobby>& lobby = program.Menu.Lobbies.Room.Current()) {
        std::optional<Lobby> there;
        // A refused call leaves the optional empty. SeatsOf then gives an empty string, and
        // Compare can report the difference instead of being ended by the exception.
        try {
            there = platform_.Ask(person, LobbyCalls::Lobby, GuidSignal(lobby->Id)).Lobby;
        } catch (const std::exception&) {
        }
        facts.push_back({"Who sits in the lobby", SeatsOf(lobby), SeatsOf(there)});
    }
    ProfileManager& page = program.Menu.People.Profile;
    const std::pair<FriendButtonsManager*, Guid> windows[]{
        // The page keeps the last person if somebody leaves it while it loads the next one.
        {page.Friendship(), page.IsLoading() ? Guid() : page.Profile().HalvexId},
        {program.Menu.People.Card.Friendship(), program.Menu.People.Card.ShownFor()}};
    for (const auto& [buttons, other] : windows) {
        // Whoever has just been asked or removed can't be asked again at once.
        const bool hasButtons = buttons->CanAdd() || buttons->CanRemove() || buttons->CanAnswer();
        if (!hasButtons || !platform_.People.Find(other)) continue;
        // With CanRemove, IsUnanswered tells a one-sided request from a friendship. For a request
        // of the person's own that is still open, the first fact below is "yes" and this one "no".
        const bool wantsUser = buttons->CanAnswer() || (buttons->CanRemove() && !buttons->IsUnanswered());
        facts.push_back({"Whether the person wants somebody as a friend", Word(buttons->CanRemove()),
                         Word(platform_.Known.HasAccepted(person, other))});
        facts.push_back({"Whether somebody wants to be a friend", Word(wantsUser),
                         Word(platform_.Known.HasAccepted(other, person))});
    }
    const GameData* game = GameHolder::PlayedGameOrNull();
    // The facts below need a platform game on the screen. In any other state the list ends here,
    // and the facts gathered so far still count.
    if (!game || game->IsLocal || program.Game.Screen.Stage() != GameStage::Playing) return facts;
    const auto numberOf = [](const Game& state) { return QString::number(state.MetaGameInfos.CurrentMessageSequence); };
    // A question about the turn waits for its answer.
    if (!program.Foundation.YesNo.Active())
        facts.push_back({"How far the game has come", numberOf(*game->Data),
                         numberOf(platform_.Games.Find(game->Data->Id).State())});
    const auto next = platform_.Ask(person, GameCalls::GetNextGame, GuidSignal::OfGame(game->Data->Id));
    facts.push_back(
        {"Whether there is a next game", Word(program.Game.NextGame.Shown()), Word(next.CompactGame.has_value())});
    return facts;
}

void Witness::Compare(const Guid& person) const {
    // Lives outside the lambda so that the pairs of the last try are still there for the message
    // when the wait fails.
    std::vector<Fact> facts;
    const auto isTrue = [&] {
        facts = Facts(person);
        return std::ranges::all_of(facts, [](const Fact& fact) { return fact.Shown == fact.There; });
    };
    if (robot_.WaitFor(isTrue, SecondsUntilKnown)) return;
    for (const Fact& fact : facts)
        if (fact.Shown != fact.There)
            throw DeadEnd(
                QString("%1: %2 here, %3 on the platform").arg(fact.What, fact.Shown, fact.There).toStdString());
}

QStringList Witness::Badges() const {
    QStringList badges;
    // Both values go into one number, so news changes the badge even where Count stays the same.
    for (const MenuEntry& entry : robot_.Behind().Menu.Screen.Entries())
        // Requests that somebody has looked at are new again after the next start.
        if (entry.Sign != "person") badges << entry.Sign + ' ' + QString::number(entry.Count + entry.HasNews);
    return badges;
}

}  // namespace ulvar
