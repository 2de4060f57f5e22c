#pragma once

#include "client/ports/online/Calls.h"
#include "rules/protocol/WebReplies.h"
#include "tests/platform/Accounts.h"
#include "tests/platform/Acquaintances.h"
#include "tests/platform/HubPeer.h"
#include "tests/platform/WebServer.h"
#include "tests/support/platform/CustomGames.h"
#include "tests/support/platform/Platform.h"

#include <QThreadPool>
#include <QWebSocketServer>
#include <random>

namespace ulvar {

/// What a bad network does, to the calls and pushed messages of everybody. Shares are out of a hundred.
struct Faults {
    /// Messages that never arrive, arrive twice, or arrive after later ones.
    int Lost = 0;
    int Doubled = 0;
    int Mixed = 0;
    /// Calls during which the line breaks, before or after they were carried out.
    int Cut = 0;
    /// Calls that are carried out, but whose answers never come.
    int Unanswered = 0;
    /// Calls that end with an error, whether they were carried out or not, as while a platform restarts.
    int Failing = 0;
    /// The longest time that anything takes.
    int Milliseconds = 0;
    /// 1: nothing is answered, and the line stays open.
    int Silent = 0;
    /// The status with which everybody is turned away: 401 for a token that is not good enough.
    int RefusesWith = 0;
    /// The platform's clock against this machine's.
    int SecondsAhead = 0;
};

/// A platform on this machine: it signs people in, keeps their accounts, and hosts their games. It is there as long as
/// the object, for whoever runs an event loop.
///
///     PlatformServer platform;
///     const Account& ann = *platform.People.Register("ann@example.org", "secret", "Ann");
///     ... a client of platform.HubUrl() ...
///     platform.Faults.Cut = 5;
class PlatformServer : public QObject {
public:
    explicit PlatformServer(quint16 port = 0, HostedGame::ComputerMaker makeComputer = PlayAtRandom);
    ~PlatformServer() override;

    /// Of the web routes; the token endpoint is at /connect/token.
    QString Url() const { return "http://127.0.0.1:" + QString::number(web_.Port()); }
    QString HubUrl() const { return Url() + "/core"; }

    ulvar::Faults Faults;
    /// Of what is left to chance.
    void Seed(unsigned seed) { luck_.seed(seed); }
    int MillisecondsBetweenPings = 15'000;
    /// People get answers while computer players think. What happens first is left to chance then.
    bool ThinksAside = false;
    /// Computer players take the places that are left when a tournament starts.
    bool FillsTournaments = false;
    Accounts People;
    Acquaintances Known;
    Platform Games;

    /// Answers to web routes, which can be replaced.
    std::map<QString, std::function<WebAnswer(const WebCall& call)>> Routes;

    /// Answers a call of the hub in the place of whatever did. What it throws is the call's error.
    template <class Sent, class Reply>
    void On(const HubCall<Sent, Reply>& call,
            std::type_identity_t<std::function<Reply(const Guid& account, const Sent& signal)>> answer) {
        methods_[call.Method] = [answer](const Guid& account, const QByteArray& argument) {
            const Sent envelope = FromJson<Sent>(argument.toStdString());
            Sent signal = Unpack(envelope);
            signal.S = envelope.S;
            Reply reply = answer(account, signal);
            return QByteArray::fromStdString(ToJson(Pack(reply)));
        };
    }
    bool Answers(const QString& method) const { return methods_.contains(method); }
    /// Carries out a call at once, as if a device of the account had made it.
    template <class Sent, class Reply>
    Reply Ask(const Guid& account, const HubCall<Sent, Reply>& call, const std::type_identity_t<Sent>& signal = {}) {
        return Unpack(
            FromJson<Reply>(Ask(account, call.Method, PackForHub(signal, call.Stamp, "ulvar")).toStdString()));
    }
    /// The same as it travels: JSON both ways.
    QByteArray Ask(const Guid& account, const QString& method, const std::string& argument) {
        return methods_.at(method)(account, QByteArray::fromStdString(argument));
    }
    std::function<void(const Guid& account, const ReportBugSignal& report)> OnReport;
    /// Sees every message to somebody before the network has it.
    std::function<void(const Guid& account, const std::string& message)> OnPush;
    /// Sees every call that was carried out.
    std::function<void(const Guid& account, const QString& method, const QByteArray& argument,
                       const QByteArray& result)>
        OnDone;
    /// Changes the JSON that a call has brought, before it goes out.
    std::function<QByteArray(const QByteArray& result)> Spoil;

    /// To all devices of the account.
    void Push(const Guid& account, const std::vector<std::string>& messages);
    void Push(const Guid& account, HalvexMessageBase& message);
    /// What the games have to tell, and the turns of their computer players.
    void GoOnWith(HostedGame& game);

    /// Up to date. Throws for an account that is not here.
    HalvexAccountInfo& ProfileOf(const Guid& id);
    const std::vector<std::unique_ptr<HubPeer>>& Peers() const { return peers_; }
    bool IsOnline(const Guid& account);
    void CutAll();
    /// What has been held back has arrived.
    bool IsQuiet() const { return delayed_ == 0; }

    /// What has happened since the start.
    struct Counts {
        int Connections = 0;
        int TokenRequests = 0;
        int Refusals = 0;
        std::map<QString, int> Calls;
    };
    Counts Count;

private:
    void AddGameCalls();
    void AddProfileCalls();
    void AddFriendCalls();
    void AddRecordCalls();
    void AddLobbyCalls();
    void AddQueueCalls();
    void AddTournamentCalls();
    void AddWebCommands();
    /// Answers a web command: `[](const Command& command, const Guid& account) { return Reply(); }`. Without the
    /// account, anybody may send it.
    template <class Command, class Answer>
    void OnCommand(Answer answer);

    /// Nobody may have too many at a time.
    void RequireRoomForGame(const Guid& account) const;
    void RequireRoomForFriend(const Guid& account) const;
    FriendInfo SeenBy(const Guid& account, const Guid& other);
    /// Whoever has been away for longer asks anew on coming back.
    bool MayBeWatching(const Guid& account);
    /// Those who know the account get the news with what it is to them now.
    template <class News>
    void TellAcquaintances(const Guid& account) {
        for (const Guid& other : Known.KnownTo(account)) {
            if (!MayBeWatching(other)) continue;
            News news;
            news.FriendInfo = SeenBy(other, account);
            Push(other, news);
        }
    }

    std::optional<WebAnswer> AnswerWeb(const WebCall& call);
    PlatformTokenInfo NewToken(const Guid& account);
    WebAnswer GiveToken(const WebCall& call);
    WebAnswer RegisterAccount(const WebCall& call);
    const IssuedToken* ValidToken(const WebCall& call) const;
    void Welcome();
    void Carry(HubPeer& peer, const QString& method, const QByteArray& argument, const HubPeer::Answer& answer);
    void PlayComputers(HostedGame& game);

    void Break(HubPeer& peer) { Happens(30) ? peer.Leave() : peer.Cut(); }
    bool HasDevice(const Guid& account) const;
    bool Happens(int share) { return static_cast<int>(luck_() % 100) < share; }
    void Later(std::function<void()> action);

    std::map<QString, std::function<QByteArray(const Guid& account, const QByteArray& argument)>> methods_;
    WebServer web_;
    QWebSocketServer sockets_{"platform", QWebSocketServer::NonSecureMode};
    std::vector<std::unique_ptr<HubPeer>> peers_;
    std::mt19937 luck_{1};
    int delayed_ = 0;
    std::set<const HostedGame*> thinking_;
    QThreadPool thinkers_;
};

}  // namespace ulvar
