#pragma once

#include "client/elements/EffectLine.h"
#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Rounds.h"


namespace ulvar {

/// A player in the order of turns.
struct TurnPlace {
    Q_GADGET
    Q_PROPERTY(int kind MEMBER Kind)
    Q_PROPERTY(int seat MEMBER Seat)
    Q_PROPERTY(bool awaited MEMBER Awaited)
    Q_PROPERTY(bool passed MEMBER Passed)

public:
    /// The player's home planet, or -1 before a faction has been chosen.
    int Kind = -1;
    int Seat = 0;
    bool Awaited = false;
    bool Passed = false;
    bool operator==(const TurnPlace&) const = default;
};

struct RoundBoosterEntry {
    Q_GADGET
    Q_PROPERTY(int booster MEMBER Booster)
    Q_PROPERTY(QList<int> holders MEMBER Holders)
    Q_PROPERTY(int highlight MEMBER Highlight)
    Q_PROPERTY(bool chosen MEMBER Chosen)

public:
    int Booster = -1;
    QList<int> Holders;
    /// The kind of the booster's HighlightFrame.
    int Highlight = 0;
    bool Chosen = false;
    bool operator==(const RoundBoosterEntry&) const = default;
};

struct FinalScoringPlace {
    Q_GADGET
    Q_PROPERTY(int kind MEMBER Kind)
    Q_PROPERTY(int value MEMBER Value)
    Q_PROPERTY(int points MEMBER Points)

public:
    /// The player's home planet, or -1 for the neutral competitor.
    int Kind = -1;
    int Value = 0;
    int Points = 0;
    bool operator==(const FinalScoringPlace&) const = default;
};

struct FinalScoringEntry {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(QList<ulvar::FinalScoringPlace> places MEMBER Places)
    Q_PROPERTY(bool chosen MEMBER Chosen)

public:
    QString Name;
    QString Sign;
    /// The players' places in the ranking, best first.
    QList<FinalScoringPlace> Places;
    bool Chosen = false;
    bool operator==(const FinalScoringEntry&) const = default;
};

struct BuiltCounts {
    Q_GADGET
    Q_PROPERTY(int kind MEMBER Kind)
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QList<int> buildings MEMBER Buildings)
    Q_PROPERTY(QList<int> planets MEMBER Planets)

public:
    int Kind = -1;
    QString Name;
    /// How many mines, trading stations, research labs, institutes and academies the player has built, and how many
    /// Vessaformers are at hand.
    QList<int> Buildings;
    /// How many planets of each kind the player has settled.
    QList<int> Planets;
    bool operator==(const BuiltCounts&) const = default;
};

struct RoundReward {
    Q_GADGET
    Q_PROPERTY(QList<ulvar::EffectLine> effect MEMBER Effect)

public:
    QList<EffectLine> Effect;
    bool operator==(const RoundReward&) const = default;
};

/// The rounds: what each rewards, whose turn it is, the boosters and the final scorings. The player takes a booster on
/// the large panel or, on large screens, in the right column.
class RoundInfoPanelManager : public GamePanel<ports::RoundInfoPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(int round READ Round NOTIFY changed)
    Q_PROPERTY(QString title READ Title NOTIFY changed)
    Q_PROPERTY(QList<ulvar::RoundReward> rewards READ Rewards NOTIFY changed)
    Q_PROPERTY(int chosenRound READ ChosenRound NOTIFY changed)
    Q_PROPERTY(QList<ulvar::TurnPlace> order READ Order NOTIFY changed)
    Q_PROPERTY(QList<ulvar::TurnPlace> next READ Next NOTIFY changed)
    Q_PROPERTY(QList<ulvar::RoundBoosterEntry> boosters READ Boosters NOTIFY changed)
    Q_PROPERTY(QList<ulvar::RoundBoosterEntry> freeBoosters READ FreeBoosters NOTIFY changed)
    Q_PROPERTY(QString boosterNote READ BoosterNote NOTIFY changed)
    Q_PROPERTY(QList<ulvar::FinalScoringEntry> finals READ Finals NOTIFY changed)
    Q_PROPERTY(QString finalsNote READ FinalsNote NOTIFY changed)
    Q_PROPERTY(QList<ulvar::BuiltCounts> counts READ Counts NOTIFY changed)

public:
    void DoAnyAction(const Guid& playerId) override;
    void AnyActionDone() override;
    void DoSelectRoundBooster(const Guid& playerId) override;
    void Hide() override;
    void Reset() override;

    /// The number of the round, from 1 on. 0 before the first round, 7 after the last.
    int Round() const { return shown_.Round; }
    QString Title() const;
    QList<RoundReward> Rewards() const { return shown_.Rewards; }
    int ChosenRound() const { return shown_.ChosenRound; }
    /// The players who still play in this round, in the order of turns.
    QList<TurnPlace> Order() const { return shown_.Order; }
    /// The players in the order of the next round. Empty until a player has passed.
    QList<TurnPlace> Next() const { return shown_.Next; }
    QList<RoundBoosterEntry> Boosters() const { return shown_.Boosters; }
    QList<RoundBoosterEntry> FreeBoosters() const;
    QString BoosterNote() const;
    QList<FinalScoringEntry> Finals() const { return shown_.Finals; }
    QString FinalsNote() const;
    QList<BuiltCounts> Counts() const { return shown_.Counts; }
    /// Whether the game waits for the player to choose a booster.
    bool IsAsked() const { return ask_ == Ask::Booster; }

    Q_INVOKABLE void chooseRound(int round);
    Q_INVOKABLE void chooseBooster(int booster);
    Q_INVOKABLE void chooseFinal(int index);

private:
    enum class Ask { Nothing, FreeTurn, Booster };
    enum class Part { None, Round, Booster, Final };

    /// Everything that the panel shows.
    struct Picture {
        int Round = 0;
        QList<RoundReward> Rewards;
        int ChosenRound = -1;
        QList<TurnPlace> Order;
        QList<TurnPlace> Next;
        QList<RoundBoosterEntry> Boosters;
        QList<FinalScoringEntry> Finals;
        QList<BuiltCounts> Counts;
        bool operator==(const Picture&) const = default;
    };
    bool Renew() override;
    Picture Draw() const;

    void Start(Ask ask, const Guid& playerId);
    void Drop();
    /// Marks a part that the player reads about. `which` is the booster's id, or the place of a round or final scoring.
    void Choose(Part part = Part::None, int which = 0);
    void Pass(int booster);
    void Take(int booster);

    Picture shown_;

    Ask ask_ = Ask::Nothing;
    Guid playerId_;
    Guid gameId_;
    std::pair<Part, int> chosen_;
};

}  // namespace ulvar
