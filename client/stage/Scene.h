#pragma once

#include "client/core/Singleton.h"

#include <QPointer>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>
#include <QVariantMap>
#include <vector>

namespace ulvar {

/// The layers of the scene, from back to front. Within a layer, a later item lies over an earlier one. `Floating` is
/// for tips, menus, and things that fly from one screen to another.
enum class SceneLayer { Background, Screens, Panels, Dialogs, Floating, Blocker, Notices };

/// A QML element to be shown: its module, its name, and values for its properties. Required ones must have a value.
struct ScenePart {
    SceneLayer Layer;
    QString Module;
    QString Element;
    QVariantMap Properties;
};

/// The window and all items in it. Managers don't need a scene; the program adds the items that draw them:
///
///     scene.Add({SceneLayer::Blocker, "Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&yesNo)}}});
class Scene : public Singleton<Scene> {
public:
    Scene();
    ~Scene();

    QQuickWindow& Window() { return window_; }
    QQmlEngine& Engine() { return engine_; }
    /// The object of Theme.qml, for code that sets its properties, such as `compact` and `motion`.
    QObject& Theme() { return *theme_; }

    /// Sets how much room screens have at least. A larger or smaller window scales everything; if its shape is
    /// different, screens get the additional room. Without this call one unit is one pixel.
    void SetReferenceResolution(QSizeF size);
    /// The room that screens have in the window, in units.
    QSizeF Canvas() const { return canvas_->size(); }
    /// The item that contains all layers. Its scale is the number of pixels in a unit.
    QQuickItem& CanvasItem() { return *canvas_; }
    QQuickItem& Layer(SceneLayer layer) { return *layers_.at(static_cast<std::size_t>(layer)); }
    /// The visible item with this `objectName`, the front one if there are several; null when there is none.
    QQuickItem* Find(const QString& name) const;

    /// Makes an item and adds it to its layer. The scene owns the item. It is deleted by `deleteLater`, or when a
    /// manager among its properties is deleted. Throws when the QML element has an error.
    QQuickItem& Add(const ScenePart& part) { return Add(part, Layer(part.Layer)); }
    QQuickItem& Add(const ScenePart& part, QQuickItem& parent);
    /// The halves of `Add`, for code that makes the item itself: `Load` prepares the element, `Take` adds the item.
    std::unique_ptr<QQmlComponent> Load(const ScenePart& part);
    QQuickItem& Take(QObject* made, const ScenePart& part, QQuickItem& parent, const QList<QQmlError>& errors);

private:
    void Fit();
    /// Lets everything be painted anew for a display with smaller or larger pixels. The window can move to another one,
    /// and the user can change its scale.
    void FitPixels();

    /// Qt would otherwise write each compiled QML file to the disk at every start, which takes longer than compiling.
    const bool keepsNoFiles_ = qputenv("QML_DISABLE_DISK_CACHE", "1");
    /// Otherwise letters get coloured edges with a graphics card, and look thinner than without one.
    const bool hasGreyEdges_ = qputenv("QSG_DISTANCEFIELD_ANTIALIASING", "gray");
    /// Otherwise Qt smears letters to make them bold where a typeface lacks bold ones, as for Chinese and Japanese.
    const bool hasClearLetters_ = qputenv("QT_NO_SYNTHESIZED_BOLD", "1");
    QQmlEngine engine_;
    QObject* theme_;
    QQuickWindow window_;
    /// The parent of all layers. Only Qt's drop-down lists lie outside: they need an item as large as the window.
    QQuickItem* canvas_;
    QSizeF referenceResolution_;
    std::vector<QQuickItem*> layers_;
};

/// Makes many parts, one in each frame, so that a loading screen keeps moving. The parts stay hidden until `Activate`.
class SceneLoading : public QObject {
public:
    explicit SceneLoading(std::vector<ScenePart> parts);

    /// How much has been made, from 0 to 1.
    double Progress() const;
    /// Shows all parts and returns their items. An item is null if its part had an error.
    std::vector<QPointer<QQuickItem>> Activate();

private:
    void MakeNext();

    std::vector<ScenePart> parts_;
    std::vector<QPointer<QQuickItem>> made_;
    QQuickItem hidden_;
};

}  // namespace ulvar
