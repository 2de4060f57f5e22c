/*
 * Reads the built-in option files into plain structs and hands out one shared, changeable object
 * for each struct. The first call of Options for a type runs ReadOptions, which finds and parses
 * the file and passes it to the type's From. The From functions pick out members through MemberOf,
 * so a missing member is no error: it becomes an empty text, false, or the default written in the
 * struct. Only a file that holds no JSON object raises an exception.
 */
#include "client/core/Options.h"

#include "client/core/BuiltInFile.h"
#include "client/core/ClassName.h"

#include <QHostAddress>
#include <QJsonArray>
#include <QJsonDocument>
#include <stdexcept>

namespace ulvar {

// An exact match wins. Only without one are all members compared regardless of case, and the first
// that fits is taken.
QJsonValue MemberOf(const QJsonObject& json, const QString& name) {
    if (json.contains(name)) return json.value(name);
    for (auto member = json.begin(); member != json.end(); ++member) {
        if (member.key().compare(name, Qt::CaseInsensitive) == 0) return member.value();
    }
    return {};
}

ConnectionOptions ConnectionOptions::From(const QJsonObject& json) {
    const QJsonObject identity = MemberOf(json, "IdentitySettings").toObject();
    const QJsonObject api = MemberOf(json, "ApiSettings").toObject();
    const auto text = [&](const char* name) { return MemberOf(identity, name).toString(); };
    // The values are assigned by position, so their order must be that of the fields in the
    // struct. Swapping two texts there would still compile.
    return {{text("TokenEndpoint"), text("ClientId"), text("ClientSecret"), text("Scope"), text("AccountApi")},
            {MemberOf(api, "CoreHub").toString(), MemberOf(api, "Content").toString()},
            MemberOf(json, "NoKicksBefore").toString()};
}

PublisherOptions PublisherOptions::From(const QJsonObject& json) {
    const auto text = [&](const char* name) { return MemberOf(json, name).toString().trimmed(); };
    const auto keys = [&](const char* name) {
        QStringList list;
        for (const QJsonValue& key : MemberOf(json, name).toArray()) list += key.toString().trimmed();
        // Blank entries and entries that aren't text have become empty strings by now. They are
        // dropped, so that a list with nothing but blanks counts as having no keys.
        list.removeAll(QString());
        return list;
    };
    PublisherOptions options;
    options.ClientId = text("ClientId");
    options.ClientSecret = text("ClientSecret");
    options.ClientSecretPassPhrase = text("ClientSecretPassPhrase");
    options.RestAPIHostName = text("RestAPIHostName");
    options.RestAPIPinPublicKeys = keys("RestAPIPinPublicKeys");
    options.HostName = text("HostName");
    // The struct's own default is passed as the fallback. It stays when the member is missing or
    // has another type, such as a port written in quotes.
    options.HostPort = MemberOf(json, "HostPort").toInt(options.HostPort);
    options.UseSSL = MemberOf(json, "UseSSL").toBool(options.UseSSL);
    options.PinPublicKeys = keys("PinPublicKeys");
    options.PingDelay = MemberOf(json, "PingDelay").toDouble(options.PingDelay);
    options.AutoReconnectDelay = MemberOf(json, "AutoReconnectDelay").toDouble(options.AutoReconnectDelay);
    options.GameType = text("GameType");
    return options;
}

QString PublisherOptions::GetApiBaseUrl() const {
    // A bare host name gets https, so unencrypted calls happen only if the options spell out http
    // themselves.
    return RestAPIHostName.startsWith("http") ? RestAPIHostName : "https://" + RestAPIHostName;
}

LoginOptions LoginOptions::From(const QJsonObject& json) {
    const auto isOn = [&](const char* name) { return MemberOf(json, name).toBool(); };
    return {isOn("DebugMode"), isOn("DisableSteam"), isOn("AlwaysNewUser")};
}

namespace {

template <class T>
T ReadOptions() {
    // The file is found by the name of the type, so renaming an options struct means renaming its
    // file too.
    const std::string name = ClassName(typeid(T)) + ".json";
    QJsonParseError error;
    const QJsonDocument document =
        QJsonDocument::fromJson(ReadBuiltIn(":/options/" + QString::fromStdString(name)), &error);
    // A text that can't be parsed yields a null document, which is no object either, so this one
    // check covers both cases.
    if (!document.isObject()) throw std::runtime_error(name + ": " + error.errorString().toStdString());
    return T::From(document.object());
}

}  // namespace

template <class T>
T& Options() {
    // Each T has its own static object, read on first use. If reading throws, the object counts as
    // not yet made, and the next call reads again.
    static T options = ReadOptions<T>();
    return options;
}

// The body of Options is visible only here, so each options struct needs a line of its own;
// without it the program doesn't link.
template ConnectionOptions& Options();
template LoginOptions& Options();
template PublisherOptions& Options();

bool IsSafeForSecrets(const QUrl& address) {
    // Comes before the check of the scheme, so that an https address without a host is refused as
    // well.
    if (address.host().isEmpty()) return false;
    if (address.scheme() == "https" || address.scheme() == "wss") return true;
    // QHostAddress only parses numeric addresses and looks up no names, which is why localhost is
    // compared as text. Any other name gives a null address, which is not loopback.
    return address.host() == "localhost" || QHostAddress(address.host()).isLoopback();
}

}  // namespace ulvar
