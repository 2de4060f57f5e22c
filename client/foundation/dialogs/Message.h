#pragma once

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"

namespace ulvar {

/// Covers the screen with a plain text until the user has read it. Then `afterwards` is called, and the next one comes.
inline void ShowMessage(const QString& text, std::function<void()> afterwards = {}) {
    ports::LoadingBlockerManager::Instance().ShowBlock(
        {.Text = text, .Button = Translate("Generic/Ok"), .Action = std::move(afterwards), .Forced = true});
}

/// Shows a short text that disappears by itself, while the user can go on.
inline void ShowNotice(const QString& text) { ports::NotificationsManager::Instance().NewNotification(text); }

}  // namespace ulvar
