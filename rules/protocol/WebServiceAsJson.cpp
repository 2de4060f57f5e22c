/*
 * Names the account commands, their replies and the identity records to ULVAR_JSON, the macro that
 * StoredGame.cpp applies to Game before it asks for json::FormOf<Game>().
 */
#include "rules/model/JsonForm.h"
#include "rules/protocol/IdentityRecords.h"
#include "rules/protocol/WebReplies.h"

namespace ulvar {

// Only concrete commands are listed. The two bases have pure virtual functions and are left out,
// as are records such as HalvexAccountBase that occur only as members.
ULVAR_JSON(CheckVersionApiCommand, CreatePasswordResetTokenApiCommand, MergeKeySetRequestCommand,
           RegisterNewUserWithMailApiCommand, RegisterOrLoginUserWithAmazonApiCommand,
           RegisterOrLoginUserWithAppleAccountApiCommand, RegisterOrLoginUserWithGoogleAccountApiCommand,
           RegisterOrLoginUserWithSteamApiCommand, RegisterOrLoginUserWithVorleskAndSteamCommand,
           RegisterOrLoginWithVorleskAndPlattformCommand, RegisterOrLoginWithVorleskCommand,
           ReportClienIdForOneSignalCommand, ResetPasswordApiCommand, TokenByCredsApiCommand, TokenByRefreshApiCommand,
           UploadLogApiCommand, AuthAccountTestCommand, RegisterAccountCommand)

ULVAR_JSON(EmptyApiReply, CheckVersionApiReply, GuidApiReply, MergeKeySetReply, ResetPasswordApiReply,
           RegisterNewUserWithMailReply, TokenApiReply, RegisterAccountReply)

ULVAR_JSON(IdentityServerTokenAnswer, JWTToken, AccessTokenClaims, TokenInfo, ThirdPartyLoginInfo)

}  // namespace ulvar
