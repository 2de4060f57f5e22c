#include "client/stage/ScenePreparation.h"

#include "client/core/Guard.h"

namespace ulvar {

namespace {

/// Half the time of a frame; the other half is enough for all animations.
constexpr int MillisecondsInAFrame = 8;
constexpr int MillisecondsInAHurry = 60;

}  // namespace

ScenePreparation::ScenePreparation(std::vector<ScenePart> parts) : parts_(std::move(parts)) {
    Scene::Instance().Engine().setIncubationController(&steps_);
    work_ = FrameLoop::Instance().EveryFrame(FrameStage::End, this, [this](double) { GoOn(); });
}

ScenePreparation::~ScenePreparation() {
    if (item_) {
        // Qt crashes when an item is deleted while it is being made.
        item_->forceCompletion();
        delete item_->object();
    }
    Scene::Instance().Engine().setIncubationController(nullptr);
}

double ScenePreparation::Progress() const {
    return parts_.empty() ? 1 : static_cast<double>(made_) / static_cast<double>(parts_.size());
}

void ScenePreparation::GoOn() {
    // In tests each frame makes one whole part, so that the result doesn't depend on the machine's speed.
    const bool countsParts = FrameLoop::Instance().IsTurnedByHand();
    do {
        if (made_ == parts_.size()) return work_.Cancel();
        if (!item_) Begin();
        countsParts ? item_->forceCompletion()
                    : steps_.incubateFor(isHurried_ ? MillisecondsInAHurry : MillisecondsInAFrame);
        if (item_->isLoading()) return;
        EndPart();
    } while (countsParts && isHurried_);
}

void ScenePreparation::Begin() {
    item_ = std::make_unique<QQmlIncubator>();
    item_->setInitialProperties(parts_[made_].Properties);
    component_ = Scene::Instance().Load(parts_[made_]);
    component_->create(*item_);
}

void ScenePreparation::EndPart() {
    const ScenePart& part = parts_[made_++];
    const std::unique_ptr<QQmlIncubator> item = std::move(item_);
    // A part with an error is left out, so that the user can still use the others.
    Guard("preparing a screen", [&] {
        Scene& scene = Scene::Instance();
        scene.Take(item->object(), part, scene.Layer(part.Layer), component_->errors() + item->errors());
    });
}

}  // namespace ulvar
