/*
 * Lets a developer send one of the listed requests with JSON written by hand and read the answer.
 * The constructor fills calls_ with a function for each name: hub calls under their method, web
 * commands under "Web/". make looks the name up and runs the function, which parses the JSON and
 * sends it. Replies arrive later through Show, which holds a single text, so the latest one
 * replaces what was there. The hub and the web helper are held by reference and must outlive the
 * entries.
 */
#include "client/online/diagnostics/TrialCalls.h"

#include "client/core/DeviceId.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/Web.h"

namespace ulvar {

namespace {

/// Whole games are much longer, and slow to show.
constexpr std::size_t LongestShown = 20'000;

/// A turn that holds a single answer of a player, whether or not the game has asked for it.
EndTurnSignal TurnOf(const std::string& answer) {
    // The answer becomes the only entry of Signals, and the turn takes its GameId from that entry,
    // so the developer writes the id just once. at(0) throws if the list is empty.
    auto turn = FromJson<EndTurnSignal>(R"({"Signals":[)" + answer + "]}");
    turn.GameId = turn.Signals->at(0)->GameId;
    return turn;
}

/// Sends a sample of an event in the user's use of the game, as a web form. No server collects such events.
void SendSampleOfUse() {
    ports::Web::Instance().Send({.Url = "https://statistics.example/collect",
                                 .Verb = "POST",
                                 .Headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                                 .Body = "event=sample&device=" + DeviceId().toUtf8()});
}

}  // namespace

TrialCalls::TrialCalls(CoreHub& hub, WebServiceHelper& web) {
    // Sent and Reply follow from the type of the call, so this one function serves all the hub
    // calls below.
    const auto send = [this, &hub]<class Sent, class Reply>(const HubCall<Sent, Reply>& call, const Sent& signal) {
        hub.Call(call, signal).Always(this, [this](const Reply& reply) { Show(ToJsonPretty(reply)); });
    };
    const auto add = [this, send]<class Sent, class Reply>(const HubCall<Sent, Reply>& call) {
        // The JSON is parsed only when the entry is run, so bad text throws inside make, where it
        // is caught.
        calls_[call.Method] = [=](const std::string& json) { send(call, FromJson<Sent>(json)); };
    };
    add(GameCalls::SetReady);
    add(GameCalls::MultipleGames);
    add(GameCalls::MyGames);
    add(GameCalls::MyGamesStreamingWithoutSerialization);
    add(GameCalls::MyGamesAsTurnSteps);
    add(GameCalls::MyRunningGamesIdWhereItsMyTurn);
    add(GameCalls::RankName);
    add(GameCalls::GetGameSetting);
    add(GameCalls::GetAdditionalGameDataAsJson);
    add(SocialCalls::ReportClientIdForOneSignal);
    add(SocialCalls::SetFriendFavourite);
    add(SocialCalls::RequestNotificationsThreadForUser);
    add(SocialCalls::AccountMergeInfos);
    add(MatchMakingCalls::MyRunningGamesCount);
    add(DiagnosticsCalls::RequestDiagnosticsNotification);
    calls_[GameCalls::EndTurn.Method] = [=](const std::string& json) { send(GameCalls::EndTurn, TurnOf(json)); };

    AddCommands(web);
    // Ignores the JSON and has no handler for a reply, so the answer stays empty after this call.
    calls_["SampleOfUse"] = [](const std::string&) { SendSampleOfUse(); };
}

void TrialCalls::AddCommands(WebServiceHelper& web) {
    // The second argument only gives the type Reply; its value isn't used.
    const auto add = [this, &web]<class Command, class Reply>(const Command& command, const Reply&,
                                                              const WebServiceHelper::Options& options = {}) {
        // Keeps what follows the last slash: "account/Merge" becomes "Web/Merge". Commands that
        // end alike would share one entry, and the later one would win.
        const QString name = "Web/" + QString::fromStdString(command.Command()).section('/', -1);
        calls_[name] = [=, this, &web](const std::string& json) {
            web.ApiCall<Reply>(FromJson<Command>(json), options)
                .Always(this, [this](const ApiReplyWrapper<Reply>& end) {
                    // Without a reply the client's own error is shown, or an empty text if there
                    // is none.
                    Show(end.Reply ? ToJsonPretty(*end.Reply) : end.ClientError.value_or(""));
                });
        };
    };
    add(CheckVersionApiCommand(), CheckVersionApiReply());
    add(MergeKeySetRequestCommand(), MergeKeySetReply());
    add(ReportClienIdForOneSignalCommand(), EmptyApiReply());
    add(UploadLogApiCommand(), GuidApiReply());

    // These commands sign in, register or reset a password, so they have to work for somebody who
    // has no token yet.
    const WebServiceHelper::Options byAnybody{.Authorised = false};
    add(TokenByCredsApiCommand(), TokenApiReply(), byAnybody);
    add(TokenByRefreshApiCommand(), TokenApiReply(), byAnybody);
    add(RegisterNewUserWithMailApiCommand(), RegisterNewUserWithMailReply(), byAnybody);
    add(RegisterOrLoginUserWithAmazonApiCommand(), TokenApiReply(), byAnybody);
    add(RegisterOrLoginUserWithAppleAccountApiCommand(), TokenApiReply(), byAnybody);
    add(RegisterOrLoginUserWithGoogleAccountApiCommand(), TokenApiReply(), byAnybody);
    add(RegisterOrLoginUserWithSteamApiCommand(), TokenApiReply(), byAnybody);
    add(RegisterOrLoginUserWithVorleskAndSteamCommand(), TokenApiReply(), byAnybody);
    add(RegisterOrLoginWithVorleskAndPlattformCommand(), TokenApiReply(), byAnybody);
    add(RegisterOrLoginWithVorleskCommand(), TokenApiReply(), byAnybody);
    add(CreatePasswordResetTokenApiCommand(), EmptyApiReply(), byAnybody);
    add(ResetPasswordApiCommand(), ResetPasswordApiReply(), byAnybody);
}

QStringList TrialCalls::Names() const {
    QStringList names;
    for (const auto& [name, call] : calls_) names.append(name);
    return names;
}

void TrialCalls::make(const QString& name, const QString& json) {
    // Clears the last answer, so it isn't taken for the reply to this call while that is on its
    // way.
    Show({});
    try {
        // An empty field is sent as an object without values. at() throws for an unknown name, and
        // like an error of the parser that is shown in place of an answer.
        calls_.at(name)(json.isEmpty() ? "{}" : json.toStdString());
    } catch (const std::exception& error) {
        Show(error.what());
    }
}

void TrialCalls::Show(const std::string& answer) {
    // substr() returns a shorter text whole, so only longer answers are cut.
    answer_ = QString::fromStdString(answer.substr(0, LongestShown));
    Q_EMIT answered();
}

}  // namespace ulvar
