#pragma once

#include "client/menu/profile/ProfileManager.h"

namespace ulvar {

/// The dialog in which people put their own picture together.
class AvatarEditorManager : public Manager, public ports::ProfilePicChooserManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(ulvar::Person person READ Edited NOTIFY changed)

public:
    explicit AvatarEditorManager(ProfileManager& profile) : profile_(profile) {}

    bool Shown() const override { return tweener_.Current() == "Enter"; }
    Tweener* Panel() { return &tweener_; }
    /// The user, with the picture as it would be.
    const Person& Edited() const { return person_; }

    /// Begins with the picture on the own profile.
    Q_INVOKABLE void open();
    Q_INVOKABLE void cancel() { tweener_.Exit(); }

Q_SIGNALS:
    void changed();

private:
    ProfileManager& profile_;
    Tweener tweener_;
    Person person_;
};

}  // namespace ulvar
