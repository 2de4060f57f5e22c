#pragma once

#include "client/online/hub/CoreHub.h"
#include "client/ports/online/Diagnostics.h"

namespace ulvar {

/// Sends the platform a report: the user's words, the log, facts about the device, and the local game on screen, if
/// there is one. A report contains no secrets.
class LogUploader : public QObject, public ports::LogUploader {
public:
    explicit LogUploader(CoreHub& hub) : hub_(hub) {}

    /// Sends a report. A user who isn't signed in is first asked to sign in.
    Promise<QString> TryUploadLog(const QString& text) override;
    Promise<QString> UploadLog(const QString& text) override;

private:
    CoreHub& hub_;
};

}  // namespace ulvar
