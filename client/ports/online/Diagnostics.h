#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"

#include <QString>
#include <functional>
#include <optional>

namespace ulvar::ports {

class ReportBugManager : public Port<ReportBugManager> {
public:
    /// Lets people tell what went wrong. Resolves when their report has been sent, or has failed.
    virtual Promise<> Show(const QString& text) { return Resolved(); }
    /// Lets the menu point at its bug report; nothing is sent. Resolves when everybody has heard of it.
    virtual Promise<> SendBugSilent(const QString& text) { return Resolved(); }
    virtual bool Shown() const { return false; }
    /// The same, behind the parental lock.
    virtual void ShowWithoutPromise(const QString& text) {}
    /// What a hidden word of testers does.
    std::function<void()> AutoMatchMakeAction;
};

/// Takes a report, with the log and the game on screen, to the platform.
class LogUploader : public Port<LogUploader> {
public:
    /// Asks people who are not signed in whether they want to be, and covers the screen while it sends. The value says
    /// why it was rejected.
    virtual Promise<QString> TryUploadLog(const QString& text) { return Rejected(QString()); }
    /// The same without a question.
    virtual Promise<QString> UploadLog(const QString& text) { return Rejected(QString()); }
};

class DebugViewManager : public Port<DebugViewManager> {
public:
    /// The platform knows the signed-in account as an administrator's.
    virtual bool Developer() const { return false; }
    /// New games on this device begin with it, if it is there.
    virtual std::optional<int> FixedSeed() const { return {}; }
};

}  // namespace ulvar::ports
