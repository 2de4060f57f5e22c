/*
 * Runs the menu page that lists games by tab. Opening the page or choosing a tab empties the grid
 * and requests the games for `tag_`, which outlasts a visit. Leaving is handled where the panel
 * starts its "Exit" layout: loading, account and view are ended there.
 */
#include "publisher/crosspromo/PublisherGamesManager.h"

#include "client/core/Options.h"
#include "client/foundation/dialogs/Message.h"
#include "publisher/core/Introduction.h"
#include "publisher/core/Problems.h"

namespace ulvar {

namespace {

constexpr CrossPromoView::Place MoreGames{"more_games", "crosspromo_more_games", "click_show_more_games"};

}  // namespace

PublisherGamesManager::PublisherGamesManager(CrossPromoView& view, AccountFlow& account)
    : ProductList(view), account_(account) {
    connect(&tweener_, &Tweener::started, this, [this](const QString& layout) {
        if (layout != "Exit") return;
        StopLoading();
        account_.close();
        // The view is shared with other places, so it is closed just when this page is the open
        // one.
        if (view_.IsOpen(MoreGames)) view_.close();
    });
}

Tweener* PublisherGamesManager::Page() { return HasPublisher() ? &tweener_ : nullptr; }

void PublisherGamesManager::Open() {
    view_.Open(MoreGames);
    account_.Resume();
    Refresh();
}

void PublisherGamesManager::chooseTab(int tab) {
    const auto tag = static_cast<rest::GameProductTag>(tab);
    if (tag != tag_) {
        view_.Navigate(MoreGames, "click_filter_" + QString::fromStdString(NameOf(tag)));
        // Set before `Refresh`, whose `Clear` emits `changed`: that signal also announces `tab`,
        // and needs the new value.
        tag_ = tag;
    } else if (view_.Details()->Current() == "Enter") {
        view_.back();
    }
    view_.HideDetails();
    Refresh();
}

void PublisherGamesManager::Refresh() {
    // Games of an earlier visit could be opened, and would close as soon as the loading fails.
    Clear();
    Load(rest::RequestGames(Introduction::StoreChannel(), Introduction::LanguageCode(), tag_));
}

void PublisherGamesManager::LoadingFailed(const rest::WebError& error) {
    view_.Close("Error Happened");
    ports::MenuScreen().PlayClicked();
    ShowMessage(SentenceFor(error));
}

}  // namespace ulvar
