#pragma once

#include "publisher/rest/RestCall.h"

/// Requests that link accounts of other platforms to a publisher's account, or change what an account may do online.
namespace ulvar::rest {

struct PartnerAccount {
    int PartnerId = 0;
    QString PartnerUser;
};

inline QJsonArray ListOf(const std::vector<PartnerAccount>& accounts) {
    QJsonArray list;
    for (const auto& [partner, user] : accounts) list += QJsonObject{{"partner", partner}, {"partner_user", user}};
    return list;
}
inline QJsonDocument ListOfFeatures(const QStringList& add, const QStringList& remove) {
    Require(!add.isEmpty() || !remove.isEmpty(),
            "'featuresToAdd' and 'featuresToRemove' arguments are both optional, but both cannot be omitted");
    QJsonObject lists;
    if (!add.isEmpty()) lists["add"] = QJsonArray::fromStringList(add);
    if (!remove.isEmpty()) lists["remove"] = QJsonArray::fromStringList(remove);
    return QJsonDocument(lists);
}

/// Links and unlinks accounts of other platforms. If it fails, the error's details say why for each account.
inline RestCall<Nothing> LinkUnlinkMultiple(const std::vector<PartnerAccount>& add,
                                            const std::vector<PartnerAccount>& remove) {
    return {{".User.LinkUnlinkMultiple", "PATCH", TokenKind::Private, "/main/v1/user/me/link",
             QJsonDocument(QJsonObject{{"add", ListOf(add)}, {"remove", ListOf(remove)}})},
            ReadNothing};
}
inline RestCall<Nothing> ChangeOnlineFeatures(int userId, const QStringList& add, const QStringList& remove) {
    return {{".User.OnlineFeatures", "PATCH", TokenKind::Public, Route("/main/v1/user/%1/features", userId),
             ListOfFeatures(add, remove)},
            ReadNothing};
}
inline RestCall<Nothing> ChangeOnlineFeatures(const QStringList& add, const QStringList& remove) {
    return {
        {".User.OnlineFeatures", "PATCH", TokenKind::Private, "/main/v1/user/me/features", ListOfFeatures(add, remove)},
        ReadNothing};
}

}  // namespace ulvar::rest
