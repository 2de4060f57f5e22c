#include "client/stage/ScenePreparation.h"

#include "client/core/Guard.h"

namespace ulvar {

namespace {

/// Half a frame: the other half is enough for everything that moves.
constexpr int MillisecondsInAFrame = 8;
constexpr int MillisecondsInAHurry = 60;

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

double ScenePreparation::Progress() const {
    return parts_.empty() ? 1 : static_cast<double>(made_) / static_cast<double>(parts_.size());
}

void ScenePreparation::GoOn() {
    // A loop that is turned by hand comes to the same result each time.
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
    // Without a faulty part people can still do the rest.
    Guard("preparing a screen", [&] {
        Scene& scene = Scene::Instance();
        scene.Take(item->object(), part, scene.Layer(part.Layer), component_->errors() + item->errors());
    });
}

}  // namespace ulvar
