#pragma once

#include "client/online/hub/CoreHub.h"
#include "client/ports/online/Diagnostics.h"

namespace ulvar {

/// A report: the user's words, the log, the device, and a game of this device if one is on screen. Nothing secret is in
/// any of them.
class LogUploader : public QObject, public ports::LogUploader {
public:
    explicit LogUploader(CoreHub& hub) : hub_(hub) {}

    /// People who are not signed in are asked first.
    Promise<QString> TryUploadLog(const QString& text) override;
    Promise<QString> UploadLog(const QString& text) override;

private:
    CoreHub& hub_;
};

}  // namespace ulvar
