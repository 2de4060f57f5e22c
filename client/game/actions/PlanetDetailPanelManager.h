#pragma once

#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Actions.h"

namespace ulvar {

/// The hex that has been tapped: the board rings it in white, and the bar names what stands there.
class PlanetDetailPanelManager : public GamePanel<ports::PlanetDetailPanelManager> {
public:
    int HexId() const override { return hexId_; }
    void ShowPlanetDetail(int hexId) override;
    void Hide() override;
    void Reset() override;
    void UpdateView() override;

private:
    /// The name of what stands there, and the signs of what stands beside it.
    std::pair<QString, QString> Describe() const;
    void Say();

    int hexId_ = -1;
    std::pair<QString, QString> said_;
};

}  // namespace ulvar
