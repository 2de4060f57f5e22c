#include "client/core/SecretService.h"

#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusMetaType>
#include <QDBusObjectPath>
#include <QDBusVariant>
#include <QVariantMap>

namespace ulvar::SecretService {

namespace {

constexpr int LongestWait = 2'000;  // milliseconds
const QString Name = QStringLiteral("org.freedesktop.Secret.");
const QString ServicePath = QStringLiteral("/org/freedesktop/secrets");

using Attributes = QMap<QString, QString>;
const Attributes Ours{{"application", "ulvar"}, {"use", "protects the stored sign-in"}};

/// As the service sends and takes it.
struct Secret {
    QDBusObjectPath Session;
    QByteArray Parameters;
    QByteArray Value;
    QString ContentType = QStringLiteral("application/octet-stream");
};

QDBusArgument& operator<<(QDBusArgument& argument, const Secret& secret) {
    argument.beginStructure();
    argument << secret.Session << secret.Parameters << secret.Value << secret.ContentType;
    argument.endStructure();
    return argument;
}

const QDBusArgument& operator>>(const QDBusArgument& argument, Secret& secret) {
    argument.beginStructure();
    argument >> secret.Session >> secret.Parameters >> secret.Value >> secret.ContentType;
    argument.endStructure();
    return argument;
}

/// Empty when the call fails.
QVariantList Call(const QString& path, const QString& interface, const QString& method, const QVariantList& arguments) {
    QDBusMessage message = QDBusMessage::createMethodCall("org.freedesktop.secrets", path, Name + interface, method);
    message.setArguments(arguments);
    return QDBusConnection::sessionBus().call(message, QDBus::Block, LongestWait).arguments();
}

/// Empty when there is no service.
QString OpenSession() {
    // Without a session there is no bus, and asking for one would start it.
    if (!qEnvironmentVariableIsSet("DBUS_SESSION_BUS_ADDRESS")) return {};
    qDBusRegisterMetaType<Secret>();
    qDBusRegisterMetaType<Attributes>();
    const QVariantList opened =
        Call(ServicePath, "Service", "OpenSession", {"plain", QVariant::fromValue(QDBusVariant(QString()))});
    return opened.size() == 2 ? opened[1].value<QDBusObjectPath>().path() : QString();
}

}  // namespace

QByteArray Find() {
    const QString session = OpenSession();
    if (session.isEmpty()) return {};
    const QVariantList found = Call(ServicePath, "Service", "SearchItems", {QVariant::fromValue(Ours)});
    if (found.isEmpty()) return {};
    const auto unlocked = qdbus_cast<QList<QDBusObjectPath>>(found[0]);
    if (unlocked.isEmpty()) return {};
    const QVariantList secret =
        Call(unlocked[0].path(), "Item", "GetSecret", {QVariant::fromValue(QDBusObjectPath(session))});
    return secret.isEmpty() ? QByteArray() : qdbus_cast<Secret>(secret[0]).Value;
}

bool Store(const QByteArray& secret) {
    const QString session = OpenSession();
    if (session.isEmpty()) return false;
    const QVariantList collection = Call(ServicePath, "Service", "ReadAlias", {"default"});
    const QString path = collection.isEmpty() ? QString("/") : collection[0].value<QDBusObjectPath>().path();
    if (path == "/") return false;
    const QVariantMap properties{{Name + "Item.Label", "Ulvar"}, {Name + "Item.Attributes", QVariant::fromValue(Ours)}};
    const Secret sent{QDBusObjectPath(session), {}, secret};
    const QVariantList created = Call(path, "Collection", "CreateItem", {properties, QVariant::fromValue(sent), true});
    // Without an item the service wants to ask people first.
    return created.size() == 2 && created[0].value<QDBusObjectPath>().path() != "/";
}

}  // namespace ulvar::SecretService
