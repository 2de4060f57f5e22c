#pragma once

#include "client/board/BoardModel.h"
#include "client/foundation/transitions/Tween.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The board of the game screen: what it shows, which hexes can be chosen, and what a click on a hex does. While the
/// history panel shows an earlier moment of the game, the board shows that moment.
class MapViewController : public BoardModel, public ports::GameCamera {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")

public:
    MapViewController();

    void Click(int hex, QPointF place) override;
    /// The hexes that can be chosen. When none has a ring, all planets: a click on one shows what can be done there.
    Rings Offered() const override;
    bool IsAsking() const override { return !options_.empty(); }
    std::optional<QList<TipLine>> AskedOn(int hex) const override;
    void ResetCamera() override { Camera().Reset(); }

    void UpdateView() override;
    void Reset() override;
    void Set3D(bool tilted) override;

    // The player's turn, in which any action can be chosen

    void DoAnyAction(const Guid& playerId) override;
    void AnyActionDone() override;
    void SetHighlights(const Offers& offers) override;
    void ClearHighlights() override;
    void ClearActionsAndHighlights() override;

    // Questions of the rules, which the player answers by choosing a hex

    void DoSelectStartPlanet(const Guid& playerId) override;
    void DoBuildMine(const Guid& playerId, int freeSteps, int bonusRange) override;
    void DoStartVessaProject(const Guid& playerId, int bonusRange) override;
    void DoBuildMineOrStartVessaProject(const Guid& playerId, int freeSteps, int bonusRange, int buildMineActionIndex,
                                        int startVessaProjectActionIndex) override;
    void DoBuildSpaceStation(const Guid& playerId) override;
    void DoPlaceLostPlanet(const Guid& playerId) override;
    void DoDestroyPlanet(const Guid& playerId) override;
    void DoDowngradeResearchLab(const Guid& playerId) override;
    void DoSwapPlanetaryInstitute(const Guid& playerId) override;
    void DoConvertTransdim(const Guid& playerId) override;
    void DoRotateSector(const Guid& playerId) override;

    // Animations of what has just happened

    Promise<> AnimatePlaceStructure(Coordinate location, Structure structure) override;
    Promise<> AnimateDowngradeStructure(Coordinate location) override;
    Promise<> AnimatePlaceDeraridMine(Coordinate location) override;
    Promise<> AnimatePlaceSatellite(Coordinate location, int seat) override;
    Promise<> AnimateConvertTransdim(Coordinate location) override;
    Promise<> AnimateDestroyPlanet(Coordinate location) override;

protected:
    Bitboard ShownLater() const override;

private:
    /// A hex that answers the pending question.
    struct Option {
        int Hex = -1;
        ulvar::Ring Ring = ulvar::Ring::Asked;
        /// What the player pays for the choice. Without a price the click itself is the answer.
        ResourceList Price;
        /// The name of the action, as a text key below "Actions/".
        const char* Term = "";
        std::function<void()> Answer;
        const char* Button = "Actions/Build";
    };
    void Ask(const char* prompt, std::vector<Option> options);
    void Pick(const Option& option);
    /// The hexes on which the ability can be used. Each costs what it takes to reach it.
    std::vector<Option> AbilityOptions(const Player& player, ActionType ability, const char* term);
    std::vector<Option> MineOptions(const Player& player, int freeSteps, int bonusRange, int actionIndex);
    std::vector<Option> ProjectOptions(const Player& player, int bonusRange, int actionIndex);
    std::function<void()> AnswerWith(const Guid& player, int hex);
    std::function<void()> AnswerWith(const Guid& player, int actionIndex, int hex);

    void OfferActions(const Guid& player, int hex, QPointF place);
    void OfferTurning(const Guid& player, int hex, QPointF place);
    Promise<> Animate(Coordinate location, const char* sound, Motion motion);
    void EndMotions();

    std::vector<Tween> tweens_;
    FrameTask unveiling_;

    using ClickAction = std::function<void(int hex, QPointF place)>;
    /// `options_` are the answers to the pending question. A click on any other hex calls `click_`.
    ClickAction click_;
    std::vector<Option> options_;
    /// The hex that is chosen in the present, or -1. Set while another hex is chosen at an earlier moment.
    std::optional<int> chosenNow_;
};

}  // namespace ulvar
