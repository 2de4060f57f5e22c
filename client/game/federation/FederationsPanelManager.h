#pragma once

#include "client/elements/Minimap.h"
#include "client/game/federation/FederationMap.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Federation.h"
#include "rules/board/Federations.h"

namespace ulvar {

/// A federation that the rules have found, as a card shows it.
struct FederationSuggestion {
    Q_GADGET
    Q_PROPERTY(ulvar::BoardSummary board MEMBER Board)
    Q_PROPERTY(QStringList buildings MEMBER Buildings)
    Q_PROPERTY(int satellites MEMBER Satellites)
    Q_PROPERTY(bool current MEMBER Current)

public:
    BoardSummary Board;
    QStringList Buildings;
    int Satellites = 0;
    bool Current = false;
};

struct FederationPlayer {
    Q_GADGET
    Q_PROPERTY(QString planet MEMBER Planet)
    Q_PROPERTY(bool lit MEMBER Lit)

public:
    QString Planet;
    bool Lit = false;
};

/// A kind of federation token, and how many are left.
struct FederationSupply {
    Q_GADGET
    Q_PROPERTY(int token MEMBER Token)
    Q_PROPERTY(int left MEMBER Left)
    Q_PROPERTY(bool green MEMBER Green)
    Q_PROPERTY(bool asked MEMBER Asked)
    Q_PROPERTY(bool chosen MEMBER Chosen)

public:
    int Token = 0;
    int Left = 0;
    /// Whether the token is green, so that it can be turned over later.
    bool Green = false;
    bool Asked = false;
    bool Chosen = false;
};

/// The panel on which the player puts a federation together, and takes a token for it. The action bar says what the
/// rules think of the selected hexes.
class FederationsPanelManager : public GamePanel<ports::FederationsPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(ulvar::FederationMap* map READ Map CONSTANT)
    Q_PROPERTY(QList<ulvar::FederationPlayer> players READ Players NOTIFY changed)
    Q_PROPERTY(int home READ Home NOTIFY changed)
    Q_PROPERTY(int power READ Power NOTIFY changed)
    Q_PROPERTY(int neededPower READ NeededPower NOTIFY changed)
    Q_PROPERTY(QList<int> values READ Values NOTIFY changed)
    Q_PROPERTY(QList<ulvar::FederationSuggestion> suggestions READ Suggestions NOTIFY changed)
    Q_PROPERTY(QList<ulvar::FederationSupply> supply READ Supply NOTIFY changed)
    Q_PROPERTY(bool inLog READ IsInLog NOTIFY changed)
    Q_PROPERTY(bool over READ IsOver NOTIFY changed)
    Q_PROPERTY(bool zoomed READ IsZoomed NOTIFY moved)

public:
    FederationsPanelManager();

    ports::MapViewController& FederationsMap() override { return map_; }
    std::vector<std::vector<int>> SuggestedFederations() const override { return suggestions_; }
    void SelectHexes(const std::vector<int>& hexes) override { map_.Select(hexes); }
    bool Show() override;
    void BeginForming() override;
    void Hide() override;
    void Reset() override;
    void LinkToGame(const GamePtr& game) override;
    void UpdateView() override;

    void DoAnyAction(const Guid& playerId) override;
    void AnyActionDone() override;
    void DoSelectFederationToken(const Guid& playerId) override;

    FederationMap* Map() { return &map_; }
    QList<FederationPlayer> Players() const;
    /// The home planet of the player in focus, by its number.
    int Home() const;
    int Power() const;
    int NeededPower() const;
    /// What each kind of building counts in a federation, from mines to academies.
    QList<int> Values() const;
    QList<FederationSuggestion> Suggestions() const;
    QList<FederationSupply> Supply() const;
    /// Whether the map takes the board's place beside the log. The action bar then lists the suggestions.
    bool IsInLog() const;
    /// Whether the game is over, so that the panel shows only the map.
    static bool IsOver();

    bool IsZoomed() { return map_.Camera().IsZoomed(); }

    Q_INVOKABLE void lightUp(int seat);
    Q_INVOKABLE void choose(int suggestion);
    Q_INVOKABLE void toggleZoom();
    Q_INVOKABLE void explain();
    Q_INVOKABLE void chooseToken(int token);

Q_SIGNALS:
    void moved();

private:
    /// The federation tokens that are left in a game, which may be an earlier moment of it.
    QList<FederationSupply> SupplyOf(const Game& game) const;
    void FindSuggestions();
    void Judge();
    void ShowVerdict();
    /// What the rules think of the selected hexes, and the buttons for them. Nothing while no federation is put
    /// together.
    std::optional<ports::ActionBar::Selection> Verdict();
    void Form();
    void TakeToken(int token);

    FederationMap map_;
    std::vector<std::vector<int>> suggestions_;
    MapController::LegalFederationInformation verdict_;
    bool mayForm_ = false;
    /// Whether the player forms a federation. Beside the log the map can also be opened just to look at it.
    bool isForming_ = false;

    /// The player who has to take a token, or an empty id, and the token that was tapped.
    Guid taker_;
    int chosenToken_ = -1;
};

}  // namespace ulvar
