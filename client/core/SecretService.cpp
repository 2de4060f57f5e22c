#include "client/core/SecretService.h"

#include "client/core/Guard.h"

#include <QDBusArgument>
#include <QDBusConnection>
#include <QDBusMessage>
#include <QDBusMetaType>
#include <QDBusObjectPath>
#include <QDBusPendingCallWatcher>
#include <QDBusServiceWatcher>
#include <QDBusVariant>
#include <QVariantMap>

namespace ulvar::SecretService {

namespace {

constexpr int LongestWait = 2'000;  // milliseconds
const QString Service = QStringLiteral("org.freedesktop.secrets");
const QString Name = QStringLiteral("org.freedesktop.Secret.");
const QString ServicePath = QStringLiteral("/org/freedesktop/secrets");

using Attributes = QMap<QString, QString>;
const Attributes Ours{{"application", "ulvar"}, {"use", "protects the stored sign-in"}};

/// A secret in the form that the desktop's service sends and takes.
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

/// Calls the desktop's service and returns its answer. Empty when the call fails.
QVariantList Call(const QString& path, const QString& interface, const QString& method, const QVariantList& arguments) {
    QDBusMessage message = QDBusMessage::createMethodCall(Service, path, Name + interface, method);
    message.setArguments(arguments);
    return QDBusConnection::sessionBus().call(message, QDBus::Block, LongestWait).arguments();
}

/// The path of a new session with the desktop's service. Empty when there is no such service.
QString OpenSession() {
    // Without this variable there is no desktop session, and Qt would start a message bus of its own.
    if (!qEnvironmentVariableIsSet("DBUS_SESSION_BUS_ADDRESS")) return {};
    qDBusRegisterMetaType<Secret>();
    qDBusRegisterMetaType<Attributes>();
    const QVariantList opened =
        Call(ServicePath, "Service", "OpenSession", {"plain", QVariant::fromValue(QDBusVariant(QString()))});
    return opened.size() == 2 ? opened[1].value<QDBusObjectPath>().path() : QString();
}

}  // namespace

Promise<> Unlock() {
    if (OpenSession().isEmpty()) return Rejected();
    // The locked items come second in the answer.
    const QVariantList found = Call(ServicePath, "Service", "SearchItems", {QVariant::fromValue(Ours)});
    const QVariantList unlocked = Call(ServicePath, "Service", "Unlock", found.mid(1));
    const QString dialog = unlocked.size() == 2 ? unlocked[1].value<QDBusObjectPath>().path() : "/";
    if (dialog == "/") return Resolved();

    // The wait ends with the dialog, or with the service.
    QDBusConnection bus = QDBusConnection::sessionBus();
    auto* wait = new QDBusServiceWatcher(Service, bus, QDBusServiceWatcher::WatchForUnregistration);
    QObject::connect(wait, &QDBusServiceWatcher::serviceUnregistered, wait, &QObject::deleteLater);
    bus.connect(Service, dialog, Name + "Prompt", "Completed", wait, SLOT(deleteLater()));
    const auto call = QDBusMessage::createMethodCall(Service, dialog, Name + "Prompt", "Prompt") << QString();
    auto* asked = new QDBusPendingCallWatcher(bus.asyncCall(call), wait);
    QObject::connect(asked, &QDBusPendingCallWatcher::finished, wait, [wait](QDBusPendingCallWatcher* answer) {
        // Some services answer only when the dialog is closed.
        if (answer->isError() && answer->error().type() != QDBusError::NoReply) wait->deleteLater();
    });
    const Deferred<> end;
    QObject::connect(wait, &QObject::destroyed, [end] { Guard("a store of secrets", [&] { end.Resolve(); }); });
    return end;
}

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
    // A reply without an item's path means that the service wants to ask the user first.
    return created.size() == 2 && created[0].value<QDBusObjectPath>().path() != "/";
}

}  // namespace ulvar::SecretService
