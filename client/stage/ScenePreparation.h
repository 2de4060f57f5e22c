#pragma once

#include "client/stage/FrameLoop.h"
#include "client/stage/Scene.h"

#include <QQmlIncubator>

namespace ulvar {

/// Makes parts of the scene before the user needs them, a little in each frame. Each part joins the scene as soon as it
/// is complete. The managers among the parts' properties must live longer than this object.
class ScenePreparation : public QObject {
public:
    explicit ScenePreparation(std::vector<ScenePart> parts);
    ~ScenePreparation() override;

    /// Spends more of each frame on the rest of the parts, because the user waits for them.
    void Hurry() { isHurried_ = true; }
    /// How much has been made, from 0 to 1.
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
