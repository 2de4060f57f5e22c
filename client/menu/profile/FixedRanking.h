#pragma once

#include "client/menu/profile/RankingManager.h"

namespace ulvar {

/// A ranking that never changes, from a file within the program:
///
///     FixedRanking { id: champions; file: ":/rankings/champions.json" }
///     Repeater { model: champions.people; RankRow { … } }
class FixedRanking : public QObject {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString file READ File WRITE Read NOTIFY changed)
    Q_PROPERTY(QList<ulvar::RankedPerson> people READ People NOTIFY changed)

public:
    const QString& File() const { return file_; }
    /// Reads a list of ranking entries, the best one first. If the file can't be read, the list is empty.
    void Read(const QString& file);
    const QList<RankedPerson>& People() const { return people_; }

Q_SIGNALS:
    void changed();

private:
    QString file_;
    QList<RankedPerson> people_;
};

}  // namespace ulvar
