/*
 * Holds the helpers that escape text for addresses, join queries, check replies without a result,
 * and turn failed replies into a WebError.
 */
#include "publisher/rest/RestCall.h"

#include <QUrl>

namespace ulvar::rest {

// Percent encoding leaves only ASCII, so Latin-1 loses nothing: "a/b" gives "a%2Fb".
QString Escaped(const QString& text) { return QString::fromLatin1(QUrl::toPercentEncoding(text)); }

Nothing ReadNothing(std::string_view body) {
    const QByteArray text(body.data(), static_cast<qsizetype>(body.size()));
    // An empty body is fine. Otherwise fromJson gives a null document if the text can't be parsed.
    if (!text.isEmpty() && QJsonDocument::fromJson(text).isNull()) throw JsonError("this is no JSON");
    return {};
}

QString Query(QStringList fields) {
    // Null and empty texts compare as equal in Qt, so both are removed.
    fields.removeAll(QString());
    return fields.isEmpty() ? QString() : '?' + fields.join('&');
}

WebError WebError::From(int status, const std::string& body) {
    WebError failure;
    try {
        if (!body.empty()) failure = FromJson<WebError>(body);
    } catch (const JsonError&) {
        return {.error = "Undecodable reply", .status = status};
    }
    // An empty body also ends up here, since `failure` is then still blank.
    if (failure.error.value_or("").empty()) return {.error = "Request Failure", .status = status};
    if (!failure.IsAnswered()) failure.status = status;
    // The details are parsed separately, so that details in another form don't cost the error
    // already read.
    try {
        failure.Details = FromJson<DetailedFailure>(body).error_details;
    } catch (const JsonError&) {
        // Other errors have details in another form, which are not used.
    }
    return failure;
}

}  // namespace ulvar::rest
