/*
 * Builds the window's tree of items and fills it with QML parts. The window holds a canvas, the
 * canvas one item per layer, and the layers hold the parts; Fit scales the canvas, and the layers
 * follow its size. A part goes through Load, which prepares it, and Take, which checks it and
 * hands it to its parent. SceneLoading does this for a list of parts under a hidden item, and
 * Activate moves them to their layers.
 */
#include "client/stage/Scene.h"

#include "client/core/Guard.h"
#include "client/core/Texts.h"
#include "client/stage/FrameLoop.h"
#include "client/stage/SignImage.h"

#include <QFont>
#include <QGuiApplication>
#include <QQmlComponent>
#include <algorithm>

namespace ulvar {

namespace {

void Fill(QQuickItem* item, QQuickItem* parent) {
    const auto fit = [=] { item->setSize(parent->size()); };
    QObject::connect(parent, &QQuickItem::widthChanged, item, fit);
    QObject::connect(parent, &QQuickItem::heightChanged, item, fit);
    fit();
}

QObject* FindTheme(QQmlEngine& engine) {
    QQmlComponent component(&engine);
    component.setData("import QtQml\nimport Ulvar.Stage\nQtObject { property QtObject theme: Theme }", {});
    const std::unique_ptr<QObject> object(component.create());
    // The wrapper object is deleted on return, but the theme is a QML singleton and stays with the
    // engine.
    return object->property("theme").value<QObject*>();
}

/// Sets the font of all texts. Hinting is off: without a graphics card, Qt measures hinted letters too small when it
/// scales them, and cuts off their edges.
void ChooseFont() {
    QFont font("Manrope");
    font.setHintingPreference(QFont::PreferNoHinting);
    QGuiApplication::setFont(font);
}

QQuickItem* FindBelow(QQuickItem* item, const QString& name) {
    if (!item->isVisible() || item->opacity() == 0) return nullptr;
    const QList<QQuickItem*> children = item->childItems();
    // Children are searched from last to first and before the item itself: a later child of equal
    // z lies over an earlier one, and a child over its parent.
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        if (QQuickItem* found = FindBelow(*child, name)) return found;
    }
    return item->objectName() == name ? item : nullptr;
}

}  // namespace

Scene::Scene() {
    ChooseFont();
    engine_.addImportPath(":/");
    engine_.addImageProvider("signs", new SignProvider);
    theme_ = FindTheme(engine_);
    window_.setColor(Theme().property("space").value<QColor>());
    const auto chooseTypeface = [this] { Theme().setProperty("family", SpokenLanguage::Instance().Typeface()); };
    chooseTypeface();
    QObject::connect(&SpokenLanguage::Instance(), &SpokenLanguage::changed, &window_, chooseTypeface);
    canvas_ = new QQuickItem(window_.contentItem());
    canvas_->setTransformOrigin(QQuickItem::TopLeft);
    // Made in the order of the enum, since Layer uses the enum's value as an index.
    for (int i = 0; i <= static_cast<int>(SceneLayer::Notices); i++) {
        auto* layer = new QQuickItem(canvas_);
        Fill(layer, canvas_);
        layers_.push_back(layer);
    }
    Fit();
    QObject::connect(&window_, &QWindow::widthChanged, &window_, [this] { Fit(); });
    QObject::connect(&window_, &QWindow::heightChanged, &window_, [this] { Fit(); });
    QObject::connect(&window_, &QQuickWindow::afterAnimating, &window_, [this] { FitPixels(); });
}

Scene::~Scene() { delete canvas_; }

QQuickItem* Scene::Find(const QString& name) const { return FindBelow(canvas_, name); }

void Scene::SetReferenceResolution(QSizeF size) {
    referenceResolution_ = size;
    Fit();
}

void Scene::Fit() {
    // A side of 0 could give a zoom of 0, by which the size is then divided.
    if (window_.size().isEmpty()) return;
    const QSizeF window = window_.size();
    // For a reference of 1920 x 1080, a window of 2560 x 1080 gives min(1.33, 1) = 1 and a canvas
    // of 2560 x 1080; a window of 960 x 1080 gives 0.5 and a canvas of 1920 x 2160.
    const double zoom = referenceResolution_.isEmpty() ? 1
                                                       : std::min(window.width() / referenceResolution_.width(),
                                                                  window.height() / referenceResolution_.height());
    canvas_->setScale(zoom);
    canvas_->setSize(window / zoom);
    theme_->setProperty("zoom", zoom);
    FitPixels();
}

void Scene::FitPixels() {
    const double ratio = window_.effectiveDevicePixelRatio();
    if (theme_->property("pixelRatio") == ratio) return;
    theme_->setProperty("pixelRatio", ratio);
    // The scale is the same, but whatever listens to it can work out its pixels again.
    Q_EMIT canvas_->scaleChanged();
}

QQuickItem& Scene::Add(const ScenePart& part, QQuickItem& parent) {
    const std::unique_ptr<QQmlComponent> component = Load(part);
    QObject* object = component->isReady() ? component->createWithInitialProperties(part.Properties) : nullptr;
    return Take(object, part, parent, component->errors());
}

std::unique_ptr<QQmlComponent> Scene::Load(const ScenePart& part) {
    auto component = std::make_unique<QQmlComponent>(&engine_);
    component->setData(QString("import %1\n%2 {}").arg(part.Module, part.Element).toUtf8(),
                       QUrl("qrc:/" + part.Module + "/" + part.Element));
    return component;
}

QQuickItem& Scene::Take(QObject* made, const ScenePart& part, QQuickItem& parent, const QList<QQmlError>& errors) {
    auto* item = qobject_cast<QQuickItem*>(made);
    if (!item) {
        delete made;
        std::string reasons;
        for (const QQmlError& error : errors) reasons += '\n' + error.toString().toStdString();
        throw std::runtime_error("Cannot show " + part.Element.toStdString() + ':' + reasons);
    }
    // The first call gives ownership, the second the place where the item is drawn.
    item->setParent(&parent);
    item->setParentItem(&parent);
    for (const QVariant& value : part.Properties) {
        if (const auto* shown = value.value<QObject*>()) {
            // The item goes at once, because its bindings could still refer to the deleted object.
            // If the item goes first, the connection ends with it.
            QObject::connect(shown, &QObject::destroyed, item, [item] { delete item; });
        }
    }
    return *item;
}

SceneLoading::SceneLoading(std::vector<ScenePart> parts) : parts_(std::move(parts)) {
    hidden_.setVisible(false);
    hidden_.setParentItem(&Scene::Instance().CanvasItem());
    hidden_.setSize(Scene::Instance().Canvas());
    MakeNext();
}

double SceneLoading::Progress() const {
    return parts_.empty() ? 1 : static_cast<double>(made_.size()) / static_cast<double>(parts_.size());
}

void SceneLoading::MakeNext() {
    if (made_.size() == parts_.size()) return;
    FrameLoop::Instance().NextFrame(this, [this] {
        // The slot comes first: a failed part leaves a null in it, so that the indexes match
        // parts_ and the next part gets its turn.
        made_.emplace_back();
        // A part with an error is left out, and the others are still shown.
        Guard("loading a scene", [this] { made_.back() = &Scene::Instance().Add(parts_[made_.size() - 1], hidden_); });
        MakeNext();
    });
}

// To be called when Progress has reached 1, since a step that still waits would index the cleared
// parts_.
std::vector<QPointer<QQuickItem>> SceneLoading::Activate() {
    for (std::size_t i = 0; i < made_.size(); i++) {
        if (!made_[i]) continue;
        QQuickItem& layer = Scene::Instance().Layer(parts_[i].Layer);
        // Otherwise the parts would be deleted along with hidden_.
        made_[i]->setParent(&layer);
        made_[i]->setParentItem(&layer);
    }
    parts_.clear();
    return std::exchange(made_, {});
}

}  // namespace ulvar
