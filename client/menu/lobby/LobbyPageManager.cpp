#include "client/menu/lobby/LobbyPageManager.h"

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"

namespace ulvar {

namespace {

QString Counted(const char* term, int count) {
    return count == 1 ? Translate(QStringLiteral("Lobby/One") + term)
                      : Translate(QStringLiteral("Lobby/") + term).arg(count);
}

}  // namespace

LobbyPageManager::LobbyPageManager(const Parts& parts) : parts_(parts) {
    connect(&parts_.Counts, &LobbyCounts::changed, this, &LobbyPageManager::changed);
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(this, [this](const auto&) {
        chatOf_ = {};
        if (isOpen_) Open();
    });
}

QVariantList LobbyPageManager::Tabs() const {
    const auto tab = [](const char* term, const QString& line, int waiting = 0) {
        return QVariantMap{{"text", Translate(QStringLiteral("Lobby/") + term)}, {"line", line}, {"waiting", waiting}};
    };
    const auto& counts = parts_.Counts.Last();
    if (!counts) return {tab("GlobalChat", " "), tab("Public", " "), tab("New", " "), tab("Own", " ")};
    return {tab("GlobalChat", Counted("Players", counts->OnlinePlayersCount)),
            tab("Public", Counted("Lobbies", counts->PublicLobbysCount)),
            tab("New", Translate("Lobby/Left").arg(parts_.Counts.LeftToHost()).arg(LobbyCounts::HostingLimit)),
            tab("Own", Counted("Lobbies", counts->MyLobbysCount), counts->MyInvitesCount)};
}

void LobbyPageManager::Open() {
    isOpen_ = true;
    parts_.Players.Load();
    LoadTab();
}

void LobbyPageManager::chooseTab(int tab) {
    tab_ = static_cast<Tab>(tab);
    LoadTab();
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

void LobbyPageManager::LoadChat() {
    const Guid account = ports::HalvexIdentityManager::Instance().HalvexId();
    if (account == chatOf_) return;
    chatOf_ = account;
    ports::Platform::Instance()
        .Call(LobbyCalls::GlobalChat)
        .Done(this,
              [this, account](const ChatThreadSignal& reply) {
                  if (account == chatOf_) chat_.Open(reply.ChatThread.value_or(ChatThread()));
              })
        .Fail(this, [this, account] {
            if (account == chatOf_) chatOf_ = {};
            ports::NotificationsManager::Instance().NewNotification(Translate("Lobby/ChatNotLoaded"));
        });
}

}  // namespace ulvar
