#pragma once

#include "client/foundation/widgets/RecordList.h"
#include "client/menu/profile/RankingManager.h"

#include <set>

namespace ulvar {

/// A portrait, frame, corner or badge for the user's picture.
struct AvatarChoice {
    Q_GADGET
    Q_PROPERTY(QString key MEMBER Key)
    Q_PROPERTY(QString lock MEMBER Lock)
    Q_PROPERTY(bool chosen MEMBER IsChosen)

public:
    QString Key;
    /// Where the user can earn this part; empty if the user has it.
    QString Lock;
    bool IsChosen = false;
    bool operator==(const AvatarChoice&) const = default;
};

/// The dialog in which the user changes the own picture. A change shows in the dialog at once, and elsewhere when the
/// platform has accepted it.
class AvatarEditorManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(ulvar::Person person READ Edited NOTIFY changed)
    Q_PROPERTY(QAbstractItemModel* choices READ Choices CONSTANT)
    Q_PROPERTY(int part READ EditedPart NOTIFY changed)
    Q_PROPERTY(bool loading READ IsLoading NOTIFY changed)
    Q_PROPERTY(bool failed READ HasFailed NOTIFY changed)

public:
    enum class Part { None = -1, Portrait, Frame, Corner, Badge };

    AvatarEditorManager(ProfileManager& profile, const RankingManager& ranking);

    bool Shown() const { return tweener_.Current() == "Enter"; }
    Tweener* Panel() { return &tweener_; }
    /// The user, with the picture as it is in the dialog.
    const Person& Edited() const { return person_; }
    /// The parts from which the user can choose: first those that the user has, then locked ones.
    QAbstractItemModel* Choices() { return &choices_; }
    /// The kind of part that the user is choosing. It stays the same when the dialog opens again.
    int EditedPart() const { return static_cast<int>(part_); }
    bool IsLoading() const { return isLoading_; }
    bool HasFailed() const { return hasFailed_; }

    /// Opens the dialog with the picture from the user's profile.
    Q_INVOKABLE void open();
    Q_INVOKABLE void choosePart(int part);
    /// Puts a part into the picture, or takes it out if it is there. The portrait always stays. A locked part leads to
    /// the place where the user can earn it.
    Q_INVOKABLE void press(const QString& key);
    Q_INVOKABLE void save();
    Q_INVOKABLE void cancel();

private:
    void Load();
    void End(bool hasFailed);
    void Offer();
    void ShowChoices();
    void Explain(const QString& key);
    /// Ends when the platform has taken the picture. The value of a rejection is the term that says what is missing.
    Promise<const char*> Send(const QStringList& elements);
    void SendPortrait(const QString& portrait, const Deferred<const char*>& sent);

    ProfileManager& profile_;
    const RankingManager& ranking_;
    Tweener tweener_;
    /// The user's account. The profile of another player may open while the dialog is saving.
    HalvexAccountInfo own_;
    Person person_;
    Part part_ = Part::Portrait;
    /// The portrait in places that show nothing else of the picture. Empty while nobody knows.
    QString portrait_;
    /// The parts that the user has, from two answers that can come in any order.
    QStringList elements_;
    QStringList pictures_;
    /// The parts from both answers, each of them once.
    QStringList available_;
    QStringList unlockable_;
    /// Pictures that only this dialog needs. They are removed from memory when it closes.
    std::set<QString> loaded_;
    RecordList<AvatarChoice> choices_{[](const AvatarChoice& choice) { return choice.Key; }};
    /// The requests since the dialog was opened. Answers to earlier ones are dropped.
    Visit offer_;
    /// The latest picture on its way. Answers about earlier ones are dropped.
    Visit sending_;
    bool isLoading_ = false;
    bool hasFailed_ = false;
};

}  // namespace ulvar
