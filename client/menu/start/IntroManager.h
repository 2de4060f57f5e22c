#pragma once

#include "client/core/Manager.h"
#include "client/ports/menu/Start.h"
#include "client/stage/FrameLoop.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The intro: two emblems, one after the other, then the game's name over its planet, until the user goes on. A click
/// or a key ends the present step.
class IntroManager : public Manager, public ports::IntroManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    // How far each thing is visible, from 0 to 1.
    Q_PROPERTY(double background READ Background NOTIFY changed)
    Q_PROPERTY(double first READ First NOTIFY changed)
    Q_PROPERTY(double second READ Second NOTIFY changed)
    Q_PROPERTY(double name READ Name NOTIFY changed)
    Q_PROPERTY(bool ready READ IsReady NOTIFY changed)
    Q_PROPERTY(bool over READ IsOver NOTIFY changed)

public:
    void Start();
    void SkipAll() override;
    void SetAfterStart(std::function<void()> action) override { afterStart_ = std::move(action); }

    /// Whether the name is shown, so that the next click leads to the menu.
    bool IsReady() const { return step_ == Step::Waits; }
    bool IsOver() const { return step_ > Step::Waits; }

    Q_INVOKABLE void click();

private:
    enum class Step { FirstRests, FirstGoes, SecondComes, SecondRests, SecondGoes, NameComes, Waits, NameGoes, Over };

    double Background() const { return Visible(Step::SecondGoes); }
    double First() const { return Visible(Step::FirstGoes); }
    double Second() const { return Visible(Step::SecondGoes) - Visible(Step::SecondComes); }
    double Name() const { return Visible(Step::NameGoes) - Visible(Step::NameComes); }
    /// How far a thing is still visible that fades in this step.
    double Visible(Step fade) const;
    void GoOn(double seconds);
    void GoTo(Step step);
    void End();

    Step step_ = Step::FirstRests;
    /// The part of the step that is over.
    double way_ = 0;
    /// Whether the second emblem doesn't rest, because the user has clicked before.
    bool isHurried_ = false;
    FrameTask running_;
    std::function<void()> afterStart_;
};

}  // namespace ulvar
