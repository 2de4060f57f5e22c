/*
 * Answers the web commands of the platform, each sent as JSON to a path of its own. OnCommand
 * turns a typed handler into a route and asks for a token just when the handler wants to know the
 * account. Passwords, refresh tokens and outside accounts all end in signIn, which replies with a
 * new token and the profile, or with an error.
 */
#include "client/core/ToQString.h"
#include "tests/platform/PlatformServer.h"

namespace ulvar {

template <class Command, class Answer>
void PlatformServer::OnCommand(Answer answer) {
    // The path comes from a default-made command, so the route follows the command's own
    // definition.
    Routes['/' + QString::fromStdString(Command().Command())] = [=, this](const WebCall& call) -> WebAnswer {
        const auto command = FromJson<Command>(call.Body.toStdString());
        // The parameters of the handler decide who may call it. One that takes the command alone
        // is open to everybody; one that also takes a Guid runs only with a valid token and
        // otherwise gives 401. The body is parsed before that, so an unreadable one fails first.
        if constexpr (std::is_invocable_v<Answer, const Command&>) {
            return {.Body = QByteArray::fromStdString(ToJson(answer(command)))};
        } else {
            const IssuedToken* token = ValidToken(call);
            if (!token) return {.Status = 401};
            return {.Body = QByteArray::fromStdString(ToJson(answer(command, token->Account)))};
        }
    };
}

void PlatformServer::AddWebCommands() {
    OnCommand<CheckVersionApiCommand>([](const auto&, const Guid&) { return CheckVersionApiReply(); });
    OnCommand<ReportClienIdForOneSignalCommand>([](const auto&, const Guid&) { return EmptyApiReply(); });
    OnCommand<MergeKeySetRequestCommand>([this](const auto&, const Guid& account) {
        // Runs the platform's own signal call in the name of this account. If the reply has no key
        // set, value() throws.
        return MergeKeySetReply(Ask(account, SocialCalls::AccountMergeInfos).AccountMergeKeySet.value());
    });
    OnCommand<UploadLogApiCommand>([this](const UploadLogApiCommand& command, const Guid& account) {
        ReportBugSignal report;
        report.BugReport = command.BugReport;
        // Listening to reports is optional, and the sender gets a new id either way.
        if (OnReport) OnReport(account, report);
        return GuidApiReply(Guid::NewGuid());
    });

    // Who somebody is

    const auto signIn = [this](const std::optional<Guid>& account) {
        TokenApiReply reply;
        // An unknown person is told so inside the reply, not by the status of the answer.
        if (!account) {
            reply.Error = "Nobody is known by this";
            return reply;
        }
        reply.TokenInfo = NewToken(*account);
        reply.HalvexAccountInfo = ProfileOf(*account);
        return reply;
    };
    const auto signInBy = [=, this](const Text& proof) {
        // The proof itself identifies the account, so the same one leads to the same person again,
        // and a new one registers somebody. An absent or empty proof must stop here, or all who
        // send none would share one account.
        const bool isProof = !proof.value_or("").empty();
        return signIn(isProof ? std::optional(People.FindOrRegister(*proof).Profile.HalvexId) : std::nullopt);
    };
    OnCommand<TokenByCredsApiCommand>([=, this](const TokenByCredsApiCommand& command) {
        const Account* account =
            People.FindByPassword(ToQString(command.UserPrincipalName), ToQString(command.Password));
        return signIn(account ? std::optional(account->Profile.HalvexId) : std::nullopt);
    });
    OnCommand<TokenByRefreshApiCommand>([=, this](const TokenByRefreshApiCommand& command) {
        return signIn(People.UseRefreshToken(ToQString(command.RefreshToken).toUtf8()));
    });
    OnCommand<RegisterNewUserWithMailApiCommand>([=, this](const RegisterNewUserWithMailApiCommand& command) {
        const std::string name = command.DisplayName.value_or("");
        // The address is tested first, so Register is not reached without one and can be
        // dereferenced below.
        if (!command.Email || !People.Register(ToQString(command.Email), ToQString(command.Password), name))
            return RegisterNewUserWithMailReply(std::runtime_error("This e-mail address cannot be used"));
        return RegisterNewUserWithMailReply(*command.Email, command.Password.value_or(""), name);
    });

    // Somebody else vouches for them

    OnCommand<RegisterOrLoginUserWithAmazonApiCommand>([=](const auto& command) { return signInBy(command.Token); });
    OnCommand<RegisterOrLoginUserWithSteamApiCommand>([=](const auto& command) { return signInBy(command.Ticket); });
    OnCommand<RegisterOrLoginUserWithGoogleAccountApiCommand>([=](const auto& command) {
        // Without the verification data an empty Text goes on, which signInBy answers with its
        // error.
        return signInBy(command.GoogleIdentityVerificationData ? command.GoogleIdentityVerificationData->GoolgeId
                                                               : Text());
    });
    OnCommand<RegisterOrLoginUserWithAppleAccountApiCommand>([=](const auto& command) {
        return signInBy(command.AppleIdentityVerificationData ? command.AppleIdentityVerificationData->PlayerId
                                                              : Text());
    });
    // One generic handler serves three commands, as each of them has this token.
    const auto byPublisher = [=](const auto& command) { return signInBy(command.VorleskAccessToken); };
    OnCommand<RegisterOrLoginWithVorleskCommand>(byPublisher);
    OnCommand<RegisterOrLoginUserWithVorleskAndSteamCommand>(byPublisher);
    OnCommand<RegisterOrLoginWithVorleskAndPlattformCommand>(byPublisher);

    // No e-mails are sent, so nobody can have such a token.
    OnCommand<CreatePasswordResetTokenApiCommand>([](const auto&) { return EmptyApiReply(); });
    OnCommand<ResetPasswordApiCommand>(
        [](const auto&) { return ResetPasswordApiReply(std::runtime_error("This token is unknown")); });
}

}  // namespace ulvar
