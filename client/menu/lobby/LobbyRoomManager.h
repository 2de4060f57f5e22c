#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/menu/lobby/LobbyChat.h"
#include "client/menu/lobby/LobbyCounts.h"
#include "client/menu/lobby/LobbyRow.h"
#include "client/menu/lobby/LobbySeats.h"
#include "client/menu/people/PlayersManager.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

/// The page of an open lobby, with its seats, invitations, settings and chat. The lobby itself lives on the platform,
/// which tells of changes as long as this page is open.
class LobbyRoomManager : public Manager, public ports::MenuPage, public ports::LobbysManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(ulvar::ChatManager* chat READ Chat CONSTANT)
    Q_PROPERTY(ulvar::PlayersManager* players READ Players CONSTANT)
    Q_PROPERTY(ulvar::LobbyRow heading READ Heading NOTIFY changed)
    Q_PROPERTY(QString kind READ Kind NOTIFY changed)
    Q_PROPERTY(int arrivals MEMBER arrivals_ NOTIFY changed)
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
    explicit LobbyRoomManager(LobbyCounts& counts);

    /// Opens a lobby from the list, and shows what the list knows until the lobby has been loaded.
    void Enter(const CompactLobby& summary);
    /// Opens a lobby that the user has just created.
    void Enter(const Lobby& lobby, const std::vector<LobbyPlayer>& players);
    /// The open lobby; nothing while it is being loaded, and after the page is closed.
    const std::optional<Lobby>& Current() const { return lobby_; }

    Tweener* Page() override { return &tweener_; }
    void Leave() override;
    ChatManager* Chat() { return &chat_; }
    PlayersManager* Players() { return &players_; }
    /// The lobby's name, and signs for its rules.
    LobbyRow Heading() const { return LobbyRow::From(Current() ? CompactLobby(*Current()) : summary_); }
    QString Kind() const;
    bool IsLoading() const { return !Current(); }
    /// Whether the platform has still to answer the user's last click.
    bool IsBusy() const { return changing_.has_value(); }

    QList<LobbySeat> Seats() const;
    /// The seat whose menu is open; -1 for none.
    int MenuSeat() const { return menuSeat_; }
    bool IsHost() const { return Current() && Current()->Host == OwnId(); }
    /// The text of the button that leads out. It closes the user's own lobby, leaves another or declines an invitation.
    QString WayOut() const;
    /// The text of the highlighted button, which starts the game or joins the lobby.
    QString Commit() const;
    bool CanCommit() const;
    /// What is missing before the highlighted button can be pressed, or what the user should know.
    QString Status() const;
    /// Whether a player in the lobby is neither the user's friend nor asked to be one.
    bool HasStrangers() const { return !Strangers().empty(); }

    void UpdateLobbysInfo() override { counts_.Load(); }
    void LobbyGameSettingsUpdated(const NotifyLobbyGameSettingsUpdatedMessage& message) override;
    void LobbySlotUpdated(const NotifyLobbySlotUpdatedMessage& message) override;
    void LobbyInviteUpdated(const NotifyLobbyInviteUpdatedMessage& message) override;
    void LobbyClosed(const NotifyLobbyClosedMessage& message) override;
    Promise<> LeaveFastLobbies() override;
    bool HasToldOf(const Guid& game) const override { return !game.IsEmpty() && game == toldGame_; }

    Q_INVOKABLE void back();
    Q_INVOKABLE void refresh() { Load(); }
    /// Handles a click on a seat. If only one action is possible, it is done at once. Otherwise the entries of the
    /// seat's menu are returned, and the chosen entry comes to `act`.
    Q_INVOKABLE QVariantList press(int seat);
    Q_INVOKABLE void act(int entry);
    /// Ends the choice of a player for a seat, because the list of players is closed.
    Q_INVOKABLE void stopChoosing();
    Q_INVOKABLE void goOut();
    Q_INVOKABLE void go();
    Q_INVOKABLE void askStrangers();

Q_SIGNALS:
    /// The list of players has to open, so that the user can choose a player.
    void playersWanted();

private:
    void Open(const CompactLobby& summary);
    void Load(bool isLastTry = false);
    void LoadRating();
    void LeaveLost(bool isGone);
    void LeaveClosed();
    void LeaveUnread();
    void Take(const Lobby& lobby, const std::vector<LobbyPlayer>& players);
    void Quit();
    void Redraw();
    void ShowChange();
    bool IsMember() const { return Current() && LobbySeats::IsMember(OwnId(), *Current()); }
    bool IsInvited() const;
    /// Whether the lobby is for players of another strength. An invitation is for its player, whatever the rating.
    bool IsForOthers() const;
    LobbyPlayer PlayerOf(const Guid& id) const;
    std::vector<FriendInfo> Strangers() const;

    void Do(const SeatAction& action, int seat);
    void Choose(const LobbyPlayer& player);
    void ShowFromOutside();
    void ChangeSeat(int seat, const Guid& before, const Guid& after, bool isReserved = false);
    void Invite(const LobbyPlayer& player, bool isCancelled);
    void AskBefore(const char* question, std::function<void()> action);
    void Close();
    void Start();
    /// Waits for the answer to a call. Until then the user can do nothing else. `problem` is the term for a failure,
    /// and `seat` the seat that the call changes.
    template <typename Reply>
    void Await(const Promise<Reply>& call, const char* problem, std::function<void(const Reply&)> next, int seat = -1);

    LobbyCounts& counts_;
    PlayersManager players_;
    LobbyChat chat_{ChatTargetType::Lobby};
    Tweener tweener_;
    /// How often a lobby has been opened. The focus starts anew each time.
    int arrivals_ = 0;
    /// The open lobby, as lists know it. Without an id, no lobby is open.
    CompactLobby summary_;
    /// The lobby as the platform has last told, with the invitations that the user has changed since.
    std::optional<Lobby> lobby_;
    /// The players of whom the platform has told more than the id.
    std::map<Guid, LobbyPlayer> people_;
    /// The user's rating, if the lobby is for some ratings only and the platform has told it.
    std::optional<int> rating_;
    /// The latest request for the lobby, and whether the platform has still to answer it.
    Visit question_{&CurrentVisit()};
    bool isAsked_ = false;
    /// The seat that the user's last click changes, or -1 for none. Nothing when the platform has answered.
    std::optional<int> changing_;
    bool isStarting_ = false;
    /// Whether the user has asked for a seat that the lobby, as it was last told, doesn't show yet.
    bool isJoining_ = false;
    /// Whether the user has given up a seat that the lobby, as it was last told, still shows.
    bool isLeaving_ = false;
    int chosenSeat_ = -1;
    int menuSeat_ = -1;
    std::vector<SeatAction> menu_;
    /// Waits for the id of the game that has begun in the lobby. The platform sends it soon after closing the lobby.
    FrameTask awaitedGame_;
    bool isTold_ = false;
    Guid toldGame_;
};

}  // namespace ulvar
