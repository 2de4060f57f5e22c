#pragma once

#include "client/core/Texts.h"
#include "client/core/Visit.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/online/Platform.h"

namespace ulvar {

/// Covers the screen with a plain text until the user has read it. Then `afterwards` is called, and the next one comes.
inline void ShowMessage(const QString& text, std::function<void()> afterwards = {}) {
    ports::LoadingBlockerManager::Instance().ShowBlock(
        {.Text = text, .Button = Translate("Generic/Ok"), .Action = std::move(afterwards), .Forced = true});
}

/// The text that explains a failure, unless a lost answer is the reason. Then nobody knows whether the call has failed.
inline QString UnlessLost(const QString& text) {
    return ports::Platform::IsAnswerLost() ? Translate("Account/Unreachable") : text;
}

/// Shows a short text that disappears by itself, while the user can go on.
inline void ShowNotice(const QString& text) {
    ports::NotificationsManager::Instance().NewNotification(UnlessLost(text));
}

/// Asks a question that closes without an answer when the visit ends.
inline Promise<bool> AskDuring(const Visit& visit, const ports::YesNoActionPanelManager::Question& question) {
    const Promise<bool> answer = ports::YesNoActionPanelManager::Instance().Show(question);
    QObject::connect(visit, &QObject::destroyed, [answer] {
        if (!answer.IsFulfilled()) ports::YesNoActionPanelManager::Instance().Hide();
    });
    return answer;
}

}  // namespace ulvar
