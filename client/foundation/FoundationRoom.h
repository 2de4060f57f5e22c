#pragma once

#include "client/foundation/dialogs/LoadingBlockerManager.h"
#include "client/foundation/dialogs/NotificationsManager.h"
#include "client/foundation/dialogs/YesNoActionPanelManager.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "client/foundation/transitions/MenuPanelManager.h"
#include "client/foundation/transitions/TransitionQueueManager.h"
#include "client/foundation/widgets/DesktopViewManager.h"
#include "client/foundation/widgets/QualityManager.h"
#include "client/stage/Scene.h"

namespace ulvar {

/// The managers that all screens share, each after the ones that it needs. Every room of the client has such a struct,
/// and a function `Parts` that returns the QML elements for its managers.
struct FoundationRoom {
    InputTypeHelper Input;
    FocusManager Focus;
    Steering Steers;
    DesktopViewManager Arrangement;
    QualityManager Quality;

    TransitionQueueManager Transitions;
    MenuPanelManager MenuPanels;
    /// The cover that hides one screen while another takes its place.
    Tweener Curtain;

    YesNoActionPanelManager YesNo;
    LoadingBlockerManager Blocker;
    NotificationsManager Notices;

    std::vector<ScenePart> Parts();
};

}  // namespace ulvar
