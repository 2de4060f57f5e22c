#include "client/menu/options/MoreGamesManager.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/ports/menu/Options.h"

#include <QDesktopServices>
#include <QUrl>

namespace ulvar {

namespace {

QString TextOrNothing(const QString& term) { return HasText(term) ? Translate(term) : QString(); }

/// The address of a game's page in the store of this kind of device, or else of the game's own page.
QString StorePageOf(const QString& game) {
#if defined(Q_OS_ANDROID)
    const QString store = TextOrNothing(game + "_Android_URL");
#elif defined(Q_OS_IOS)
    const QString store = TextOrNothing(game + "_iOS_URL");
#else
    const QString store = TextOrNothing(game + "_Steam_URL");
#endif
    return store.isEmpty() ? TextOrNothing(game + "_Website_URL") : store;
}

}  // namespace

MoreGamesManager::MoreGamesManager() {
    for (const QString& term : TermsOf("Products")) {
        // Leaves out the terms with the games' links, and this game itself.
        if (term.contains('_') || term == "Products/" + ParameterHolder::Prefix) continue;
        games_.push_back({Translate(term), term});
    }
}

void MoreGamesManager::OpenStorePage(const QString& game) {
    ports::ParentalGateManager::ShowIfNecessary([game] {
        const QUrl page(StorePageOf(game));
        if (page.scheme() == "https") QDesktopServices::openUrl(page);
    });
}

}  // namespace ulvar
