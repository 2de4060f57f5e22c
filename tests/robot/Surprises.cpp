/*
 * Acts as a person at the client who meets one surprise after another, and reports what goes
 * wrong. Meet() signs in, takes ordinary steps with GoOn() and draws a surprise after some of
 * them. At each beat of the robot, NoteDialogs() and NoteWords() look at the screen, while the
 * platform's OnDone and OnPush gather in said_, deeds_ and known_ what has arrived, been done and
 * been sent. The checks compare these with what is shown. told_ and deeds_ have to be emptied
 * before an act that is to be judged by them, and faults that are set on the platform have to be
 * cleared afterwards.
 */
#include "tests/robot/Surprises.h"

#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "rules/base/HalvexConstants.h"
#include "rules/protocol/ZipHelper.h"
#include "tests/platform/GameStarts.h"
#include "tests/platform/MadeUpPeople.h"
#include "tests/robot/GamePlayer.h"
#include "tests/support/platform/OnlineClient.h"

#include <QCoreApplication>
#include <QJsonDocument>
#include <QJsonObject>
#include <QTest>
#include <algorithm>
#include <iostream>

namespace ulvar {

namespace {

/// Pages and dialogs come and go in less.
constexpr double SecondsOfChange = 3;
// The longest that AwaitAnswer() looks at the loading cover before it presses the button there, if
// there is one.
constexpr double SecondsOfAnswer = 70;
/// What has no answer is sent again a minute after that is known.
constexpr double SecondsUntilSentAgain = 150;

/// Calls that change something each time. What is said in chats, whom somebody wants or accepts as a friend and which
/// games somebody waits for may be sent again.
const QStringList DoneOnce{"CustomGame",         "CustomGameReply", "SurrenderGame",     "EndGameBecauseOfDueTime",
                           "CreateLobby",        "CloseLobby",      "CreateCasualGame",  "CreateRankedGame",
                           "CreateKoTournament", "JoinCompetition", "CancelCompetition", "StartCompetition",
                           "ReplyCompetition",   "RemoveFriend"};

/// They lead out of the program, or to another language.
const QStringList LeftAlone{"Menuoptions", "Menugames", "Menuabout", "Menututorial", "Account", "Fullscreen"};

QString IdText(const Guid& id) { return QString::fromStdString(id.ToString()); }

/// Empty while one screen takes the place of another.
QString ScreenOf(Program& program) {
    if (program.Foundation.Curtain.Current() == "Enter") return {};
    const GameData* game = GameHolder::PlayedGameOrNull();
    if (!game) return program.Menu.Screen.Shown() ? "the menu" : "";
    if (program.Game.Screen.Stage() != GameStage::Playing) return {};
    // The text of a running game is the beginning of the text of the same game when it has ended.
    // NoteDialogs() relies on this when it lets a dialog stay beyond the end.
    return "game " + IdText(game->Data->Id) + (game->Data->MetaGameInfos.GameEnded ? ", which has ended" : "");
}

// Qt adds a suffix to the class names of types that are written in QML, such as "_QMLTYPE_12".
// What stands before it is the name of the type.
QString KindOf(const QQuickItem& item) {
    return QString::fromLatin1(item.metaObject()->className()).section("_QML", 0, 0);
}

/// Of a game's chat, without those that are marked as not sent.
QStringList SentLines(const QAbstractItemModel& chat) {
    QStringList lines;
    for (int row = 0; row < chat.rowCount(); row++) {
        const auto line = chat.data(chat.index(row, 0), Qt::UserRole).value<ChatLine>();
        if (!line.NotSent) lines << line.Text;
    }
    return lines;
}

}  // namespace

Surprises::Surprises(Robot& robot, PlatformServer& platform, int seed)
    : Guest(robot), platform_(platform), luck_(static_cast<unsigned>(seed)) {
    platform_.Seed(static_cast<unsigned>(seed));
    // What isn't answered is noted.
    Robot::ExpectedWarnings << "Timeout"
                            << "QTcpSocket): device not open"
                            << "Friends could not be fetched"
                            << "Lobbies could not be counted"
                            << "does not answer"
                            << "Signed out"
                            << "Cancel"
                            << "No rewards"
                            << "The plan did not reach the platform"
                            << "Cannot show LoadingBlock"
                            << "The finished game could not be put away"
                            << "/core closed"
                            << "Cannot ask which pictures have changed"
                            << "Missing messages cannot be asked for"
                            << "No notes"
                            << "The notes were not kept"
                            << "Error in ExecuteNextRequest: RequestEndTurnCommand"
                            << "of a game is missing"
                            << "It does not come, so the game is loaded anew"
                            << "has been left out"
                            << "The platform has not taken the turn"
                            << "The platform is in trouble"
                            << "Status Code: 500"
                            << "Status Code: 401";
    // Nobody here waits for another program.
    robot.SecondsPerSecond = 0;
    platform_.MillisecondsBetweenPings = 20;
    // The events come first, so that the notes are taken from a screen that knows the latest news.
    // While a phone is ahead, the witness doesn't watch, because the game here is rightly out of
    // date.
    robot.Beat = [this] {
        // Sockets need a few rounds for each word.
        for (int round = 0; round < 4; round++) QCoreApplication::processEvents();
        NoteDialogs();
        NoteWords();
        if (!IsBehind()) witness_.Watch(Self().Id);
    };
    platform_.OnDone = [this](const Guid& account, const QString& method, const QByteArray& argument,
                              const QByteArray& result) {
        // While the constructor registers people, people_ is still empty and there is no Self() to
        // compare with. Later, calls of the others are passed over, too.
        if (people_.empty() || account != Self().Id) return;
        // Calls carry their content in "C" as zipped text in Base64. It is unpacked here so that
        // words and marks can be found in it.
        const auto contentOf = [](const QByteArray& envelope) {
            const QString content = QJsonDocument::fromJson(envelope).object()["C"].toString();
            const QByteArray packed = QByteArray::fromBase64(content.toLatin1());
            return QByteArray::fromStdString(ZipHelper::UnzipText({packed.begin(), packed.end()}));
        };
        // Each line that is written here has a word of its own.
        static const QRegularExpression ownWord("\\w+word\\d+");
        const QString words = method.contains("Chat") ? ownWord.match(contentOf(argument)).captured() : QString();
        // Counts how often a line has reached the platform. NoteWords() reports a second time, and
        // CheckWords() looks here for lines that the chat shows as sent.
        if (!words.isEmpty()) said_[words]++;
        // The content is part of the key, so two different games that are created by one press are
        // two deeds, and only the same call with the same content counts as done twice.
        if (DoneOnce.contains(method)) deeds_[{method, contentOf(argument)}]++;
        if (method == GameCalls::EndTurn.Method) HearOfTurn(argument);
        // Whatever the platform has told this person may appear on the screen. CheckTracesHere()
        // excuses a mark that it finds in here.
        known_ += contentOf(result);
    };
    platform_.OnPush = [this](const Guid& account, const std::string& message) {
        if (!people_.empty() && account == Self().Id) known_ += QByteArray::fromStdString(message);
    };
    // It would have to know each game from its start.
    player_.IsCurious = false;
    for (const char* name : {"Cleomene", "Dagobert"}) others_.push_back(Register(name));
    // Marks are words that give a person away when they appear on the other one's screen. They
    // begin with the name, and Type() and NewNote() add what is written.
    for (const char* name : {"Adalinde", "Evander"}) people_.push_back({name, Register(name), {name}});
    people_[0].Marks << "Okon"
                     << "Tomas"
                     << "1284";
    MakeUpPeople(platform_, people_[0].Id, 2);
    // Both people have to be registered by now, because the third game of each has the other one
    // in it.
    for (const Person& person : people_) BeginGames(person);
}

// The callbacks hold this object, while the robot and the platform are only references here and
// may outlive it.
Surprises::~Surprises() {
    robot_.Beat = {};
    platform_.OnDone = {};
    platform_.OnPush = {};
}

// The name serves as the password as well, and TypePassword() relies on that.
Guid Surprises::Register(const QString& name) {
    return platform_.People.Register(name + "@example.org", name, name.toStdString())->Profile.HalvexId;
}

// Begins three games, with two, three and three players, and plays them on until it is this
// person's turn in the action phase. The person has to be an element of people_, not a copy,
// because the third game finds the other person by comparing addresses.
void Surprises::BeginGames(const Person& person) {
    for (int game = 0; game < 3; game++) {
        std::vector<FriendInfo> seats{GameStarts::SeatFor(platform_, others_[game % 2])};
        if (game == 1) seats.push_back(GameStarts::SeatFor(platform_, others_[0]));
        // The comparison gives 1 for the first person and 0 for the second, and so the index of
        // the other one.
        if (game == 2) seats.push_back(GameStarts::SeatFor(platform_, people_[&person == &people_[0]].Id));
        const auto players = static_cast<int>(seats.size()) + 1;
        // In one of them everybody is late from the start.
        const int minutes = game == 1 ? 0 : GameStarts::UsualMinutes;
        HostedGame& host =
            GameStarts::StartCasual(platform_, person.Id, seats, GameStarts::UsualSettings(players), minutes);
        const Game& state = host.State();
        const auto hasTurn = [&] {
            return state.GamePhase == GamePhase::ActionPhase && Contains(state.AwaitingInputFromPlayers, person.Id);
        };
        while (!hasTurn()) {
            for (const Guid& player : state.PlayerGuidsSorted) {
                OnlineClient device(player, host, Chance(1000));
                // The person's own seat is played here too, until the action phase. The turn is
                // looked at again before each device, because the one before may have brought it,
                // and that turn is to be left for the robot.
                if (!hasTurn() && device.IsAwaited()) device.PlayTurn();
            }
        }
        host.TakePushes();
    }
}

void Surprises::LetOthersPlay() {
    for (const Guid& id : platform_.Games.RunningGamesOf(Self().Id)) {
        HostedGame& host = platform_.Games.Find(id);
        // Goes through a copy of the list, because every turn that is played changes who is
        // awaited. For the same reason each device is asked once more before it plays.
        for (const Guid& player : std::vector(host.State().AwaitingInputFromPlayers)) {
            if (player == Self().Id || host.State().Players[player].IsAI) continue;
            OnlineClient device(player, host, Chance(1000));
            if (device.IsAwaited()) device.PlayTurn();
            platform_.GoOnWith(host);
        }
    }
}

// Takes 3 to 14 steps before each surprise. Of the ten entries, trouble, a second device and a
// look at others have two each, and the rest have one.
void Surprises::Meet(int surprises) {
    SignInAs(0);
    for (int surprise = 0; surprise < surprises; surprise++) {
        for (int steps = 3 + Chance(12); steps > 0; steps--) GoOn();
        constexpr void (Surprises::*kinds[])(){&Surprises::BeginFastGame,   &Surprises::LoseOpponent,
                                               &Surprises::DeclineGame,     &Surprises::ChangePerson,
                                               &Surprises::MeetTrouble,     &Surprises::MeetTrouble,
                                               &Surprises::UseSecondDevice, &Surprises::UseSecondDevice,
                                               &Surprises::LookAtOthers,    &Surprises::LookAtOthers};
        (this->*kinds[Chance(std::size(kinds))])();
    }
}

// What the person does

void Surprises::GoOn() {
    // Somebody has quit.
    if (!Scene::Instance().Window().isVisible()) StartAgain();
    if (Chance(4) == 0) LetOthersPlay();
    if (!GameHolder::PlayedGameOrNull() && Chance(6) == 0) return OpenGame();
    // PlayedOnline() is also null for a game that has ended or isn't played online, so there the
    // person uses the controls instead. Past this line a game is open, as WriteNotes() needs.
    if (!PlayedOnline() || Chance(4) == 0) return UseSomething();
    if (Chance(6) == 0) WriteNotes();
    if (Chance(6) == 0) SayInGame();
    // Up to seven clicks in the game; with 0 the player stops at the first question. It also stops
    // when the game is closed meanwhile.
    int clicks = Chance(8);
    player_.PlayUntil([&] { return clicks-- == 0 || !GameHolder::PlayedGameOrNull(); });
}

const GameData* Surprises::PlayedOnline() {
    const GameData* game = GameHolder::PlayedGameOrNull();
    // In lessons, little of what is lit can be pressed.
    const bool canPlay = game && IsPlayedOnline(*game->Data) &&
                         robot_.Behind().Game.Screen.Stage() == GameStage::Playing &&
                         !game->Data->MetaGameInfos.GameEnded;
    return canPlay ? game : nullptr;
}

// Makes no promise: there may be no running game, or it may not open in time. Callers have to ask
// for the game again.
void Surprises::OpenGame() {
    const std::vector<Guid> games = platform_.Games.RunningGamesOf(Self().Id);
    if (games.empty()) return;
    GoTo("Menurunning");
    Follow({"Casual", "Game" + IdText(games[Chance(static_cast<int>(games.size()))])});
    robot_.Wait(SecondsOfChange);
}

void Surprises::UseSomething() {
    QQuickWindow& window = Scene::Instance().Window();
    std::vector<QQuickItem*> controls = ControlsIn(window, *window.contentItem());
    // What a game offers on its boards is up to the player.
    std::erase_if(controls, [](const QQuickItem* control) {
        return LeftAlone.contains(NameOf(*control)) || control->property("highlight").isValid();
    });
    // Time has to pass even when there is nothing to press, or a caller that waits for a certain
    // time by calling GoOn() would never get there.
    if (controls.empty()) return robot_.Wait(1);
    std::vector<double> chances;
    for (const QQuickItem* control : controls) {
        // The more often a name has been used, the less likely it is drawn. A control that was
        // used twice weighs 1 / (1 + 4) = 0.2, a new one 1, and a new one of kind 1 weighs 3.
        const int times = used_[NameOf(*control)];
        // What a page is for.
        const double weight = control->property("kind").toInt() == 1 ? 3 : 1;
        chances.push_back(weight / (1 + times * times));
    }
    QQuickItem& control = *controls[std::discrete_distribution<std::size_t>(chances.begin(), chances.end())(luck_)];
    used_[NameOf(control)]++;
    if (!control.inherits("QQuickTextField")) return Press(control);
    Type(control);
    // Chats and most forms take it.
    if (Chance(4) > 0) robot_.Press(Qt::Key_Return);
}

void Surprises::Type(const QQuickItem& field) {
    // The counter makes the words unique, as in "Adalindeword12". This form is what ownWord finds
    // in the platform's calls and what CheckWords() looks for in the chats.
    const QString words = QString("%1word%2").arg(Self().Name).arg(++words_);
    robot_.Click(field);
    for (const QChar letter : words) QTest::keyClick(&Scene::Instance().Window(), letter.toLatin1());
    Self().Marks << words;
    robot_.Wait(0.3);
}

// Presses a button as an impatient person with a bad line might, and judges what comes of it.
// Others may act just before the click, the answer may be late or missing, and a second click may
// follow. Afterwards no deed may have been done twice, no message may deny what was done, and no
// friendship may have ended unasked.
void Surprises::Press(QQuickItem& control) {
    // The button may be destroyed while others act or while the answer is awaited, and QPointer
    // becomes null then.
    const QPointer<QQuickItem> button = &control;
    const QString name = NameOf(control);
    // Names of rows end with an id, which has 36 characters. The search goes on up to the root, so
    // the outermost id that is found stays.
    for (const QQuickItem* part = &control; part; part = part->parentItem())
        if (const auto id = Guid::Parse(part->objectName().right(36).toStdString())) pressedFor_ = *id;
    told_.clear();
    // The exchange takes the wish back as it is read, so areOthersFast_ holds for one press only.
    const bool areOthersFaster = (std::exchange(areOthersFast_, false) || Chance(8) == 0) && LetOthersAct();
    // After the others have acted, the button may be gone, bear another name or lie out of reach.
    // There is nothing to press then, and nothing to judge.
    if (!button || NameOf(*button) != name || !IsInReach(Scene::Instance().Window(), *button)) return;
    const QPointF place = MiddleOf(control);
    const YesNoActionPanelManager& question = robot_.Behind().Foundation.YesNo;
    // Read before the click, which may close the question. In an open question it is the question
    // that tells what the press means, not the button with its "Yes".
    const QString said = question.Active() ? question.Text() : control.property("text").toString();
    const std::vector<Guid> friends = platform_.Known.FriendsOf(Self().Id);
    const Guid about = WhatIsShown();
    // Calls from before the click don't belong to this press, and would look like repeated deeds
    // in CheckDeeds().
    deeds_.clear();
    // Of eight fates, 0 leaves calls without an answer, 1 delays answers by two seconds, 2 clicks
    // twice at once, and 3 clicks again after 0.8 seconds. The other four are plain clicks.
    const int fate = Chance(8);
    if (fate == 0) platform_.Faults.Unanswered = 100;
    if (fate == 1) platform_.Faults.Milliseconds = 2000;
    robot_.Click(control);
    if (fate == 2 || fate == 3) {
        if (fate == 3) robot_.Wait(0.8);
        // The second click goes to the same place in the window, whatever lies there now, as a
        // person's finger would.
        QTest::mouseClick(&Scene::Instance().Window(), Qt::LeftButton, {}, place.toPoint());
    }
    AwaitAnswer();
    // Cleared before the second attempt below, so that this one can get its answer.
    platform_.Faults.Unanswered = platform_.Faults.Milliseconds = 0;
    // Whoever hears of no success tries again.
    if (fate == 0 && button && NameOf(*button) == name && IsInReach(Scene::Instance().Window(), *button)) {
        robot_.Click(*button);
        AwaitAnswer();
    }
    CheckDeeds(name);
    if (areOthersFaster && fate > 1) CheckTruth("Others were faster than " + name);
    // To remove a friend is the only thing that ends a friendship. The platform may hear of it at a later press.
    if (said.startsWith("Remove") && name != "No" && !question.Active()) removed_.insert(about);
    const auto isOver = [&](const Guid& id) { return !platform_.Known.AreFriends(Self().Id, id); };
    for (const Guid& id : friends)
        if (isOver(id) && !removed_.contains(id)) Fault("A friendship has ended by: " + said);
    // Once a friendship is over, its removal is used up. If the two become friends again, an end
    // without a press is a fault once more.
    std::erase_if(removed_, isOver);
}

void Surprises::SayInGame() {
    if (!robot_.Sees("chatText")) Follow({"Chat"});
    if (!robot_.Sees("chatText") || !robot_.Reaches("chatText")) return;
    Type(robot_.Find("chatText"));
    robot_.Press(Qt::Key_Return);
    Follow({"Chat"});
}

// Enters the note in notes_ and in the person's marks before it is written anywhere. The full stop
// at its end keeps number 5 from being found in number 51.
QString Surprises::NewNote(const Guid& game, const char* place) {
    const QString note = QString(" %1 at the %2 %3.").arg(Self().Name, place).arg(++words_);
    notes_[game] << note;
    Self().Marks << note;
    return note;
}

/// Whatever the line does, they are there when somebody comes back.
void Surprises::WriteNotes(bool isElsewhereToo) {
    NotesPanelManager& notes = robot_.Behind().Game.Notes;
    // A game has to be open here, because the pointer is used without a check.
    const Guid game = GameHolder::PlayedGameOrNull()->Data->Id;
    // Older notes that the platform holds back would take the place of these, because the person's time runs so fast.
    while (!platform_.IsQuiet()) QTest::qWait(10);
    if (!notes.Show()) return;
    // The panel closes when the game is loaded anew, and nobody writes there then.
    if (robot_.WaitFor([&] { return notes.IsEditable(); }, SecondsOfChange) && notes.Shown()) {
        for (const QString& words : notes_[game])
            if (!notes.Text().contains(words)) Fault("Notes are gone: " + words + ", there is: " + notes.Text());
        // Adds to what is there instead of replacing it. So any older note that is missing at the
        // next visit was lost on the way.
        notes.write(notes.Text() + NewNote(game, "desk"));
    }
    // The phone may write while the panel is still open here, and writes again after it is closed.
    // The notes of both devices have to survive either way.
    if (isElsewhereToo && Chance(2) == 0) WriteNotesElsewhere(game);
    // Set before the panel closes, so that it can strike what is sent then. In half of the cases
    // it is 0, and the line stays good.
    platform_.Faults.Silent = Chance(2);
    notes.Hide();
    if (isElsewhereToo) WriteNotesElsewhere(game);
    robot_.Wait(Chance(60));
    platform_.Faults.Silent = 0;
}

// Waits until the loading cover waits no longer. One person in four is patient; the others press
// the button on the cover as soon as it shows. If the cover still waits after the full time, the
// patient ones press it, too.
void Surprises::AwaitAnswer() {
    LoadingBlockerManager& cover = robot_.Behind().Foundation.Blocker;
    robot_.Wait(1);
    const bool isPatient = Chance(4) == 0;
    robot_.WaitFor([&] { return !cover.IsWaiting() || (!isPatient && cover.IsButtonVisible()); }, SecondsOfAnswer);
    if (cover.IsWaiting() && robot_.Sees(cover.Button())) {
        robot_.Click(cover.Button());
        robot_.Wait(1);
    }
}

void Surprises::StartAgain() {
    robot_.Close();
    // Its keys point to modals of the program that has just been closed.
    dialogs_.clear();
    robot_.Open();
    HearNotices();
    // Nobody can sign in before the trouble has passed.
    platform_.Faults = {};
    SignInAs(static_cast<int>(self_));
}

// known_ and notes_ belong to one person and are dropped when another one comes. If known_ stayed,
// CheckTracesHere() would excuse what only the one before was told. After a new start the same
// person signs in, and both are kept.
void Surprises::SignInAs(int person) {
    if (person != static_cast<int>(self_)) {
        known_.clear();
        notes_.clear();
    }
    // Set before the sign-in, so that OnDone already counts what the platform answers from then on
    // as known to the new person.
    self_ = person;
    const auto isKnown = [&] { return robot_.Behind().Identity.Identity.HalvexId() == Self().Id; };
    Until("signed in", isKnown, [&] {
        if (!robot_.Sees("UserName")) GoTo("Menuperson");
        if (!robot_.WaitFor([&] { return robot_.Sees("UserName"); }, 3)) return;
        TypePassword();
    });
}

void Surprises::TypePassword() {
    // With the registration open, this only closes it. Until() in SignInAs() and ComeBack() tries
    // again, and the password is typed in a later round.
    if (robot_.Behind().Identity.Registration.Panel()->Current() == "Enter") return Follow({"Cancel"});
    robot_.Write("UserName", Self().Name + "@example.org");
    robot_.Write("Password", Self().Name);
    Follow({"SignIn"});
}

// What happens

void Surprises::BeginFastGame() {
    const QString before = ScreenOf(robot_.Behind());
    HostedGame& host =
        GameStarts::StartRanked(platform_, HalvexConstants::FastMatchMakerId, {Self().Id, others_[Chance(2)]},
                                GameStarts::UsualSettings(2), GameStarts::FastMinutes);
    told_.clear();
    GameStarts::TellOfMatch(platform_, host, true);
    GameStarts::TellOfStart(platform_, host);
    const Guid id = host.State().Id;
    // Any of three things will do: the game is open, a question is asked, or a notice has said so.
    const auto isTold = [&] {
        return GameHolder::Instance().CurrentGameGuid() == id || robot_.Behind().Foundation.YesNo.Active() ||
               told_.contains(Translate("Notifications/GameStarted"));
    };
    if (!robot_.WaitFor(isTold, 60)) Fault("A fast game has begun during " + before + ", and nobody is told");
    robot_.Wait(2 * SecondsOfChange);
    // A person who was only asked or notified is still elsewhere, and there is nothing more to
    // check.
    if (GameHolder::Instance().CurrentGameGuid() != id) return;
    for (const QString& ok = Translate("Generic/Ok"); robot_.Sees(ok);) Follow({ok});
    robot_.Wait(SecondsOfChange);
    if (GameHolder::Instance().CurrentGameGuid() != id) Fault("Whoever has read a message has left the new game");
}

// Prefers the game that is open, since the news is hardest to take there, and otherwise takes the
// first one. Without any game, new ones are begun for a later surprise.
void Surprises::LoseOpponent() {
    const std::vector<Guid> games = platform_.Games.RunningGamesOf(Self().Id);
    if (games.empty()) return BeginGames(Self());
    const GameData* open = GameHolder::PlayedGameOrNull();
    const Guid id = open && Contains(games, open->Data->Id) ? open->Data->Id : games[0];
    HostedGame& host = platform_.Games.Find(id);
    const auto isOther = [&](const Guid& player) { return player != Self().Id && !host.State().Players[player].IsAI; };
    const std::vector<Guid> players = host.State().PlayerGuidsSorted;
    const auto other = std::ranges::find_if(players, isOther);
    if (other == players.end()) return;
    const MainGameScreenManager& screen = robot_.Behind().Game.Screen;
    // A turn counts as begun when it can be undone and isn't on its way to the platform. One that
    // is being sent may rightly be past undoing.
    const bool hasBegun = GameHolder::Instance().CurrentGameGuid() == id && screen.CanUndo() &&
                          !MessageManager::Instance().IsSendingTurnOf(id);
    Chance(2) == 0 ? host.EndGameBecauseOfDueTime(*other) : host.Surrender(*other);
    platform_.GoOnWith(host);
    robot_.Wait(2 * SecondsOfChange);
    CheckEnd(id);
    // With two players the game is over when one gives up. Only where it goes on does the begun
    // turn have to stay.
    const bool hasEnded = host.State().MetaGameInfos.GameEnded || host.State().Players[Self().Id].IsAI;
    if (GameHolder::Instance().CurrentGameGuid() != id) return;
    if (hasBegun && !hasEnded && !screen.CanUndo())
        Fault("A begun turn can't be taken back, because another player has given up");
}

// The person's own game fails because the invited one declines. Half of the time a fast game
// begins right after, so that both pieces of news meet.
void Surprises::DeclineGame() {
    HostedGame& host = GameStarts::StartCasual(platform_, Self().Id, {GameStarts::SeatFor(platform_, others_[0])},
                                               GameStarts::UsualSettings(2), GameStarts::UsualMinutes, false);
    CustomGameReplySignal answer;
    answer.GameId = host.State().Id;
    answer.Accept = false;
    host.SetReady(Self().Id);
    platform_.Ask(others_[0], GameCalls::CustomGameReply, answer);
    robot_.Wait(Chance(3));
    if (Chance(2) == 0) BeginFastGame();
}

// One person leaves, by force or by signing out, and the other signs in on the same device.
// Nothing of the first may be seen then.
void Surprises::ChangePerson() {
    const int next = 1 - static_cast<int>(self_);
    if (Chance(2) == 0) {
        // The sign-in has run out, and somebody else is asked for theirs.
        platform_.People.RevokeAll();
        platform_.CutAll();
        robot_.WaitFor([&] { return robot_.Sees("UserName"); }, 60);
        // The line may have been lost before, and is opened anew only now and then.
        if (!robot_.Sees("UserName")) return ComeBack(true);
    } else {
        const auto isOut = [&] { return robot_.Behind().Identity.Identity.HalvexId().IsEmpty(); };
        Until("signed out", isOut, [&] {
            GoTo("Menuperson");
            Follow({"Account", Translate("Account/LogOut"), "Yes"});
        });
    }
    SignInAs(next);
    // Without answers the pages can show little but what the device has kept, and that is where
    // traces of the other person would lie.
    if (Chance(2) == 0) platform_.Faults.Unanswered = 100;
    CheckTraces();
    platform_.Faults = {};
}

// Lets calls fail, or turns everybody away with a status, for 5 to 44 seconds, while the person
// goes on or just waits. Then ComeBack() looks whether all has recovered.
void Surprises::MeetTrouble() {
    if (!GameHolder::PlayedGameOrNull() && Chance(2) == 0) OpenGame();
    // Calls fail, or nobody is let in, with this status at first and this one then.
    constexpr std::pair<int, int> refusals[]{{0, 0}, {0, 0}, {500, 500}, {503, 503}, {401, 401}, {401, 500}};
    const auto [first, then] = refusals[Chance(std::size(refusals))];
    const bool wasSignedIn = robot_.Behind().Online.Hub.IsOnline();
    platform_.Faults.Failing = first == 0 ? 100 : 0;
    platform_.Faults.RefusesWith = first;
    if (first != 0 || Chance(2) == 0) platform_.CutAll();
    // With two different statuses, the second may only take over after somebody has met the first.
    // So the refusals are counted from here until there is one more.
    const int refused = platform_.Count.Refusals;
    if (first != then) robot_.WaitFor([&] { return platform_.Count.Refusals > refused; });
    platform_.Faults.RefusesWith = then;
    const double end = FrameLoop::Instance().Now() + 5 + Chance(40);
    if (Chance(3) == 0) robot_.Wait(end - FrameLoop::Instance().Now());
    while (FrameLoop::Instance().Now() < end) GoOn();
    // After a 401, or if nobody was online before, a question for the password is in order. After
    // any other trouble it is a fault.
    ComeBack(first == 401 || !wasSignedIn);
}

// Ends the trouble and brings the device online, then looks whether anything was lost: the witness
// compares what it has watched, and CheckWords() looks for chat lines and notes. In one case of
// four the program also starts anew, and the badges in the menu have to be the same as before.
void Surprises::ComeBack(bool mayBeAskedForPassword) {
    platform_.Faults = {};
    const auto isBack = [this] { return robot_.Behind().Online.Hub.IsOnline(); };
    const auto isAsked = [this] { return robot_.Sees("UserName"); };
    robot_.WaitFor([&] { return isBack() || isAsked(); }, SecondsUntilLineIsBack);
    if (!mayBeAskedForPassword && isAsked()) Fault("A passing trouble of the platform has signed somebody out");
    // The line alone may be slow to return, so each round does what a person could do about it:
    // type the password, press the button, or simply carry on.
    Until("online again", isBack, [&] {
        if (isAsked()) return TypePassword();
        if (robot_.Sees("SignInNow")) return Follow({"SignInNow"});
        // Whoever plays on this device, or only watches the others, doesn't need the platform.
        Chance(2) == 0 ? GoOn() : GoTo(Chance(2) == 0 ? "Menuperson" : "Menurunning");
    });
    witness_.Compare(Self().Id);
    CheckWords();
    if (Chance(3) > 0) return;
    GoTo("Menurunning");
    // The person's time runs faster than the answers come.
    robot_.Wait(SecondsUntilLineIsBack);
    const QStringList badges = witness_.Badges();
    StartAgain();
    if (!robot_.WaitFor([&] { return witness_.Badges() == badges; }, 60))
        Fault("The menu has counted " + badges.join(", ") + ", and a new start " + witness_.Badges().join(", "));
}

// What has to be so

void Surprises::NoteDialogs() {
    const QString screen = ScreenOf(robot_.Behind());
    const double now = FrameLoop::Instance().Now();
    // The window is only searched when a modal has come or gone since the last beat.
    if (std::exchange(changes_, Modal::Changes()) != Modal::Changes()) {
        const Surfaces surfaces(Scene::Instance().Window());
        // Dialogs that are still open take their entry along, and new ones get an empty one. Those
        // that have closed drop out, and with them their pointers.
        std::map<const Modal*, Opened> open;
        for (const Modal* modal : surfaces.Open())
            if (!modal->IsPage()) open[modal] = dialogs_[modal];
        dialogs_ = open;
    }
    for (auto& [modal, seen] : dialogs_) {
        // The same modal may be shown again for something else. It then counts as newly opened,
        // and its screen is noted afresh.
        if (seen.Occasion != modal->Occasion()) seen = {modal->Occasion(), {}, now};
        // Stays empty while screens change, so a dialog that opens in between belongs to the first
        // screen that appears.
        if (seen.Screen.isEmpty()) seen.Screen = screen;
        // Whoever writes, or has the menu open, goes on when the game ends.
        static const QStringList questions{"HexMenu", "GameDialog", "SidePanel", "YesNoPanel"};
        const bool isQuestion = std::ranges::any_of(
            questions, [kind = KindOf(*modal)](const QString& name) { return name.startsWith(kind); });
        // Messages stay until they are read.
        const bool isMessage =
            KindOf(*modal).startsWith("LoadingBlo") && !robot_.Behind().Foundation.Blocker.IsWaiting();
        // Besides messages, a dialog that isn't a question may stay when the screen's text only
        // grows, as when its game ends. A question has to go then.
        const bool mayStay = isMessage || (!isQuestion && !seen.Screen.isEmpty() && screen.startsWith(seen.Screen));
        // The clock is set back as long as the dialog is in its place or nobody can tell. So a
        // fault needs more than three seconds over the wrong screen without a break.
        if (seen.Screen == screen || screen.isEmpty() || mayStay) seen.Since = now;
        if (now - seen.Since > SecondsOfChange)
            Fault(KindOf(*modal) + " has opened over " + seen.Screen + ", and lies over " + screen +
                  " now: " + TextsIn(*modal).join(' ').left(200));
    }
}

void Surprises::NoteWords() {
    for (const auto& [line, times] : said_)
        if (times > 1) Fault("The line " + line + " has arrived twice");
    if (!wrong_.isEmpty()) Fault(wrong_);
    // Notices and the text of the cover end up in one list. CheckDeeds(), CheckTruth() and
    // BeginFastGame() read there what the person was told since it was last emptied.
    told_ << std::exchange(notices_, {});
    const LoadingBlockerManager& cover = robot_.Behind().Foundation.Blocker;
    if (cover.IsBoxVisible() && !cover.IsWaiting() && !told_.contains(cover.Text())) told_ << cover.Text();
    const YesNoActionPanelManager& question = robot_.Behind().Foundation.YesNo;
    // The news that the game has ended may come just after the refusal, and takes the question away.
    const bool isRefused = question.Active() && question.Text() == Translate("Specific/TurnRefused");
    // Remembers the last moment without a refusal. While a phone is ahead, a refusal is right and
    // doesn't count.
    if (!isRefused || IsBehind()) notRefused_ = FrameLoop::Instance().Now();
    if (FrameLoop::Instance().Now() - notRefused_ > SecondsOfChange) Fault("A turn is refused");
    // Others may have taken what was planned.
    const QString refusal = "Error in ExecuteNextInteraction: DisplayRequestCommand";
    // Taken out at each beat and put back only while a plan is carried out or asked about, so at
    // other times the same warning isn't expected.
    Robot::ExpectedWarnings.removeAll(refusal);
    const bool isAskedAboutPlan = question.Active() && question.Text().contains("planned");
    if (isAskedAboutPlan || robot_.Behind().Game.Planning.Executing()) Robot::ExpectedWarnings << refusal;
}

// Looks at what one press has done. The same deed may not reach the platform twice, and where a
// deed was done the person may not read that it failed.
void Surprises::CheckDeeds(const QString& press) {
    // The patterns need the program to speak English. After a lobby was created, "could not be
    // opened" is a fault, but "could not be loaded" may be about a list.
    static const QRegularExpression refusal("could not|not been|has not");
    // Lists and notes may fail at the same time.
    static const QRegularExpression otherDeed("loaded|notes");
    for (const auto& [deed, times] : deeds_) {
        // One press can open several lobbies, and to give the same answer twice changes nothing.
        if (times > 1 && press != "FastJoin" && deed.first != "ReplyCompetition")
            Fault(QString("%1 has led to %2 times the same %3").arg(press).arg(times).arg(deed.first));
        for (const QString& text : told_)
            if (text.contains(refusal) && !text.contains(otherDeed))
                Fault(press + " has led to " + deed.first + ", but the person reads: " + text);
    }
}

// For moments when the line was good but somebody else was faster. The person should then hear
// what has happened, not that something failed, was cancelled or goes on. "Could not be loaded" is
// let through, and only the first such text is reported.
void Surprises::CheckTruth(const QString& reason) {
    // Whoever has declined can't load a private tournament any more.
    static const QRegularExpression untrue("could not(?! be loaded)|not been|has not|cancelled|goes on");
    const QStringList lies = told_.filter(untrue);
    if (!lies.isEmpty()) Fault(reason + ", and the person reads: " + lies[0]);
}

void Surprises::CheckEnd(const Guid& game) {
    // A reference to the platform's own state, so each round of the wait below compares with what
    // holds at that moment.
    const Game& there = platform_.Games.Find(game).State();
    // Works both ways: a game that is over may not go on here, and one that goes on may not look
    // finished. If no game or another one is shown, there is nothing to compare.
    const auto isTrue = [&] {
        // Whoever was late or has given up is out of the game.
        const bool hasEnded = there.MetaGameInfos.GameEnded || there.Players[Self().Id].IsAI;
        const GameData* shown = GameHolder::PlayedGameOrNull();
        // News wait behind an open question.
        return !shown || shown->Data->Id != game || shown->Data->MetaGameInfos.GameEnded == hasEnded ||
               robot_.Behind().Foundation.YesNo.Active();
    };
    if (!robot_.WaitFor(isTrue, SecondsUntilLineIsBack)) Fault("The game is over, and goes on here");
}

// What the person wrote has to be at the platform in the end. Lines that the chat shows as sent
// have to be in said_, and every note in the notes that the platform returns for its game. The
// wait is long enough for something to be sent once more.
void Surprises::CheckWords() {
    QString missing;
    const auto isKept = [&] {
        // Each round judges afresh, so a line that has arrived meanwhile no longer counts as
        // missing.
        missing.clear();
        for (const QString& line : SeeChat() + SentLines(*robot_.Behind().Game.Chat.Lines()))
            if (line.contains(Self().Name + "word") && !said_.contains(line)) missing = "The line " + line;
        for (const auto& [game, written] : notes_) {
            EmptySignal question;
            question.GameId = game;
            const auto there = QString::fromStdString(
                platform_.Ask(Self().Id, GameCalls::GetNotesForGame, question).String.value_or(""));
            for (const QString& words : written)
                if (!there.contains(words)) missing = "The note" + words;
        }
        return missing.isEmpty();
    };
    if (!robot_.WaitFor(isKept, SecondsUntilSentAgain)) Fault(missing + " never arrives");
}

// Looks first at the screen where the sign-in has led, and then at each page of the menu but those
// in LeftAlone.
void Surprises::CheckTraces() {
    robot_.Wait(SecondsOfChange);
    CheckTracesHere();
    for (const MenuEntry& entry : robot_.Behind().Menu.Screen.Entries()) {
        if (LeftAlone.contains("Menu" + entry.Sign)) continue;
        GoTo("Menu" + entry.Sign);
        robot_.Wait(1);
        CheckTracesHere();
    }
}

void Surprises::CheckTracesHere() {
    // Nobody reads what lies below the curtain.
    robot_.WaitFor([&] { return !ScreenOf(robot_.Behind()).isEmpty(); }, 30);
    RunningGamesManager& running = robot_.Behind().Menu.Running;
    const QString tab = running.Tabs().at(running.CurrentTab()).toMap()["text"].toString();
    // Replays and games on this device go on, whoever watches them.
    const GameData* game = GameHolder::PlayedGameOrNull();
    if (game && !IsPlayedOnline(*game->Data)) return;
    // Local games stay on the device, with the names of their players.
    if (running.Page()->IsShown() && tab == Translate("Games/Local")) return;
    const QQuickItem& screen = *Scene::Instance().Window().contentItem();
    QStringList texts = TextsIn(screen);
    // What stands in input fields is gathered separately, so that a half-written line of the
    // person before is found as well.
    for (const QQuickItem* field : PartsWith(screen, "cursorPosition")) texts << field->property("text").toString();
    const Person& other = people_[1 - self_];
    // A mark is a fault only if the platform never sent it to this person. The two share a game,
    // for example, so the other one's name may rightly appear once it has come from there.
    for (const QString& text : texts)
        for (const QString& mark : other.Marks)
            if (text.contains(mark) && !known_.contains(mark.toUtf8()))
                Fault(Self().Name + " reads what is " + other.Name + "'s: " + text);
}

}  // namespace ulvar
