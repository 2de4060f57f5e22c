/*
 * Reads the texts that a game stores for a user from a reply, and packs such texts into the body
 * of a request after checking their lengths.
 */
#include "publisher/rest/GameData.h"

namespace ulvar::rest {

std::function<GameData(std::string_view)> ReadGameData(const QString& game) {
    // The game is captured by value because the returned function may outlive the caller's
    // argument.
    return [game](std::string_view body) {
        const QByteArray text(body.data(), static_cast<qsizetype>(body.size()));
        // Text that is no JSON, or a missing member, gives an undefined value here, which the next
        // check turns into a JsonError.
        const QJsonValue entries = QJsonDocument::fromJson(text)["data"][game];
        if (!entries.isObject()) throw JsonError("there is no data of this game");
        const QJsonObject object = entries.toObject();
        GameData data;
        // QJsonObject keeps its keys sorted, so the result is in key order and not in the order of
        // the reply.
        for (auto entry = object.begin(); entry != object.end(); ++entry)
            data.emplace_back(entry.key(), entry->isString() ? std::optional(entry->toString()) : std::nullopt);
        return data;
    };
}

QJsonDocument CheckedGameData(const std::vector<std::pair<QString, QString>>& keyAndValue) {
    QJsonObject object;
    for (const auto& [key, value] : Given(keyAndValue, "'keyAndValue' argument cannot be null or empty")) {
        Require(key.size() <= MaxKeyLength && value.size() <= MaxValueLength,
                "'keyAndValue' argument cannot contain a key whose length is longer than 32 bytes or a value whose "
                "length is longer than 2048 bytes");
        // A repeated key keeps its last value: (a, 1) and (a, 2) are sent as {"a": "2"}.
        object[key] = value;
    }
    return QJsonDocument(object);
}

}  // namespace ulvar::rest
