#pragma once

#include "publisher/crosspromo/CrossPromoView.h"
#include "publisher/rest/RestCall.h"

#include <QRect>

namespace ulvar {

/// The tile of a game, with its place and size in cells of the grid.
struct ProductTile {
    Q_GADGET
    Q_PROPERTY(int id MEMBER Id)
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString picture MEMBER Picture)
    Q_PROPERTY(QString button MEMBER Button)
    Q_PROPERTY(bool isSoon MEMBER IsSoon)
    Q_PROPERTY(QRect place MEMBER Place)

public:
    int Id = 0;
    QString Name;
    QString Picture;
    QString Button;
    /// Whether the game can't be bought yet.
    bool IsSoon = false;
    QRect Place;
};

/// A grid with games of the publisher.
class ProductList : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(ulvar::CrossPromoView* view READ View CONSTANT)
    Q_PROPERTY(int columns READ ColumnCount CONSTANT)
    Q_PROPERTY(QList<ulvar::ProductTile> tiles READ Tiles NOTIFY changed)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)

public:
    explicit ProductList(CrossPromoView& view) : view_(view) {}

    Tweener* Panel() { return &tweener_; }
    CrossPromoView* View() { return &view_; }
    static int ColumnCount();
    const QList<ProductTile>& Tiles() const { return tiles_; }
    bool IsLoading() const { return isLoading_; }

    /// The user has clicked the picture of a tile or, below, its button.
    Q_INVOKABLE void showDetails(int tile);
    Q_INVOKABLE void pressButton(int tile);

protected:
    using Products = std::vector<rest::ShowcaseProduct>;

    /// Loads the games of the grid. A request that is still waiting is dropped.
    void Load(const rest::RestCall<Products>& call);
    void StopLoading();
    void Clear() { Show({}); }
    virtual void LoadingFailed(const rest::WebError& error) = 0;

    CrossPromoView& view_;
    Tweener tweener_;

private:
    void Show(const Products& products);

    QList<ProductTile> tiles_;
    /// The games of the tiles, in the same order.
    Products products_;
    bool isLoading_ = false;
    /// The latest request. Answers to older requests are dropped.
    Visit request_;
};

}  // namespace ulvar
