#pragma once

#include "client/core/Manager.h"
#include "client/online/diagnostics/GameDownloader.h"
#include "client/online/hub/CoreHub.h"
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
/// Up twice, then Page Down twice. What touches other people or accounts is for administrators alone.
class DebugViewManager : public Manager, public ports::DebugViewManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(bool shown READ IsShown NOTIFY changed)
    Q_PROPERTY(bool developer READ Developer NOTIFY changed)
    Q_PROPERTY(QList<ulvar::DebugLine> lines READ Lines NOTIFY changed)
    Q_PROPERTY(QString platform READ PlatformHost NOTIFY changed)
    Q_PROPERTY(QString marker READ Marker NOTIFY changed)
    Q_PROPERTY(bool newAccounts READ MakesNewAccounts NOTIFY changed)

public:
    explicit DebugViewManager(CoreHub& hub);

    bool Developer() const override { return developer_; }
    std::optional<int> FixedSeed() const override { return seed_; }

    bool IsShown() const { return shown_; }
    const QList<DebugLine>& Lines() const { return lines_; }
    QString PlatformHost() const;
    /// Tells testers which build they see, while it plays on a platform for tests.
    QString Marker() const;
    bool MakesNewAccounts() const;

    Q_INVOKABLE void toggle();
    Q_INVOKABLE void setSeed(const QString& text);
    Q_INVOKABLE void sendHeartbeat();
    Q_INVOKABLE void backToMenu();

    // For administrators
    Q_INVOKABLE void sendReport();
    Q_INVOKABLE void fillResources() { Answer(Enumerated::MaxResources); }
    Q_INVOKABLE void fillPower() { Answer(Enumerated::MaxPower); }
    Q_INVOKABLE void kickPlayer();
    /// Of the tournament that is on screen, if the user hosts it.
    Q_INVOKABLE void acceptInvites();
    Q_INVOKABLE void setFastQueue(bool isWaiting);
    Q_INVOKABLE void spoilToken();
    Q_INVOKABLE void setNewAccounts(bool on);
    /// Starts the program anew, on another platform. The run after that is on the usual one again.
    Q_INVOKABLE void restartOn(const QString& host);

    Q_INVOKABLE void fetchGame(const QString& id);
    Q_INVOKABLE void fetchReported(const QString& id);
    Q_INVOKABLE void showReplay(const QString& id);
    Q_INVOKABLE void copyGame();
    Q_INVOKABLE void deleteGames();

    bool eventFilter(QObject* object, QEvent* event) override;

Q_SIGNALS:
    void changed();

private:
    void AskWhetherAdministrator();
    void ReadLog();
    void Answer(Enumerated choice);

    CoreHub& hub_;
    GameDownloader downloader_;
    bool developer_ = false;
    bool isAsked_ = false;
    bool shown_ = false;
    QList<DebugLine> lines_;
    std::optional<int> seed_;
    std::size_t keysPressed_ = 0;
    double lastKey_ = 0;
    FrameTask reading_;
};

}  // namespace ulvar
