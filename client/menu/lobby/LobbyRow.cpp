/*
 * Turns a compact lobby record into the strings and flags of one row in a list of lobbies. From
 * fills the whole row, and its helpers each read the same record for the name, the signs or the
 * kind of sitter. Nothing is kept between calls, but the result depends on the user's friends and
 * own id at that moment.
 */
#include "client/menu/lobby/LobbyRow.h"

#include "client/core/Numbers.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/foundation/GameParameters.h"
#include "client/ports/identity/People.h"

namespace ulvar {

namespace {

/// Longer names are cut off.
constexpr int MostLettersOfName = 80;

QString NameOf(const CompactLobby& lobby) {
    // Spaces are tidied before the cut, so a name of nothing but blanks ends up empty and gets the
    // substitute.
    const QString name = ToQString(lobby.Name).simplified().left(MostLettersOfName);
    return name.isEmpty() ? Translate("Lobby/Nameless") : name;
}

QString WhoIs(const Guid& seat) {
    if (seat.IsEmpty()) return "nobody";
    if (Contains(AIGuids(), seat)) return "computer";
    if (ports::ProfileRepo::Instance().IsFriend(seat)) return "friend";
    return seat == OwnId() ? "own" : "other";
}

QStringList SignsOf(const CompactLobby& lobby) {
    const auto* settings = dynamic_cast<const UlvarAdditionalData*>(lobby.GameSettings.get());
    const auto isOn = [&](OptionalRuleOptions rule) {
        const auto i = static_cast<std::size_t>(rule);
        // Settings that are missing or of another game, and a list too short for the rule, all
        // mean that the rule is off.
        return settings && settings->OptionalRules && i < settings->OptionalRules->size() &&
               settings->OptionalRules->at(i);
    };
    QStringList signs;
    if (!lobby.OpenForPublic) signs += "lock";
    if (ports::ProfileRepo::Instance().IsFriend(lobby.Host)) signs += "friends";
    if (lobby.FastMode) signs += "timer";
    if (isOn(OptionalRuleOptions::FirstGameSetup)) signs += "help";
    if (isOn(OptionalRuleOptions::FactionAuction)) signs += "swap";
    return signs;
}

}  // namespace

LobbyRow LobbyRow::From(const CompactLobby& lobby) {
    const QString kind = Translate(lobby.GameType == GameType::Ranked ? "Games/Ranked" : "Games/Casual");
    LobbyRow row{.Id = QString::fromStdString(lobby.Id.ToString()),
                 .Name = NameOf(lobby),
                 .Kind = lobby.FastMode ? Translate("Lobby/FastKind").arg(kind) : kind,
                 .Signs = SignsOf(lobby),
                 .IsInvited = lobby.Invited};
    if (!lobby.Slots) return row;
    for (const Guid& seat : *lobby.Slots) {
        // With a limit of 4 and 6 slots, the row gets the first 4.
        if (row.Seats.size() < GameParameters::Current().MaxPlayerCount) row.Seats += WhoIs(seat);
    }
    return row;
}

}  // namespace ulvar
