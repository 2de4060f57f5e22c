#pragma once

#include <QObject>

class QKeyEvent;

namespace ulvar {

/// The keys of the game screen: letters for its parts, numbers for its players. They get what no field or dialog has a
/// use for.
class Shortcuts : public QObject {
    Q_OBJECT

public:
    /// Made after the FocusManager, which gets what is left.
    Shortcuts();

private:
    bool eventFilter(QObject* object, QEvent* event) override;
    static bool Use(const QKeyEvent& press);
};

}  // namespace ulvar
