/*
 * Shows one text of the guide at a time and turns clicks into resolved promises. Show starts every
 * text: it drops the wait and the promise of the last one and sets the kind, from which the header
 * derives buttons and blocking. A text to read then passes through a reading delay and proceed, a
 * question through a short pause and answer.
 */
#include "client/tutorial/lessons/GuideDialog.h"

#include "client/core/Numbers.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Panels.h"

#include <QRegularExpression>

namespace ulvar {

using ParameterHolder::GUIMovementDuration;

void GuideDialog::SetChapter(int chapter) {
    chapter_ = chapter;
    Q_EMIT changed();
}

void GuideDialog::SetPicture(const QString& name) {
    picture_ = name;
    Q_EMIT changed();
}

void GuideDialog::SetSpeaksOfLog(bool speaks) {
    speaksOfLog_ = speaks;
    Q_EMIT changed();
}

// Chapters count from 0, so chapter 0 is shown as I.
QString GuideDialog::Numeral() const { return ToRoman(chapter_ + 1); }
QString GuideDialog::Prompt() const {
    if (!canContinue_) return {};
    const InputTypeHelper* input = InputTypeHelper::InstanceOrNull();
    if (input && input->UsesPad()) return Translate("Tutorial/Continue");
    return Translate(input && input->Touches() ? "Tutorial/TapToContinue" : "Tutorial/ClickToContinue");
}

QString GuideDialog::Title() const { return Translate(QString("Tutorial/Rules_Tutorial_Title_%1").arg(chapter_)); }

void GuideDialog::Show(const QString& text, Kind kind) {
    reading_.Cancel();
    // A fresh promise cuts the tie to the last text, so a click on this one can't resolve the
    // earlier one.
    answered_ = {};
    canContinue_ = false;
    text_ = text;
    kind_ = kind;
    ports::SoundManager::Instance().Play("Paper");
    tweener_.Enter();
    Change();
}

void GuideDialog::Change() {
    Q_EMIT changed();
    // The action bar tells the learner how to go on, and asks no other question meanwhile.
    ports::ActionBar::Instance().Redraw();
}

// At speed 1, 16 words give 0.25 seconds plus five movement durations; at speed 2, 0.125 plus
// three. Each single whitespace character splits, so even an empty text counts as one word.
// ReadingSpeed must be above 0.
double GuideDialog::ReadingSeconds() const {
    static const QRegularExpression space("\\s");
    const double words = 0.25 * static_cast<double>(text_.split(space).size());
    return 0.25 / ReadingSpeed + GUIMovementDuration * (words / ReadingSpeed + 1);
}

Promise<> GuideDialog::Read(const QString& text) {
    Show(text, Kind::Reading);
    reading_ = FrameLoop::Instance().After(ReadingSeconds(), this, [this] {
        canContinue_ = true;
        ContinuesByItself ? proceed() : Change();
    });
    return answered_;
}

void GuideDialog::Say(const QString& text) { Show(text, Kind::Task); }
void GuideDialog::Tell(const QString& text) { Show(text, Kind::Watching); }

Promise<> GuideDialog::Continue(const QString& text) { return ShowAnswers(text, Kind::OneButton); }
Promise<bool> GuideDialog::Ask(const QString& text) { return ShowAnswers(text, Kind::YesNo); }

Promise<bool> GuideDialog::ShowAnswers(const QString& text, Kind kind) {
    Show(text, kind);
    // The answer buttons pause for half a second, so that a second click on the text doesn't answer the question.
    constexpr double pause = 0.5;
    // The wait does nothing itself; answer refuses presses while it runs.
    reading_ = FrameLoop::Instance().After(pause, this, [] {});
    return answered_;
}

void GuideDialog::proceed() {
    // Clearing the flag here makes a second click during the pause count for nothing.
    if (!std::exchange(canContinue_, false)) return;
    // Watching keeps the screen blocked until the next text.
    kind_ = Kind::Watching;
    Change();
    // The learner sees that the click has counted before the next text comes.
    constexpr double pause = 0.5;
    // The promise is copied into the wait, because answered_ changes with the next text.
    reading_ = FrameLoop::Instance().After(pause, this, [answered = answered_] { answered.Resolve(true); });
}

void GuideDialog::answer(bool yes) {
    if (!HasYes() || reading_.IsWaiting()) return;
    // Resolving may show the next text, which replaces answered_, so a copy is resolved.
    const Deferred<bool> answered = answered_;
    answered.Resolve(yes);
}

// A promise still open is dropped unresolved, so whoever waits for it doesn't go on.
void GuideDialog::Hide() {
    reading_.Cancel();
    answered_ = {};
    kind_ = Kind::None;
    canContinue_ = false;
    picture_.clear();
    speaksOfLog_ = false;
    tweener_.Exit();
    Change();
}

}  // namespace ulvar
