/*
 * Runs the lobby's page: it signs the user in, loads what the chosen tab shows and connects the
 * page's parts. Open leads through the sign-in to LoadTab, which refreshes the counts and passes
 * the work to the part behind the tab. Signals of the parts can switch to the user's own lobbies
 * or load them again. The chat is tied to the account in chatOf_, and the switch for seeking a
 * game is shown at once and later compared with the list of players.
 */
#include "client/menu/lobby/LobbyPageManager.h"

#include "client/core/Options.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/foundation/dialogs/SignInFailure.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

namespace ulvar {

LobbyPageManager::LobbyPageManager(const Parts& parts) : parts_(parts) {
    connect(&parts_.Counts, &LobbyCounts::changed, this, &LobbyPageManager::changed);
    connect(&parts_.Players, &PlayersManager::changed, this, &LobbyPageManager::ReadLooking);
    connect(&parts_.FastJoin, &FastJoinManager::ended, this, &LobbyPageManager::ShowJoined);
    const auto showOwn = [this] { chooseTab(static_cast<int>(Tab::MyLobbys)); };
    connect(&parts_.NewLobby, &NewLobbyManager::uncertain, this, showOwn);
    connect(&parts_.FastJoin, &FastJoinManager::left, this, showOwn);
    const auto loadOwn = [this] {
        // Lobbies that open or are joined late concern only this tab; the others load when they
        // are chosen.
        if (isOpen_ && tab_ == Tab::MyLobbys) LoadTab();
    };
    connect(&parts_.NewLobby, &NewLobbyManager::openedLate, this, loadOwn);
    connect(&parts_.FastJoin, &FastJoinManager::joinedLate, this, loadOwn);
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(this, [this](const auto&) {
        // Without its account the chat counts as not loaded, so LoadChat asks for the thread
        // again. If the page is closed, that happens at the next visit.
        chatOf_ = {};
        if (isOpen_) Open();
    });
    // After a sign-out no new lines arrive, so the chat has to be loaded again.
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        chatOf_ = {};
        isLooking_ = false;
        Q_EMIT changed();
    });
}

QVariantList LobbyPageManager::Tabs() const {
    const auto tab = [](const char* term, const QString& line, int waiting = 0) {
        return QVariantMap{{"text", Translate(QStringLiteral("Lobby/") + term)}, {"line", line}, {"waiting", waiting}};
    };
    const auto& counts = parts_.Counts.Last();
    // Before the first answer the tabs show a blank line instead of numbers.
    if (!counts) return {tab("GlobalChat", " "), tab("Public", " "), tab("New", " "), tab("Own", " ")};
    return {tab("GlobalChat", TranslateCounted("Lobby/Players", counts->OnlinePlayersCount)),
            tab("Public", TranslateCounted("Lobby/Lobbies", counts->PublicLobbysCount)),
            tab("New", Translate("Lobby/Left").arg(parts_.Counts.LeftToHost()).arg(LobbyCounts::HostingLimit)),
            tab("Own", TranslateCounted("Lobby/Lobbies", counts->MyLobbysCount), counts->MyInvitesCount)};
}

void LobbyPageManager::Open() {
    isOpen_ = true;
    // The page of new games changes some of the same settings.
    Q_EMIT parts_.Filters.changed();
    ports::HalvexIdentityManager::Instance()
        .RegisterOrLogin()
        .Fail(this,
              [this](const QString& why) {
                  // The stored problem also keeps chooseTab from loading until a sign-in succeeds.
                  problem_ = HasPlatform() ? WhyNotSignedIn(why, "Lobby/NotSignedIn") : Translate("Account/NoPlatform");
                  Q_EMIT changed();
              })
        .Done(this, [this] {
            problem_.clear();
            // The players are loaded for each tab, since ReadLooking takes the user's own state
            // from them.
            parts_.Players.Load();
            LoadTab();
        });
}

void LobbyPageManager::Leave() {
    // From now on a finished search for lobbies is told by a notification, and late lobbies no
    // longer load the list.
    isOpen_ = false;
    parts_.NewLobby.BeginVisit();
}

void LobbyPageManager::chooseTab(int tab) {
    tab_ = static_cast<Tab>(tab);
    // The tab is remembered even with a problem, so that Open loads it once the user is signed in.
    problem_.isEmpty() ? LoadTab() : Q_EMIT changed();
}

void LobbyPageManager::LoadTab() {
    parts_.Counts.Load();
    switch (tab_) {
    case Tab::GlobalChat: LoadChat(); break;
    case Tab::BrowseLobbys: parts_.List.Load(false); break;
    case Tab::CreateLobby: parts_.NewLobby.Load(); break;
    case Tab::MyLobbys: parts_.List.Load(true); break;
    }
    Q_EMIT changed();
}

/// Shows which lobbies the user has joined. If the page has been left meanwhile, a notification shows it.
void LobbyPageManager::ShowJoined(const QString& summary) {
    if (!isOpen_) return ports::NotificationsManager::Instance().NewNotification(summary);
    tab_ = Tab::MyLobbys;
    LoadTab();
    ports::YesNoActionPanelManager::Instance().Show({.Text = summary, .OnlyTells = true});
}

void LobbyPageManager::ReadLooking() {
    const LobbyPlayer* own = parts_.Players.Find(OwnId());
    // While a change or the list of players is under way, the list may still hold the old state,
    // which would turn the user's switch back.
    if (changesOfLooking_ > 0 || parts_.Players.IsLoading() || !own) return;
    isLooking_ = own->LookingForGame;
    Q_EMIT changed();
}

void LobbyPageManager::lookForGame(bool looks) {
    isLooking_ = looks;
    // A count is needed because changes can overlap. After two quick ones it is 2, and the first
    // answer lowers it to 1, so ReadLooking still waits for the second.
    changesOfLooking_++;
    Q_EMIT changed();
    ports::Platform::Instance()
        .Call(LobbyCalls::SetLookingForGame, BoolSignal(looks))
        .Always(Anywhere(), [this] { changesOfLooking_--; })
        .Done(this, [this] { parts_.Players.Load(); })
        .Fail(Anywhere(), [this, looks] {
            // The switch has shown the wish before the answer, so a refusal has to take it back.
            isLooking_ = !looks;
            ShowNotice(Translate("Lobby/LookingNotChanged"));
            Q_EMIT changed();
        });
}

void LobbyPageManager::LoadChat() {
    const Guid account = OwnId();
    // The thread is loaded once for an account. Later visits to the tab keep it, as new lines are
    // added by pushed messages.
    if (account == chatOf_) return;
    // Set before the request, so that choosing the tab again meanwhile doesn't send another one.
    chatOf_ = account;
    chat_.Await();
    ports::Platform::Instance()
        .Call(LobbyCalls::GlobalChat)
        .Done(Anywhere(),
              [this, account](const ChatThreadSignal& reply) {
                  // The user may have signed out or changed the account since; the old account's
                  // thread is dropped then.
                  if (account == chatOf_) chat_.Open(reply.ChatThread.value_or(ChatThread()));
              })
        .Fail(Anywhere(), [this, account] {
            // Forgetting the account lets the next visit to the tab try again. If another
            // account's chat is being loaded by now, its mark must stay.
            if (account == chatOf_) chatOf_ = {};
            ShowNotice(Translate("Lobby/ChatNotLoaded"));
        });
}

}  // namespace ulvar
