#pragma once

#include "client/ports/BoardView.h"
#include "rules/protocol/Signal.h"

#include <QImage>
#include <QString>

namespace ulvar::ports {

/// The line that says what the game waits for.
class CallToActionManager : public Port<CallToActionManager> {
public:
    /// `wait` is true while somebody else is awaited; the player may plan moves then.
    virtual void SetCallToAction(const QString& text, bool wait) {}
};

/// What all panels of the game screen have in common.
class GamePanel {
public:
    enum class HighlightType { None, Glow, Pulse };

    virtual ~GamePanel() = default;
    virtual bool Shown() const { return false; }
    virtual void Show() {}
    virtual void Hide() {}
    virtual void UpdateView() {}
    virtual void LinkToGame(const GamePtr& game) {}
    virtual void SetHighlight(HighlightType highlight, bool increaseOnly) {}
};

class GamePanelManager : public Port<GamePanelManager> {
public:
    /// Offers everything that the player can do in a turn, on all panels at once.
    virtual void DoAnyAction(const Guid& playerId) {}
    virtual void UpdateView() {}
    virtual void HideAll() {}
    virtual void ResetAll() {}
    virtual void UpdateTabs() {}
};

class GameTabsManager : public Port<GameTabsManager> {
public:
    virtual void OnUndoClicked() {}
    virtual void SetUndoEnabled(bool enabled) {}
    virtual void UpdateRound() {}
};

class ActionsListViewManager : public Port<ActionsListViewManager> {
public:
    virtual void Hide() {}
    virtual void SetRetroLook(bool retro) {}
};

class ActionsDropdownViewManager : public Port<ActionsDropdownViewManager> {
public:
    virtual void Hide() {}
};

/// The button that ends the turn.
class CommitButton : public Port<CommitButton> {
public:
    /// Without an action of its own a click ends the player's turn.
    virtual void Activate(const Guid& playerId, std::function<void()> customOnClickAction = {}) {}
    virtual void Deactivate() {}
    /// As if the player had clicked it.
    virtual void OnClick() {}
};

/// The dialog of the game screen.
class DialogPanelManager : public GamePanel, public Port<DialogPanelManager> {
public:
    struct Message {
        QString Title;
        QString Text;
        bool AllowCancel = false;
        std::function<void()> Confirm;
        std::function<void()> Cancel;
        QString ToggleText;
        /// With this text the dialog has a counter, from 0 to CounterMax.
        QString CounterText;
        int CounterMax = 0;
        bool DisplayOnly = false;
        bool Warning = false;
    };
    virtual void ShowMessage(const Message& message) {}
    /// The message that is open.
    virtual const Message& Open() const { return nothing_; }
    virtual bool IsToggleOn() const { return false; }
    virtual int CounterValue() const { return 0; }

    /// Answers the pending decision; with `invert`, yes answers false.
    virtual void DoYesOrNo(const Guid& playerId, const QString& title, const QString& message, bool invert) {}
    virtual void Cancel() {}

private:
    Message nothing_;
};

// Panels that ask a decision. Each shows its prompt, and the choice answers the decision through the port.

class ChargePowerPanelManager : public GamePanel, public Port<ChargePowerPanelManager> {
public:
    virtual void DoCharge(int victoryPoints, int power) {}
};

class BonusResourcePanelManager : public GamePanel, public Port<BonusResourcePanelManager> {
public:
    virtual void DoSelectBonusResource(const Guid& playerId, const ActionList& actions, const QString& description) {}
};

class PowerOrderPanelManager : public GamePanel, public Port<PowerOrderPanelManager> {
public:
    /// Answers at once when an order was committed earlier in the turn.
    virtual void DoSelectPowerOrder(const Guid& playerId, const ActionList& actions) {}
    virtual bool HasReply() const { return false; }
    virtual void ClearCommittedEntries() {}
};

class TerranResourcePanelManager : public GamePanel, public Port<TerranResourcePanelManager> {
public:
    virtual void DoTerranResourceExchange(const Guid& playerId, int power) {}
};

class PaymentPanelManager : public GamePanel, public Port<PaymentPanelManager> {
public:
    /// Answers at once with the exchanges that the player committed, perhaps none.
    virtual void DoExchangesBeforeBuying(const Guid& playerId) {}
};

class FactionSelectorManager : public GamePanel, public Port<FactionSelectorManager> {
public:
    virtual void DoSelectFaction(const Guid& playerId) {}
};

class FactionBidPanelManager : public GamePanel, public Port<FactionBidPanelManager> {
public:
    virtual void DoFactionBid(const Guid& playerId, const std::vector<Faction>& factions) {}
};

class FactionBoardPanelManager : public GamePanel, public Port<FactionBoardPanelManager> {
public:
    virtual void SetSelectedPlayerId(const Guid& playerId) {}
    virtual void DoSelectStandardTechTile(const Guid& playerId) {}
    virtual void DoSelectFederationToken(const Guid& playerId) {}
};

class FederationsPanelManager : public GamePanel, public Port<FederationsPanelManager> {
public:
    virtual void DoSelectFederationToken(const Guid& playerId) {}
    virtual MapViewController& FederationsMap() { return nobodysMap_; }

private:
    MapViewController nobodysMap_;
};

class PQSActionsPanelManager : public GamePanel, public Port<PQSActionsPanelManager> {};
class ExchangePanelManager : public GamePanel, public Port<ExchangePanelManager> {};

/// The panel that counts the steps of a challenge and shows when it is complete.
class ChallengeCompletePanelManager : public GamePanel, public Port<ChallengeCompletePanelManager> {
public:
    virtual void Init(ChallengeType challenge, bool success) {}
};

/// The close-up of one hex.
class PlanetDetailPanelManager : public GamePanel, public Port<PlanetDetailPanelManager> {
public:
    virtual int HexId() const { return -1; }
    virtual Promise<> AnimateBuildStructure(Structure structure) { return Resolved(); }
    virtual Promise<> AnimateBuildDeraridMine() { return Resolved(); }
    virtual Promise<> AnimateBuildVessaformer() { return Resolved(); }
    virtual Promise<> AnimateBuildSpaceStation() { return Resolved(); }
    virtual Promise<> AnimateBuildSatellite(int seat) { return Resolved(); }
    virtual Promise<> AnimateDowngradeStructure() { return Resolved(); }
};

/// A player's own moves, planned on a copy of an online game while others are awaited, and played later.
class PlanningModeManager : public Port<PlanningModeManager> {
public:
    virtual bool Planning() const { return false; }
    virtual bool Executing() const { return false; }
    virtual Guid PlayerId() const { return {}; }
    /// The answers that were given while planning.
    std::vector<std::shared_ptr<HalvexBaseSignal>> QueuedAnswers;

    virtual void AllowPlanning(bool allow) {}
    virtual void SetPlanning(bool planning) {}
    virtual void SetExecuting(bool executing) {}
    virtual void Exit() {}
    virtual void StopPlanning() {}
    virtual void UpdatePlanningButton() {}
    /// Asks whether to play the planned moves now; resolves with the answer, false when there are none.
    virtual Promise<bool> ExecutePlanning() { return Resolved(false); }
};

class GameChatManager : public Port<GameChatManager> {
public:
    virtual void Setup(const QString& localPlayerName, const Guid& gameId, int localSeat, bool chattingAllowed,
                       const Guid& localPlayerId) {}
    virtual void Clear() {}
    virtual void HideAnims() {}
    virtual bool Shown() const { return false; }
    virtual void SetShown(bool shown) {}
    virtual void AddChat(const QString& content, int seat, const QString& playerName, bool showNewMessage,
                         DateTime timestamp) {}
};

class ReplayManager : public Port<ReplayManager> {
public:
    virtual bool Playing() const { return false; }
    virtual void SetPlaying(bool playing) {}
    virtual void ToggleControls(bool show) {}
};

class FactionsHolder : public Port<FactionsHolder> {
public:
    virtual QImage Avatar(Faction faction) const { return {}; }
};

}  // namespace ulvar::ports
