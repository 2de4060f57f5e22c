#pragma once

#include "tests/platform/PlatformServer.h"
#include "tests/robot/GamePlayer.h"
#include "tests/robot/Guest.h"
#include "tests/robot/Witness.h"

#include <random>

namespace ulvar {

class Modal;
struct GameData;

/// Somebody uses whatever is on the screen, in the menu and in online games, and is surprised by what others do, by
/// lost answers, by a platform in trouble, by what they do on a phone and by a second person at the device. After each
/// surprise the screen has to be true: nothing lies over it that belongs to another one, each deed was done once, and
/// nothing is left of whoever has signed out. Whatever isn't so is a DeadEnd.
class Surprises : public Guest {
public:
    Surprises(Robot& robot, PlatformServer& platform, int seed);
    ~Surprises() override;

    void Meet(int surprises);

private:
    struct Person {
        QString Name;
        Guid Id;
        /// What only they have written or know.
        QStringList Marks;
    };

    Guid Register(const QString& name);
    /// With both people of this device, or with one of them and others.
    void BeginGames(const Person& person);
    void LetOthersPlay();

    // What the person does
    void GoOn();
    void OpenGame();
    void UseSomething();
    void Press(QQuickItem& control);
    void Type(const QQuickItem& field);
    void SayInGame();
    /// Words of their own, to be found again.
    QString NewNote(const Guid& game, const char* place);
    /// And perhaps on a phone at the same time.
    void WriteNotes(bool isElsewhereToo = false);
    void AwaitAnswer();
    void SignInAs(int person);
    void TypePassword();
    void StartAgain();

    // What happens
    void BeginFastGame();
    void LoseOpponent();
    void DeclineGame();
    void ChangePerson();
    /// For some seconds calls end with an error, or nobody is let in.
    void MeetTrouble();
    /// Nothing is in the way of calls any more: soon all is as the platform says.
    void ComeBack(bool mayBeAskedForPassword);

    // What the person does on a second device
    void UseSecondDevice();
    void PlayElsewhere();
    void WriteElsewhere();
    void WriteNotesElsewhere(const Guid& game);
    void AnswerElsewhere();
    void GiveUpElsewhere();
    void RenameElsewhere();
    /// Whether the one here has no line until the faults end.
    bool MayLoseLine();
    /// Whether the game on screen doesn't know yet what was played elsewhere.
    bool IsBehind();
    void HearOfTurn(const QByteArray& argument);

    // What others do about what the person looks at
    void LookAtOthers();
    /// The person, the lobby or the game that an open window or question is about.
    Guid WhatIsShown();
    /// False when there is nothing to do, or the person would not hear of it.
    bool LetOthersAct();
    void HearNews();
    void ChangeFriendship(const Guid& other);
    void FindRankedGame();
    void EndLobby(const Lobby& lobby);
    void EndGame(const Guid& game);
    void InviteAgain(const Game& last);

    // What has to be so
    void NoteDialogs();
    void NoteWords();
    void CheckDeeds(const QString& press);
    /// Nobody reads that something has failed which somebody else has done meanwhile.
    void CheckTruth(const QString& reason);
    /// A game that the person or the others have given up goes on or not, as on the platform.
    void CheckEnd(const Guid& game);
    /// What was written is on the platform, or is marked as not sent.
    void CheckWords();
    void CheckTraces();
    void CheckTracesHere();

    int Chance(int of) { return static_cast<int>(luck_() % static_cast<unsigned>(of)); }
    Person& Self() { return people_[self_]; }
    /// The game that can be played on here, or null.
    const GameData* PlayedOnline();
    static void Fault(const QString& text) { throw DeadEnd(text.toStdString()); }

    PlatformServer& platform_;
    std::mt19937 luck_;
    GamePlayer player_{robot_};
    Witness witness_{robot_, platform_};
    std::vector<Person> people_;
    std::vector<Guid> others_;
    std::size_t self_ = 0;
    int words_ = 0;
    /// All that was written in each game.
    std::map<Guid, QStringList> notes_;
    std::map<QString, int> used_;
    /// The last person or game in whose row something was pressed.
    Guid pressedFor_;
    /// The friends whom the person has removed, until the platform has heard of it.
    std::set<Guid> removed_;
    /// Whether others act before the next press.
    bool areOthersFast_ = false;

    /// On which screen a dialog has opened, and since when another one lies below it.
    struct Opened {
        int Occasion = 0;
        QString Screen;
        double Since = 0;
    };
    std::map<const Modal*, Opened> dialogs_;
    int changes_ = -1;
    /// Since the last press: how often the platform has done what, and what the person was told.
    std::map<std::pair<QString, QByteArray>, int> deeds_;
    QStringList told_;
    /// How often each line that was written here has arrived.
    std::map<QString, int> said_;
    /// When the program last had no question about a refused turn.
    double notRefused_ = 0;
    /// The number of the last message that has come of what was done elsewhere, in each game.
    std::map<Guid, int> playedElsewhere_;
    bool isBehind_ = false;
    /// The turns that have arrived from here.
    std::set<Guid> turns_;
    /// What has gone wrong on the platform.
    QString wrong_;
    /// All that the platform has told whoever is signed in.
    QByteArray known_;
};

}  // namespace ulvar
