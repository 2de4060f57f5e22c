/*
 * Runs the panel for testers: a filter on the window's key events opens it, a task that renews
 * itself copies the log into it, and QML calls the tools. What QML reads is announced through one
 * shared signal, changed. The platform's reply to IsAdminAccount sets developer_ and sign-out
 * clears it. The tools for administrators test developer_ themselves before they act, whatever the
 * panel shows; others, such as the seed, the heartbeat and the way back to the menu, work for
 * everybody.
 */
#include "client/online/diagnostics/DebugViewManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/DeviceClock.h"
#include "client/core/Options.h"
#include "client/core/Texts.h"
#include "client/foundation/input/FocusManager.h"
#include "client/online/hub/BackendAddress.h"
#include "client/online/hub/Presence.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Options.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "client/stage/Scene.h"

#include <QGuiApplication>
#include <QKeyEvent>
#include <QNetworkProxy>
#include <QProcess>

namespace ulvar {

namespace {

// The keys in the order in which they must come. keysPressed_ is the index of the next one
// expected, so it must stay below the size of this array.
constexpr std::array Keys{Qt::Key_PageUp, Qt::Key_PageUp, Qt::Key_PageDown, Qt::Key_PageDown};
constexpr double SecondsBetweenKeys = 2;
constexpr double SecondsBetweenReadings = 0.5;
constexpr qsizetype MostLines = 100;
constexpr quint16 PortOfProxy = 8888;

// T asks the platform again, so eventFilter has to tell a letter meant for a text field from the
// shortcut. Without a focused item nobody is typing.
bool IsTyping() {
    const QQuickItem* focus = Scene::Instance().Window().activeFocusItem();
    return focus && focus->flags().testFlag(QQuickItem::ItemAcceptsInputMethod);
}

}  // namespace

DebugViewManager::DebugViewManager(CoreHub& hub, WebServiceHelper& web) : hub_(hub), calls_(hub, web) {
    connect(&hub, &CoreHub::connected, this, [this] {
        // exchange() sets the flag and returns its old value, so only the first connection for an
        // account asks. A reconnection finds the flag set and asks nothing.
        if (!std::exchange(isAccountKnown_, true)) AskWhetherAdministrator();
    });
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        // Rights belong to the account, not to the device. Clearing isAccountKnown_ makes the next
        // connection ask again for whoever signs in then.
        isAccountKnown_ = developer_ = shown_ = false;
        appearance_.Cancel();
        Q_EMIT changed();
    });
    // Without a scene there is no window to watch, so neither the key sequence nor T has an
    // effect; toggle() can still be called directly.
    if (Scene* scene = Scene::InstanceOrNull()) scene->Window().installEventFilter(this);
}

void DebugViewManager::AskWhetherAdministrator() {
    hub_.Call(SocialCalls::IsAdminAccount).Done(this, [this](const BoolSignal& reply) {
        // A "no" leaves developer_ as it was, since only sign-out clears it.
        if (!reply.Value) return;
        Db::LogInfo("Admin access confirmed.");
        developer_ = true;
        Q_EMIT changed();
    });
}

// The panel

bool DebugViewManager::eventFilter(QObject*, QEvent* event) {
    // The filter returns false on every path: it only watches, and the keys still reach the item
    // they are meant for.
    if (event->type() != QEvent::KeyPress && event->type() != QEvent::KeyRelease) return false;
    const int key = static_cast<QKeyEvent*>(event)->key();
    if (event->type() == QEvent::KeyRelease) {
        if (key == Qt::Key_T && shown_ && !IsTyping()) AskWhetherAdministrator();
        return false;
    }
    const double now = FrameLoop::Instance().Now();
    // The gap is measured from the last key that matched. Presses at 0, 1 and 2.5 seconds have
    // gaps of 1 and 1.5, so the count goes on. A press at 5 seconds comes 2.5 later: the count
    // falls to 0 and that press is then tested as the first key.
    if (now - lastKey_ > SecondsBetweenKeys) keysPressed_ = 0;
    // A wrong key neither resets the count nor renews the time, so Page Up, A, Page Up still
    // counts as two.
    if (key != Keys[keysPressed_]) return false;
    lastKey_ = now;
    if (++keysPressed_ == Keys.size()) {
        // Keeps the index in range: at 4 the next press would read past the end of Keys.
        keysPressed_ = 0;
        toggle();
    }
    return false;
}

void DebugViewManager::toggle() {
    // A minimized panel is opened to its full size instead of being closed: shown and minimized
    // gives true. Shown in full gives false.
    shown_ = !shown_ || minimized_;
    minimized_ = false;
    // Ends the chain of readings when the panel closes, as ReadLog would otherwise keep renewing
    // itself.
    reading_.Cancel();
    if (shown_) ReadLog();
    Q_EMIT changed();
}

void DebugViewManager::minimize() {
    minimized_ = true;
    Q_EMIT changed();
}

void DebugViewManager::ReadLog() {
    // The next reading is planned before the early returns below. The chain therefore goes on
    // while readsLog_ is off or the log stands still, and lines appear again soon after readsLog_
    // is switched on.
    reading_ = FrameLoop::Instance().After(SecondsBetweenReadings, this, [this] { ReadLog(); });
    if (!readsLog_) return;
    QList<DebugLine> lines;
    for (const ConsoleLogEntry& entry : Db::RecentEntries()) {
        // Warnings are many, and testers look for errors.
        if (entry.Type.starts_with("Warning")) continue;
        lines.push_back({ToCalendar(entry.Time).toLocalTime().toString("HH:mm:ss"),
                         QString::fromStdString(entry.Condition), QString::fromStdString(entry.Trace),
                         entry.Type.starts_with("Error")});
    }
    // last() may not be asked for more lines than there are, hence the test. Of 130 lines the
    // first 30 are dropped.
    if (lines.size() > MostLines) lines = lines.last(MostLines);
    // changed makes QML read many properties anew, so it isn't sent twice a second for a log that
    // is the same.
    if (lines == lines_) return;
    lines_ = lines;
    Q_EMIT changed();
}

void DebugViewManager::setSeed(const QString& text) {
    bool isNumber = false;
    const int number = text.toInt(&isNumber);
    // The text 42 fixes the seed at 42. Text that is no whole number within the range of int, such
    // as 4x or an empty field, removes the fixed seed.
    seed_ = isNumber ? std::optional(number) : std::nullopt;
}

void DebugViewManager::sendHeartbeat() {
    Db::LogInfo("Heartbeat request sent");
    hub_.Call(SocialCalls::Heartbeat).Fail([](const EmptySignal& reply) {
        Db::LogError("Heartbeat request failed: " + reply.Error.value_or(""));
    });
}

/// Returns to the menu from any state, even when a change of the screen never ends.
void DebugViewManager::backToMenu() {
    ports::LoadingBlockerManager::Instance().HideBlock();
    ports::TransitionQueueManager::Instance().CancelPlaying();
    Lifecycle::CloseGameAndGoToMainMenu();
}

// For administrators

void DebugViewManager::sendReport() {
    if (!developer_) return;
    // Calls UploadLog and not TryUploadLog, so no question about signing in comes up.
    ports::LogUploader::Instance()
        .UploadLog("Sent through debug view.")
        .Done([] { Db::LogInfo("Bug report sent."); })
        .Fail([](const QString&) { Db::LogError("Bug report could not be sent."); });
}

void DebugViewManager::Answer(Enumerated choice) {
    const GameData* game = GameHolder::Instance().CurrentGameOrNull();
    const Guid player = ports::PlayerInfoManager::Instance().FocusPlayer();
    // The game is tested before its players are read. The focused player must be one of this
    // device's own, so nothing is requested for somebody else's seat.
    if (!developer_ || !game || !Contains(game->LocalPlayers, player)) return;
    MessageManager::Instance().RequestCompleteEnumList(player, {choice}, game->Data->Id);
}

void DebugViewManager::switchSeat() {
    const GameData* game = GameHolder::Instance().CurrentGameOrNull();
    // Without a game the seat is null too, so the test of seat below also protects the access to
    // game->IsLocal.
    Player* seat = game ? game->Data->Players.Find(ports::PlayerInfoManager::Instance().FocusPlayer()) : nullptr;
    if (!developer_ || !seat || !game->IsLocal) return;
    seat->IsAI = !seat->IsAI;
    reloadGame();
}

void DebugViewManager::kickPlayer() {
    const Guid gameId = GameHolder::Instance().CurrentGameGuid();
    if (developer_ && !gameId.IsEmpty()) hub_.Call(GameCalls::EndGameBecauseOfDueTime, GuidSignal::OfGame(gameId));
}

void DebugViewManager::acceptInvites() {
    if (!developer_) return;
    ReplyCompetitionInviteSignal reply;
    reply.CompetitionId = ports::TournamentManager::Instance().HostedTournament();
    reply.Accept = true;
    // An empty id means that there is no hosted tournament to accept invitations for, so nothing
    // is sent.
    if (reply.CompetitionId.IsEmpty()) return Db::LogError("No tournament found.");
    hub_.Call(TournamentCalls::AcceptPendingInvites, reply)
        .Done([] { Db::LogInfo("All invites accepted."); })
        .Fail([](const EmptySignal& answer) { Db::LogError("Invites not accepted: " + answer.Error.value_or("")); });
}

void DebugViewManager::setFastQueue(bool isWaiting) {
    if (developer_) ports::MatchmakingSelectManager::Instance().SetFastQueue(isWaiting);
}

void DebugViewManager::spoilToken() {
    if (developer_) ports::HalvexIdentityManager::Instance().InvalidateAccessToken();
}

void DebugViewManager::dumpGame() {
    if (developer_) ports::MainGameScreenManager::Instance().SaveJsonOfGame();
}

void DebugViewManager::reloadGame() {
    const GameData* game = GameHolder::Instance().CurrentGameOrNull();
    if (!developer_ || !game) return;
    // The callback runs after the transition, when another game may be current. It therefore holds
    // Data and IsLocal themselves and not the pointer to the GameData.
    ports::TransitionQueueManager::Instance()
        .Play("ToLoadingScreen")
        .Always(this,
                [game = game->Data, isLocal = game->IsLocal] { Lifecycle::DisplayReloadGameAsItIs(game, isLocal); });
}

bool DebugViewManager::MakesNewAccounts() const { return Options<LoginOptions>().AlwaysNewUser; }

void DebugViewManager::setNewAccounts(bool on) {
    if (!developer_) return;
    Options<LoginOptions>().AlwaysNewUser = on;
    // The present session began under the old setting, so it is ended and the choice counts from
    // the next sign-in.
    ports::HalvexIdentityManager::Instance().Logout();
    Q_EMIT changed();
}

bool DebugViewManager::UsesStoreSignIn() const { return !Options<LoginOptions>().DisableSteam; }

void DebugViewManager::setStoreSignIn(bool on) {
    if (!developer_) return;
    // The option is stored as a negative, so on = true writes DisableSteam = false.
    Options<LoginOptions>().DisableSteam = !on;
    ports::HalvexIdentityManager::Instance().Logout();
    Q_EMIT changed();
}

bool DebugViewManager::UsesProxy() const {
    return QNetworkProxy::applicationProxy().type() == QNetworkProxy::HttpProxy;
}

void DebugViewManager::setProxy(bool on) {
    if (!developer_) return;
    // This also drops a proxy set earlier, so switching off needs nothing more and UsesProxy()
    // then returns false. It has to come first, because setApplicationProxy() in turn replaces the
    // system's configuration.
    QNetworkProxyFactory::setUseSystemConfiguration(true);
    if (on) QNetworkProxy::setApplicationProxy({QNetworkProxy::HttpProxy, "127.0.0.1", PortOfProxy});
    Q_EMIT changed();
}

void DebugViewManager::appearIn(const QString& gamePrefix) {
    // An earlier appearance ends even when the prefix is empty, so an empty text is the way to
    // stop it.
    appearance_.Cancel();
    if (developer_ && !gamePrefix.isEmpty()) appearance_ = AppearIn(gamePrefix, hub_);
}

bool DebugViewManager::HasDesktopView() const { return ports::DesktopViewManager::Instance().DesktopViewEnabled(); }

void DebugViewManager::setDesktopView(bool on) {
    ports::DesktopViewManager::Instance().ToggleClicked(on);
    Q_EMIT changed();
}

bool DebugViewManager::PlaysSuperFast() const { return ports::OptionsManager::Instance().SuperFastPlayMode(); }

void DebugViewManager::playSuperFast(bool on) {
    ports::OptionsManager::Instance().SetSuperFastPlayMode(on);
    Q_EMIT changed();
}

bool DebugViewManager::LogsFocus() const {
    // The property can be read without a focus manager; it then counts as switched off.
    const FocusManager* focus = FocusManager::InstanceOrNull();
    return focus && focus->LogFocus;
}

void DebugViewManager::logFocus(bool on) {
    FocusManager::Instance().LogFocus = on;
    Q_EMIT changed();
}

void DebugViewManager::ShowMarker(bool show) {
    showsMarker_ = show;
    Q_EMIT changed();
}

QString DebugViewManager::PlatformHost() const {
    return QUrl(Options<ConnectionOptions>().ApiSettings.CoreHub).authority();
}

QString DebugViewManager::Marker() const {
    const QString host = PlatformHost();
    // Looks for parts of the host, so any host with "dev" somewhere in it counts as one for tests.
    // Of the machine's name six characters are shown: "workshop-3" becomes "worksh".
    const bool isForTests = host.contains("dev") || host.contains("localhost");
    return isForTests ? Translate("Developer/Marker").arg(QSysInfo::machineHostName().left(6)) : QString();
}

void DebugViewManager::restartOn(const QString& host) {
    if (!developer_ || host.isEmpty()) return;
    // The choice must be stored before the new process starts, or that process could miss it. This
    // client quits only if the start succeeds, so after a failure the user still has a running
    // client.
    BackendAddress::ChooseForNextStart(host);
    if (QProcess::startDetached(QCoreApplication::applicationFilePath(), {})) QGuiApplication::quit();
}

}  // namespace ulvar
