#pragma once

#include <QString>
#include <vector>

namespace ulvar {

/// The names and values of a request, in the order in which they are sent.
using SentFields = std::vector<std::pair<QByteArray, QString>>;

/// Removes the values that were sent from a server's answer. Servers repeat them in errors, and errors end up in logs.
inline QString WithoutSent(QString text, const SentFields& fields) {
    constexpr int ShortestSecret = 4;
    for (const auto& [name, value] : fields) {
        const bool isPublic = name == "grant_type" || name == "prefix" || name == "scope" || name == "steam_appid";
        if (!isPublic && value.size() >= ShortestSecret) text.replace(value, "***", Qt::CaseInsensitive);
    }
    return text;
}

}  // namespace ulvar
