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

/// What lies over what. Within a layer the later lies above the earlier. Tips, menus and what flies from one screen to
/// another are Floating.
enum class SceneLayer { Background, Screens, Panels, Dialogs, Floating, Blocker, Notices };

/// A QML element that shows something: its module, its name, and values for its properties, at least the required ones.
struct ScenePart {
    SceneLayer Layer;
    QString Module;
    QString Element;
    QVariantMap Properties;
};

/// The window and everything in it. Managers live without it; whoever puts the program together adds what draws them:
///
///     scene.Add({SceneLayer::Blocker, "Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&yesNo)}}});
class Scene : public Singleton<Scene> {
public:
    Scene();
    ~Scene();

    QQuickWindow& Window() { return window_; }
    QQmlEngine& Engine() { return engine_; }
    /// Theme.qml, for those who set its properties `compact` and `motion`.
    QObject& Theme() { return *theme_; }

    /// Screens always have at least this much room. A window of another size shows everything larger or smaller, and
    /// what its shape leaves over is theirs too. Without it one unit is one pixel.
    void SetReferenceResolution(QSizeF size);
    /// The room that screens have now.
    QSizeF Canvas() const { return canvas_->size(); }
    /// All layers lie in it. Its scale is how many pixels a unit takes.
    QQuickItem& CanvasItem() { return *canvas_; }
    QQuickItem& Layer(SceneLayer layer) { return *layers_.at(static_cast<std::size_t>(layer)); }
    /// What people see under this `objectName`, the one in front if there are several; null when there is nothing.
    QQuickItem* Find(const QString& name) const;

    /// The new item belongs to the scene; `deleteLater` takes it away again, and so does the end of a manager among its
    /// properties. Throws when the element is faulty.
    QQuickItem& Add(const ScenePart& part) { return Add(part, Layer(part.Layer)); }
    QQuickItem& Add(const ScenePart& part, QQuickItem& parent);
    /// The two halves of `Add`, for whoever makes the item in between.
    std::unique_ptr<QQmlComponent> Load(const ScenePart& part);
    QQuickItem& Take(QObject* made, const ScenePart& part, QQuickItem& parent, const QList<QQmlError>& errors);

private:
    void Fit();

    /// The engine would write what it compiles to the disk at each start, and wait for that longer than it compiles.
    const bool keepsNoFiles_ = qputenv("QML_DISABLE_DISK_CACHE", "1");
    /// A graphics card would give letters coloured edges, which make them thinner than they are without one.
    const bool hasGreyEdges_ = qputenv("QSG_DISTANCEFIELD_ANTIALIASING", "gray");
    QQmlEngine engine_;
    QObject* theme_;
    QQuickWindow window_;
    /// Everything but Qt's own drop-down lists, which want to lie in something as large as the window.
    QQuickItem* canvas_;
    QSizeF referenceResolution_;
    std::vector<QQuickItem*> layers_;
};

/// Makes many parts, one in each frame, so that a loading screen goes on moving meanwhile. They stay hidden until all
/// are there and somebody activates them.
class SceneLoading : public QObject {
public:
    explicit SceneLoading(std::vector<ScenePart> parts);

    /// From 0 to 1.
    double Progress() const;
    /// Tells what has been made.
    std::vector<QPointer<QQuickItem>> Activate();

private:
    void MakeNext();

    std::vector<ScenePart> parts_;
    std::vector<QPointer<QQuickItem>> made_;
    QQuickItem hidden_;
};

}  // namespace ulvar
