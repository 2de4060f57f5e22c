#pragma once

#include "client/board/BoardPainter.h"
#include "client/board/GameCamera.h"
#include "client/core/Manager.h"
#include "client/foundation/transitions/Tween.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The board of the game screen: what it shows, which hexes can be chosen, and what a click on one does. While people
/// look at an earlier moment of the game it shows that one.
class MapViewController : public Manager, public ports::MapViewController {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")

public:
    MapViewController();

    GameCamera& Camera() { return camera_; }
    const BoardLook& Look() const { return look_; }
    bool HasOldBuildings() const { return hasOldBuildings_; }

    // What lies above the board

    const Rings& GetRings() const { return rings_; }
    /// The hex with the white line, or -1.
    int Chosen() const { return chosen_; }
    /// Everything but these lies under the veil, as far as it is drawn: from 0 to 1.
    const Bitboard& BrightHexes() const { return bright_; }
    double VeilStrength() const { return veil_; }
    const std::vector<Motion>& Motions() const { return motions_; }
    /// The player turns sectors: their numbers have become handles.
    bool ShowsTurning() const { return showsTurning_; }

    /// What the mine that is being asked for costs less.
    int FreeSteps() const { return freeSteps_; }
    int BonusRange() const { return bonusRange_; }

    /// A hex of the board, or -1 for a click beside it. `place` is where in the window.
    void Click(int hex, QPointF place);

    void LinkToGame(const GamePtr& game) override;
    void UpdateView() override;
    void Reset() override;
    void SetOriginalStructures(bool retro) override;
    void Set3D(bool tilted) override;

    // The free choice of a turn

    void DoAnyAction(const Guid& playerId) override;
    void AnyActionDone() override { ClearActionsAndHighlights(); }
    void SetHighlights(const Offers& offers) override;
    void ClearHighlights() override;
    void ShowFixedSelector(int hexId) override;
    void ClearActionsAndHighlights() override;

    // Questions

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

    // What has just happened

    Promise<> AnimatePlaceStructure(Coordinate location, Structure structure) override;
    Promise<> AnimateDowngradeStructure(Coordinate location) override;
    Promise<> AnimatePlaceDeraridMine(Coordinate location) override;
    Promise<> AnimatePlaceSatellite(Coordinate location, int seat) override;
    Promise<> AnimateConvertTransdim(Coordinate location) override;
    Promise<> AnimateDestroyPlanet(Coordinate location) override;

Q_SIGNALS:
    void lookChanged();
    /// One of them has started or ended, and each frame while any lasts.
    void motionsChanged();
    void moved();
    void ringsChanged();
    void veilChanged();

private:
    /// A hex that answers the pending question.
    struct Option {
        int Hex = -1;
        ulvar::Ring Ring = ulvar::Ring::Asked;
        /// Without a price the click itself answers.
        ResourceList Price;
        /// What is paid for, as a term below "Actions/".
        const char* Term = "";
        std::function<void()> Answer;
    };
    void Ask(const char* prompt, std::vector<Option> options);
    void Pick(const Option& option);
    /// A hex that costs what it takes to reach it.
    Option ReachedFor(const Player& player, int hex, const char* term);
    std::vector<Option> MineOptions(const Player& player, int freeSteps, int bonusRange, int actionIndex);
    std::vector<Option> ProjectOptions(const Player& player, int bonusRange, int actionIndex);
    std::function<void()> AnswerWith(const Guid& player, int hex);
    std::function<void()> AnswerWith(const Guid& player, int actionIndex, int hex);

    void OfferActions(const Guid& player, int hex, QPointF place);
    void OfferTurning(const Guid& player, int hex, QPointF place);
    Promise<> Animate(Coordinate location, const char* sound, Motion motion);
    void EndMotions();

    void SetRings(Rings rings, const Bitboard& bright, bool veiled);
    void Veil(double strength);

    GameCamera camera_;
    BoardLook look_;
    Guid shownGame_;
    bool hasOldBuildings_ = false;

    Rings rings_;
    int chosen_ = -1;
    Bitboard bright_;
    double veil_ = 0;
    double veilGoal_ = 0;
    FrameTask veiling_;
    bool showsTurning_ = false;

    std::vector<Motion> motions_;
    std::vector<Tween> tweens_;
    FrameTask unveiling_;

    using ClickAction = std::function<void(int hex, QPointF place)>;
    /// What a click does on any hex, and on those that answer a question.
    ClickAction click_;
    std::vector<Option> options_;
    int freeSteps_ = 0;
    int bonusRange_ = 0;
};

}  // namespace ulvar
