/*
 * Reacts to what the platform says about the account and about itself: a missing consent, a
 * reached limit, a failure or an achievement. `ListenToService` ties each message to its handler.
 * The handlers keep no state of their own and read settings and the open game when they run.
 */
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/Db.h"
#include "client/core/Options.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/ServiceMessages.h"

/// News about the account, its limits, and failures of the platform.
namespace ulvar {

using namespace PushedNews;

namespace {

void HearOfMissingConsent(const NotifyNotSignedPrivacyAgreement& message) {
    // A consent that is already stored on this device is sent again without asking. With no stored
    // value the default 0 leads on to the dialog.
    if (Prefs().GetInt(pref::PrivacySigned, 0) == 1) {
        SignPrivacyPolicySignal consent;
        consent.AcceptPrivacyPolicy = true;
        ports::Platform::Instance().Report(SocialCalls::SignPrivacyPolicy, consent);
    } else if (HasPublisher() || message.MissingPrivacy) {
        // The licence is asked for only with a publisher, the privacy policy whenever it is
        // missing.
        ports::PrivacySignerManager::Instance().Init({.Licence = HasPublisher() && message.MissingEula,
                                                      .PrivacyPolicy = message.MissingPrivacy,
                                                      .AsksForConsent = true});
    }
}

QString Describe(const NotifyLimitReachedMessage& message) {
    switch (message.ErrorCode) {
    case LimitCodes::Friends: return Translate("Notifications/LimitOfFriends").arg(message.Limit);
    case LimitCodes::Games: return Translate("Notifications/LimitOfGames").arg(message.Limit);
    }
    // Codes without a case of their own get a general text, which leaves out the number.
    return Translate("Notifications/LimitReached");
}

void HearOfFailure(const NotifyServerException& message) {
    const QString text = ToQString(message.ErrorMessage);
    Db::LogError("Halvex Exception:" + text);
    ports::SoundManager::Instance().Play("Error");
    // A local game doesn't depend on the platform, so the failure is logged and heard but doesn't
    // interrupt it.
    if (ports::LPManager::Instance().CurrentGameIsLocal) return;

    const bool startsGame = ports::MenuScreenManager::Instance().AutoMatchMake();
    // Closing the dialog restarts the program only if the same game is still open, or still none,
    // as when the failure came.
    ShowMessage(startsGame ? text : Translate("Menu/GameError"), [gameId = GameHolder::Instance().CurrentGameGuid()] {
        if (gameId == GameHolder::Instance().CurrentGameGuid()) Lifecycle::RestartApp();
    });
}

void HearOfAchievement(const NotifyAchievementUnlocked& message) {
    const QString game = ToQString(message.GameUniqueIdentifier);
    // Achievements are pushed for other games on the platform, too, and those aren't unlocked
    // here.
    if (game != ParameterHolder::Prefix) return;
    ports::AchievementsManager::Instance().UnlockAchievement(message.AchievementType.value());
}

}  // namespace

void PushedNews::ListenToService() {
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<NotifyNotSignedPrivacyAgreement>(
        [](const auto& message, bool) { HearOfMissingConsent(message); });
    messages.AddListener<NotifyLimitReachedMessage>([](const auto& message, bool) { ShowMessage(Describe(message)); });
    messages.AddListener<NotifyServerException>([](const auto& message, bool) { HearOfFailure(message); });
    messages.AddListener<NotifyAchievementUnlocked>([](const auto& message, bool) { HearOfAchievement(message); });
}

}  // namespace ulvar
