#include "client/game/screen/Shortcuts.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/Gate.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/transitions/Tweener.h"
#include "client/game/decisions/Asked.h"
#include "client/game/decisions/Exchanges.h"
#include "client/game/history/HistoryPanelManager.h"
#include "client/game/panels/ActionBarManager.h"
#include "client/game/panels/GamePanelManager.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Options.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/stage/Scene.h"

#include <QCoreApplication>
#include <algorithm>

namespace ulvar {

namespace {

using Tabs = ports::GameTabsManager;

constexpr std::pair<Qt::Key, void (Tabs::*)()> TabKeys[] = {
    {Qt::Key_Q, &Tabs::OnRoundTabClicked},       {Qt::Key_W, &Tabs::OnResearchTabClicked},
    {Qt::Key_E, &Tabs::OnFederationsTabClicked}, {Qt::Key_R, &Tabs::OnActionsTabClicked},
    {Qt::Key_T, &Tabs::OnExchangTabClicked},     {Qt::Key_Z, &Tabs::OnUndoClicked},
    {Qt::Key_Y, &Tabs::OnUndoClicked},           {Qt::Key_U, &Tabs::OnHistoryTabClicked},
    {Qt::Key_I, &Tabs::OnInfoLayerClicked},      {Qt::Key_O, &Tabs::OnScoringTabClicked},
};

/// The key that the press means. Layouts with letters other than Latin ones, or with signs where the digits are on
/// other keyboards, have no key of that name. So the key's place counts there.
int KeyOf(const QKeyEvent& press) {
    // From the key that X11 gives the number 10.
    constexpr std::string_view places = "1234567890    QWERTYUIOP    ASDFGHJKL     ZXCVBNM";
    const int key = press.key();
    const std::size_t place = press.nativeScanCode() - 10;
    if (place >= places.size() || places[place] == ' ' || key > 0xffff) return key;
    const QChar sign(key);
    const bool isForDigit = QChar(places[place]).isDigit();
    const bool isOther = isForDigit ? !sign.isDigit() : sign.isLetter() && sign.script() != QChar::Script_Latin;
    return isOther ? places[place] : key;
}

/// Whether the press is held together with a key that gives it another meaning. Some keyboards, such as French ones,
/// write digits with Shift.
bool IsModified(const QKeyEvent& press) {
    const Qt::KeyboardModifiers held = press.modifiers() & ~Qt::KeypadModifier;
    const bool writesDigit = press.key() >= Qt::Key_0 && press.key() <= Qt::Key_9;
    if (held == Qt::ShiftModifier) return !writesDigit;
    return held && (held != Qt::ControlModifier || KeyOf(press) != Qt::Key_Z);
}

/// The seat that a key stands for, counted from `first`; -1 when the game has no such seat.
int SeatOf(int key, int first, const Game& game) {
    const int seat = key - first;
    return seat >= 0 && seat < static_cast<int>(game.PlayerGuidsSorted.size()) ? seat : -1;
}

ports::SmallProfileManager& SmallProfile() { return ports::SmallProfileManager::Instance(); }

bool ToggleProfile(int key, const Game& game) {
    const int seat = SeatOf(key, Qt::Key_F1, game);
    if (seat < 0) return false;
    SmallProfile().ShownFor() == game.PlayerGuidsSorted[seat] ? SmallProfile().Close()
                                                              : ports::GameScreen().ShowSmallProfile(seat);
    return true;
}

bool OpenPlayer(int key, const Game& game) {
    if (const int seat = SeatOf(key, Qt::Key_1, game); seat >= 0) {
        ports::PlayerInfoManager::Instance().GetPlayerInfo(game.PlayerGuidsSorted[seat]).ContentClicked();
        return true;
    }
    return ToggleProfile(key, game);
}

/// The open log, if it has the frame; null otherwise.
HistoryPanelManager* LogWithFrame() {
    if (!InputTypeHelper::Instance().IsLeading()) return nullptr;
    for (const QQuickItem* item = FocusManager::Instance().GetCurrentSelected(); item; item = item->parentItem()) {
        auto* log = item->property("manager").value<HistoryPanelManager*>();
        if (log && log->Shown()) return log;
    }
    return nullptr;
}

/// Closes what lies on top. When nothing does, the menu opens.
void GoBack(bool isSelecting) {
    if (ports::GameChatManager::Instance().Shown()) return ports::GameScreen().ToggleChatView();
    if (ports::NotesPanelManager& notes = ports::NotesPanelManager::Instance(); notes.Shown()) return notes.Hide();
    // The player has gone there to read, and wants to go on with what was begun on the board.
    if (HistoryPanelManager* log = LogWithFrame()) return log->close();
    if (isSelecting && ports::Bar().Cancel()) return;
    // A planet that the player only looks at closes after a large panel, and before the rings among which it lies.
    ports::PlanetDetailPanelManager& planet = ports::PlanetDetailPanelManager::Instance();
    if (planet.Shown() && !ports::Lessons().InTutorial()) {
        const auto large = GamePanelManager::LargePanels();
        const auto front = std::ranges::find_if(large, &ports::GamePanel::Shown);
        return front == large.end() ? planet.Hide() : (*front)->GoBack();
    }
    if (ports::Bar().Cancel() || ports::GamePanelManager::Instance().CloseTop()) return;
    ports::GameScreen().ToMenuView();
}

}  // namespace

bool Shortcuts::IsShown() const { return frame_.IsShown(); }

QString Shortcuts::Question() const { return bar_.Drawn().Question; }

bool Shortcuts::IsAnswer(const QString& name) const { return bar_.IsAnswer(name); }

bool Shortcuts::IsOffer(const QString& name) const {
    const Player* player = AskedPlayerOrNull();
    return name.startsWith("Track") ||
           (player && std::ranges::count(Exchanges::Of(*player), name, &Exchanges::Exchange::Name));
}

bool Shortcuts::IsSelecting() const {
    // When the game is over, the mint button has nothing to do with what the player chooses.
    const GameData* game = GameHolder::CurrentGameOrNull();
    const bool isOver = game && game->Data && game->Data->GamePhase == GamePhase::EndPhase;
    return bar_.Drawn().IsSelecting && !isOver;
}

bool Shortcuts::IsForWords() const {
    return ports::GameChatManager::Instance().Shown() || ports::NotesPanelManager::Instance().Shown();
}

bool Shortcuts::IsWaiting() const { return bar_.Drawn().IsWaiting; }

QString Shortcuts::Occasion() const {
    // Undo takes moves out of the history, but their answers stay counted. So the text is new after undo, too.
    const std::shared_ptr<const Game> game = ShownGame();
    const std::size_t done = game ? game->GameHistory.size() : 0;
    return QString("%1 %2 %3").arg(done).arg(MessageManager::Instance().NumAnswers).arg(Question());
}

int Shortcuts::Step() const { return IsSelecting() ? bar_.Drawn().Step : 0; }

bool Shortcuts::Hear(QKeyEvent& key) {
    constexpr std::array arrows{Qt::Key_Up, Qt::Key_Left, Qt::Key_Down, Qt::Key_Right};
    const bool isPress = key.type() == QEvent::KeyPress;
    if (IsShown() && std::ranges::count(arrows, key.key()) && !(isPress && IsForWords())) {
        QQuickItem* board = Scene::Instance().Find("Board");
        if (board) QCoreApplication::sendEvent(board, &key);
        return board;
    }
    return isPress && Use(key);
}

bool Shortcuts::Use(const QKeyEvent& press) {
    const int key = KeyOf(press);
    if (key == Qt::Key_R && press.modifiers() == (Qt::ControlModifier | Qt::ShiftModifier)) {
        ports::OptionsManager::Instance().ResetResolution();
        return true;
    }
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    if (!current || !current->Data || IsModified(press)) return false;
    const Modal* dialog = Gate::Dialog();
    // The key that has opened a profile closes it again, and the keys of other players open their profiles.
    const bool isProfile = !SmallProfile().ShownFor().IsEmpty() && (!dialog || dialog->objectName() == "SmallProfile");
    if (isProfile) return ToggleProfile(key, *current->Data);
    const bool closesLabels = key == Qt::Key_I && dialog && dialog->objectName() == "InfoLabels";
    if (closesLabels) return Tabs::Instance().OnInfoLayerClicked(), true;
    // Beside a hint, the player can write in the chat or the notes.
    if (dialog && !(dialog->KeepsKeys() && Gate::IsWriting())) return false;

    if (key == Qt::Key_Escape) return GoBack(bar_.IsSelecting()), true;
    if (ports::Lessons().InTutorial() || IsForWords()) return false;
    // Exchanges and undo aren't possible at an earlier moment.
    const bool isPast = ports::HistoryPanelManager::Instance().Moment() != nullptr;
    const bool undoes = key == Qt::Key_Z || key == Qt::Key_Y;
    if (isPast && (key == Qt::Key_T || undoes)) return false;
    // The other keys open panels, which have sounds of their own.
    if (key == Qt::Key_P || (undoes && ports::GameScreen().CanUndo())) ports::SoundManager::Instance().Play("Click");
    if (key == Qt::Key_P) return ports::GameScreen().ToggleChatView(), true;
    for (const auto& [tabKey, click] : TabKeys) {
        if (key == tabKey) return (Tabs::Instance().*click)(), true;
    }
    return OpenPlayer(key, *current->Data);
}

}  // namespace ulvar
