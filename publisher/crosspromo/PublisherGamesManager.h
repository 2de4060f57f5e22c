#pragma once

#include "client/ports/menu/Start.h"
#include "publisher/core/AccountFlow.h"
#include "publisher/crosspromo/ProductList.h"

namespace ulvar {

/// The page of the menu with the publisher's games, in four tabs, and with a button for the user's account. A copy
/// without a publisher has no such page.
class PublisherGamesManager : public ProductList, public ports::MoreGamesPage {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::AccountFlow* account READ Account CONSTANT)
    /// The open tab, as the number of its tag. The same tab is open when the user returns to the page.
    Q_PROPERTY(int tab READ Tab NOTIFY changed)

public:
    PublisherGamesManager(CrossPromoView& view, AccountFlow& account);

    Tweener* Page() override;
    void Open() override;

    AccountFlow* Account() { return &account_; }
    int Tab() const { return static_cast<int>(tag_); }
    /// Opens a tab. If it is open already, its games are loaded again.
    Q_INVOKABLE void chooseTab(int tab);

private:
    void Refresh();
    /// Says why there are no games, and leaves the page.
    void LoadingFailed(const rest::WebError& error) override;

    AccountFlow& account_;
    rest::GameProductTag tag_ = rest::GameProductTag::featured;
};

}  // namespace ulvar
