#pragma once

#include "client/core/Manager.h"
#include "client/online/hub/CoreHub.h"
#include "client/online/web/WebServiceHelper.h"

#include <QtQml/qqmlregistration.h>
#include <map>

namespace ulvar {

/// Makes the platform's calls that no screen makes, for developers to try. The argument is typed as JSON.
class TrialCalls : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(QStringList names READ Names CONSTANT)
    Q_PROPERTY(QString answer READ Answer NOTIFY answered)

public:
    TrialCalls(CoreHub& hub, WebServiceHelper& web);

    QStringList Names() const;
    /// The answer to the latest call. It may be secret, so it never reaches the log.
    const QString& Answer() const { return answer_; }

    Q_INVOKABLE void make(const QString& name, const QString& json);

Q_SIGNALS:
    void answered();

private:
    void AddCommands(WebServiceHelper& web);
    void Show(const std::string& answer);

    std::map<QString, std::function<void(const std::string& json)>> calls_;
    QString answer_;
};

}  // namespace ulvar
