#pragma once

#include "client/core/Manager.h"
#include "client/core/Promise.h"
#include "client/foundation/transitions/Tween.h"

#include <QtQml/qqmlregistration.h>
#include <QStringList>

namespace ulvar {

/// Moves a panel between its layouts, such as "Enter" on the screen and "Exit" beside it. A layout with "Enter" in its
/// name shows the panel at once. A layout with "Exit" in its name hides the panel when it has arrived.
///
///     Tweener tweener{{"Hide"}};  // every panel has "Enter" and "Exit" and starts in "Exit"
///     tweener.Exit().Done(this, [this] { ... });
///
/// Only its tweener shows or hides a panel. The panel's QML file says with `Tweened` where the layouts lie. Without
/// `Tweened` each change takes half a second.
class Tweener : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString current READ Current NOTIFY changed)
    Q_PROPERTY(bool shown READ IsShown NOTIFY changed)
    Q_PROPERTY(bool open READ IsOpen NOTIFY changed)
    Q_PROPERTY(bool active READ IsActive NOTIFY changed)
    Q_PROPERTY(bool staysActive MEMBER StaysActive NOTIFY changed)

public:
    explicit Tweener(const QStringList& furtherLayouts = {}, QObject* parent = nullptr);
    ~Tweener() override;

    enum class WhenCutOff { StayThere, LeapToEnd };

    /// Moves the panel to a layout. Resolves when the panel has arrived, or at once when it is already there or on its
    /// way there. Rejected when there is no such layout, or when another layout was asked for on the way.
    Promise<> StartTransition(const QString& layout, WhenCutOff whenCutOff = WhenCutOff::StayThere);
    Promise<> Enter() { return StartTransition("Enter"); }
    Promise<> Exit() { return StartTransition("Exit"); }
    void GoToTransition(const QString& layout);
    void CancelTransition();
    Q_INVOKABLE void start(const QString& layout) { StartTransition(layout); }
    Q_INVOKABLE void stop() { CancelTransition(); }

    /// The layout to which the panel was moved last, even if it is still on the way.
    const QString& Current() const { return current_; }
    bool IsShown() const { return shown_; }
    /// Whether the panel is shown and not on its way out. What is on its way out gets no more keys.
    bool IsOpen() const { return shown_ && !current_.contains("Exit"); }
    /// Whether the panel is shown or kept ready. The user's options decide whether hidden panels are kept ready.
    bool IsActive() const;

    /// Whether the panel is kept ready while it is hidden, whatever the user's options say.
    bool StaysActive = false;

    /// How much of the panel's place comes from this layout, from 0 to 1. Between two layouts both have a part.
    double Share(const QString& layout) const;
    /// Adds a layout, unless there is one with this name.
    void AddLayout(const QString& name) { FindOrAdd(name); }
    /// Sets how long the way to a layout takes. Adds the layout if it is new.
    void SetTiming(const QString& layout, double seconds, QEasingCurve::Type curve);

    /// Tells all panels that the user's options for hidden panels have changed.
    static void UpdateActivity();

Q_SIGNALS:
    void started(const QString& layout);

private:
    struct Layout {
        QString Name;
        double Seconds = 0.5;
        QEasingCurve::Type Curve = QEasingCurve::InOutQuad;
        double Share = 0;
        double ShareAtStart = 0;
    };

    const Layout* Find(const QString& name) const;
    Layout& FindOrAdd(const QString& name);
    bool IsUnknown(const QString& name) const;
    void Begin(const QString& layout);
    void Move(double way);
    void Arrive();
    FrameLoop::Action CutOff();

    std::vector<Layout> layouts_;
    QString current_ = QStringLiteral("Exit");
    bool shown_ = false;

    Tween tween_;
    Deferred<> arrived_;
    WhenCutOff whenCutOff_ = WhenCutOff::StayThere;
};

}  // namespace ulvar
