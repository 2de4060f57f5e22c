#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

/// Asks the user to accept the legal texts, or shows which texts the user has accepted.
class PrivacySignerManager : public Manager, public ports::PrivacySignerManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(ulvar::Tweener* readingTweener READ ReadingPanel CONSTANT)
    Q_PROPERTY(QList<bool> shown READ Shown NOTIFY changed)
    Q_PROPERTY(QList<bool> ticked READ Ticked NOTIFY changed)
    Q_PROPERTY(QList<bool> missing READ Missing NOTIFY changed)
    Q_PROPERTY(bool asks READ Asks NOTIFY changed)
    Q_PROPERTY(QString reading READ Reading NOTIFY changed)

public:
    /// The legal texts. Their numbers are also their places in the lists above.
    enum Text { Licence, PrivacyPolicy, TermsOfUse };
    Q_ENUM(Text)

    void Init(const LegalTexts& texts) override;
    void ShowText(const QString& term) override;
    /// Opens the dialog again if the user has still to accept a text in it.
    void AskAgain();

    Tweener* Panel() { return &tweener_; }
    Tweener* ReadingPanel() { return &readingTweener_; }

    Q_INVOKABLE void tick(int text, bool on);
    Q_INVOKABLE void accept();
    /// Signs the user out.
    Q_INVOKABLE void decline();
    Q_INVOKABLE void close();
    /// Closes the dialog until AskAgain.
    Q_INVOKABLE void putOff();
    Q_INVOKABLE void read(const QString& term) { ShowText(term); }
    Q_INVOKABLE void stopReading() { readingTweener_.Exit(); }

private:
    const QList<bool>& Shown() const { return shown_; }
    const QList<bool>& Ticked() const { return ticked_; }
    const QList<bool>& Missing() const { return missing_; }
    bool Asks() const { return asks_; }
    const QString& Reading() const { return reading_; }

    Tweener tweener_;
    Tweener readingTweener_;
    QList<bool> shown_{false, false, false};
    QList<bool> ticked_{false, false, false};
    /// Texts that the user has to accept but has not ticked.
    QList<bool> missing_{false, false, false};
    bool asks_ = false;
    bool isPutOff_ = false;
    bool saveInPreferences_ = false;
    QString reading_;
};

}  // namespace ulvar
