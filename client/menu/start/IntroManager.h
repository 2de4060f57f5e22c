#pragma once

#include "client/core/Manager.h"
#include "client/foundation/transitions/Tween.h"
#include "client/ports/menu/Start.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// The intro: two emblems, one after the other, then the game's name over its planet, until the user goes on. A click
/// or a key ends the present step.
class IntroManager : public Manager, public ports::IntroManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Made by whoever puts the program together")
    Q_PROPERTY(double background MEMBER background_ NOTIFY changed)
    Q_PROPERTY(double first MEMBER first_ NOTIFY changed)
    Q_PROPERTY(double second MEMBER second_ NOTIFY changed)
    Q_PROPERTY(double name MEMBER name_ NOTIFY changed)
    Q_PROPERTY(bool ready READ IsReady NOTIFY changed)
    Q_PROPERTY(bool over READ IsOver NOTIFY changed)

public:
    static constexpr double FadeSeconds = 0.25;
    static constexpr double HoldSeconds = 1;

    void Start();
    void SkipAll() override;
    void SetAfterStart(std::function<void()> action) override { afterStart_ = std::move(action); }

    /// Whether the name is shown, so that the next click leads to the menu.
    bool IsReady() const { return ready_; }
    bool IsOver() const { return over_; }

    Q_INVOKABLE void click();

private:
    using Step = void (IntroManager::*)();

    Tween Fade(double& value, double to, double seconds, Step next);
    void Hold(Step next);
    void FadeFirst();
    void ShowSecond();
    void HoldSecond();
    void FadeSecond();
    void ShowName();
    void BecomeReady();
    void Continue();
    void End();
    void Skip();
    void SkipIfAll() {
        if (skipAll_) Skip();
    }

    double background_ = 1;
    double first_ = 1;
    double second_ = 0;
    double name_ = 0;

    Tween fade_;
    /// The second emblem fades at the same time as the background.
    Tween fade2_;
    FrameTask hold_;
    Step afterHold_ = nullptr;
    /// Whether the next pause is left out.
    bool skipped_ = false;
    bool skipAll_ = false;
    bool ready_ = false;
    bool over_ = false;
    std::function<void()> afterStart_;
};

}  // namespace ulvar
