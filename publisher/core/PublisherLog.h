#pragma once

#include "client/core/Db.h"
#include "rules/base/Record.h"
#include "rules/model/Json.h"

#include <QJsonDocument>
#include <QJsonObject>
#include <atomic>

namespace ulvar {

ULVAR_ENUM(Severity, Trace, Debug, Info, Notice, Warning, Error, Fatal)

/// What the publisher's client writes to the log: which part of it, what has happened, and details as JSON. Passwords,
/// tokens, keys and secrets among the details are left out, and so are e-mail addresses and the queries of URLs.
///
///     PublisherLog::Write(Severity::Error, "OAuthGate", "No token", {{"status", 401}});
///     // [Error][OAuthGate] No token {"status":401}
namespace PublisherLog {

/// Lines below this severity are not written. `Trace` and `Debug` also need ParameterHolder::DebugBuild.
inline std::atomic<Severity> LogLevel = Severity::Debug;
/// While it is set, errors are written as warnings.
inline std::atomic<bool> EnableTestMode = false;

void Write(Severity severity, const QString& module, const Db::Line& message, const QJsonObject& details = {});
/// Writes the classes and messages of the exception and of the one that it is nested around.
void WriteException(const std::exception& exception, const QString& module, Severity severity = Severity::Error,
                    Db::Line::Place where = Db::Line::Place::current());

/// The details of some JSON. Members are left out if their path, such as "root.user.name", contains one of the excluded
/// texts in upper or lower case. Values that lie deeper than `maxDepth` are null.
QJsonObject Dump(const QJsonDocument& json, const QStringList& excluded = {}, int maxDepth = 30);
/// The same for a record that has a JSON form.
template <Record T>
QJsonObject Dump(const T& record, const QStringList& excluded = {}, int maxDepth = 30) {
    return Dump(QJsonDocument::fromJson(QByteArray::fromStdString(ToJson(record))), excluded, maxDepth);
}

}  // namespace PublisherLog
}  // namespace ulvar
