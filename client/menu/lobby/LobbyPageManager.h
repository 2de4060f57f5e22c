#pragma once

#include "client/menu/lobby/LobbyListManager.h"
#include "client/menu/lobby/NewLobbyManager.h"

namespace ulvar {

/// The menu's page for games with people whom one chooses: everybody's chat, the public lobbies, a new one, and one's
/// own. An open lobby is a page of its own.
class LobbyPageManager : public Manager, public ports::LobbysPage {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(QVariantList tabs READ Tabs NOTIFY changed)
    Q_PROPERTY(int tab READ CurrentTab NOTIFY changed)
    Q_PROPERTY(ulvar::ChatManager* chat READ Chat CONSTANT)
    Q_PROPERTY(ulvar::PlayersManager* players READ Players CONSTANT)
    Q_PROPERTY(ulvar::LobbyFiltersManager* filters READ Filters CONSTANT)
    Q_PROPERTY(ulvar::LobbyListManager* list READ List CONSTANT)
    Q_PROPERTY(ulvar::NewLobbyManager* newLobby READ NewLobby CONSTANT)

public:
    enum class Tab { GlobalChat, BrowseLobbys, CreateLobby, MyLobbys };
    struct Parts {
        LobbyCounts& Counts;
        PlayersManager& Players;
        LobbyFiltersManager& Filters;
        LobbyListManager& List;
        NewLobbyManager& NewLobby;
    };
    explicit LobbyPageManager(const Parts& parts);

    Tweener* Page() override { return &tweener_; }
    void Open() override;
    void Leave() override { isOpen_ = false; }

    /// Each with what is to be found there.
    QVariantList Tabs() const;
    int CurrentTab() const { return static_cast<int>(tab_); }
    ChatManager* Chat() { return &chat_; }
    PlayersManager* Players() const { return &parts_.Players; }
    LobbyFiltersManager* Filters() const { return &parts_.Filters; }
    LobbyListManager* List() const { return &parts_.List; }
    NewLobbyManager* NewLobby() const { return &parts_.NewLobby; }

    Q_INVOKABLE void chooseTab(int tab);

Q_SIGNALS:
    void changed();

private:
    void LoadTab();
    void LoadChat();

    Parts parts_;
    LobbyChat chat_{ChatTargetType::Global};
    /// Whose chat it is. Pushed lines keep it up to date.
    Guid chatOf_;
    Tab tab_ = Tab::GlobalChat;
    bool isOpen_ = false;
    Tweener tweener_;
};

}  // namespace ulvar
