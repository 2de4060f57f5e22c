/*
 * Runs a lamp as a state machine and lets a chosen generator shuffle five cards and draw one.
 * Pressing and switching off only set flags; the conditions of the transitions read them when the
 * lamp is updated, once per frame. Each state sets the colour that QML shows in its action.
 */
#pragma once

#include "client/core/Manager.h"
#include "publisher/core/Random.h"
#include "publisher/core/StateMachine.h"
#include "publisher/core/TimeInWords.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// A lamp with states, and cards that chance puts into order.
class ChanceSample : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString lamp MEMBER color_ NOTIFY changed)
    Q_PROPERTY(bool off MEMBER isOff_ NOTIFY changed)
    Q_PROPERTY(QList<int> cards MEMBER cards_ NOTIFY changed)
    Q_PROPERTY(QString drawn MEMBER drawn_ NOTIFY changed)

public:
    ChanceSample() {
        RandomManager::Init(source_);
        // The action keeps the bare pointer to the name, so callers have to pass text that lasts,
        // such as these literals.
        const auto state = [this](const char* color) {
            return lamp_.AddActionState({color, [this, color] {
                                             color_ = color;
                                             Q_EMIT changed();
                                         }});
        };
        const ActionStatePtr red = state("red");
        const ActionStatePtr green = state("green");
        const ActionStatePtr yellow = state("yellow");
        // Reading the flag also clears it, so one press lets the lamp leave red once and not again
        // on the next round.
        lamp_.AddTransition(red, green, [this] { return std::exchange(isPressed_, false); });
        lamp_.AddTransition(green, yellow, 2.0);
        lamp_.AddTransition(yellow, red, 1.0);
        const ActionStatePtr off = state("gray");
        // Names no state to leave, unlike the others. The way back leads to red, whatever the
        // colour was before.
        lamp_.AddTransition(off, [this] { return isOff_; });
        lamp_.AddTransition(off, red, [this] { return !isOff_; });
        // Starts only when the states and transitions are complete.
        lamp_.Start(red);
        FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) { lamp_.Update(); });
    }

    Q_INVOKABLE void press() { isPressed_ = true; }
    /// With one of the generators, from this seed.
    Q_INVOKABLE void shuffle(const QString& generator, int seed) {
        // A negative seed wraps around: -1 becomes 4294967295.
        const auto start = static_cast<std::uint32_t>(seed);
        // Also what a name that matches neither of the two below gets.
        std::unique_ptr<RandomGenerator> random = std::make_unique<LCGRandomGenerator>(start);
        if (generator == "Standard library") random = std::make_unique<SystemRandomGenerator>(start);
        if (generator == "Shared source") random = std::make_unique<TarnvikRandomGenerator>(start);
        // Begins with the same order each time and not with cards_, so that the result doesn't
        // depend on earlier shuffles.
        std::vector<int> cards{1, 2, 3, 4, 5};
        random->Shuffle(cards);
        cards_ = QList<int>(cards.begin(), cards.end());
        // Drawn after the shuffle from the same generator, so the card depends on the numbers the
        // shuffle has used up.
        drawn_ = QString::number(random->ObjectAtRandomIndex(cards));
        Q_EMIT changed();
    }
    Q_INVOKABLE QString inWords(double seconds) const {
        // Multiplies before the cast, which keeps fractions: 1.5 gives one and a half times
        // TicksPerSecond.
        return TimeInWords({static_cast<std::int64_t>(seconds * TimeSpan::TicksPerSecond)});
    }

private:
    RandomManagerTarnvik source_;
    StateMachine lamp_{"Lamp"};
    QString color_ = "red";
    bool isPressed_ = false;
    // QML writes this through the property, and the lamp follows at its next update.
    bool isOff_ = false;
    QList<int> cards_{1, 2, 3, 4, 5};
    QString drawn_;
};

}  // namespace ulvar
