#pragma once

#include "client/foundation/widgets/RecordList.h"
#include "client/menu/profile/RankingManager.h"

#include <set>

namespace ulvar {

/// A portrait, frame, corner or badge that people wear, or could.
struct AvatarChoice {
    Q_GADGET
    Q_PROPERTY(QString key MEMBER Key)
    Q_PROPERTY(QString lock MEMBER Lock)
    Q_PROPERTY(bool chosen MEMBER IsChosen)

public:
    QString Key;
    /// Where it is to be earned. Empty when the user has it.
    QString Lock;
    bool IsChosen = false;
    bool operator==(const AvatarChoice&) const = default;
};

/// The dialog in which people put their own picture together. What they choose shows at once, and counts when the
/// platform has accepted it.
class AvatarEditorManager : public Manager, public ports::ProfilePicChooserManager {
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

    bool Shown() const override { return tweener_.Current() == "Enter"; }
    Tweener* Panel() { return &tweener_; }
    /// The user, with the picture as it would be.
    const Person& Edited() const { return person_; }
    /// Of the part that is being chosen: first what the user has, then what is locked.
    QAbstractItemModel* Choices() { return &choices_; }
    /// It stays the same when the dialog opens again.
    int EditedPart() const { return static_cast<int>(part_); }
    bool IsLoading() const { return isLoading_; }
    bool HasFailed() const { return hasFailed_; }

    /// Begins with the picture on the own profile.
    Q_INVOKABLE void open();
    Q_INVOKABLE void choosePart(int part);
    /// Puts something on. All but the portrait goes off again when it is pressed once more; something locked leads to
    /// what unlocks it.
    Q_INVOKABLE void press(const QString& key);
    Q_INVOKABLE void save();
    Q_INVOKABLE void cancel();

Q_SIGNALS:
    void changed();

private:
    void Load();
    void End(bool hasFailed);
    void Offer();
    void ShowChoices();
    void Explain(const QString& key);
    /// Places that show a portrait alone know it from another call.
    void SavePortrait();
    void Finish();
    void Fail(const char* problem);

    ProfileManager& profile_;
    const RankingManager& ranking_;
    Tweener tweener_;
    /// As the platform knows the user, whoever's profile is open.
    HalvexAccountInfo own_;
    Person person_;
    Part part_ = Part::Portrait;
    /// The portrait with which it began.
    QString portrait_;
    /// Two answers, of which either can come first.
    QStringList elements_;
    QStringList pictures_;
    /// Both of them, in one order.
    QStringList available_;
    QStringList unlockable_;
    /// Pictures that only this page has needed.
    std::set<QString> loaded_;
    RecordList<AvatarChoice> choices_{[](const AvatarChoice& choice) { return choice.Key; }};
    /// What was asked for an earlier opening comes too late.
    Visit offer_;
    std::function<void()> uncover_;
    bool isLoading_ = false;
    bool hasFailed_ = false;
};

}  // namespace ulvar
