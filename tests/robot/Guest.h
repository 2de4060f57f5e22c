#pragma once

#include "tests/robot/Robot.h"

#include <QJsonValue>

namespace ulvar {

/// One of several people who meet on a platform, each in a program of their own. Somebody else tells them what to do,
/// on the standard input; they do it by mouse, as often as a bad line makes them, and say what they see.
class Guest {
public:
    explicit Guest(Robot& robot);
    virtual ~Guest() = default;

    /// Until nobody tells anything any more.
    void Listen();

protected:
    /// After three tries that fail, a lost line is looked for every half a minute.
    static constexpr double SecondsUntilLineIsBack = 100;

    /// Those of the program that is open now.
    void HearNotices();

    using Goal = std::function<bool()>;
    virtual QJsonValue Do(const QString& order, const QStringList& details);

    /// Says that some time has passed, and hears a line: an order or nothing. Thus nobody's time passes faster than the
    /// platform can follow.
    void KeepStep();

    void SignIn(const QString& email, const QString& password);
    void Host(const QString& lobby);
    /// One that is open to everyone, or in which somebody is invited.
    void Enter(const QString& lobby, bool isInvited);
    void ChoosePlayer(const QString& id, const QString& name);
    void Reserve(int seat, const QString& player, const QString& name);
    void Invite(const QString& player, const QString& name);
    void Say(const QString& words);
    void SayToAll(const QString& words);
    void Set(const QString& rule);
    /// Frees the own seat, and stays in the lobby.
    void StandUp();
    void StartGame();
    /// For so many ranked games, and for a fast one or none.
    void WaitForGames(int games, bool isFast);
    void OpenTournament();
    void JoinTournament(const QString& id);
    void StartTournament(const QString& id);
    /// One of the list of running games.
    void GiveUp(const QString& game, const QString& tab);

    QJsonValue SeeLobby();
    QJsonValue SeeLobbies();
    QJsonValue SeeGlobalChat();
    QJsonValue SeeAwaitedGames();
    QJsonValue SeeTournament(const QString& id, int rounds);
    /// Each one's row in the ranking, as it stands in the user's profile.
    QJsonValue SeeRatings(const QStringList& people);
    /// What the notices have said since the last time.
    QJsonValue SeeNotices();
    /// How many things wait behind the entries of the menu.
    QJsonValue SeeBadges();

    void GoTo(const QString& page);
    /// The user's own.
    void OpenProfile(const QString& tab);
    /// Clicks one after the other, as far as they are there.
    void Follow(const QStringList& way);
    /// On phones some things lie behind a button that shows and hides them.
    void Reveal(const QString& thing, const QString& button);
    /// Once may not be enough.
    void Until(const char* goal, const Goal& isReached, const std::function<void()>& act);
    QString TextOf(const QString& name);
    /// All lines of the menu's open chat. Without words where one was not sent.
    QStringList SeeChat();
    bool IsIn(const QString& lobby);
    void OpenLobby(const QString& lobby, bool isOwn);
    void ShowSeats();

    Robot& robot_;
    std::string order_;
    /// The one in which they sit.
    QString lobby_;
    QStringList notices_;
};

}  // namespace ulvar
