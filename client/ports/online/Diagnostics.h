#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"

#include <QString>
#include <functional>
#include <optional>

namespace ulvar::ports {

class ReportBugManager : public Port<ReportBugManager> {
public:
    /// Opens the form in which the user writes a bug report. Resolves when the report has been sent or sending has
    /// failed.
    virtual Promise<> Show(const QString& text) { return Resolved(); }
    /// Logs an error and marks the menu's button for bug reports. It sends nothing.
    virtual Promise<> SendBugSilent(const QString& text) { return Resolved(); }
    /// Opens the form behind the parental lock.
    virtual void ShowWithoutPromise(const QString& text) {}
    /// What happens when a tester writes the hidden word for automatic matchmaking into the form.
    std::function<void()> AutoMatchMakeAction;
};

/// Sends a bug report to the platform, with the log and the game on screen.
class LogUploader : public Port<LogUploader> {
public:
    /// Sends a report and covers the screen meanwhile. A user who isn't signed in is asked to sign in first. A
    /// rejection's value is the reason.
    virtual Promise<QString> TryUploadLog(const QString& text) { return Rejected(QString()); }
    /// Sends a report like TryUploadLog, but asks nothing.
    virtual Promise<QString> UploadLog(const QString& text) { return Rejected(QString()); }
};

class DebugViewManager : public Port<DebugViewManager> {
public:
    /// Whether the platform knows the signed-in account as an administrator's.
    virtual bool Developer() const { return false; }
    /// The random seed for new local games, if a developer has set one.
    virtual std::optional<int> FixedSeed() const { return {}; }
};

}  // namespace ulvar::ports
