#include "client/foundation/dialogs/YesNoActionPanelManager.h"

#include "client/core/Db.h"
#include "client/core/Texts.h"

namespace ulvar {

namespace {

/// Ends the promise of a question. Without an answer it resolves with false or, if the focus was on "yes" first, is
/// rejected.
void SettleQuestion(const Deferred<bool>& awaited, bool isYesFirst, std::optional<bool> answer) {
    const bool isOpen = isYesFirst && !answer;
    isOpen ? awaited.Reject() : awaited.Resolve(answer.value_or(false));
}

}  // namespace

Promise<bool> YesNoActionPanelManager::Ask(Question question) {
    const Deferred<bool> awaited;
    question.Yes = [awaited] { awaited.Resolve(true); };
    question.No = [awaited] { awaited.Resolve(false); };
    Open(question, awaited);
    return awaited;
}

void YesNoActionPanelManager::Open(const Question& question, const Deferred<bool>& awaited) {
    if (question_.Exclusive) {
        Db::Log("Use of YesNoPanel, but panel taken exclusively with this content: " + Text() +
                "\n Not shown content: " + question.Text);
        SettleQuestion(awaited, question.YesFirst, {});
        return;
    }
    const Deferred<bool> replaced = std::exchange(awaited_, awaited);
    const std::optional<bool> answer = std::exchange(answer_, {});
    const bool wasYesFirst = std::exchange(question_, question).YesFirst;
    active_ = true;
    tweener_.Enter();
    Q_EMIT changed();
    SettleQuestion(replaced, wasYesFirst, answer);
}

QString YesNoActionPanelManager::YesText() const {
    return question_.YesText.isEmpty() ? Translate("Actions/Yes") : question_.YesText;
}

QString YesNoActionPanelManager::NoText() const {
    return question_.NoText.isEmpty() ? Translate("Actions/No") : question_.NoText;
}

void YesNoActionPanelManager::ask(const QString& text, bool canFold) {
    Question question;
    question.Text = text;
    question.CanFold = canFold;
    Init(question);
}

void YesNoActionPanelManager::answer(bool yes) {
    if (IsLeaving()) return;
    question_.Exclusive = false;
    answer_ = yes ? !question_.DisableYes : question_.DisableNo;
    tweener_.Exit().Done(this, [this, isYes = *answer_] {
        active_ = false;
        if (const auto action = isYes ? question_.Yes : question_.No) action();
    });
}

void YesNoActionPanelManager::Hide() {
    question_.Exclusive = false;
    active_ = false;
    if (IsLeaving()) return;
    tweener_.Exit();
    SettleQuestion(awaited_, IsYesFirst(), answer_);
}

void YesNoActionPanelManager::toggleVisibility() {
    if (!question_.CanFold || IsLeaving()) return;
    question_.Exclusive = false;
    tweener_.StartTransition(tweener_.Current() == "Hide" ? "Enter" : "Hide");
}

}  // namespace ulvar
