#pragma once

#include "publisher/crosspromo/ProductList.h"

namespace ulvar {

/// Some of the publisher's games in between, which people can close after a moment. No screen of the game shows it.
class InterstitialManager : public ProductList {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(int secondsLeft READ SecondsLeft NOTIFY secondsLeftChanged)

public:
    explicit InterstitialManager(CrossPromoView& view);

    /// Nothing happens while the service cannot be reached.
    Q_INVOKABLE void show();
    /// Not before it is time.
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
