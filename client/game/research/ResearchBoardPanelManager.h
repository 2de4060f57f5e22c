#pragma once

#include "client/elements/EffectLine.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Research.h"

#include <optional>

namespace ulvar {

struct ResearchBall {
    Q_GADGET
    Q_PROPERTY(int kind MEMBER Kind)
    Q_PROPERTY(int level MEMBER Level)
    Q_PROPERTY(int place MEMBER Place)
    Q_PROPERTY(int count MEMBER Count)

public:
    /// The player's home planet.
    int Kind = -1;
    int Level = 0;
    /// The ball's place among those on the same level, and the number of balls there. They lie side by side.
    int Place = 0;
    int Count = 1;
    bool operator==(const ResearchBall&) const = default;
};

struct ResearchTrack {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(QList<ulvar::ResearchBall> balls MEMBER Balls)
    Q_PROPERTY(int level MEMBER Level)
    Q_PROPERTY(bool open MEMBER Open)
    Q_PROPERTY(int chosen MEMBER Chosen)
    Q_PROPERTY(bool gone MEMBER Gone)

public:
    QString Name;
    QString Sign;
    /// The balls of all players, in seat order.
    QList<ResearchBall> Balls;
    /// The level of the player in focus.
    int Level = 0;
    /// Whether the player can advance on this track.
    bool Open = false;
    /// The level that the action bar explains, or -1.
    int Chosen = -1;
    /// Whether the federation token or the lost planet on the last level has been taken.
    bool Gone = false;
    bool operator==(const ResearchTrack&) const = default;
};

/// A tech tile on the research board.
struct BoardTile {
    Q_GADGET
    Q_PROPERTY(int tile MEMBER Tile)
    Q_PROPERTY(QList<ulvar::EffectLine> effect MEMBER Effect)
    Q_PROPERTY(QList<int> holders MEMBER Holders)
    Q_PROPERTY(bool open MEMBER Open)
    Q_PROPERTY(bool chosen MEMBER Chosen)

public:
    /// The number of the tile in the rules, or -1 where no tile lies.
    int Tile = -1;
    QList<EffectLine> Effect;
    /// The home planets of the players who have this tile.
    QList<int> Holders;
    bool Open = false;
    bool Chosen = false;
    bool operator==(const BoardTile&) const = default;
};

/// The six research tracks and the tech tiles, small beside the board and large over it. A tap on a track or a tile
/// chooses it. The action bar explains the choice and commits it.
class ResearchBoardPanelManager : public GamePanel<ports::ResearchBoardPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QList<ulvar::ResearchTrack> tracks READ Tracks NOTIFY changed)
    Q_PROPERTY(QList<ulvar::BoardTile> trackTiles READ TrackTiles NOTIFY changed)
    Q_PROPERTY(QList<ulvar::BoardTile> freeTiles READ FreeTiles NOTIFY changed)
    Q_PROPERTY(QList<ulvar::BoardTile> advancedTiles READ AdvancedTiles NOTIFY changed)
    Q_PROPERTY(int token READ Token NOTIFY changed)
    Q_PROPERTY(int focusKind READ FocusKind NOTIFY changed)
    Q_PROPERTY(QString stepPrice READ StepPrice NOTIFY changed)
    Q_PROPERTY(QString stepPriceInWords READ StepPriceInWords NOTIFY changed)
    Q_PROPERTY(int asked READ WhatIsAsked NOTIFY changed)

public:
    /// Where a tile lies. Answers to the rules use these numbers.
    enum TileKind { FreeTile, TrackTile, AdvancedTile };
    Q_ENUM(TileKind)
    enum Asked {
        Nothing,
        /// No question is pending, but the player may take a step in research.
        FreeStep,
        Track,
        Tile
    };
    Q_ENUM(Asked)

    void DoAnyAction(const Guid& playerId) override;
    void AnyActionDone() override;
    void DoSelectResearchArea(const Guid& playerId, bool lowest) override;
    void DoSelectTechTile(const Guid& playerId) override;
    void Hide() override;
    void Reset() override;

    QList<ResearchTrack> Tracks() const { return shown_.Tracks; }
    QList<BoardTile> TrackTiles() const { return shown_.TrackTiles; }
    QList<BoardTile> FreeTiles() const { return shown_.FreeTiles; }
    QList<BoardTile> AdvancedTiles() const { return shown_.AdvancedTiles; }
    /// The federation token on the terraforming track, or -1.
    int Token() const { return shown_.Token; }
    int FocusKind() const { return shown_.FocusKind; }
    /// "A step costs 4 knowledge", with a sign or in words. Empty while the player chooses a step that is free.
    QString StepPrice() const;
    QString StepPriceInWords() const;
    int WhatIsAsked() const { return shown_.Question; }

    /// Takes the step on this track if the game asks for one, or offers it at its price, whatever level was tapped.
    /// Explains the level in the action bar if the player can't take the step now.
    Q_INVOKABLE void chooseLevel(int track, int level);
    /// Marks the next step on this track after a tap on the small picture of the board, which never takes a step.
    Q_INVOKABLE void chooseBesideBoard(int track);
    Q_INVOKABLE void chooseTrack(int track);
    /// Explains the tile and offers it. A tap beside the board never takes it, whatever the options say.
    Q_INVOKABLE void chooseTile(int kind, int index, bool besideBoard = false);

private:
    struct Place {
        TileKind Kind;
        int Index;
        bool operator==(const Place&) const = default;
    };

    /// Everything that the research board shows.
    struct Picture {
        QList<ResearchTrack> Tracks;
        QList<BoardTile> TrackTiles;
        QList<BoardTile> FreeTiles;
        QList<BoardTile> AdvancedTiles;
        int Token = -1;
        int FocusKind = -1;
        QList<EffectPart> Price;
        Asked Question = Nothing;
        bool operator==(const Picture&) const = default;
    };
    bool Renew() override;
    Picture Draw() const;
    QList<ResearchTrack> DrawTracks(const Game& game) const;
    QList<BoardTile> DrawTiles(const Game& game, TileKind kind) const;

    void Ask(Asked what, const Guid& playerId);
    void Drop();

    void ExplainLevel(int track, int level);
    void TakeFreeStep(int track);
    void AnswerTrack(int track);
    void AnswerTile(Place place);

    Picture shown_;

    Asked asked_ = Nothing;
    Guid playerId_;
    Guid gameId_;
    std::vector<int> openTracks_;
    std::vector<Place> openTiles_;
    struct Level {
        int Track;
        int Number;
    };
    std::optional<Level> chosenLevel_;
    std::optional<Place> chosenTile_;
};

}  // namespace ulvar
