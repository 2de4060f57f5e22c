/*
 * Names the payload types of games, competitions and lobbies to ULVAR_JSON, the macro for their
 * JSON form. The types are grouped by subject, and the second and third groups hold every payload
 * of GameSignals.h and CompetitionSignals.h. A payload added to one of those headers should be
 * entered here too.
 */
#include "rules/model/JsonForm.h"
#include "rules/protocol/CompetitionSignals.h"
#include "rules/protocol/GameSignals.h"
#include "rules/protocol/LobbySignals.h"

namespace ulvar {

// RequestEndTurnSignal in this group and EndTurnSignal in the next are separate types, so each
// needs its own entry.
ULVAR_JSON(RequestCompleteEnumListSignal, RequestCompleteBooleanSignal, RequestCompleteIntegerSignal,
           RequestCompleteIntegerListSignal, RequestEndTurnSignal, RequestSavedEnumListSignal,
           RequestSavedBooleanSignal, RequestSavedIntegerSignal, RequestSavedIntegerListSignal,
           RequestProcessNextOfflineActionSignal, RequestClearOfflineActionsSignal)

ULVAR_JSON(EndTurnSignal, SendOfflineActionsSignal, GameCommandReplySignal, CompactGameReplySignal,
           GameAsTurnStepsReplySignal, GameAsTurnStepsReply, GameReplySignal, GameSignal, GameNotificationsSignal,
           MyGamesAsTurnStepsReply, MyGamesCompactReplySignal, MyGamesReplySignal, SerializedGamesReply,
           GameReplayDataSignal, ReplaysSignal, RemoveReplayFromAccountSignal, SetReplayFavouriteOrPublicSignal)

ULVAR_JSON(CreateKoTournamentSignal, SingleKoTournamentReplySignal, KoTournamentsReplySignal, InviteToCompetitionSignal,
           ReplyCompetitionInviteSignal, RemovePlayerFromCompetitionSignal, PlayersInCompetitionSignal)

ULVAR_JSON(LobbySetupSignal, LobbyReplySignal, LobbyFilterSignal, CompactLobbyListReplySignal, LobbysInfoReplySignal,
           LobbyGameSettingsSignal, LobbySlotSignal, LobbyInviteSignal, PlayerListReplySignal, GuidListReplySignal,
           JoinQueueSignal, CancelMatchMakingSignal, MatchMakingRequestInfoSignal, SetReadySignal, CustomGameSignal,
           CustomGameReplySignal)

}  // namespace ulvar
