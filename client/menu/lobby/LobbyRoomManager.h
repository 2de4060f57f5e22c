#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/menu/lobby/LobbyChat.h"
#include "client/menu/lobby/LobbyCopy.h"
#include "client/menu/lobby/LobbyCounts.h"
#include "client/menu/lobby/LobbyRow.h"
#include "client/menu/lobby/LobbySeats.h"
#include "client/menu/people/PlayersManager.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

/// The open lobby: its seats, invitations, settings and chat. The lobby itself lives on the platform, which tells of
/// changes as long as this page is open.
class LobbyRoomManager : public Manager, public ports::MenuPage, public ports::LobbysManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(ulvar::ChatManager* chat READ Chat CONSTANT)
    Q_PROPERTY(ulvar::PlayersManager* players READ Players CONSTANT)
    Q_PROPERTY(ulvar::LobbyRow heading READ Heading NOTIFY changed)
    Q_PROPERTY(QString kind READ Kind NOTIFY changed)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)
    Q_PROPERTY(bool busy READ IsBusy NOTIFY changed)
    Q_PROPERTY(QList<ulvar::LobbySeat> seats READ Seats NOTIFY changed)
    Q_PROPERTY(int menuSeat READ MenuSeat NOTIFY changed)
    Q_PROPERTY(bool host READ IsHost NOTIFY changed)
    Q_PROPERTY(QString wayOut READ WayOut NOTIFY changed)
    Q_PROPERTY(QString commit READ Commit NOTIFY changed)
    Q_PROPERTY(bool canCommit READ CanCommit NOTIFY changed)
    Q_PROPERTY(QString status READ Status NOTIFY changed)
    Q_PROPERTY(bool hasStrangers READ HasStrangers NOTIFY changed)

public:
    LobbyRoomManager(LobbyCounts& counts, PlayersManager& players);

    /// Shows what the list knows while it loads the rest.
    void Enter(const CompactLobby& summary);
    /// One that the user has just opened.
    void Enter(const Lobby& lobby, const std::vector<LobbyPlayer>& players);
    /// None while it loads, and when the page is closed.
    const std::optional<Lobby>& Current() const { return copy_.Now(); }

    Tweener* Page() override { return &tweener_; }
    void Leave() override;
    ChatManager* Chat() { return &chat_; }
    PlayersManager* Players() { return &players_; }
    /// Its name, and signs for its rules.
    LobbyRow Heading() const { return LobbyRow::From(Current() ? CompactLobby(*Current()) : summary_); }
    QString Kind() const;
    bool IsLoading() const { return !Current(); }
    /// The platform has not answered the last click yet.
    bool IsBusy() const { return isBusy_; }

    QList<LobbySeat> Seats() const;
    /// Whose menu is open: -1 for none.
    int MenuSeat() const { return menuSeat_; }
    bool IsHost() const { return Current() && Current()->Host == OwnId(); }
    /// What the quiet button does: it closes the lobby, leaves it or declines the invitation.
    QString WayOut() const;
    /// The mint one starts the game or joins.
    QString Commit() const;
    bool CanCommit() const;
    /// What is missing for that, or still open.
    QString Status() const;
    /// Somebody here is neither a friend nor asked to be one.
    bool HasStrangers() const { return !Strangers().empty(); }

    void UpdateLobbysInfo() override { counts_.Load(); }
    void LobbyGameSettingsUpdated(const NotifyLobbyGameSettingsUpdatedMessage& message) override;
    void LobbySlotUpdated(const NotifyLobbySlotUpdatedMessage& message) override;
    void LobbyInviteUpdated(const NotifyLobbyInviteUpdatedMessage& message) override;
    void LobbyClosed(const NotifyLobbyClosedMessage& message) override;
    bool HasToldOf(const Guid& game) const override { return !game.IsEmpty() && game == toldGame_; }

    Q_INVOKABLE void back();
    Q_INVOKABLE void refresh() { Load(); }
    /// Does what there is to do, or returns a menu's entries. The menu's choice comes to `act`.
    Q_INVOKABLE QVariantList press(int seat);
    Q_INVOKABLE void act(int entry);
    /// The list of players is no longer on screen.
    Q_INVOKABLE void stopChoosing();
    Q_INVOKABLE void goOut();
    Q_INVOKABLE void go();
    Q_INVOKABLE void askStrangers();

Q_SIGNALS:
    void changed();
    /// From the list of players somebody is to be chosen.
    void playersWanted();

private:
    void Load();
    void Quit();
    void Redraw();
    bool IsMember() const { return Current() && LobbySeats::IsMember(OwnId(), *Current()); }
    bool IsInvited() const;
    LobbyPlayer PlayerOf(const Guid& id) const;
    std::vector<FriendInfo> Strangers() const;

    void Do(const SeatAction& action, int seat);
    void Choose(const LobbyPlayer& player);
    void ChangeSeat(int seat, const Guid& before, const Guid& after,
                    const std::optional<LobbyPlayer>& reservedFor = {});
    void Invite(const LobbyPlayer& player, bool isCancelled);
    void ShowProfile(const LobbyPlayer& player) const;
    void AskBefore(const char* question, std::function<void()> action);
    void Close();
    void Start();
    /// Nothing else can be done until the call has ended.
    template <typename Reply>
    void Await(const Promise<Reply>& call, const char* problem, std::function<void(const Reply&)> next);

    LobbyCounts& counts_;
    PlayersManager& players_;
    LobbyChat chat_{ChatTargetType::Lobby};
    Tweener tweener_;
    /// Without an id, no lobby is open.
    CompactLobby summary_;
    LobbyCopy copy_{Guid()};
    Visit question_{&CurrentVisit()};
    bool isBusy_ = false;
    bool isStarting_ = false;
    int chosenSeat_ = -1;
    int menuSeat_ = -1;
    std::vector<SeatAction> menu_;
    /// The game of the lobby that has just closed has begun, and will be named soon.
    FrameTask awaitedGame_;
    bool isTold_ = false;
    Guid toldGame_;
};

}  // namespace ulvar
