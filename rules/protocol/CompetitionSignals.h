/*
 * Defines the payloads for creating knock-out tournaments, listing them and changing who takes
 * part. Requests name a competition and its players by Guid, while replies carry whole
 * KoTournament or IdNamePicTuple records. Nothing here checks the values, for instance that
 * MinPlayers does not exceed MaxPlayers, so whoever handles a payload has to do that.
 */
#pragma once

#include "rules/protocol/CompetitionRecords.h"
#include "rules/protocol/Signal.h"

/// Payloads of calls about competitions.
namespace ulvar {

struct CreateKoTournamentSignal : HalvexBaseSignal {
    Text Prefix;
    Text Name;
    // Starts as a present but empty list, so a tournament without invitations still has one. In
    // InviteToCompetitionSignal the list starts absent.
    std::optional<std::vector<Guid>> Invites{std::in_place};
    int MinPlayers = 0;
    int MaxPlayers = 0;
    ulvar::PlayGroupAccessMode PlayGroupAccessMode{};
    ULVAR_DERIVED_RECORD(CreateKoTournamentSignal, HalvexBaseSignal, Prefix, Name, Invites, MinPlayers, MaxPlayers,
                         PlayGroupAccessMode)
};

struct SingleKoTournamentReplySignal : HalvexBaseSignal {
    std::optional<ulvar::KoTournament> KoTournament;

    SingleKoTournamentReplySignal() = default;
    explicit SingleKoTournamentReplySignal(ulvar::KoTournament tournament) : KoTournament(std::move(tournament)) {}
    ULVAR_DERIVED_RECORD(SingleKoTournamentReplySignal, HalvexBaseSignal, KoTournament)
};

struct KoTournamentsReplySignal : HalvexBaseSignal {
    std::optional<std::vector<KoTournament>> PublicTournaments;
    std::optional<std::vector<KoTournament>> PrivateTournaments;

    KoTournamentsReplySignal() = default;
    // Both lists have the same type, so swapped arguments would compile and show private
    // tournaments as public ones. The public list comes first.
    KoTournamentsReplySignal(std::vector<KoTournament> publics, std::vector<KoTournament> privates)
        : PublicTournaments(std::move(publics)), PrivateTournaments(std::move(privates)) {}
    ULVAR_DERIVED_RECORD(KoTournamentsReplySignal, HalvexBaseSignal, PublicTournaments, PrivateTournaments)
};

struct InviteToCompetitionSignal : HalvexBaseSignal {
    Guid CompetitionId;
    std::optional<std::vector<Guid>> Invites;
    ULVAR_DERIVED_RECORD(InviteToCompetitionSignal, HalvexBaseSignal, CompetitionId, Invites)
};

struct ReplyCompetitionInviteSignal : HalvexBaseSignal {
    Guid CompetitionId;
    // Stays false until it is set, so an untouched payload does not accept the invitation.
    bool Accept = false;
    ULVAR_DERIVED_RECORD(ReplyCompetitionInviteSignal, HalvexBaseSignal, CompetitionId, Accept)
};

struct RemovePlayerFromCompetitionSignal : HalvexBaseSignal {
    Guid CompetitionId;
    // Holds only the player's id. Inside this struct the name hides the record type
    // ulvar::Participant.
    Guid Participant;
    ULVAR_DERIVED_RECORD(RemovePlayerFromCompetitionSignal, HalvexBaseSignal, CompetitionId, Participant)
};

struct PlayersInCompetitionSignal : HalvexBaseSignal {
    std::optional<std::vector<IdNamePicTuple>> Players;
    ULVAR_DERIVED_RECORD(PlayersInCompetitionSignal, HalvexBaseSignal, Players)
};

}  // namespace ulvar
