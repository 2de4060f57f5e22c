#pragma once

#include "client/ports/online/Web.h"
#include "client/stage/FrameLoop.h"

#include <QNetworkAccessManager>

class QNetworkReply;

namespace ulvar {

class WebClient : public QObject, public ports::Web {
    Q_OBJECT

public:
    Promise<WebReply> Send(const WebRequest& request) override;

private:
    QNetworkAccessManager network_;
};

}  // namespace ulvar
