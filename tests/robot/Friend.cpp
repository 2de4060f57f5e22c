/*
 * Carries out orders about one other person by clicking through the pages, and reads back what the
 * screen and its models show. Do passes on to Guest::Do what it doesn't know. Deeds that may fail
 * give Try a goal and an act: the goal is looked at first, the act leads to the click that counts,
 * and then either the goal or a word of trouble has to appear. An answer can be lost though the
 * deed was done, so several acts look at the goal again before they repeat anything.
 */
#include "tests/robot/Friend.h"

#include "client/core/Texts.h"
#include "client/program/Program.h"
#include "tests/robot/GamePlayer.h"

#include <QJsonArray>
#include <QJsonObject>
#include <algorithm>
#include <iostream>

namespace ulvar {

namespace {

constexpr int MostAttempts = 15;
/// Whoever waits for an answer hears of it in this time, or that there is none. Busy machines are slow.
constexpr double SecondsOfAnswer = 100;

QJsonArray Sorted(QStringList keys) {
    keys.sort();
    return QJsonArray::fromStringList(keys);
}

}  // namespace

Friend::Friend(Robot& robot, bool isLineBad) : Guest(robot) {
    // What the program still wants to know when the account has gone.
    Robot::ExpectedWarnings << "/core closed"
                            << "This account has been deleted"
                            << "Signed out";
    if (!isLineBad) return;
    Robot::ExpectedWarnings << "Timeout"
                            << "Cannot ask which pictures have changed"
                            << "Error in ExecuteNextRequest: RequestEndTurnCommand"
                            << "Missing messages cannot be asked for"
                            << "of a game is missing"
                            << "has been left out"
                            << "The platform has not taken the turn"
                            << "the game is loaded anew";
}

// Deeds are looked up first and answer null, since the comma runs the deed and then returns an
// empty value. A missing detail is an empty string here, so "play" without a number asks for 0
// moves.
QJsonValue Friend::Do(const QString& order, const QStringList& details) {
    const auto detail = [&](int number) { return details.value(number); };
    const std::map<QString, std::function<QJsonValue()>> orders{
        {"see people", [&] { return SeePeople(detail(0)); }},
        {"see messages", [&] { return SeeMessages(detail(0)); }},
    };
    const std::map<QString, std::function<void()>> deeds{
        {"ask", [&] { Ask(detail(0), detail(1)); }},     {"accept", [&] { Accept(detail(0)); }},
        {"write", [&] { Write(detail(0), detail(1)); }}, {"rename", [&] { Rename(detail(0)); }},
        {"wear", [&] { Wear(detail(0), detail(1)); }},   {"play", [&] { Play(detail(0), detail(1).toInt()); }},
        {"give up game", [&] { GiveUp(detail(0)); }},    {"part", [&] { Part(detail(0)); }},
        {"delete account", [&] { DeleteAccount(); }},
    };
    if (const auto deed = deeds.find(order); deed != deeds.end()) return deed->second(), QJsonValue();
    const auto found = orders.find(order);
    return found == orders.end() ? Guest::Do(order, details) : found->second();
}

// Ways

bool Friend::HasHeardOfTrouble() {
    FoundationRoom& room = robot_.Behind().Foundation;
    return room.Blocker.IsButtonVisible() || room.Notices.Bar()->Current() == "Enter" ||
           robot_.Sees(Translate("Chat/NotSent"));
}

// An act that returns false costs an attempt but no long wait, and the goal is looked at again at
// once. After true, the goal or some trouble has to show within SecondsOfAnswer, and silence is a
// DeadEnd even on the first attempt.
void Friend::Try(const char* goal, const Goal& isReached, const std::function<bool()>& act) {
    for (int attempts = 0; !isReached(); attempts++) {
        if (attempts == MostAttempts) throw DeadEnd(std::string("It never comes to this: ") + goal);
        if (!act()) continue;
        if (!robot_.WaitFor([&] { return isReached() || HasHeardOfTrouble(); }, SecondsOfAnswer))
            throw DeadEnd(std::string("Nobody says why it doesn't come to this: ") + goal);
        if (isReached()) return;
        if (robot_.Talks) std::cout << "  heard of trouble" << std::endl;
        // HasHeardOfTrouble sees what stands there now, so a message still on the screen would end
        // the next wait at once.
        robot_.Wait(5);
    }
}

// Unlike Follow, it tells when a step was missing. The clicks before that step stay done, so after
// false the caller starts again from a page it knows.
bool Friend::Walk(const QStringList& way) {
    for (const QString& step : way) {
        if (!robot_.WaitFor([&] { return robot_.Reaches(step); }, 10)) return false;
        robot_.Click(step);
        robot_.Wait(0.7);
    }
    return true;
}

// Friends

void Friend::Ask(const QString& name, const QString& id) {
    Try(
        "a request", [&] { return robot_.Sees("Friend" + id); },
        [&] {
            OpenProfile("Friends");
            // The list of friends is seen only now. If the request went out the last time, false
            // sends Try back to its goal, and no second one is made.
            if (robot_.Sees("Friend" + id)) return false;
            // A message may lie over it, and lead back to the profile.
            if (!robot_.WaitFor([&] { return robot_.Reaches("PlayerName"); }, 10)) return false;
            robot_.Write("PlayerName", name);
            return Walk({"SearchPlayers", "Add" + id, "Yes"});
        });
}

void Friend::Accept(const QString& id) {
    Try(
        "a friend", [&] { return robot_.Sees("Friend" + id) && !robot_.Sees("Accept" + id); },
        [&] {
            OpenProfile("Friends");
            return Walk({"Accept" + id});
        });
}

void Friend::Part(const QString& id) {
    // The goal is the button of the own profile. If that page were open already, Try would be
    // content before anything was done.
    GoTo("Menuplay");
    // From the other one's profile it leads back to the own one.
    Try(
        "a profile without the other one", [&] { return robot_.Sees("ChangeName"); },
        [&] {
            OpenProfile("Friends");
            // When the friend is no longer listed, Walk stops at its first step with the own
            // profile still open, and that counts as parted.
            return Walk({"Friend" + id, "RemoveFriend", "Yes"});
        });
}

QJsonValue Friend::SeePeople(const QString& id) {
    OpenProfile("Friends");
    robot_.Wait(2);
    QStringList friends;
    const QAbstractItemModel& list = *robot_.Behind().Menu.People.Friends.Friends();
    for (int row = 0; row < list.rowCount(); row++)
        friends << list.index(row, 0).data(Qt::UserRole).value<Person>().Name;
    QJsonObject seen{{"name", robot_.Find("ProfileName").property("text").toString()},
                     {"wears", Sorted(robot_.Behind().Menu.People.Profile.Described().Elements)},
                     {"friends", Sorted(friends)}};
    if (robot_.Sees("Friend" + id)) {
        const auto other = robot_.Find("Friend" + id).property("person").value<Person>();
        // Requests stand in the same list as friends. AsksUser is looked at first, then this line,
        // and whoever is left is a friend.
        const bool waits = other.Line == Translate("Profile/ReplyPending");
        seen["other"] = other.Name;
        seen["other wears"] = Sorted(other.Elements);
        seen["other is"] = other.AsksUser ? "asking" : waits ? "asked" : "a friend";
    }
    return seen;
}

// Messages

void Friend::Write(const QString& id, const QString& words) {
    // SeeChat gives an empty string for a line that wasn't sent, so such a line doesn't reach the
    // goal and is written again. Words that stand in the chat already count as written, so each
    // message needs words of its own.
    const auto isWritten = [&] { return SeeChat().contains(words); };
    Try("a line that is sent", isWritten, [&] {
        GoTo("Menumessages");
        if (!Walk({"Thread" + id}) || !robot_.WaitFor([&] { return robot_.Sees("ChatWords"); }, 10)) return false;
        // It may have arrived the last time, and only the answer be lost.
        if (isWritten()) return false;
        robot_.Write("ChatWords", words);
        return Walk({"ChatSend"});
    });
}

QJsonValue Friend::SeeMessages(const QString& id) {
    GoTo("Menumessages");
    Walk({"Thread" + id});
    robot_.WaitFor([&] { return robot_.Sees("ChatWords"); }, 10);
    robot_.Wait(1);
    QStringList sent = SeeChat();
    sent.removeAll("");
    return QJsonArray::fromStringList(sent);
}

// The user's own name and picture

void Friend::Rename(const QString& name) {
    const auto isCalledSo = [&] { return TextOf("ProfileName") == name; };
    Try("another name", isCalledSo, [&] {
        GoTo("Menuperson");
        // What was typed the last time may still stand there.
        if (isCalledSo() || (!robot_.Sees("NewName") && !Walk({"ChangeName"}))) return false;
        // A message may lie over it, and the profile that comes only now may have the name already.
        if (!robot_.Reaches("NewName")) return false;
        robot_.Write("NewName", name);
        return Walk({"SaveName"});
    });
}

void Friend::Wear(const QString& part, const QString& element) {
    const auto wears = [&] {
        return !robot_.Sees("UseAvatar") && robot_.Behind().Menu.People.Profile.Described().Elements.contains(element);
    };
    Try("another picture", wears, [&] {
        if (robot_.Sees("CancelAvatar")) {
            GoTo("CancelAvatar");
            robot_.Wait(1);
        }
        GoTo("Menuperson");
        if (wears() || !Walk({"ChangeAvatar", part})) return false;
        if (!robot_.WaitFor([&] { return robot_.Sees(element); }, 10)) return false;
        if (!robot_.Find(element).property("chosen").toBool()) robot_.Click(element);
        return Walk({"UseAvatar"});
    });
}

// A game

bool Friend::OpenGame(const QString& game) {
    const auto isOpen = [&] { return robot_.Behind().Services.Games.CurrentGameOrNull() != nullptr; };
    if (isOpen()) return true;
    GoTo("Menurunning");
    // Until it is all there, whoever gives up just leaves.
    return Walk({"Ranked", "Game" + game}) &&
           robot_.WaitFor([&] { return isOpen() && !robot_.Behind().Game.Screen.Reloading(); }, 30);
}

void Friend::Play(const QString& game, int moves) {
    const auto open = [&] { return robot_.Behind().Services.Games.CurrentGameOrNull(); };
    // This reads through open(), so open() has to be checked first, as the loop and the condition
    // for PlayUntil do. `moves` is the length of the whole history and not a number to add: with
    // 12 entries and `moves` 10, nothing is clicked.
    const auto isEnough = [&] {
        return std::ssize(open()->Data->GameHistory) >= moves || open()->Data->MetaGameInfos.GameEnded;
    };
    GamePlayer player(robot_);
    // The other one may look for a line.
    player.LongestWait = 400;
    // Whoever waits for a line may go to the menu instead.
    for (int attempts = 0; !open() || !isEnough(); attempts++) {
        if (attempts == MostAttempts) throw DeadEnd("The game doesn't stay open");
        if (!OpenGame(game)) continue;
        robot_.Wait(3);
        // PlayUntil also has to stop when the game has left the screen, because it would otherwise
        // throw a DeadEnd. The loop then opens the game again.
        player.PlayUntil([&] { return !open() || isEnough(); });
    }
}

void Friend::GiveUp(const QString& game) {
    const auto isOver = [&] {
        // A game that has ended is seen as over only while it is open, so the act opens it first
        // and then stops before it surrenders again.
        const GameData* open = robot_.Behind().Services.Games.CurrentGameOrNull();
        return open && open->Data->MetaGameInfos.GameEnded;
    };
    Try("the end of the game", isOver, [&] {
        return OpenGame(game) && !isOver() && Walk({"Menu", Translate("InGameMenu/Surrender"), "Yes"});
    });
}

// The account

void Friend::DeleteAccount() {
    const auto isGone = [&] { return !robot_.Behind().Menu.People.Profile.HasAccount(); };
    GoTo("Menuperson");
    robot_.Wait(2);
    Try("an account that is gone", isGone, [&] {
        GoTo("Menuperson");
        const QString deletion = Translate("Account/Delete");
        return Walk({"Account", deletion, "Yes", deletion});
    });
}

}  // namespace ulvar
