#pragma once

#include "client/stage/FrameLoop.h"
#include "client/stage/Scene.h"

#include <QQmlIncubator>

namespace ulvar {

/// Makes what people will need soon, a little in each frame, while they use what is there already. Each part joins the
/// scene as soon as it is complete. The managers in it must live longer.
class ScenePreparation : public QObject {
public:
    explicit ScenePreparation(std::vector<ScenePart> parts);
    ~ScenePreparation() override;

    /// Somebody waits for the rest: from now on whole frames go into it.
    void Hurry() { isHurried_ = true; }
    /// From 0 to 1.
    double Progress() const;

private:
    void Begin();
    void GoOn();
    void EndPart();

    std::vector<ScenePart> parts_;
    std::size_t made_ = 0;
    bool isHurried_ = false;
    QQmlIncubationController steps_;
    std::unique_ptr<QQmlComponent> component_;
    std::unique_ptr<QQmlIncubator> item_;
    FrameTask work_;
};

}  // namespace ulvar
