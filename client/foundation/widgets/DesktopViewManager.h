#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/foundation/Widgets.h"

#include <QSizeF>
#include <optional>

namespace ulvar {

/// Switches all screens between their two arrangements: the wide one for desktops, and that for phones and tablets with
/// its larger type and targets. QML tells them apart by `Theme.compact`.
///
/// A change shows in the next frame, and the user's choice is remembered. Until there is one, the window's size decides.
class DesktopViewManager : public Manager, public ports::DesktopViewManager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool desktopViewEnabled READ DesktopViewEnabled NOTIFY stateChanged)

public:
    DesktopViewManager();

    bool DesktopViewEnabled() const override { return isDesktopChosen_.value_or(OnDesktop() && HasRoomForDesktop()); }
    /// False on phones and tablets.
    static bool OnDesktop();
    void ToggleDesktopView(bool enabled);
    /// What the options offer.
    void ToggleClicked(bool enabled) override;
    Q_INVOKABLE void toggleClicked(bool enabled) { ToggleClicked(enabled); }

    /// From now on the panel lies in its layout "Desktop" or "Mobile".
    Q_INVOKABLE void add(ulvar::Tweener* panel);

Q_SIGNALS:
    /// The screens have been arranged anew, also because the window has another size.
    void stateChanged(bool desktopViewEnabled);

private:
    static bool HasRoomForDesktop();
    void UpdateView();

    std::optional<bool> isDesktopChosen_;
    std::optional<bool> shown_;
    QSizeF canvas_;
    std::vector<QPointer<Tweener>> panels_;
};

}  // namespace ulvar
