#pragma once

#include "tests/robot/Meeting.h"

namespace ulvar {

/// Two people on one platform find each other, become friends, write, change their names and pictures, play a ranked
/// game, part, and one of them deletes their account. After each step what both see is what the platform knows.
class Acquaintance : public Meeting {
public:
    /// So many calls in a hundred lose their line.
    Acquaintance(const Wishes& wishes, int cuts);

    void GetToKnowEachOther();
    void ChangeThemselves();
    void PlayRanked();
    void Part();

private:
    using Order = std::function<QStringList(const Guest& guest, const Guest& other)>;

    /// Until the platform knows of it. What has failed has changed nothing on either screen.
    void Do(const Order& order, const std::function<bool()>& isKnown);
    static Order For(const Guest& guest, const QStringList& order);
    Guest& OtherOf(const Guest& guest) { return &guest == &ada_ ? bo_ : ada_; }

    QJsonValue PeopleSeenBy(const Guest& guest);
    void ComparePeople();
    void CompareMessages();

    int cuts_;
    Guest& ada_;
    Guest& bo_;
};

}  // namespace ulvar
