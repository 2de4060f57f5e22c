#pragma once

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"

namespace ulvar {

/// Covers the screen until people have read the text, which is shown without mark-up. Nothing replaces it, and the next
/// message waits for its end.
inline void ShowMessage(const QString& text, std::function<void()> afterwards = {}) {
    ports::LoadingBlockerManager::Instance().ShowBlock(text, Translate("Generic/Ok"), std::move(afterwards), 0, true);
}

/// Says something beside whatever people do. It goes by itself.
inline void ShowNotice(const QString& text) { ports::NotificationsManager::Instance().NewNotification(text); }

}  // namespace ulvar
