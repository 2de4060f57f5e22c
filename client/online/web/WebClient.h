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
    /// Connections are used again without another look at the server's key, so these are never anybody else's.
    std::map<QStringList, QNetworkAccessManager> pinned_;
};

}  // namespace ulvar
