#pragma once

#include "tests/robot/Guest.h"

namespace ulvar {

/// Somebody who gets to know one other person: finds them, writes to them, plays with them, and parts. Whatever doesn't
/// work has to be said on the screen before it is tried again.
class Friend : public Guest {
public:
    /// Over a bad line the program notes calls that have failed, which is no fault.
    Friend(Robot& robot, bool isLineBad);

private:
    QJsonValue Do(const QString& order, const QStringList& details) override;

    void Ask(const QString& name, const QString& id);
    void Accept(const QString& id);
    void Write(const QString& id, const QString& words);
    void Rename(const QString& name);
    void Wear(const QString& part, const QString& element);
    void Play(const QString& game, int moves);
    void GiveUp(const QString& game);
    void Part(const QString& id);
    void DeleteAccount();

    /// The name and the picture of the user and of the other one, and what they are to each other.
    QJsonValue SeePeople(const QString& id);
    QJsonValue SeeMessages(const QString& id);

    /// `act` tells whether it got as far as the deed itself.
    void Try(const char* goal, const Goal& isReached, const std::function<bool()>& act);
    /// True when everything on the way was there.
    bool Walk(const QStringList& way);
    bool OpenGame(const QString& game);
    /// What the platform or the program has told the user since the last time.
    bool HasHeardOfTrouble();
};

}  // namespace ulvar
