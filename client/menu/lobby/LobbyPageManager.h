#pragma once

#include "client/menu/lobby/FastJoinManager.h"

namespace ulvar {

/// The menu's page for games with chosen players: the chat of all players, the public lobbies, the form for a new
/// lobby, and the user's own lobbies. An open lobby has a page of its own.
class LobbyPageManager : public Manager, public ports::LobbysPage {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(QVariantList tabs READ Tabs NOTIFY changed)
    Q_PROPERTY(int tab READ CurrentTab NOTIFY changed)
    Q_PROPERTY(QString problem READ Problem NOTIFY changed)
    Q_PROPERTY(ulvar::ChatManager* chat READ Chat CONSTANT)
    Q_PROPERTY(ulvar::PlayersManager* players READ Players CONSTANT)
    Q_PROPERTY(ulvar::LobbyFiltersManager* filters READ Filters CONSTANT)
    Q_PROPERTY(ulvar::LobbyListManager* list READ List CONSTANT)
    Q_PROPERTY(ulvar::NewLobbyManager* newLobby READ NewLobby CONSTANT)
    Q_PROPERTY(ulvar::FastJoinManager* fastJoin READ FastJoin CONSTANT)
    Q_PROPERTY(bool looking READ IsLooking NOTIFY changed)

public:
    enum class Tab { GlobalChat, BrowseLobbys, CreateLobby, MyLobbys };
    struct Parts {
        LobbyCounts& Counts;
        PlayersManager& Players;
        LobbyFiltersManager& Filters;
        LobbyListManager& List;
        NewLobbyManager& NewLobby;
        FastJoinManager& FastJoin;
    };
    explicit LobbyPageManager(const Parts& parts);

    Tweener* Page() override { return &tweener_; }
    void Open() override;
    void Leave() override;

    /// The tabs, each with a line on what it contains.
    QVariantList Tabs() const;
    int CurrentTab() const { return static_cast<int>(tab_); }
    /// Why the page is empty: the user isn't signed in.
    const QString& Problem() const { return problem_; }
    ChatManager* Chat() { return &chat_; }
    PlayersManager* Players() const { return &parts_.Players; }
    LobbyFiltersManager* Filters() const { return &parts_.Filters; }
    LobbyListManager* List() const { return &parts_.List; }
    NewLobbyManager* NewLobby() const { return &parts_.NewLobby; }
    FastJoinManager* FastJoin() const { return &parts_.FastJoin; }
    /// Whether the user looks for a game, as the list of players says.
    bool IsLooking() const { return isLooking_; }

    Q_INVOKABLE void chooseTab(int tab);
    Q_INVOKABLE void lookForGame(bool looks);

private:
    void LoadTab();
    void LoadChat();
    void ReadLooking();
    void ShowJoined(const QString& summary);

    Parts parts_;
    LobbyChat chat_{ChatTargetType::Global};
    /// The account for which the chat has been loaded. New lines arrive by themselves.
    Guid chatOf_;
    Tab tab_ = Tab::GlobalChat;
    QString problem_;
    bool isOpen_ = false;
    bool isLooking_ = false;
    /// How many changes of `isLooking_` the platform has still to answer. Until then the list of players is older.
    int changesOfLooking_ = 0;
    Tweener tweener_;
};

}  // namespace ulvar
