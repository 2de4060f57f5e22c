#pragma once

#include "tests/platform/PlatformServer.h"
#include "tests/robot/GamePlayer.h"
#include "tests/robot/Guest.h"
#include "tests/robot/Witness.h"

#include <random>

namespace ulvar {

class Modal;

/// Somebody uses whatever is on the screen, in the menu and in online games, and is surprised by what others do, by
/// lost answers, by a platform in trouble and by a second person at the device. After each surprise the screen has to
/// be true: nothing lies over it that belongs to another one, each deed was done once, and nothing is left of whoever
/// has signed out. Whatever isn't so is a DeadEnd.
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
    void WriteNotes();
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

    // What has to be so
    void NoteDialogs();
    void NoteWords();
    void CheckDeeds(const QString& press);
    /// What was written is on the platform, or is marked as not sent.
    void CheckWords();
    void CheckTraces();
    void CheckTracesHere();

    int Chance(int of) { return static_cast<int>(luck_() % static_cast<unsigned>(of)); }
    Person& Self() { return people_[self_]; }

    PlatformServer& platform_;
    std::mt19937 luck_;
    GamePlayer player_{robot_};
    Witness witness_{robot_, platform_};
    std::vector<Person> people_;
    std::vector<Guid> others_;
    std::size_t self_ = 0;
    int words_ = 0;
    /// The last ones in each game.
    std::map<Guid, QString> notes_;
    std::map<QString, int> used_;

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
    /// All that the platform has told whoever is signed in.
    QByteArray known_;
};

}  // namespace ulvar
