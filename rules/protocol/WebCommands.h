/*
 * Describes the bodies of account requests as records, in two families. In the first, each command
 * carries the GameId of its base and overrides Command with a route of its own. In the second, the
 * route is fixed in the base and a command overrides only its HttpVerb. The bases visit these
 * functions as computed members, so a derived command need not name them again. Fields are named a
 * second time in the record macro of their struct, so a new field has to be added in both places.
 */
#pragma once

#include "rules/model/PlatformRecords.h"

/// Requests to the platform's web service for accounts. Each command knows its route, which travels with it and is not
/// read back.
namespace ulvar {

// Proofs of identity

struct HalvexAccountBase {
    // Text can be unset as well as empty, as the replies show where they read it with value_or.
    Text Email;
    Text Password;
    Guid HalvexUserId;
    ULVAR_RECORD(HalvexAccountBase, Email, Password, HalvexUserId)
};

struct GoogleIdentityVerificationData {
    Text GoogleToken;
    Text GoogleIdentToken;
    Text GoolgeId;
    Text OneTimeKey;
    ULVAR_RECORD(GoogleIdentityVerificationData, GoogleToken, GoogleIdentToken, GoolgeId, OneTimeKey)
};

struct AppleIdentityVerificationData {
    Text PlayerId;
    Text TeamPlayerId;
    Text BundleId;
    Text PublicKeyUrl;
    Text Signature;
    Text Salt;
    std::uint64_t Timestamp = 0;
    ULVAR_RECORD(AppleIdentityVerificationData, PlayerId, TeamPlayerId, BundleId, PublicKeyUrl, Signature, Salt,
                 Timestamp)
};

// First version: always posted

struct IHalvexApiCommand {
    Guid GameId;

    virtual ~IHalvexApiCommand() = default;
    // Each concrete command must override this, or it cannot be created.
    virtual std::string Command() const = 0;

    ULVAR_RECORD(IHalvexApiCommand, GameId)
    template <class Visitor>
    static void ForEachComputedMember(Visitor&& visit) {
        // A call through this member pointer is virtual, so one visit serves all derived commands:
        // for a TokenByRefreshApiCommand it yields services/HalvexAccount/TokenByRefresh.
        visit("Command", &IHalvexApiCommand::Command);
    }
};

struct CheckVersionApiCommand : IHalvexApiCommand {
    Text AccountId;
    Text GameUID;
    int ClientVersion = 0;
    Text BuildTimeStamp;

    // The routes have two prefixes: this one, MergeKeySetRequest, ReportClientIdForOneSignal and
    // UploadLog lie under HalvexServices, the other first-version commands under HalvexAccount.
    std::string Command() const override { return "services/HalvexServices/CheckVersion"; }
    ULVAR_DERIVED_RECORD(CheckVersionApiCommand, IHalvexApiCommand, AccountId, GameUID, ClientVersion, BuildTimeStamp)
};

struct CreatePasswordResetTokenApiCommand : IHalvexApiCommand {
    Text Email;

    std::string Command() const override { return "services/HalvexAccount/CreatePasswordResetToken"; }
    ULVAR_DERIVED_RECORD(CreatePasswordResetTokenApiCommand, IHalvexApiCommand, Email)
};

struct MergeKeySetRequestCommand : IHalvexApiCommand {
    std::string Command() const override { return "services/HalvexServices/MergeKeySetRequest"; }
    ULVAR_DERIVED_RECORD(MergeKeySetRequestCommand, IHalvexApiCommand)
};

struct RegisterNewUserWithMailApiCommand : IHalvexApiCommand {
    Text Email;
    Text DisplayName;
    Text Password;
    Text ClientId;
    // Starts as a word rather than unset, so the request names a language even when the caller
    // picks none.
    Text Language = "Undefined";
    Text Platform;
    bool AlwaysNewUser = false;

    std::string Command() const override { return "services/HalvexAccount/RegisterNewUserWithMail"; }
    ULVAR_DERIVED_RECORD(RegisterNewUserWithMailApiCommand, IHalvexApiCommand, Email, DisplayName, Password, ClientId,
                         Language, Platform, AlwaysNewUser)
};

struct RegisterOrLoginUserWithAmazonApiCommand : IHalvexApiCommand {
    Text Token;
    Text ClientId;
    Text Language = "Undefined";

    std::string Command() const override { return "services/HalvexAccount/RegisterOrLoginUserWithAmazon"; }
    ULVAR_DERIVED_RECORD(RegisterOrLoginUserWithAmazonApiCommand, IHalvexApiCommand, Token, ClientId, Language)
};

struct RegisterOrLoginUserWithAppleAccountApiCommand : IHalvexApiCommand {
    Text DisplayName;
    Text AppleAccessToken;
    Text AppleGameCenterDisplayName;
    // The type needs its ulvar:: because the member has the same name and would hide it inside
    // this struct. It is optional: without a proof from Apple it stays unset.
    std::optional<ulvar::AppleIdentityVerificationData> AppleIdentityVerificationData;
    Text ClientId;
    Text Language = "Undefined";

    std::string Command() const override { return "services/HalvexAccount/RegisterOrLoginUserWithAppleAccount"; }
    ULVAR_DERIVED_RECORD(RegisterOrLoginUserWithAppleAccountApiCommand, IHalvexApiCommand, DisplayName,
                         AppleAccessToken, AppleGameCenterDisplayName, AppleIdentityVerificationData, ClientId,
                         Language)
};

struct RegisterOrLoginUserWithGoogleAccountApiCommand : IHalvexApiCommand {
    std::optional<ulvar::GoogleIdentityVerificationData> GoogleIdentityVerificationData;
    Text ClientId;
    Text Language = "Undefined";
    Text GoogleGameCenterName;

    std::string Command() const override { return "services/HalvexAccount/RegisterOrLoginUserWithGoogleAccount"; }
    ULVAR_DERIVED_RECORD(RegisterOrLoginUserWithGoogleAccountApiCommand, IHalvexApiCommand,
                         GoogleIdentityVerificationData, ClientId, Language, GoogleGameCenterName)
};

struct RegisterOrLoginUserWithSteamApiCommand : IHalvexApiCommand {
    Text Ticket;
    Text GamePrefix;
    Text Language = "Undefined";
    Text SteamName;

    std::string Command() const override { return "services/HalvexAccount/RegisterOrLoginUserWithSteam"; }
    ULVAR_DERIVED_RECORD(RegisterOrLoginUserWithSteamApiCommand, IHalvexApiCommand, Ticket, GamePrefix, Language,
                         SteamName)
};

struct RegisterOrLoginUserWithVorleskAndSteamCommand : IHalvexApiCommand {
    Text GamePrefix;
    // A complete command inside another. It brings its own GameId and GamePrefix beside those of
    // the outer command, and setting one does not set the other.
    std::optional<RegisterOrLoginUserWithSteamApiCommand> SteamBaseCommand;
    Text MailForBrakkelNewsletter;
    Text VorleskAccessToken;
    Text SteamId;

    std::string Command() const override { return "services/HalvexAccount/RegisterOrLoginUserWithVorleskAndSteam"; }
    ULVAR_DERIVED_RECORD(RegisterOrLoginUserWithVorleskAndSteamCommand, IHalvexApiCommand, GamePrefix, SteamBaseCommand,
                         MailForBrakkelNewsletter, VorleskAccessToken, SteamId)
};

struct RegisterOrLoginWithVorleskAndPlattformCommand : IHalvexApiCommand {
    Text GamePrefix;
    // The three platforms are separate optionals, and the type itself accepts none, one or several
    // of them; choosing is up to the code that fills the command.
    std::optional<RegisterOrLoginUserWithGoogleAccountApiCommand> GoogleBaseCommand;
    std::optional<RegisterOrLoginUserWithAppleAccountApiCommand> AppleBaseCommand;
    std::optional<RegisterOrLoginUserWithSteamApiCommand> SteamBaseCommand;
    Text VorleskAccessToken;
    Text MailForBrakkelNewsletter;

    // The route says RegisterOrLoginUser where the type says RegisterOrLogin. It is spelled out
    // and not built from the type's name, so renaming the type leaves it as it is.
    std::string Command() const override { return "services/HalvexAccount/RegisterOrLoginUserWithVorleskAndPlattform"; }
    ULVAR_DERIVED_RECORD(RegisterOrLoginWithVorleskAndPlattformCommand, IHalvexApiCommand, GamePrefix,
                         GoogleBaseCommand, AppleBaseCommand, SteamBaseCommand, VorleskAccessToken,
                         MailForBrakkelNewsletter)
};

struct RegisterOrLoginWithVorleskCommand : IHalvexApiCommand {
    Text GamePrefix;
    // Has no default here, unlike in the other commands that carry a Language, so it stays unset
    // until the caller picks one.
    Text Language;
    Text VorleskAccessToken;
    Text MailForBrakkelNewsletter;
    Text UserName;

    std::string Command() const override { return "services/HalvexAccount/RegisterOrLoginUserWithVorlesk"; }
    ULVAR_DERIVED_RECORD(RegisterOrLoginWithVorleskCommand, IHalvexApiCommand, GamePrefix, Language, VorleskAccessToken,
                         MailForBrakkelNewsletter, UserName)
};

struct ReportClienIdForOneSignalCommand : IHalvexApiCommand {
    Text Prefix;
    Text ClientId;

    std::string Command() const override { return "services/HalvexServices/ReportClientIdForOneSignal"; }
    ULVAR_DERIVED_RECORD(ReportClienIdForOneSignalCommand, IHalvexApiCommand, Prefix, ClientId)
};

struct ResetPasswordApiCommand : IHalvexApiCommand {
    Text Email;
    Text Token;
    Text NewPassword;

    std::string Command() const override { return "services/HalvexAccount/ResetPassword"; }
    ULVAR_DERIVED_RECORD(ResetPasswordApiCommand, IHalvexApiCommand, Email, Token, NewPassword)
};

// Asks for tokens with a name and a password. TokenByRefreshApiCommand needs no password but a
// RefreshToken and a HalvexId, both of which PlatformTokenInfo holds.
struct TokenByCredsApiCommand : IHalvexApiCommand {
    Text UserPrincipalName;
    Text Password;
    Text ClientId;

    std::string Command() const override { return "services/HalvexAccount/TokenByCreds"; }
    ULVAR_DERIVED_RECORD(TokenByCredsApiCommand, IHalvexApiCommand, UserPrincipalName, Password, ClientId)
};

struct TokenByRefreshApiCommand : IHalvexApiCommand {
    Text RefreshToken;
    Guid HalvexId;
    Text ClientId;

    std::string Command() const override { return "services/HalvexAccount/TokenByRefresh"; }
    ULVAR_DERIVED_RECORD(TokenByRefreshApiCommand, IHalvexApiCommand, RefreshToken, HalvexId, ClientId)
};

struct UploadLogApiCommand : IHalvexApiCommand {
    Text Log;
    Text BugReport;
    DateTime LogTime;
    Text DeviceType;
    Text Version;
    Text Prefix;
    Text BuildTimeStamp;
    // Unset and empty differ: unset means that no game was attached, while an empty list is still
    // a value.
    std::optional<std::vector<std::uint8_t>> ZippedJsonLocalGame;

    std::string Command() const override { return "services/HalvexServices/UploadLog"; }
    ULVAR_DERIVED_RECORD(UploadLogApiCommand, IHalvexApiCommand, Log, BugReport, LogTime, DeviceType, Version, Prefix,
                         BuildTimeStamp, ZippedJsonLocalGame)
};

// Second version: each command names its verb

ULVAR_ENUM(HttpVerb, GET, POST, PUT)

struct IHalvexApiCommandV2 {
    virtual ~IHalvexApiCommandV2() = default;
    // The ulvar:: is needed because the function's own name hides the enum inside this struct and
    // those derived from it.
    virtual ulvar::HttpVerb HttpVerb() const = 0;
    // Not virtual: the commands of this version share one route and differ in their verb, GET
    // /api/Account for AuthAccountTestCommand and POST /api/Account for RegisterAccountCommand. A
    // command with another route would need this made virtual.
    std::string Command() const { return "/api/Account"; }

    ULVAR_RECORD(IHalvexApiCommandV2)
    template <class Visitor>
    static void ForEachComputedMember(Visitor&& visit) {
        visit("HttpVerb", &IHalvexApiCommandV2::HttpVerb);
        visit("Command", &IHalvexApiCommandV2::Command);
    }
};

// Has no fields, so the verb and the route are all it says.
struct AuthAccountTestCommand : IHalvexApiCommandV2 {
    ulvar::HttpVerb HttpVerb() const override { return ulvar::HttpVerb::GET; }
    ULVAR_DERIVED_RECORD(AuthAccountTestCommand, IHalvexApiCommandV2)
};

struct RegisterAccountCommand : IHalvexApiCommandV2 {
    std::optional<HalvexAccountBase> Account;
    bool AlwaysNewUser = false;
    Text DisplayName;
    Text GamePrefix;

    ulvar::HttpVerb HttpVerb() const override { return ulvar::HttpVerb::POST; }
    ULVAR_DERIVED_RECORD(RegisterAccountCommand, IHalvexApiCommandV2, Account, AlwaysNewUser, DisplayName, GamePrefix)
};

}  // namespace ulvar
