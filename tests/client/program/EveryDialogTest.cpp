/*
 * Opens the modals of the whole program one after another and checks that keys, gamepad buttons
 * and clicks do not get through to what lies below, and that words written into a field are not
 * taken for commands. The fixture builds a Program and filters the events of the application;
 * isWriting_ and dialog_ tell the filter what to stop. State() puts what could change into a
 * string, which is compared before and after. Both tests go round once in the menu and once more
 * in a game that BuildAMine() has brought to the end of a turn. The counters dialogs_ and fields_
 * make a round fail that found too little.
 */
#include "client/commands/core/Lifecycle.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/foundation/transitions/Tweened.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "rules/protocol/StoredGame.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/support/GameFixtures.h"

#include <QTest>

namespace ulvar {
namespace {

/// Every item of this kind, however deep.
template <typename T>
void Find(QQuickItem& item, std::vector<T*>& found) {
    // The item itself is looked at before its children, so outer items come first in the result.
    // The cast also finds classes derived from T.
    if (auto* it = dynamic_cast<T*>(&item)) found.push_back(it);
    for (QQuickItem* child : item.childItems()) Find(*child, found);
}

// Qt adds a suffix to the class names of QML types, so "Button_QMLTYPE_12" is cut to "Button".
std::string WhichIs(const QObject& item) {
    return QString("%1 %2")
        .arg(QString(item.metaObject()->className()).section("_QML", 0, 0), item.objectName())
        .toStdString();
}

/// The keys that people are told of.
std::vector<Qt::Key> KeysOfTheGame() {
    std::vector<Qt::Key> keys;
    const auto add = [&](const QString& name) {
        const QKeySequence sequence(name == "Escape" ? "Esc" : name);
        // Names that do not stand for exactly one known key are left out.
        if (sequence.count() == 1 && sequence[0].key() != Qt::Key_unknown) keys.push_back(sequence[0].key());
    };
    for (const char* list : {"Key", "OnlineKey"}) {
        // The texts are numbered from 0 without gaps; the first missing number ends the list.
        for (int i = 0; HasText(QString("Controls/%1_%2").arg(list).arg(i)); i++) {
            // A range gives its two ends and nothing between them: "F1 to F4" would give F1 and
            // F4.
            const QStringList ends = Translate(QString("Controls/%1_%2").arg(list).arg(i)).split(" to ");
            for (const QString& end : ends) add(end);
        }
    }
    return keys;
}

/// Opens whatever the program can show, and looks whether anything below it hears keys, taps or clicks. What lies in it
/// hears them, but does nothing.
class EveryDialogTest : public ScreenTest, public QObject {
protected:
    EveryDialogTest() {
        // The window and the preferences are set before the Program is built, and the filter comes
        // last, when the start is over.
        scene.Window().resize(1920, 1080);
        Prefs().SetInt("FirstTime", 0);
        Prefs().SetInt("Speed", 4);
        program = std::make_unique<Program>();
        program->Menu.Intro.SkipAll();
        loop.RunFor(3);
        program->FinishPreparation();
        loop.RunFor(3);
        qGuiApp->installEventFilter(this);
    }

    /// The turn could end now.
    void BuildAMine() {
        Lifecycle::DisplayReloadGame(std::make_shared<Game>(GameFixture("round-4")), true);
        loop.RunFor(3);
        // These keys fit the position in the fixture and the order in which Tab goes through it.
        // If either changes, the check at the end tells that the turn cannot be ended.
        for (const Qt::Key key :
             {Qt::Key_Tab, Qt::Key_Return, Qt::Key_Return, Qt::Key_Tab, Qt::Key_Return, Qt::Key_Return}) {
            Press(key);
            loop.RunFor(1);
        }
        loop.RunFor(1);
        ASSERT_TRUE(program->Game.Commit.Active());
    }

    // Enters the tweeners inside the modal before showing it, so that its parts are in place. The
    // former visibility goes into a single field, so one modal must be closed before another is
    // opened.
    void Open(Modal& modal) {
        std::vector<Tweened*> parts;
        ulvar::Find(modal, parts);
        for (const Tweened* part : parts) part->property("tweener").value<Tweener*>()->Enter();
        wasVisible_ = modal.property("visible").toBool();
        modal.setVisible(true);
        modal.SetOpen(true);
        loop.RunFor(0.5);
    }
    void Close(Modal& modal) {
        std::vector<Tweened*> parts;
        ulvar::Find(modal, parts);
        for (const Tweened* part : parts) part->property("tweener").value<Tweener*>()->Exit();
        modal.SetOpen(false);
        modal.setVisible(wasVisible_);
        loop.RunFor(0.5);
    }

    // Sees the events of the whole application before their receivers do; returning true stops
    // them. While a field is written in, a key that reaches any button is a failure. While a
    // dialog is tested, presses on its own buttons are swallowed silently, so a change in State()
    // must come from something below.
    bool eventFilter(QObject* object, QEvent* event) override {
        const auto* item = qobject_cast<QQuickItem*>(object);
        if (isWriting_ && item && item->inherits("QQuickAbstractButton") && event->type() == QEvent::KeyPress) {
            ADD_FAILURE() << "presses " << WhichIs(*item);
            return true;
        }
        if (!item || !dialog_ || !dialog_->isAncestorOf(item) || !item->inherits("QQuickAbstractButton")) return false;
        const QEvent::Type type = event->type();
        return type == QEvent::MouseButtonPress || type == QEvent::KeyPress;
    }

    /// Everything that a press could change.
    std::string State() {
        const GameData* game = program->Services.Games.CurrentGameOrNull();
        std::string state = game ? SaveGame(*game->Data) : std::string();
        // Where the origin of the map falls in the view gives away that the camera has moved.
        const QPointF board = program->Board.Map.Camera().Projection().ToView({0, 0});
        state += QString("tab %1 board %2 %3 end %4")
                     .arg(static_cast<int>(program->Menu.Screen.Tab()))
                     .arg(board.x())
                     .arg(board.y())
                     .arg(program->Game.Commit.Active())
                     .toStdString();
        const Surfaces surfaces(scene.Window());
        // The dialog under test is left out, so that the state while it is set can be compared
        // with the one taken before it opened.
        for (const Modal* open : surfaces.Open()) {
            if (open != dialog_) state += "\n" + WhichIs(*open);
        }
        return state;
    }

    void PressEverything(Modal& modal) {
        // The places and the state are taken before the modal opens, so the places are the middles
        // of what it is going to cover.
        std::vector<QPointF> places;
        for (const QQuickItem* item : Surfaces(scene.Window()).Clickable()) places.push_back(MiddleOf(*item));
        const std::string before = State();
        Open(modal);
        // Tells a dialog, which keeps everything from what lies below, from a panel, which does
        // not. For a panel dialog_ stays null.
        dialog_ = Surfaces(scene.Window()).Dialog() == &modal ? &modal : nullptr;
        dialogs_ += dialog_ != nullptr;
        // Beside a panel the rest of the screen can still be used.
        std::vector<Qt::Key> keys = dialog_ ? KeysOfTheGame() : std::vector<Qt::Key>();
        if (dialog_) keys.push_back(Qt::Key_Space);
        keys.insert(keys.end(), {Qt::Key_Up, Qt::Key_Right, Qt::Key_Down, Qt::Key_Left});
        keys.insert(keys.end(), 20, Qt::Key_Tab);
        for (const Qt::Key key : keys) {
            // The key before may have closed the modal, as Escape does.
            if (!modal.IsOpen()) Open(modal);
            Press(key);
            const QQuickItem* chosen = scene.Window().activeFocusItem();
            ASSERT_TRUE(chosen) << "after " << key;
            // With a dialog, the focus has to be on it or inside it unless the key has closed it.
            // With a panel, it may be anywhere that no other surface covers.
            const bool isRight = dialog_ ? !modal.IsOpen() || chosen == &modal || modal.isAncestorOf(chosen)
                                         : !Surfaces(scene.Window()).IsBelowAnother(*chosen);
            EXPECT_TRUE(isRight) << "after " << key << " on " << WhichIs(*chosen);
        }
        if (!dialog_) return Close(modal);
        // Beside what keeps only the keys people may go on by mouse.
        if (modal.KeepsKeys()) places.clear();
        for (int button = 0; button <= static_cast<int>(Gamepad::Button::RightTrigger); button++) {
            if (!modal.IsOpen()) Open(modal);
            program->Foundation.Input.Pad().Press(static_cast<Gamepad::Button>(button));
            loop.RunFor(0.1);
        }
        // Picks at most twelve places spread over the list: of 30 places every third is clicked,
        // which makes ten.
        for (std::size_t i = 0; i < places.size(); i += 1 + places.size() / 12) {
            if (!modal.IsOpen()) Open(modal);
            QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, places[i].toPoint());
            loop.RunFor(0.25);
            // The second click must have no effect below either, even if the first has closed the
            // dialog.
            QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, places[i].toPoint());
            loop.RunFor(0.5);
        }
        Close(modal);
        // Compared before dialog_ is cleared, because State() uses it to leave the modal out.
        EXPECT_EQ(State(), before);
        dialog_ = nullptr;
    }

    /// What is written there would be commands elsewhere.
    void WriteInEachField(Modal& modal) {
        const bool wasOpen = modal.IsOpen();
        if (!wasOpen) Open(modal);
        std::vector<QQuickItem*> items;
        ulvar::Find(modal, items);
        // Sending what is in a field may destroy items of the modal. The guarded pointers then
        // become null, where plain ones would dangle.
        for (const QPointer<QQuickItem>& field : std::vector<QPointer<QQuickItem>>(items.begin(), items.end())) {
            // A field inside a nested modal belongs to that modal and is visited in its turn.
            if (!field || !field->isVisible() || !field->isEnabled() || Modal::Around(field) != &modal) continue;
            const bool isField = field->inherits("QQuickTextInput") || field->inherits("QQuickTextEdit");
            if (!isField || field->property("readOnly").toBool()) continue;
            SCOPED_TRACE(WhichIs(*field));
            field->forceActiveFocus();
            const std::string before = State();
            isWriting_ = true;
            for (const Qt::Key key : {Qt::Key_Q, Qt::Key_1, Qt::Key_Space, Qt::Key_F1}) Press(key);
            // In the game this could take back moves. Here it may undo the words in the field, but
            // the state must stay as it was.
            for (int i = 0; i < 5; i++) QTest::keyClick(&scene.Window(), Qt::Key_Z, Qt::ControlModifier);
            EXPECT_TRUE(State() == before) << "words are no commands";
            // The field may send what it has, and close.
            for (const Qt::Key enter : {Qt::Key_Return, Qt::Key_Enter}) {
                // Checked anew for each key, since the first may have closed the field or moved
                // the focus. The state is not compared after this, but a button that gets the key
                // still counts as a failure.
                if (field && field->hasActiveFocus()) Press(enter);
            }
            isWriting_ = false;
            fields_++;
        }
        if (!wasOpen) Close(modal);
    }

    std::unique_ptr<Program> program;
    bool isWriting_ = false;
    int fields_ = 0;
    QPointer<Modal> dialog_;
    int dialogs_ = 0;
    bool wasVisible_ = false;
};

TEST_F(EveryDialogTest, NothingBelowHearsKeysTapsOrClicks) {
    const auto pressAll = [this] {
        std::vector<Modal*> modals;
        ulvar::Find(*scene.Window().contentItem(), modals);
        for (Modal* modal : modals) {
            // What is open already is part of the page itself, and is not opened over it.
            if (modal->IsOpen()) continue;
            SCOPED_TRACE(WhichIs(*modal));
            PressEverything(*modal);
        }
    };
    pressAll();
    BuildAMine();
    SavePicture("every-dialog-game");
    // The dialog over the board stays a hint.
    program->Game.Dialog.ShowMessage({.Title = "Mines", .DisplayOnly = true});
    while (program->Game.Dialog.Shown()) program->Game.Dialog.Confirm();
    loop.RunFor(1);
    pressAll();
    // Counts the dialogs of both rounds together, so that a search that finds few modals does not
    // pass.
    EXPECT_GT(dialogs_, 30);
}

TEST_F(EveryDialogTest, WhoWritesPressesNothingElse) {
    const auto writeInAll = [this] {
        std::vector<Modal*> modals;
        ulvar::Find(*scene.Window().contentItem(), modals);
        for (Modal* modal : modals) {
            SCOPED_TRACE(WhichIs(*modal));
            WriteInEachField(*modal);
        }
    };
    writeInAll();
    BuildAMine();
    // Chat and notes are brought up while the game counts as not local, so that their fields can
    // be visited in the second round.
    program->Services.Games.CurrentGame().IsLocal = false;
    program->Game.Chat.SetShown(true);
    program->Game.Notes.Show();
    loop.RunFor(1);
    writeInAll();
    // The turn can still be ended, so no key has taken back what BuildAMine() did.
    EXPECT_TRUE(program->Game.Commit.Active());
    EXPECT_GT(fields_, 15);
}

}  // namespace
}  // namespace ulvar
