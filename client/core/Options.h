#pragma once

#include <QJsonObject>
#include <QString>
#include <QStringList>
#include <QUrl>

namespace ulvar {

/// The addresses of the platform for online games. Without addresses the client only offers games on this device.
struct ConnectionOptions {
    struct {
        QString TokenEndpoint;
        QString ClientId;
        /// Every copy of the program has this secret, so it protects nothing. Still, it is never shown or logged.
        QString ClientSecret;
        QString Scope;
        /// The address of the account service, without a slash at its end: the routes that are added begin with one.
        QString AccountApi;
    } IdentitySettings;
    struct {
        QString CoreHub;
        /// The address of the server for pictures and other files. Ends in a slash.
        QString Content;
    } ApiSettings;
    /// Until this time, "2027-01-31 18:00" in the device's time zone, no player can be thrown out of an online game for
    /// being late. It is set while the platform is repaired. Without a date, late players can always be thrown out.
    QString NoKicksBefore;

    static ConnectionOptions From(const QJsonObject& json);
};

/// The publisher's service, which has accounts of its own and shows other games. Without a host name it is off.
struct PublisherOptions {
    QString ClientId;
    /// The secret in plain text, or as `publisher --encipher` has enciphered it.
    QString ClientSecret;
    QString ClientSecretPassPhrase;
    /// A host name, or a whole address to which routes are added.
    QString RestAPIHostName;
    /// The service's public keys, as Base64 of their DER form. Without any, every valid certificate is accepted.
    QStringList RestAPIPinPublicKeys;

    /// The address of the game's own server at the publisher.
    QString HostName;
    int HostPort = 0;
    bool UseSSL = true;
    QStringList PinPublicKeys;
    double PingDelay = 10;
    double AutoReconnectDelay = 6;
    QString GameType;

    QString GetApiBaseUrl() const;
    static PublisherOptions From(const QJsonObject& json);
};

struct LoginOptions {
    /// Shows the outcome of each sign-in in a dialog.
    bool DebugMode = false;
    /// Signs in by e-mail, and not with the account of the desktop store.
    bool DisableSteam = false;
    /// Makes a new account at each start.
    bool AlwaysNewUser = false;

    static LoginOptions From(const QJsonObject& json);
};

/// The options of this copy of the program, built in from assets/options/. The caller keeps no copy of them, so that a
/// change takes effect everywhere at once:
///
///     const QUrl hub = Options<ConnectionOptions>().ApiSettings.CoreHub;
template <class T>
T& Options();

inline bool HasPlatform() { return !Options<ConnectionOptions>().IdentitySettings.TokenEndpoint.trimmed().isEmpty(); }

inline bool HasPublisher() { return !Options<PublisherOptions>().RestAPIHostName.isEmpty(); }

/// The member of a JSON object with this name, in upper or lower case. Null when there is none.
QJsonValue MemberOf(const QJsonObject& json, const QString& name);

/// Whether tokens and passwords may be sent to this address: it is encrypted, or on this machine.
bool IsSafeForSecrets(const QUrl& address);

}  // namespace ulvar
