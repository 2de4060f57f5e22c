#pragma once

#include "client/ports/menu/Start.h"
#include "publisher/core/AccountFlow.h"
#include "publisher/crosspromo/ProductList.h"

namespace ulvar {

/// The page of the menu with the publisher's games, under four tabs, and with the way to one's account. In a copy
/// without a publisher there is no such page.
class PublisherGamesManager : public ProductList, public ports::MoreGamesPage {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::AccountFlow* account READ Account CONSTANT)
    /// In the order of the tags. It stays until the program ends.
    Q_PROPERTY(int tab READ Tab NOTIFY changed)

public:
    PublisherGamesManager(CrossPromoView& view, AccountFlow& account);

    Tweener* Page() override;
    void Open() override;

    AccountFlow* Account() { return &account_; }
    int Tab() const { return static_cast<int>(tag_); }
    /// The same tab again tries once more.
    Q_INVOKABLE void chooseTab(int tab);

private:
    void Refresh();

    AccountFlow& account_;
    rest::GameProductTag tag_ = rest::GameProductTag::featured;
};

}  // namespace ulvar
