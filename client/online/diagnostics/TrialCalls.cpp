#include "client/online/diagnostics/TrialCalls.h"

#include "client/core/DeviceId.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/Web.h"

namespace ulvar {

namespace {

/// Whole games are much longer, and slow to show.
constexpr std::size_t LongestShown = 20'000;

/// One answer in a game, whether or not anybody has asked for it.
EndTurnSignal TurnOf(const std::string& answer) {
    auto turn = FromJson<EndTurnSignal>(R"({"Signals":[)" + answer + "]}");
    turn.GameId = turn.Signals->at(0)->GameId;
    return turn;
}

/// How somebody uses the game, as a form. Nobody collects that yet.
void SendSampleOfUse() {
    ports::Web::Instance().Send({.Url = "https://statistics.example/collect",
                                 .Verb = "POST",
                                 .Headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                                 .Body = "event=sample&device=" + DeviceId().toUtf8()});
}

}  // namespace

TrialCalls::TrialCalls(CoreHub& hub, WebServiceHelper& web) {
    const auto send = [this, &hub]<class Sent, class Reply>(const HubCall<Sent, Reply>& call, const Sent& signal) {
        hub.Call(call, signal).Always(this, [this](const Reply& reply) { Show(ToJsonPretty(reply)); });
    };
    const auto add = [this, send]<class Sent, class Reply>(const HubCall<Sent, Reply>& call) {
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

    calls_["CheckVersion"] = [this, &web](const std::string& json) {
        web.ApiCall<CheckVersionApiReply>(FromJson<CheckVersionApiCommand>(json))
            .Always(this, [this](const ApiReplyWrapper<CheckVersionApiReply>& end) {
                Show(end.Reply ? ToJsonPretty(*end.Reply) : end.ClientError.value_or(""));
            });
    };
    calls_["SampleOfUse"] = [](const std::string&) { SendSampleOfUse(); };
}

QStringList TrialCalls::Names() const {
    QStringList names;
    for (const auto& [name, call] : calls_) names.append(name);
    return names;
}

void TrialCalls::make(const QString& name, const QString& json) {
    Show({});
    try {
        calls_.at(name)(json.isEmpty() ? "{}" : json.toStdString());
    } catch (const std::exception& error) {
        Show(error.what());
    }
}

void TrialCalls::Show(const std::string& answer) {
    answer_ = QString::fromStdString(answer.substr(0, LongestShown));
    Q_EMIT answered();
}

}  // namespace ulvar
