#pragma once

#include "client/core/Manager.h"
#include "client/core/Promise.h"
#include "client/foundation/transitions/Tween.h"

#include <QtQml/qqmlregistration.h>
#include <QStringList>

namespace ulvar {

/// Moves a panel between its named layouts, such as "Enter" on the screen and "Exit" beside it. A layout whose name
/// contains "Enter" shows the panel at once; one whose name contains "Exit" hides it in the end.
///
///     Tweener tweener{{"Hide"}};  // every panel has "Enter" and "Exit" and starts in "Exit"
///     tweener.Exit().Done(this, [this] { ... });
///
/// Nothing else shows or hides the panel. Where its layouts lie is said in its QML file, with `Tweened`; without one
/// each takes half a second.
class Tweener : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString current READ Current NOTIFY changed)
    Q_PROPERTY(bool shown READ IsShown NOTIFY changed)
    Q_PROPERTY(bool active READ IsActive NOTIFY changed)
    Q_PROPERTY(bool onlyMoves MEMBER OnlyMoves NOTIFY changed)
    Q_PROPERTY(bool staysActive MEMBER StaysActive NOTIFY changed)

public:
    explicit Tweener(const QStringList& furtherLayouts = {}, QObject* parent = nullptr);
    ~Tweener() override;

    enum class WhenCutOff { StayThere, LeapToEnd };

    /// Resolves when the panel has arrived, and at once when this layout is the current one. Rejected when it will not
    /// arrive: because another layout was asked for on the way, or because it has none of this name.
    Promise<> StartTransition(const QString& layout, WhenCutOff whenCutOff = WhenCutOff::StayThere);
    Promise<> Enter() { return StartTransition("Enter"); }
    Promise<> Exit() { return StartTransition("Exit"); }
    void GoToTransition(const QString& layout);
    void CancelTransition();
    Q_INVOKABLE void start(const QString& layout) { StartTransition(layout); }
    Q_INVOKABLE void stop() { CancelTransition(); }

    /// The layout that was asked for last.
    const QString& Current() const { return current_; }
    bool IsShown() const { return shown_ || OnlyMoves; }
    /// A hidden panel is kept ready or put away, as the user's options say.
    bool IsActive() const;

    /// The layouts neither show nor hide, whatever their names.
    bool OnlyMoves = false;
    /// It is kept ready in any case.
    bool StaysActive = false;

    /// How much the panel's place has of this layout now. All layouts together make 1.
    double Share(const QString& layout) const;
    /// Nothing happens when it has one of this name.
    void AddLayout(const QString& name) { FindOrAdd(name); }
    /// Adds the layout when it is new.
    void SetTiming(const QString& layout, double seconds, QEasingCurve::Type curve);

    /// The options have changed.
    static void UpdateActivity();

Q_SIGNALS:
    void changed();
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
