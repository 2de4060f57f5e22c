#pragma once

#include "client/ports/Port.h"

namespace ulvar::ports {

/// Which of its two arrangements the client shows: the wide one for desktops, or that for phones and tablets.
class DesktopViewManager : public Port<DesktopViewManager> {
public:
    virtual bool DesktopViewEnabled() const { return true; }
    virtual void ToggleClicked(bool enabled) {}
};
/// Whether the screen is arranged for phones and tablets.
inline bool IsOnPhone() { return !DesktopViewManager::Instance().DesktopViewEnabled(); }

}  // namespace ulvar::ports
