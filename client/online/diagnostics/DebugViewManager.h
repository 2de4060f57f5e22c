#pragma once

#include "client/core/Manager.h"
#include "client/online/diagnostics/GameDownloader.h"
#include "client/online/diagnostics/TrialCalls.h"
#include "client/ports/online/Diagnostics.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

struct DebugLine {
    Q_GADGET
    Q_PROPERTY(QString time MEMBER Time)
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString trace MEMBER Trace)
    Q_PROPERTY(bool isError MEMBER IsError)

public:
    QString Time;
    QString Text;
    QString Trace;
    bool IsError = false;
    bool operator==(const DebugLine&) const = default;
};

/// A panel for developers and testers, with the log and tools to try things out. It opens when Page Up is pressed twice
/// and then Page Down twice; on phones administrators have a button. Tools that touch other players or accounts are for
/// administrators only. The platform tells once for each account whether it is an administrator's, and again when T is
/// pressed while the panel is open.
class DebugViewManager : public Manager, public ports::DebugViewManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(bool shown READ IsShown NOTIFY changed)
    Q_PROPERTY(bool minimized READ IsMinimized NOTIFY changed)
    Q_PROPERTY(bool developer READ Developer NOTIFY changed)
    Q_PROPERTY(QList<ulvar::DebugLine> lines READ Lines NOTIFY changed)
    Q_PROPERTY(bool readsLog MEMBER readsLog_ NOTIFY changed)
    Q_PROPERTY(ulvar::TrialCalls* calls READ Calls CONSTANT)
    Q_PROPERTY(ulvar::GameDownloader* games READ Games NOTIFY changed)
    Q_PROPERTY(QString platform READ PlatformHost NOTIFY changed)
    Q_PROPERTY(QString marker READ Marker NOTIFY changed)
    Q_PROPERTY(bool showsMarker READ ShowsMarker WRITE ShowMarker NOTIFY changed)
    Q_PROPERTY(bool newAccounts READ MakesNewAccounts NOTIFY changed)
    Q_PROPERTY(bool storeSignIn READ UsesStoreSignIn NOTIFY changed)
    Q_PROPERTY(bool desktopView READ HasDesktopView NOTIFY changed)
    Q_PROPERTY(bool superFast READ PlaysSuperFast NOTIFY changed)
    Q_PROPERTY(bool proxy READ UsesProxy NOTIFY changed)
    Q_PROPERTY(bool logsFocus READ LogsFocus NOTIFY changed)

public:
    DebugViewManager(CoreHub& hub, WebServiceHelper& web);

    bool Developer() const override { return developer_; }
    std::optional<int> FixedSeed() const override { return seed_; }

    bool IsShown() const { return shown_; }
    /// A minimized panel shows only the log, and clicks go through it.
    bool IsMinimized() const { return minimized_; }
    const QList<DebugLine>& Lines() const { return lines_; }
    QString PlatformHost() const;
    /// A text for testers that names the build and the machine. Empty unless the client plays on a platform for tests.
    QString Marker() const;
    bool ShowsMarker() const { return showsMarker_; }
    void ShowMarker(bool show);
    bool MakesNewAccounts() const;
    /// Whether the user signs in with an account of the desktop's store instead of an e-mail address.
    bool UsesStoreSignIn() const;
    bool HasDesktopView() const;
    bool PlaysSuperFast() const;
    bool LogsFocus() const;
    /// Whether requests go through a proxy on this machine, where developers can read them.
    bool UsesProxy() const;
    TrialCalls* Calls() { return &calls_; }
    /// Copies games to this device. Null unless the user is an administrator.
    GameDownloader* Games() { return developer_ ? &downloader_ : nullptr; }

    Q_INVOKABLE void toggle();
    Q_INVOKABLE void minimize();
    Q_INVOKABLE void setDesktopView(bool on);
    Q_INVOKABLE void playSuperFast(bool on);
    Q_INVOKABLE void logFocus(bool on);
    Q_INVOKABLE void setSeed(const QString& text);
    Q_INVOKABLE void sendHeartbeat();
    Q_INVOKABLE void backToMenu();

    // For administrators
    Q_INVOKABLE void sendReport();
    Q_INVOKABLE void fillResources() { Answer(Enumerated::MaxResources); }
    Q_INVOKABLE void fillPower() { Answer(Enumerated::MaxPower); }
    /// Lets the computer play the user's seat in a local game, or gives the seat back to the user.
    Q_INVOKABLE void switchSeat();
    Q_INVOKABLE void kickPlayer();
    /// Accepts all pending invitations to the tournament that is on screen. Only for its host.
    Q_INVOKABLE void acceptInvites();
    Q_INVOKABLE void setFastQueue(bool isWaiting);
    Q_INVOKABLE void spoilToken();
    Q_INVOKABLE void setNewAccounts(bool on);
    Q_INVOKABLE void setStoreSignIn(bool on);
    Q_INVOKABLE void setProxy(bool on);
    /// Shows the account as online in another game of the platform too.
    Q_INVOKABLE void appearIn(const QString& gamePrefix);
    /// Starts the client anew on another platform. The start after that is on the usual platform again.
    Q_INVOKABLE void restartOn(const QString& host);

    /// Saves the game on screen to a file for developers. The client never reads the file.
    Q_INVOKABLE void dumpGame();
    /// Loads the game's screen anew from the game's present state on this device.
    Q_INVOKABLE void reloadGame();

    bool eventFilter(QObject* object, QEvent* event) override;

private:
    void AskWhetherAdministrator();
    void ReadLog();
    void Answer(Enumerated choice);

    CoreHub& hub_;
    TrialCalls calls_;
    GameDownloader downloader_;
    bool developer_ = false;
    /// Whether the platform has been asked if the account is an administrator's.
    bool isAccountKnown_ = false;
    bool shown_ = false;
    bool minimized_ = false;
    bool readsLog_ = true;
    bool showsMarker_ = true;
    QList<DebugLine> lines_;
    std::optional<int> seed_;
    std::size_t keysPressed_ = 0;
    double lastKey_ = 0;
    FrameTask reading_;
    FrameTask appearance_;
};

}  // namespace ulvar
