/*
 * Reads numbered texts aloud in a chain: when one is done, its callback asks for the next number,
 * until a number has no text and the dialog is hidden.
 */
#pragma once

#include "client/core/Texts.h"
#include "client/tutorial/lessons/GuideDialog.h"

namespace ulvar {

/// Lets the guide read out a chapter, text after text.
class GuideSample : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(ulvar::GuideDialog* dialog READ Dialog CONSTANT)

public:
    GuideDialog* Dialog() { return &dialog_; }
    Q_INVOKABLE void read(int text) {
        // Pads the number to three digits, so 7 becomes Tutorial/Tutorial_007.
        const QString term = QString("Tutorial/Tutorial_%1").arg(text, 3, 10, QChar('0'));
        if (!HasText(term)) return dialog_.Hide();
        // The hundreds are the chapter: text 204 belongs to chapter 2.
        dialog_.SetChapter(text / 100);
        dialog_.Read(Translate(term)).Done(this, [=, this] { read(text + 1); });
    }
    Q_INVOKABLE void setSpeed(double speed) { dialog_.ReadingSpeed = speed; }
    Q_INVOKABLE void goOnAlone(bool alone) { dialog_.ContinuesByItself = alone; }

private:
    GuideDialog dialog_;
};

}  // namespace ulvar
