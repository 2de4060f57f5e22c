/*
 * Drives two guests through one scenario on a shared platform and checks what they see against the
 * platform's own data. Each step gives Do a function that picks an order for each guest and a
 * condition on the platform's state. Do repeats the orders, with calls being cut, until the
 * condition holds, and compares the people view after each try. Messages and ratings have
 * comparisons of their own. Part has to come last, since it ends the friendship and deletes the
 * account of ada_.
 */
#include "tests/robot/Acquaintance.h"

#include "client/elements/AvatarKeys.h"
#include "tests/robot/Robot.h"

#include <QJsonObject>

namespace ulvar {

namespace {

// Serves both as the number handed to the "play" order and as the length of history that ends that
// step, so the two stay in line.
constexpr int MovesBeforeGivingUp = 12;
constexpr int MostRepetitions = 10;

QString TextOf(const Guid& id) { return QString::fromStdString(id.ToString()); }

// Sorted, so that the same elements worn in another order still compare as equal.
QJsonArray WornBy(const HalvexAccountInfo& profile) {
    QStringList worn = AvatarKeys::From(profile.AvatarElements);
    worn.sort();
    return QJsonArray::fromStringList(worn);
}

}  // namespace

Acquaintance::Acquaintance(const Wishes& wishes, int cuts)
    : Meeting(wishes), cuts_(cuts), ada_(*everybody_[0]), bo_(*everybody_[1]) {}

// Nothing is ordered when the condition already holds. Otherwise the orders run at most ten times,
// and the condition is looked at once more after the tenth before Do gives up.
void Acquaintance::Do(const Order& order, const std::function<bool()>& isKnown) {
    for (int tries = 0; !isKnown(); tries++) {
        if (tries == MostRepetitions) throw DeadEnd("The platform doesn't hear of it");
        // Cuts are on only while the orders run. They are off again before ComparePeople, so that
        // the comparison judges what the orders left behind and not a new loss.
        platform_.Faults.Cut = cuts_;
        DoAll([&](const Guest& guest) { return order(guest, OtherOf(guest)); });
        platform_.Faults.Cut = 0;
        ComparePeople();
    }
}

// The guest is recognised by address, so it must be the very object DoAll passes on, and it must
// outlive the returned function. The words of the order are copied. The other guest gets an empty
// list.
Acquaintance::Order Acquaintance::For(const Guest& guest, const QStringList& order) {
    return [&guest, order](const Guest& each, const Guest&) { return &each == &guest ? order : QStringList(); };
}

// What both see

QJsonValue Acquaintance::PeopleSeenBy(const Guest& guest) {
    const Guid other = OtherOf(guest).Id;
    const HalvexAccountInfo& own = platform_.ProfileOf(guest.Id);
    QStringList list;
    const auto people = platform_.Ask(guest.Id, SocialCalls::Friends, GuidSignal(guest.Id));
    for (const FriendInfo& person : *people.Friends) list << QString::fromStdString(*person.DisplayName);
    list.sort();
    QJsonObject seen{{"name", QString::fromStdString(*own.DisplayName)},
                     {"wears", WornBy(own)},
                     {"friends", QJsonArray::fromStringList(list)}};
    // Acceptance goes one way. If only this guest has accepted, the other is "asked"; if only the
    // other has, it is "asking"; both together make "a friend".
    const bool hasAsked = platform_.Known.HasAccepted(guest.Id, other);
    const bool isAsked = platform_.Known.HasAccepted(other, guest.Id);
    if (!hasAsked && !isAsked) return seen;
    const HalvexAccountInfo& profile = platform_.ProfileOf(other);
    seen["other"] = QString::fromStdString(*profile.DisplayName);
    seen["other wears"] = WornBy(profile);
    seen["other is"] = hasAsked && isAsked ? "a friend" : hasAsked ? "asked" : "asking";
    return seen;
}

void Acquaintance::ComparePeople() {
    // A guest whose account is gone is passed over, because PeopleSeenBy needs that guest's own
    // profile. This matters after the deletion in Part.
    for (Guest* guest : everybody_)
        if (platform_.People.Find(guest->Id))
            Expect({guest}, {"see people", TextOf(OtherOf(*guest).Id)},
                   [&](const Guest&) { return PeopleSeenBy(*guest); });
}

void Acquaintance::CompareMessages() {
    QStringList lines;
    for (const ChatThreadMessage& line : platform_.Known.Between(ada_.Id, bo_.Id).Thread.ChatMessages)
        lines << QString::fromStdString(line.Message.value());
    // Each line carries its number and its writer's name, so two equal texts mean that a repeated
    // order was stored again. removeDuplicates returns how many it dropped.
    if (lines.removeDuplicates() > 0) throw DeadEnd("A line was sent twice");
    for (Guest* guest : everybody_)
        Expect({guest}, {"see messages", TextOf(OtherOf(*guest).Id)},
               [&](const Guest&) { return QJsonArray::fromStringList(lines); });
}

// What both do

void Acquaintance::GetToKnowEachOther() {
    Do(For(bo_, {"ask", ada_.Name, TextOf(ada_.Id)}), [&] { return platform_.Known.HasAccepted(bo_.Id, ada_.Id); });
    Do(For(ada_, {"accept", TextOf(bo_.Id)}), [&] { return platform_.Known.AreFriends(ada_.Id, bo_.Id); });
    for (std::size_t line = 1; line <= 3; line++) {
        const auto areWritten = [&] {
            // Both write in each round, so the thread must hold 2, 4 and then 6 messages.
            return platform_.Known.Between(ada_.Id, bo_.Id).Thread.ChatMessages.size() >= 2 * line;
        };
        Do(
            [&](const Guest& guest, const Guest& other) {
                return QStringList{"write", TextOf(other.Id), QString("Line %1 of %2").arg(line).arg(guest.Name)};
            },
            areWritten);
        CompareMessages();
    }
}

void Acquaintance::ChangeThemselves() {
    const auto isCalled = [&](const Guest& guest, const QString& name) {
        return platform_.ProfileOf(guest.Id).DisplayName == name.toStdString();
    };
    // The new name is built from the guest's Name and not from the profile, so a repeated order
    // asks for the same name instead of adding the ending twice.
    Do(
        [](const Guest& guest, const Guest&) {
            return QStringList{"rename", guest.Name + " the Great"};
        },
        [&] { return isCalled(ada_, ada_.Name + " the Great") && isCalled(bo_, bo_.Name + " the Great"); });
    const auto wears = [&](const Guest& guest, const char* element) {
        return AvatarKeys::From(platform_.ProfileOf(guest.Id).AvatarElements).contains(element);
    };
    Do(
        [&](const Guest& guest, const Guest&) {
            return &guest == &ada_ ? QStringList{"wear", "Corner", "corners/ulvar_trophy"}
                                   : QStringList{"wear", "Portrait", "avatars/ulvar_nebula"};
        },
        [&] { return wears(ada_, "corners/ulvar_trophy") && wears(bo_, "avatars/ulvar_nebula"); });
}

void Acquaintance::PlayRanked() {
    const auto games = [&] { return platform_.Games.GamesOf(ada_.Id); };
    Do(
        [&](const Guest& guest, const Guest&) {
            // Whoever already waits in the queue gets an empty order, so a second try doesn't
            // queue the same guest again.
            const auto request = platform_.Ask(guest.Id, MatchMakingCalls::MatchMakingRequestInfo);
            return request.MatchMakingQueueRequest ? QStringList() : QStringList{"wait for games", "1"};
        },
        [&] { return !games().empty(); });
    // Do returns only once games() has an entry, so front() is valid here. The conditions below
    // read the state through this reference anew at each try.
    const HostedGame& game = platform_.Games.Find(games().front());
    const QString id = TextOf(game.State().Id);
    const auto hasBegun = [&] { return std::ssize(game.State().GameHistory) >= MovesBeforeGivingUp; };
    Do(
        [&](const Guest&, const Guest&) {
            return QStringList{"play", id, QString::number(MovesBeforeGivingUp)};
        },
        hasBegun);
    Do(For(bo_, {"give up game", id}), [&] { return game.State().MetaGameInfos.GameEnded; });
    CompareRatings();
}

void Acquaintance::Part() {
    // Only the acceptance by bo_ has to be gone; the one by ada_ isn't looked at.
    Do(For(bo_, {"part", TextOf(ada_.Id)}), [&] { return !platform_.Known.HasAccepted(bo_.Id, ada_.Id); });
    Do(For(ada_, {"delete account"}), [&] { return !platform_.People.Find(ada_.Id); });
}

}  // namespace ulvar
