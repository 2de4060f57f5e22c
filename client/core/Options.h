#pragma once

#include <QJsonObject>
#include <QString>
#include <QStringList>
#include <QUrl>

namespace ulvar {

/// Where the platform is. Without addresses there is none, and the client is for playing on this device.
struct ConnectionOptions {
    struct {
        QString TokenEndpoint;
        QString ClientId;
        /// In every copy of the program, so it protects nothing. Still, it is never shown or logged.
        QString ClientSecret;
        QString Scope;
        /// Routes follow it directly: they begin with their own slash.
        QString AccountApi;
    } IdentitySettings;
    struct {
        QString CoreHub;
        /// Where pictures and other files lie. Ends in a slash.
        QString Content;
    } ApiSettings;

    static ConnectionOptions From(const QJsonObject& json);
};

/// The publisher's service, with accounts of its own and other games to show. Without a host there is none.
struct PublisherOptions {
    QString ClientId;
    /// As `publisher --encipher` prepares it, or as it is.
    QString ClientSecret;
    QString ClientSecretPassPhrase;
    /// A host, or a whole address to which routes are added.
    QString RestAPIHostName;
    /// The public keys that the service may have, as Base64 of their DER form. Without any, every valid certificate
    /// will do.
    QStringList RestAPIPinPublicKeys;

    /// The game's own server at the publisher, for whoever speaks to it.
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

/// How people sign in.
struct LoginOptions {
    /// Every outcome is shown in a dialog.
    bool DebugMode = false;
    /// By e-mail, and not with the desktop store's account.
    bool DisableSteam = false;
    /// Each start makes an account of its own.
    bool AlwaysNewUser = false;

    static LoginOptions From(const QJsonObject& json);
};

/// The options of this copy, built in from assets/options/. Everybody reads them at the moment of use, so that a change
/// while the program runs reaches all:
///
///     const QUrl hub = Options<ConnectionOptions>().ApiSettings.CoreHub;
template <class T>
T& Options();

/// Whether this copy has a publisher, whose accounts people can use and whose games they can look at.
/// Whether there is somewhere to sign in.
inline bool HasPlatform() { return !Options<ConnectionOptions>().IdentitySettings.TokenEndpoint.trimmed().isEmpty(); }
inline bool HasPublisher() { return !Options<PublisherOptions>().RestAPIHostName.isEmpty(); }

/// A member by its name, whatever its case.
QJsonValue MemberOf(const QJsonObject& json, const QString& name);

/// Tokens and passwords travel encrypted, or stay on this machine.
bool IsSafeForSecrets(const QUrl& address);

}  // namespace ulvar
