#include "client/menu/profile/AvatarEditorManager.h"

namespace ulvar {

void AvatarEditorManager::open() {
    if (!profile_.IsOwn()) return;
    person_ = profile_.Described();
    Q_EMIT changed();
    tweener_.Enter();
}

}  // namespace ulvar
