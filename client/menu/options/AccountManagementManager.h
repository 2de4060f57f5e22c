/*
 * Opens a panel of account actions and passes the chosen one to the manager that carries it out.
 * The actions go through Choose, which starts them and then closes the panel without waiting for
 * their outcome.
 */
#pragma once

#include "client/commands/core/Lifecycle.h"
#include "client/commands/lifecycle/OntoScreen.h"
#include "client/core/Options.h"
#include "client/core/Preferences.h"
#include "client/foundation/GameParameters.h"
#include "client/foundation/transitions/Tweener.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Options.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

/// The panel with what the user can do with the account. Each choice closes it.
class AccountManagementManager : public Manager, public ports::AccountManagementManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(bool canRevoke READ CanRevoke NOTIFY changed)

public:
    void Show() override {
        // The preference behind CanRevoke has no signal here, so the page is told to read it again
        // each time the panel opens.
        Q_EMIT changed();
        tweener_.Enter();
    }
    Tweener* Panel() { return &tweener_; }
    /// Whether a grown-up has allowed this account, and can take that back.
    bool CanRevoke() const {
        // An account without a stored permission counts as 0, and so has nothing to revoke.
        return GameParameters::Current().ParentalGate && Prefs().GetInt(pref::ParentalPermission, 0) == 1;
    }

    Q_INVOKABLE void close() { tweener_.Exit(); }
    Q_INVOKABLE void logOut() {
        Choose([] {
            // UntilNextGame is called at the click, but its result is asked only when the notes
            // and plans are dealt with. A game that begins between the two can thus stop the
            // log-out.
            Lifecycle::SendNotesAndPlansOrAsk().Done([isLeaving = OntoScreen::UntilNextGame()] {
                // If a fast game has begun meanwhile, it needs its player.
                if (isLeaving()) ports::ProfileManager::Instance().LogoutClicked(true);
            });
        });
    }
    Q_INVOKABLE void mergeAccounts() {
        Choose([] { ports::AccountMerger::Instance().Show(); });
    }
    Q_INVOKABLE void deleteAccount() {
        Choose([] { ports::ProfileManager::Instance().DeleteProfile(); });
    }
    Q_INVOKABLE void showPrivacyNotice() {
        Choose(
            [] { ports::PrivacySignerManager::Instance().Init({.Licence = HasPublisher(), .PrivacyPolicy = true}); });
    }
    Q_INVOKABLE void revokePermission() {
        // The permission is taken back before the log-out begins. Unlike `logOut`, this doesn't
        // send notes and plans first.
        Choose([] {
            ports::ParentalGateManager::Instance().RevokePermission();
            ports::ProfileManager::Instance().LogoutClicked();
        });
    }

private:
    // The action must not count on the panel staying open: whatever it leaves to a callback, as
    // `logOut` does, may run after the panel has begun to close.
    void Choose(const std::function<void()>& action) {
        action();
        close();
    }

    Tweener tweener_;
};

}  // namespace ulvar
