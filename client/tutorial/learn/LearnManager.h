#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/menu/Start.h"
#include "client/ports/tutorial/Tutorial.h"

#include <map>

namespace ulvar {

/// An entry of the page Learn: a chapter, a link to a video or page, a key, or a question with its answer.
struct LearnEntry {
    Q_GADGET
    Q_PROPERTY(QString title MEMBER Title)
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString sign MEMBER Sign)
    Q_PROPERTY(QString numeral MEMBER Numeral)
    Q_PROPERTY(QString url MEMBER Url)

public:
    QString Title;
    QString Text;
    QString Sign;
    /// A chapter's number, which is shown in place of a sign.
    QString Numeral;
    QString Url;
    std::function<void()> Act;
};

/// The page on which the player learns the game: the tutorial's chapters, the controls, and answers to questions. All
/// entries come from the texts, so a further entry there is shown here too.
class LearnManager : public Manager, public ports::LearnPage, public ports::LearnManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The tutorial's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(int filter READ GetFilter NOTIFY changed)
    Q_PROPERTY(QList<ulvar::LearnEntry> chapters READ Chapters NOTIFY changed)
    Q_PROPERTY(QList<ulvar::LearnEntry> references READ References NOTIFY changed)
    Q_PROPERTY(QList<ulvar::LearnEntry> controls READ Controls NOTIFY changed)
    Q_PROPERTY(QList<ulvar::LearnEntry> questions READ Questions NOTIFY changed)

public:
    Tweener* Page() override { return &tweener_; }
    void Open() override { Init(filter_); }
    void Init(Filter filter) override;
    void SetAction(int index, std::function<void()> action) override { actions_[index] = std::move(action); }

    int GetFilter() const { return static_cast<int>(filter_); }
    const QList<LearnEntry>& Chapters() const { return chapters_; }
    const QList<LearnEntry>& References() const { return references_; }
    const QList<LearnEntry>& Controls() const { return controls_; }
    const QList<LearnEntry>& Questions() const { return questions_; }

    Q_INVOKABLE void choose(int filter) { Init(static_cast<Filter>(filter)); }
    Q_INVOKABLE void startChapter(int index);
    Q_INVOKABLE void openReference(int index);
    /// Plays the video of an answer again and again.
    Q_INVOKABLE void playVideo(const QString& url) { ports::VideoPlayerManager::Instance().Show(url, true); }

private:
    Tweener tweener_;
    Filter filter_ = Filter::Rules;
    QList<LearnEntry> chapters_;
    QList<LearnEntry> references_;
    QList<LearnEntry> controls_;
    QList<LearnEntry> questions_;
    std::map<int, std::function<void()>> actions_;
};

}  // namespace ulvar
