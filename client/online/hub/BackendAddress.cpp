/*
 * Rewrites the connection options so that a single start of the client talks to another host.
 * ChooseForNextStart leaves the host in the preferences, and Prepare, at the following start,
 * hands it to Use and arranges the way back.
 */
#include "client/online/hub/BackendAddress.h"

#include "client/core/Options.h"
#include "client/core/Preferences.h"
#include "client/ports/identity/People.h"

#include <QRegularExpression>

namespace ulvar {

QString BackendAddress::DomainOf(const QString& hubUrl) {
    return QRegularExpression("https://(.+?)/core").match(hubUrl).captured(1);
}

void BackendAddress::Use(const QString& domain) {
    const QString local = "http://" + domain;
    const QString address = IsSafeForSecrets(local) ? local : "https://" + domain;
    ConnectionOptions& options = Options<ConnectionOptions>();
    options.ApiSettings.CoreHub = address + "/core";
    options.ApiSettings.Content = address + '/';
    options.IdentitySettings.TokenEndpoint = address + "/connect/token";
    options.IdentitySettings.AccountApi = address;
}

void BackendAddress::ChooseForNextStart(const QString& domain) {
    Prefs().SetString(pref::Domain, domain);
    Prefs().Save();
}

// With A configured and B chosen, this start uses B and stores A. The next one finds A equal to A,
// deletes the key and stays on A. Both starts forget the sign-in.
void BackendAddress::Prepare() {
    if (!Prefs().HasKey(pref::Domain)) return;
    const QString chosen = Prefs().GetString(pref::Domain);
    // Has to be read before Use overwrites the option.
    const QString configured = DomainOf(Options<ConnectionOptions>().ApiSettings.CoreHub);
    if (chosen == configured) {
        Prefs().DeleteKey(pref::Domain);
    } else {
        Use(chosen);
        // The start after this one uses the usual host again.
        Prefs().SetString(pref::Domain, configured);
    }
    Prefs().Save();
    // An account of one platform doesn't exist on another.
    ports::HalvexIdentityManager::Instance().ForgetSignIn();
}

}  // namespace ulvar
