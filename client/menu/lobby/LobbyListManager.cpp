/*
 * Loads one list of lobbies at a time, either public ones or the user's own, and turns it into
 * rows. Load starts a request and sets the flags that title and empty line depend on, and its
 * answer ends in Take, which leaves out declined invitations. Changes of filters, order or full
 * lobbies go to Search, which waits for a running request instead of starting a second one.
 * Declining hides a lobby at once and loads the list again if the platform refuses.
 */
#include "client/menu/lobby/LobbyListManager.h"

#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

#include <algorithm>

namespace ulvar {

LobbyListManager::LobbyListManager(LobbyCounts& counts, LobbyFiltersManager& filters, LobbyRoomManager& room)
    : counts_(counts), filters_(filters), room_(room) {
    connect(&filters, &LobbyFiltersManager::searched, this, &LobbyListManager::Search);
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        declined_.clear();
        Take({});
        Q_EMIT changed();
    });
}

QString LobbyListManager::Title() const {
    // Filters have no effect on the user's own lobbies, so they don't change that title.
    const QString title = areOwn_ ? "Lobby/Own" : filters_.AnyFilters() ? "Lobby/Filtered" : "Lobby/Public";
    const bool isKnown = !isLoading_ && !hasFailed_;
    return isKnown ? Translate("Lobby/TitleAndCount").arg(Translate(title)).arg(lobbies_.size()) : Translate(title);
}

QString LobbyListManager::EmptyLine() const {
    if (hasFailed_) return Translate("Lobby/NotLoaded");
    const bool isSearch = !areOwn_ && (filters_.AnyFilters() || HidesFull());
    return Translate(isSearch ? "Lobby/NoneFits" : "Lobby/None");
}

// What is shown

bool LobbyListManager::HidesFull() { return Prefs().GetInt(pref::LobbyHideFull, 0) == 1; }

QStringList LobbyListManager::Orders() {
    return {Translate("Lobby/AnyOrder"), Translate("Lobby/NewestFirst"), Translate("Lobby/OldestFirst"),
            Translate("Lobby/FullestFirst"), Translate("Lobby/EmptiestFirst")};
}

int LobbyListManager::Order() {
    // A stored order outside the list is moved to the nearest end, since Ask calculates with it.
    return std::clamp(Prefs().GetInt(pref::LobbySorting, 0), 0, static_cast<int>(Orders().size()) - 1);
}

void LobbyListManager::setHideFull(bool hides) {
    Prefs().SetInt(pref::LobbyHideFull, hides);
    Search();
}

void LobbyListManager::setOrder(int order) {
    Prefs().SetInt(pref::LobbySorting, order);
    Search();
}

// Loading

Promise<CompactLobbyListReplySignal> LobbyListManager::Ask() const {
    ports::Platform& platform = ports::Platform::Instance();
    if (areOwn_) return platform.Call(LobbyCalls::MyLobbys);
    // The plain request is enough only if no filter is on, full lobbies are shown and the order is
    // free.
    if (!filters_.AnyFilters() && !HidesFull() && Order() == 0) return platform.Call(LobbyCalls::PublicLobbys);
    LobbyFilterSignal search = filters_.Search();
    search.HideFull = HidesFull();
    // Each sorting mode but the first stands for two orders: descending, then ascending.
    search.SortingMode = static_cast<LobbySortingMode>((Order() + 1) / 2);
    // Order 3 gives mode (3 + 1) / 2 = 2, descending; order 4 gives 5 / 2 = 2 as well, ascending.
    // Order 0 gives mode 0.
    search.Ascending = Order() > 0 && Order() % 2 == 0;
    return platform.Call(LobbyCalls::FilterPublicLobbys, search);
}

void LobbyListManager::Load(bool areOwn) {
    question_.Begin();
    // Rows of the other kind must not stand under the new title. When the same kind is loaded
    // again, the old rows stay until the answer.
    if (areOwn != areOwn_) Take({});
    areOwn_ = areOwn;
    isLoading_ = true;
    hasFailed_ = searchesAgain_ = false;
    Q_EMIT changed();
    Ask()
        .Done(question_,
              [this](const CompactLobbyListReplySignal& reply) {
                  // If the filters have changed meanwhile, this answer is out of date. The old
                  // rows stay, and the next request follows below.
                  if (!searchesAgain_) Take(reply.Lobbys.value_or(std::vector<CompactLobby>()));
              })
        .Fail(question_,
              [this] {
                  hasFailed_ = true;
                  Take({});
              })
        .Always(question_, [this] {
            isLoading_ = false;
            searchesAgain_ ? Load(areOwn_) : Q_EMIT changed();
        });
}

void LobbyListManager::Search() {
    if (areOwn_) return;
    // Several changes during one request set the same flag, so a single further request covers
    // them with the latest filters.
    searchesAgain_ = isLoading_;
    isLoading_ ? Q_EMIT changed() : Load(false);
}

void LobbyListManager::refresh() {
    counts_.Load();
    Load(areOwn_);
}

// The list is taken by value, so decline can pass lobbies_ itself to have it filtered again.
void LobbyListManager::Take(std::vector<CompactLobby> lobbies) {
    lobbies_ = std::move(lobbies);
    std::erase_if(lobbies_, [&](const CompactLobby& lobby) { return declined_.contains(lobby.Id); });
    std::vector<LobbyRow> rows;
    for (const CompactLobby& lobby : lobbies_) rows.push_back(LobbyRow::From(lobby));
    rows_.Set(std::move(rows));
}

// One lobby

const CompactLobby* LobbyListManager::Find(const QString& id) const {
    const auto lobby =
        std::ranges::find(lobbies_, id.toStdString(), [](const CompactLobby& listed) { return listed.Id.ToString(); });
    return lobby == lobbies_.end() ? nullptr : &*lobby;
}

void LobbyListManager::open(const QString& id) {
    const CompactLobby* lobby = Find(id);
    if (!lobby) return;
    // The pointer leads into lobbies_, which Take replaces, so the room gets a lobby of its own.
    room_.Enter(CompactLobby(*lobby));
}

void LobbyListManager::decline(const QString& id) {
    const CompactLobby* lobby = Find(id);
    if (!lobby) return;
    // The id is copied because Take below replaces the list to which the pointer leads.
    const Guid declined = lobby->Id;
    // The id stays in the set while the request runs, so that a refresh in between doesn't bring
    // the lobby back.
    declined_.insert(declined);
    Take(lobbies_);
    Q_EMIT changed();
    ports::Platform::Instance()
        .Call(LobbyCalls::LobbyInvite, {declined, OwnId(), true})
        .Always(this, [this, declined] { declined_.erase(declined); })
        .Done(this, [this] { counts_.Load(); })
        .Fail(this, [this] {
            ShowNotice(Translate("Lobby/NotDeclined"));
            Load(areOwn_);
        });
}

}  // namespace ulvar
