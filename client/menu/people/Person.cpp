/*
 * Turns friends, accounts and lobby players into the one form that lists and profiles draw.
 * Friends and accounts go through Describe, which words the time since they were last online; for
 * a friendship that waits for an answer, that line is then replaced. Lobby players are described
 * from the flags in their own record instead.
 */
#include "client/menu/people/Person.h"

#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/elements/AvatarKeys.h"
#include "client/foundation/PlatformTime.h"
#include "client/ports/identity/People.h"

#include <cmath>

namespace ulvar {

namespace {

// Spans are counted in minutes, so a day is 1440, and the limit for never is 52,596,000, about a
// hundred years.
constexpr double Hour = 60;
constexpr double Day = 24 * Hour;
/// The platform gives a time in the year 1 for accounts that have never been online.
constexpr double Never = 36525 * Day;

double MinutesBetween(DateTime before, DateTime now) {
    return static_cast<double>((now - before).Ticks) / TimeSpan::FromMinutes(1).Ticks;
}
// A time slightly ahead of `now` gives negative minutes and counts as online too.
bool IsOnline(double minutes) { return minutes < 5; }

QStringList GamesOf(const GamesInfo& info) {
    QStringList games;
    for (const std::string& game : info.Games()) games += QString::fromStdString(game);
    return games;
}

/// Says how many minutes, hours or days ago somebody was online. Halves are rounded to the even neighbour.
QString Ago(const char* term, double number) {
    // 150 minutes are 2.5 hours and become 2, while 210 minutes are 3.5 hours and become 4. The
    // unit is chosen before rounding, so 59.7 minutes are shown as 60 minutes and not as an hour.
    return TranslateCounted(term, static_cast<int>(std::nearbyint(number)));
}

template <typename Info>
Person Describe(const Info& info, const Guid& id) {
    // The line and the online mark use the same moment, so they can't contradict each other at the
    // limit of five minutes.
    const DateTime now = PlatformNow();
    const DateTime lastOnline = info.GamesInfo.LastOnlineGlobalUTC;
    const bool isOwn = id == OwnId();
    return {.Id = QString::fromStdString(id.ToString()),
            .Name = isOwn ? ToQString(info.DisplayName) : Person::NameFrom(info.DisplayName),
            .Line = LastOnlineText(lastOnline, now),
            .Role = isOwn ? "own" : "friend",
            .Elements = AvatarKeys::From(info.AvatarElements),
            .Rank = info.AvatarRank,
            .Games = GamesOf(info.GamesInfo),
            .IsOnline = IsOnline(MinutesBetween(lastOnline, now))};
}

}  // namespace

QString LastOnlineText(DateTime lastOnline, DateTime now) {
    const double minutes = MinutesBetween(lastOnline, now);
    if (IsOnline(minutes)) return Translate("Profile/OnlineNow");
    if (minutes < Hour) return Ago("Profile/MinutesAgo", minutes);
    if (minutes < Day) return Ago("Profile/HoursAgo", minutes / Hour);
    if (minutes < Never) return Ago("Profile/DaysAgo", minutes / Day);
    return Translate("Profile/NeverOnline");
}

Person Person::From(const FriendInfo& info) {
    Person person = Describe(info, info.HalvexAccountID);
    person.AsksUser = info.AcceptedOther && !info.AcceptedSelf;
    const bool waits = info.AcceptedSelf && !info.AcceptedOther;
    // While only one side has agreed, the person's presence stays hidden: the line tells what is
    // awaited, and the online mark is off.
    if (person.AsksUser || waits) {
        person.Line = Translate(waits ? "Profile/ReplyPending" : "Profile/WantsToBeFriend");
        person.IsOnline = false;
    }
    return person;
}
Person Person::From(const HalvexAccountInfo& info) { return Describe(info, info.HalvexId); }

QString Person::NameFrom(const Text& name) {
    // Longer names are cut off.
    const QString shown = ToQString(name).simplified().left(80);
    return shown.isEmpty() ? Translate("People/Unknown") : shown;
}

Person Person::From(const LobbyPlayer& player) {
    // Looking for a game takes precedence over being a friend in the line; a stranger who isn't
    // looking gets an empty one.
    const bool isFriend = ports::ProfileRepo::Instance().IsFriend(player.Id);
    Person person{.Id = QString::fromStdString(player.Id.ToString()),
                  .Name = NameFrom(player.Name),
                  .Line = player.LookingForGame ? Translate(isFriend ? "People/LookingFriend" : "People/Looking")
                          : isFriend            ? Translate("People/Friend")
                                                : QString(),
                  .Role = player.Id == OwnId() ? "own" : "friend",
                  .Elements = AvatarKeys::From(player.AvatarElements),
                  .Rank = player.AvatarRank,
                  .IsOnline = player.Online};
    // The single picture only stands in when there are no elements. The test also ensures that
    // Avatar has a value before it is read below.
    if (person.Elements.isEmpty() && player.Avatar.value_or("") != "")
        person.Elements.push_back("avatars/" + QString::fromStdString(*player.Avatar));
    return person;
}

}  // namespace ulvar
