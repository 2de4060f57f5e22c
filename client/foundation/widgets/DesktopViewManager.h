#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/foundation/Widgets.h"

#include <QSizeF>
#include <optional>

namespace ulvar {

/// Switches all screens between two layouts: a wide one for desktops, and one for phones and tablets with larger type
/// and buttons. In QML, `Theme.compact` tells which one is used.
///
/// A change is shown in the next frame. The user's choice is stored. Before there is one, the size of the window
/// decides.
class DesktopViewManager : public Manager, public ports::DesktopViewManager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool desktopViewEnabled READ DesktopViewEnabled NOTIFY stateChanged)

public:
    DesktopViewManager();

    bool DesktopViewEnabled() const override { return isDesktopChosen_.value_or(OnDesktop() && HasRoomForDesktop()); }
    static bool OnDesktop();
    void ToggleDesktopView(bool enabled);
    void ToggleClicked(bool enabled) override;
    Q_INVOKABLE void toggleClicked(bool enabled) { ToggleClicked(enabled); }

    /// Adds a panel whose tweener has the layouts "Desktop" and "Mobile". The manager keeps the panel in the right one.
    Q_INVOKABLE void add(ulvar::Tweener* panel);

Q_SIGNALS:
    /// The layout, or the room for screens, has changed.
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
