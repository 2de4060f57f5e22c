#pragma once

#include "client/core/Manager.h"
#include "client/online/diagnostics/GameDownloader.h"
#include "client/online/diagnostics/TrialCalls.h"
#include "client/ports/online/Diagnostics.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// A line of the log, as the console shows it.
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

/// A panel for developers and testers, with the log and what helps to try things out. A sequence of keys opens it: Page
/// Up twice, then Page Down twice; administrators have a button on phones. What touches other people or accounts is for
/// administrators alone: the platform is asked once for each account, and again when T is pressed here.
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
    /// Only the log is left, and clicks go through it.
    bool IsMinimized() const { return minimized_; }
    const QList<DebugLine>& Lines() const { return lines_; }
    QString PlatformHost() const;
    /// Tells testers which build they see, while it plays on a platform for tests.
    QString Marker() const;
    bool ShowsMarker() const { return showsMarker_; }
    void ShowMarker(bool show);
    bool MakesNewAccounts() const;
    /// With the account of the desktop's store, and not by e-mail.
    bool UsesStoreSignIn() const;
    bool HasDesktopView() const;
    bool PlaysSuperFast() const;
    /// Where the focus may go, for those who steer.
    bool LogsFocus() const;
    /// On this machine, where developers read what is sent.
    bool UsesProxy() const;
    TrialCalls* Calls() { return &calls_; }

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
    /// The computer plays for the user, or no longer does, on this device.
    Q_INVOKABLE void switchSeat();
    Q_INVOKABLE void kickPlayer();
    /// Of the tournament that is on screen, if the user hosts it.
    Q_INVOKABLE void acceptInvites();
    Q_INVOKABLE void setFastQueue(bool isWaiting);
    Q_INVOKABLE void spoilToken();
    Q_INVOKABLE void setNewAccounts(bool on);
    Q_INVOKABLE void setStoreSignIn(bool on);
    Q_INVOKABLE void setProxy(bool on);
    /// In another game of the platform, besides this one.
    Q_INVOKABLE void appearIn(const QString& gamePrefix);
    /// Starts the program anew, on another platform. The run after that is on the usual one again.
    Q_INVOKABLE void restartOn(const QString& host);

    Q_INVOKABLE void fetchGame(const QString& id);
    Q_INVOKABLE void fetchRanked(const QString& id);
    Q_INVOKABLE void showLastTurn();
    Q_INVOKABLE void fetchReported(const QString& id);
    Q_INVOKABLE void showReplay(const QString& id);
    Q_INVOKABLE void copyGame();
    /// To a file that nobody reads back, just as the game is now.
    Q_INVOKABLE void dumpGame();
    /// Puts the game on screen anew, just as it is here.
    Q_INVOKABLE void reloadGame();
    Q_INVOKABLE void deleteGames();

    bool eventFilter(QObject* object, QEvent* event) override;

Q_SIGNALS:
    void changed();

private:
    void AskWhetherAdministrator();
    void ReadLog();
    void Answer(Enumerated choice);

    CoreHub& hub_;
    TrialCalls calls_;
    GameDownloader downloader_;
    bool developer_ = false;
    /// The platform has been asked.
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
