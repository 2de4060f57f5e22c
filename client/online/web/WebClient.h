#pragma once

#include "client/ports/online/Web.h"
#include "client/stage/FrameLoop.h"

#include <QNetworkAccessManager>
#include <map>

class QNetworkReply;

namespace ulvar {

class WebClient : public QObject, public ports::Web {
    Q_OBJECT

public:
    Promise<WebReply> Send(const WebRequest& request) override;

private:
    QNetworkAccessManager network_;
    /// The connections to servers with pinned keys, by these keys. A connection is used again without another check of
    /// the server's key, so requests with other keys must not share it.
    std::map<QStringList, QNetworkAccessManager> pinned_;
};

}  // namespace ulvar
