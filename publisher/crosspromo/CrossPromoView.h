#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "publisher/crosspromo/AnalyticsManager.h"

namespace ulvar {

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

/// Leads from a list of the publisher's games to one game, its shop and back, and reports each step to the analytics.
class CrossPromoView : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* details READ Details CONSTANT)
    Q_PROPERTY(ulvar::ProductDetails product READ Product NOTIFY changed)
    Q_PROPERTY(bool hasBack READ HasBack NOTIFY changed)
    Q_PROPERTY(int opening READ Opening NOTIFY changed)

public:
    /// A page with a list of games, and its names in the analytics.
    struct Place {
        const char* Screen;
        const char* Context;
        const char* Action;
    };

    explicit CrossPromoView(AnalyticsManager& analytics) : analytics_(analytics) {}

    void Open(const Place& place);
    /// Closes the list and the details of a game. `action` is the user's action for the analytics.
    void Close(const QString& action);
    bool IsOpen(const Place& place) const { return place_ == &place; }
    /// Reports an action on a list, to which it also leads from the details of a game.
    void Navigate(const Place& place, const QString& action) { analytics_.SetCurrentScreen(place.Screen, action); }
    /// Reports that an advertisement has disappeared, and for how many seconds it was shown.
    void TrackDisplay(AdType type, double seconds) { analytics_.TrackAdDisplay(type, false, false, seconds); }

    void ShowDetails(const rest::ShowcaseProduct& product, const QString& action);
    void HideDetails();
    Tweener* Details() { return &details_; }
    ProductDetails Product() const;
    /// Whether the user can go back from the details to a list.
    bool HasBack() const { return place_ != nullptr; }
    Q_INVOKABLE void back();
    Q_INVOKABLE void close() { Close("click_close"); }

    /// Opens the game's shop in the browser if the publisher's service can be reached.
    void OpenShop(const rest::ShowcaseProduct& product);
    /// Open the shops of the game whose details are shown.
    Q_INVOKABLE void openShop() { OpenInBrowser(product_.shop_digital_url, "click_play_now"); }
    Q_INVOKABLE void openBoardGame() { OpenInBrowser(product_.shop_physical_url, "click_board_game"); }
    /// The id of the game whose shop is being opened; -1 for none.
    int Opening() const { return opening_; }

    /// The address if it belongs to the web; empty otherwise, because the service could also name files and programs.
    static QString WebAddress(const rest::Text& address);

Q_SIGNALS:
    /// The user has clicked a screenshot to see it in full size.
    void screenshotChosen(int index);
    /// The list is about to close. `IsOpen` still returns true for it.
    void closing();

private:
    void OpenInBrowser(const rest::Text& address, const QString& action);
    void SetOpening(int product);

    AnalyticsManager& analytics_;
    const Place* place_ = nullptr;
    Tweener details_;
    rest::ShowcaseProduct product_;
    int opening_ = -1;
};

}  // namespace ulvar
