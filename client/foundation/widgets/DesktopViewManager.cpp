/*
 * Compares in each frame the wanted arrangement with the one last applied, and on a difference
 * sets the theme, the reference resolution and all panels. `ToggleDesktopView` therefore only
 * stores the choice, and `UpdateView` carries it out.
 */
#include "client/foundation/widgets/DesktopViewManager.h"

#include "client/core/Preferences.h"
#include "client/stage/Scene.h"

namespace ulvar {

namespace {

/// The room for which the screens of each arrangement are made.
constexpr QSizeF DesktopResolution(1920, 1080);
constexpr QSizeF MobileResolution(1280, 720);

/// Nobody reads smaller type, in pixels.
constexpr double SmallestType = 11;
constexpr double SmallestDesktopType = 12;

QString LayoutName(bool desktopView) { return desktopView ? "Desktop" : "Mobile"; }

}  // namespace

DesktopViewManager::DesktopViewManager() {
    // Without a stored choice the optional stays empty, and the platform and window size decide.
    if (Prefs().HasKey(pref::DesktopView)) isDesktopChosen_ = Prefs().GetInt(pref::DesktopView, 1) == 1;
    FrameLoop::Instance().EveryFrame(FrameStage::Early, this, [this](double) { UpdateView(); });
}

bool DesktopViewManager::OnDesktop() {
#if defined(Q_OS_ANDROID) || defined(Q_OS_IOS)
    return false;
#else
    return true;
#endif
}

bool DesktopViewManager::HasRoomForDesktop() {
    Scene* scene = Scene::InstanceOrNull();
    // As long as there is no window with a size, desktops count as having room.
    if (!scene || scene->Window().size().isEmpty()) return true;
    // Type may shrink from 12 to 11 pixels, so the window needs 1920 * 11 / 12 = 1760 by 990.
    const QSizeF needed = DesktopResolution * SmallestType / SmallestDesktopType;
    return scene->Window().width() >= needed.width() && scene->Window().height() >= needed.height();
}

void DesktopViewManager::ToggleDesktopView(bool enabled) {
    isDesktopChosen_ = enabled;
    Prefs().SetInt(pref::DesktopView, enabled);
}

void DesktopViewManager::ToggleClicked(bool enabled) { ToggleDesktopView(enabled); }

void DesktopViewManager::add(Tweener* panel) {
    panels_.push_back(panel);
    // Before the first update `shown_` is empty, and that update moves the panel.
    if (shown_) panel->GoToTransition(LayoutName(*shown_));
}

void DesktopViewManager::UpdateView() {
    Scene* scene = Scene::InstanceOrNull();
    const bool desktop = DesktopViewEnabled();
    // An empty `shown_` equals neither value, so the first call always goes on.
    if (shown_ == desktop && (!scene || scene->Canvas() == canvas_)) return;
    shown_ = desktop;
    if (scene) {
        scene->Theme().setProperty("compact", !desktop);
        scene->SetReferenceResolution(desktop ? DesktopResolution : MobileResolution);
        // Read after the new resolution is set, so that only later differences count as a change.
        canvas_ = scene->Canvas();
    }
    for (const QPointer<Tweener>& panel : panels_) {
        if (panel) panel->GoToTransition(LayoutName(desktop));
    }
    Q_EMIT stateChanged(desktop);
}

}  // namespace ulvar
