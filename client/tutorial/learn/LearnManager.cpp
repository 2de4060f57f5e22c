/*
 * Builds the lists of the page Learn from the texts and carries out what the learner picks there.
 * Init makes all four lists anew for one filter and emits `changed` once at its end, so that bound
 * QML reads them only when they are complete; opening the page and choosing a filter both go
 * through it. Each reference carries its own action, which openReference finds by the entry's
 * position in the list.
 */
#include "client/tutorial/learn/LearnManager.h"

#include "client/commands/core/MessageManager.h"
#include "client/core/Numbers.h"
#include "client/core/Texts.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/online/Platform.h"

namespace ulvar {

namespace {

/// The entries whose terms are `title` and `text` with a number, from 0 to the last number that has a text.
QList<LearnEntry> Entries(const QString& title, const QString& text, const QString& url = {}) {
    QList<LearnEntry> entries;
    // The count stops at the first title without a text: with titles 0, 1 and 3, entry 3 is not
    // shown. A missing text or address only leaves that field empty.
    for (int i = 0; HasText(title.arg(i)); ++i) {
        LearnEntry entry{.Title = Translate(title.arg(i))};
        if (HasText(text.arg(i))) entry.Text = Translate(text.arg(i));
        if (!url.isEmpty() && HasText(url.arg(i))) entry.Url = Translate(url.arg(i));
        entries.push_back(std::move(entry));
    }
    return entries;
}

QList<LearnEntry> EntriesOf(LearnManager::Filter filter, const char* kind) {
    if (filter == LearnManager::Filter::Questions) return {};
    // For the rules and "Video" this gives "Tutorial/Rules_Video_". The `%1` that is added below
    // stays open until Entries fills in the number.
    const QString term =
        QString("Tutorial/%1_%2_").arg(filter == LearnManager::Filter::Rules ? "Rules" : "Controls", kind);
    return Entries(term + "Title_%1", term + "Text_%1", term + "URL_%1");
}

}  // namespace

void LearnManager::Init(Filter filter) {
    filter_ = filter;
    chapters_ = EntriesOf(filter, "Tutorial");
    for (int i = 0; i < chapters_.size(); ++i) chapters_[i].Numeral = ToRoman(i + 1);

    references_.clear();
    for (LearnEntry& video : EntriesOf(filter, "Video")) {
        video.Sign = "play";
        video.Act = [url = video.Url] { ports::VideoPlayerManager::Instance().Show(url, false); };
        references_.push_back(std::move(video));
    }
    const QList<LearnEntry> pages = EntriesOf(filter, "Action");
    for (int i = 0; i < pages.size(); ++i) {
        LearnEntry page = pages[i];
        page.Sign = "planet-type";
        // The action is looked up at the click and not here, so SetAction may also be called after
        // Init. A page without an action does nothing.
        page.Act = [this, i] {
            const auto action = actions_.find(i);
            if (action != actions_.end()) action->second();
        };
        references_.push_back(std::move(page));
    }
    for (LearnEntry& manual : EntriesOf(filter, "Manual")) {
        manual.Sign = "knowledge";
        manual.Act = [url = manual.Url] { ports::VideoPlayerManager::Instance().Show(url, false); };
        references_.push_back(std::move(manual));
    }

    const auto* inputType = InputTypeHelper::InstanceOrNull();
    const bool usesPad = inputType && inputType->UsesPad();
    const QString start = usesPad ? "Controls/Pad" : "Controls/";
    controls_ = Entries(start + "Key_%1", start + "Text_%1");
    if (!usesPad && ports::Platform::Instance().IsOnline()) {
        controls_ += Entries("Controls/OnlineKey_%1", "Controls/OnlineText_%1");
    }
    questions_.clear();
    for (const char* category : {"Game", "Base"})
        for (const char* platform : {"", "Android_"}) {
            const QString term = QString("FAQ/%1_FAQ_").arg(category);
            // The second argument puts a `%1` back for Entries to fill. With "Android_" the end is
            // "_Android_%1", and the first question's term becomes
            // "FAQ/Game_FAQ_Question_Android_0".
            const QString end = QString("_%1%2").arg(platform, "%1");
            questions_ += Entries(term + "Question" + end, term + "Answer" + end, term + "URL" + end);
        }
    Q_EMIT changed();
}

void LearnManager::startChapter(int index) {
    ports::SoundManager& sounds = ports::SoundManager::Instance();
    sounds.Stop("Theme");
    sounds.StartPlayingGameMusic();
    ports::TransitionQueueManager::Instance().Play("ToLoadingScreen").Always(this, [this, index] {
        FrameLoop::Instance().NextFrame(this, [index] { MessageManager::Instance().DisplayStartTutorial(index); });
    });
}

void LearnManager::openReference(int index) {
    // An index outside the list, or an entry without an action, is ignored.
    if (index >= 0 && index < references_.size() && references_[index].Act) references_[index].Act();
}

}  // namespace ulvar
