#include "client/stage/ScenePreparation.h"

#include "client/core/Guard.h"

namespace ulvar {

namespace {

/// Half a frame: the other half is enough for everything that moves.
constexpr int MillisecondsInAFrame = 8;

}  // namespace

ScenePreparation::ScenePreparation(std::vector<ScenePart> parts) : parts_(std::move(parts)) {
    Scene::Instance().Engine().setIncubationController(&steps_);
    work_ = FrameLoop::Instance().EveryFrame(FrameStage::End, this, [this](double) { GoOn(); });
}

ScenePreparation::~ScenePreparation() {
    if (item_) {
        // Qt ends badly when an item is given up half made.
        item_->forceCompletion();
        delete item_->object();
    }
    Scene::Instance().Engine().setIncubationController(nullptr);
}

void ScenePreparation::Finish() {
    while (made_ < parts_.size()) {
        if (!item_) Begin();
        item_->forceCompletion();
        EndPart();
    }
    work_.Cancel();
}

void ScenePreparation::GoOn() {
    if (made_ == parts_.size()) return work_.Cancel();
    if (!item_) Begin();
    // A loop that is turned by hand comes to the same result each time.
    FrameLoop::Instance().IsTurnedByHand() ? item_->forceCompletion() : steps_.incubateFor(MillisecondsInAFrame);
    if (!item_->isLoading()) EndPart();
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
    // Without a faulty part people can still do the rest.
    Guard("preparing a screen", [&] {
        Scene& scene = Scene::Instance();
        scene.Take(item->object(), part, scene.Layer(part.Layer), component_->errors() + item->errors());
    });
}

}  // namespace ulvar
