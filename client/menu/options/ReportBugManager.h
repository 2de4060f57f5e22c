#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/online/Diagnostics.h"

namespace ulvar {

/// The dialog in which the user reports a problem. The report is sent with the log.
class ReportBugManager : public Manager, public ports::ReportBugManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(QString text MEMBER text_ NOTIFY changed)

public:
    ReportBugManager();

    Promise<> Show(const QString& text) override;
    void ShowWithoutPromise(const QString& text) override;
    Promise<> SendBugSilent(const QString& text) override;

    Tweener* Panel() { return &tweener_; }
    Q_INVOKABLE void send(const QString& text);
    /// Keeps the text of the report until it has been sent, so that the user never has to write it twice.
    Q_INVOKABLE void keep(const QString& text) { text_ = text; }
    Q_INVOKABLE void cancel() { tweener_.Exit(); }

private:
    void Open(const QString& text);
    bool DoHiddenWord(const QString& text);
    void Notify(const QString& text);

    Tweener tweener_;
    QString text_;
    Deferred<> sent_;
};

}  // namespace ulvar
