/*
 * Runs the dialog for the legal texts, which either asks for consent or just shows the texts as
 * accepted. `Init` sets its whole state, the user ticks texts, and `accept` stores the consent
 * here or reports it to the platform. A second panel shows a single text to read, independent of
 * the first.
 */
#include "client/menu/options/PrivacySignerManager.h"

#include "client/core/Preferences.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/online/Calls.h"

namespace ulvar {

void PrivacySignerManager::Init(const LegalTexts& texts) {
    shown_ = {texts.Licence, texts.PrivacyPolicy, texts.TermsOfUse};
    asks_ = texts.AsksForConsent;
    // Without a question all texts appear ticked.
    ticked_ = {!asks_, !asks_, !asks_};
    missing_ = {false, false, false};
    saveInPreferences_ = texts.StaysHere;
    isPutOff_ = false;
    Q_EMIT changed();
    tweener_.Enter();
}

void PrivacySignerManager::tick(int text, bool on) {
    ticked_[text] = on;
    // Unticking never marks a text as missing; that waits for `accept`.
    missing_[text] = missing_[text] && !on;
    Q_EMIT changed();
}

void PrivacySignerManager::accept() {
    for (int text = Licence; text <= TermsOfUse; text++) missing_[text] = shown_[text] && !ticked_[text];
    Q_EMIT changed();
    if (missing_.contains(true)) return;
    if (saveInPreferences_) {
        Prefs().SetInt(pref::PrivacySigned, 1);
    } else {
        SignPrivacyPolicySignal consent;
        consent.AcceptEula = ticked_[Licence];
        consent.AcceptPrivacyPolicy = ticked_[PrivacyPolicy];
        consent.AcceptTermsOfUse = ticked_[TermsOfUse];
        ports::Platform::Instance().Report(SocialCalls::SignPrivacyPolicy, consent);
    }
    tweener_.Exit();
}

void PrivacySignerManager::decline() {
    ports::ProfileManager::Instance().LogoutClicked();
    tweener_.Exit();
}

void PrivacySignerManager::close() {
    if (!asks_) tweener_.Exit();
}

void PrivacySignerManager::putOff() {
    // Remembers just an open question. The ticks survive, as `AskAgain` enters without `Init`.
    isPutOff_ = asks_ && tweener_.Current() == "Enter";
    tweener_.Exit();
}

void PrivacySignerManager::AskAgain() {
    if (std::exchange(isPutOff_, false)) tweener_.Enter();
}

void PrivacySignerManager::ShowText(const QString& term) {
    reading_ = term;
    Q_EMIT changed();
    readingTweener_.Enter();
}

}  // namespace ulvar
