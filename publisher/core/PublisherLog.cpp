#include "publisher/core/PublisherLog.h"

#include <QJsonArray>
#include <QRegularExpression>

namespace ulvar {

namespace {

/// Whether the value holds no table, at any depth.
bool IsPlain(const QJsonValue& value) {
    const QJsonArray items = value.toArray();
    return !value.isObject() && std::all_of(items.begin(), items.end(), IsPlain);
}

/// The value without its excluded members. A list with tables becomes a table itself, whose keys are the positions.
QJsonValue Parse(const QJsonValue& value, const QString& path, const QStringList& excluded, int depthLeft) {
    if (depthLeft <= 0) return {};
    if (IsPlain(value)) return value;
    QJsonObject members = value.toObject();
    for (const QJsonValue& item : value.toArray()) members[QString::number(members.size())] = item;
    QJsonObject table;
    for (auto member = members.begin(); member != members.end(); ++member) {
        const QString memberPath = path + '.' + member.key();
        const bool isExcluded = std::ranges::any_of(
            excluded, [&](const QString& text) { return memberPath.contains(text, Qt::CaseInsensitive); });
        if (!isExcluded) table[member.key()] = Parse(*member, memberPath, excluded, depthLeft - 1);
    }
    return table;
}

}  // namespace

QJsonObject PublisherLog::Dump(const QJsonDocument& json, const QStringList& excluded, int maxDepth) {
    const QJsonValue all = json.isArray() ? QJsonValue(json.array()) : json.object();
    const QJsonValue parsed = Parse(all, "root", excluded, maxDepth);
    return parsed.isArray() ? QJsonObject{{"array", parsed}} : parsed.toObject();
}

void PublisherLog::Write(Severity severity, const QString& module, const Db::Line& message,
                         const QJsonObject& details) {
    if (severity < LogLevel) return;
    QString text = QString("[%1][%2] ").arg(QString::fromStdString(NameOf(severity)), module) + message;
    const QJsonObject shown = Dump(QJsonDocument(details), {"password", "token", "secret", "key"});
    if (!shown.isEmpty()) text += ' ' + QJsonDocument(shown).toJson(QJsonDocument::Compact);
    static const QRegularExpression queryOrEmail(R"(\?[^\s"\\]+|[^\s"\\]+@[^\s"\\]+)");
    const Db::Line line(text.remove(queryOrEmail), message.Where);

    if (severity <= Severity::Debug) return Db::Log(line);
    if (severity == Severity::Info) return Db::LogInfo(line);
    severity <= Severity::Warning || EnableTestMode ? Db::LogWarning(line) : Db::LogError(line);
}

void PublisherLog::WriteException(const std::exception& exception, const QString& module, Severity severity,
                                  Db::Line::Place where) {
    QJsonObject details;
    const auto describe = [&](const QString& prefix, const std::exception& error) {
        details[prefix + "type"] = QString::fromStdString(ClassName(error));
        details[prefix + "message"] = error.what();
    };
    describe("", exception);
    try {
        std::rethrow_if_nested(exception);
    } catch (const std::exception& inner) {
        describe("inner_", inner);
    } catch (...) {
        details["inner_type"] = "unknown";
    }
    Write(severity, module, {"Inner Exception", where}, details);
}

}  // namespace ulvar
