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

    /// Somebody needs the rest now.
    void Finish();

private:
    void Begin();
    void GoOn();
    void EndPart();

    std::vector<ScenePart> parts_;
    std::size_t made_ = 0;
    QQmlIncubationController steps_;
    std::unique_ptr<QQmlComponent> component_;
    std::unique_ptr<QQmlIncubator> item_;
    FrameTask work_;
};

}  // namespace ulvar
