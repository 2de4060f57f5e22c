#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "publisher/crosspromo/AnalyticsManager.h"

namespace ulvar {

/// One of the publisher's games, as people read of it.
struct ProductDetails {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString description MEMBER Description)
    Q_PROPERTY(QString icon MEMBER Icon)
    Q_PROPERTY(QStringList screenshots MEMBER Screenshots)
    Q_PROPERTY(QStringList awards MEMBER Awards)
    Q_PROPERTY(bool hasShop MEMBER HasShop)
    Q_PROPERTY(bool hasBoardGame MEMBER HasBoardGame)

public:
    QString Name;
    QString Description;
    QString Icon;
    QStringList Screenshots;
    QStringList Awards;
    bool HasShop = false;
    bool HasBoardGame = false;
};

/// Leads people from a list of the publisher's games to one of them, to its shop and back, and tells the analytics.
class CrossPromoView : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* details READ Details CONSTANT)
    Q_PROPERTY(ulvar::ProductDetails product READ Product NOTIFY changed)
    Q_PROPERTY(bool hasBack READ HasBack NOTIFY changed)
    Q_PROPERTY(int opening READ Opening NOTIFY changed)

public:
    /// A place with a list of games, and how the analytics call it.
    struct Place {
        const char* Screen;
        const char* Context;
        const char* Action;
    };

    explicit CrossPromoView(AnalyticsManager& analytics) : analytics_(analytics) {}

    void Open(const Place& place);
    /// People leave the games altogether.
    void Close(const QString& action);
    bool IsOpen(const Place& place) const { return place_ == &place; }
    /// They stay, and do something there.
    void Navigate(const QString& action) { analytics_.NavigateOnScreen(action); }
    /// An advertisement has gone that was there so long.
    void TrackDisplay(AdType type, double seconds) { analytics_.TrackAdDisplay(type, false, false, seconds); }

    void ShowDetails(const rest::ShowcaseProduct& product, const QString& action);
    void HideDetails();
    Tweener* Details() { return &details_; }
    ProductDetails Product() const;
    /// Whether a list waits behind the details.
    bool HasBack() const { return place_ != nullptr; }
    Q_INVOKABLE void back();
    Q_INVOKABLE void close() { Close("click_close"); }

    /// In the browser, if the net can be reached.
    void OpenShop(const rest::ShowcaseProduct& product);
    Q_INVOKABLE void openShop() { OpenShop(product_); }
    Q_INVOKABLE void openBoardGame();
    /// The game whose shop is about to open; -1 for none.
    int Opening() const { return opening_; }

    /// Empty for what is no address of the web: services could name files and programs too.
    static QString WebAddress(const rest::Text& address);

Q_SIGNALS:
    void changed();
    /// To be seen large.
    void screenshotChosen(int index);
    /// The place still counts as open.
    void closing();

private:
    void OpenInBrowser(const rest::ShowcaseProduct& product, const rest::Text& address, const QString& action);
    void SetOpening(int product);

    AnalyticsManager& analytics_;
    const Place* place_ = nullptr;
    Tweener details_;
    rest::ShowcaseProduct product_;
    int opening_ = -1;
};

}  // namespace ulvar
