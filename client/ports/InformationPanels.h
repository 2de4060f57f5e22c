#pragma once

#include "client/ports/ActionPanels.h"

#include <stdexcept>

namespace ulvar::ports {

/// The strip that shows one player's resources.
class PlayerInfoController {
public:
    virtual ~PlayerInfoController() = default;
    virtual void SetThinking(bool thinking) {}

    /// Power that moves between the bowls, and where the brainstone goes: bowls 0 to 2, -2 the Vessa area, -1 nowhere.
    struct PowerMoves {
        int Bowl1To2 = 0;
        int Bowl2To3 = 0;
        int Bowl3To1 = 0;
        int OldBrainstoneLocation = -1;
        int NewBrainstoneLocation = -1;
    };
    // Each ends at once when animations are skipped; with `timeBuffer` there is a short rest before and after.
    virtual Promise<> AnimateResources(const ResourceList& resources, const PowerMoves& power, bool gain,
                                       bool timeBuffer) {
        return Resolved();
    }
    virtual Promise<> AnimateMovePower(Resource fromResource, Resource toResource, int amount) { return Resolved(); }
    virtual Promise<> AnimateGainStandardTechTile(SpecificStandardTechTile id, bool timeBuffer) { return Resolved(); }
    virtual Promise<> AnimateGainAdvancedTechTile(SpecificAdvancedTechTile id, bool timeBuffer) { return Resolved(); }
    virtual Promise<> AnimateGainFederationToken(SpecificFederation id, bool timeBuffer) { return Resolved(); }
    /// An old index below 0: the player held none.
    virtual Promise<> AnimateSelectRoundbooster(int newIndex, int oldIndex, bool timeBuffer) { return Resolved(); }
};

class PlayerInfoManager : public Port<PlayerInfoManager> {
public:
    /// Throws when no strip shows that player.
    PlayerInfoController& GetPlayerInfo(const Guid& playerId) {
        if (PlayerInfoController* strip = FindPlayerInfo(playerId)) return *strip;
        throw std::runtime_error("No strip shows player " + playerId.ToString());
    }
    virtual PlayerInfoController* FindPlayerInfo(const Guid& playerId) { return &nobodysStrip_; }

    virtual void UpdatePlayerInfos() {}
    virtual void UpdatePlayerSeatOrder(const Guid& playerId) {}
    virtual void Reset() {}
    virtual void LinkToGame(const GamePtr& game) {}
    virtual void SetHomePlanet(PlanetType planetType) {}
    virtual void ShowMaxResources() {}
    virtual void HideMaxResources() {}

private:
    PlayerInfoController nobodysStrip_;
};

/// The log of the game, with a board and the actions of the present decision beside it.
class HistoryPanelManager : public GamePanel, public Port<HistoryPanelManager> {
public:
    virtual MapViewController& Map() { return nobodysMap_; }
    virtual MapViewController& FederationsMap() { return nobodysMap_; }
    virtual void PopulateConsole() {}
    virtual void SetDirty() {}
    virtual void ClearActions() {}
    virtual void AddAction(const QString& text, std::function<void()> action) {}

private:
    MapViewController nobodysMap_;
};

class ResearchBoardPanelManager : public GamePanel, public Port<ResearchBoardPanelManager> {
public:
    /// With `lowest`, only the tracks on which the player has come least far.
    virtual void DoSelectResearchArea(const Guid& playerId, bool lowest) {}
    virtual void DoSelectTechTile(const Guid& playerId) {}
};

class ResearchInfoManager : public Port<ResearchInfoManager> {
public:
    virtual void LinkToModel(const GamePtr& game) {}
    virtual void UpdateView() {}
};

class RoundInfoManager : public Port<RoundInfoManager> {
public:
    virtual void LinkToModel(const GamePtr& game) {}
    virtual void UpdateView() {}
};

class SidePanelsManager : public Port<SidePanelsManager> {
public:
    virtual void UpdateView() {}
};

class RoundInfoPanelManager : public GamePanel, public Port<RoundInfoPanelManager> {
public:
    virtual void DoSelectRoundBooster(const Guid& playerId) {}
};

/// The final ranking.
class ScoringBoardPanelManager : public GamePanel, public Port<ScoringBoardPanelManager> {
public:
    virtual void SetScoreOrder(const std::vector<Guid>& bestFirst) {}
};

class InfoLayer : public Port<InfoLayer> {
public:
    /// Help that was hidden is shown again.
    virtual void ResetHints() {}
};

}  // namespace ulvar::ports
