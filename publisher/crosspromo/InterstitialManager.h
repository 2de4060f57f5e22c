#pragma once

#include "publisher/crosspromo/ProductList.h"

namespace ulvar {

/// An advertisement for some of the publisher's games, which can be closed after a few seconds. Like the banner, it is
/// offered to all games, and this one doesn't open it.
class InterstitialManager : public ProductList {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(int secondsLeft READ SecondsLeft NOTIFY secondsLeftChanged)

public:
    explicit InterstitialManager(CrossPromoView& view);

    /// Opens the advertisement, unless the service can't be reached.
    Q_INVOKABLE void show();
    /// Closes the advertisement. Does nothing before its seconds are over.
    Q_INVOKABLE void close();
    int SecondsLeft() const { return secondsLeft_; }

Q_SIGNALS:
    void secondsLeftChanged();

private:
    void Begin();
    void CountDown();
    void LoadingFailed(const rest::WebError& error) override;

    double since_ = 0;
    int secondsLeft_ = 0;
};

}  // namespace ulvar
