#pragma once

#include "rules/protocol/AccountRecords.h"
#include "rules/protocol/WebCommands.h"

/// Replies of the platform's web service for accounts. A reply made from an error carries the error's message.
namespace ulvar {

struct EmptyApiReply {
    Text Error;

    EmptyApiReply() = default;
    explicit EmptyApiReply(const std::exception& error) : Error(error.what()) {}

    /// Why the service refused; empty on success.
    std::string Refusal() const { return Error.value_or(""); }
    ULVAR_RECORD(EmptyApiReply, Error)
};

struct CheckVersionApiReply : EmptyApiReply {
    ULVAR_DERIVED_RECORD(CheckVersionApiReply, EmptyApiReply)
};

struct GuidApiReply : EmptyApiReply {
    ulvar::Guid Guid;

    using EmptyApiReply::EmptyApiReply;
    explicit GuidApiReply(const ulvar::Guid& id) : Guid(id) {}
    ULVAR_DERIVED_RECORD(GuidApiReply, EmptyApiReply, Guid)
};

struct MergeKeySetReply : EmptyApiReply {
    std::optional<ulvar::AccountMergeKeySet> AccountMergeKeySet;

    using EmptyApiReply::EmptyApiReply;
    explicit MergeKeySetReply(ulvar::AccountMergeKeySet set) : AccountMergeKeySet(std::move(set)) {}
    ULVAR_DERIVED_RECORD(MergeKeySetReply, EmptyApiReply, AccountMergeKeySet)
};

struct ResetPasswordApiReply : EmptyApiReply {
    bool Done = false;
    Text ResetPasswordError;

    using EmptyApiReply::EmptyApiReply;
    ULVAR_DERIVED_RECORD(ResetPasswordApiReply, EmptyApiReply, Done, ResetPasswordError)
};

struct RegisterNewUserWithMailReply : EmptyApiReply {
    Text UserPrincipalName;
    Text Password;
    Text DisplayName;
    Text Message;

    RegisterNewUserWithMailReply() = default;
    explicit RegisterNewUserWithMailReply(const std::exception& error) : Message(error.what()) {}
    RegisterNewUserWithMailReply(std::string userPrincipalName, std::string password, std::string displayName)
        : UserPrincipalName(std::move(userPrincipalName)),
          Password(std::move(password)),
          DisplayName(std::move(displayName)) {}

    /// The service leaves Error empty here, so a message without a user is a refusal too.
    std::string Refusal() const {
        if (Error.value_or("").empty() && UserPrincipalName.value_or("").empty()) return Message.value_or("");
        return EmptyApiReply::Refusal();
    }
    ULVAR_DERIVED_RECORD(RegisterNewUserWithMailReply, EmptyApiReply, UserPrincipalName, Password, DisplayName, Message)
};

/// The platform's tokens for an account.
struct PlatformTokenInfo {
    Text AccessToken;
    Text RefreshToken;
    DateTime ExpiresOn;
    DateTime RefreshTokenExpiresOn;
    Guid HalvexId;
    ULVAR_RECORD(PlatformTokenInfo, AccessToken, RefreshToken, ExpiresOn, RefreshTokenExpiresOn, HalvexId)
};

struct TokenApiReply : EmptyApiReply {
    std::optional<PlatformTokenInfo> TokenInfo;
    std::optional<ulvar::HalvexAccountInfo> HalvexAccountInfo;
    bool VorleskSteamNotLinked = false;
    Text VorleskUserId;

    TokenApiReply() = default;
    explicit TokenApiReply(PlatformTokenInfo tokenInfo) : TokenInfo(std::move(tokenInfo)) {}
    ULVAR_DERIVED_RECORD(TokenApiReply, EmptyApiReply, TokenInfo, HalvexAccountInfo, VorleskSteamNotLinked,
                         VorleskUserId)
};

struct RegisterAccountReply : EmptyApiReply {
    std::optional<HalvexAccountBase> Account;
    ULVAR_DERIVED_RECORD(RegisterAccountReply, EmptyApiReply, Account)
};

/// What became of a call: the reply, if one came, and why the call failed, if it did.
template <class T>
struct ApiReplyWrapper {
    std::optional<T> Reply;
    Text ClientError;
    Text ServerError;
    Text ErrorVNext;
};

}  // namespace ulvar
