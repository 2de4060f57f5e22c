/*
 * Keeps one question together with the promise of its answer, and opens and closes the dialog
 * through the tweener. A new question rejects the promise of the one before, an answer resolves
 * its promise after the exit transition, and hiding rejects it without waiting.
 */
#include "client/foundation/dialogs/YesNoActionPanelManager.h"

#include "client/core/Db.h"
#include "client/core/Texts.h"

namespace ulvar {

Promise<bool> YesNoActionPanelManager::Show(const Question& question) {
    const Deferred<bool> answer;
    if (question_.Exclusive) {
        Db::Log("Use of YesNoPanel, but panel taken exclusively with this content: " + Text() +
                "\n Not shown content: " + question.Text);
        return answer.Reject();
    }
    // The old promise is rejected last, so whatever reacts to that already finds the new question
    // in place.
    const Deferred<bool> replaced = std::exchange(answer_, answer);
    question_ = question;
    tweener_.Enter();
    Q_EMIT changed();
    replaced.Reject();
    return answer;
}

QString YesNoActionPanelManager::YesText() const {
    if (!question_.YesText.isEmpty()) return question_.YesText;
    return Translate(question_.OnlyTells ? "Generic/Ok" : "Actions/Yes");
}

QString YesNoActionPanelManager::NoText() const {
    return question_.NoText.isEmpty() ? Translate("Actions/No") : question_.NoText;
}

void YesNoActionPanelManager::Answer(bool yes) {
    if (IsLeaving()) return;
    // Cleared before the exit starts, so that Show accepts the next question while the dialog is
    // still closing.
    question_.Exclusive = false;
    // The answer counts even if the next question comes before the dialog has closed.
    tweener_.Exit().Always([answer = answer_, yes] { answer.Resolve(yes); });
}

void YesNoActionPanelManager::Hide() {
    // Cleared even when the dialog is leaving already; otherwise Show could go on refusing
    // questions.
    question_.Exclusive = false;
    if (IsLeaving()) return;
    tweener_.Exit();
    answer_.Reject();
}

void YesNoActionPanelManager::toggleVisibility() {
    if (!question_.CanFold || IsLeaving()) return;
    question_.Exclusive = false;
    tweener_.StartTransition(tweener_.Current() == "Hide" ? "Enter" : "Hide");
}

}  // namespace ulvar
