#include "client/menu/profile/FixedRanking.h"

#include "client/core/Db.h"
#include "rules/model/JsonForm.h"

#include <QFile>

namespace ulvar {

void FixedRanking::Read(const QString& file) {
    file_ = file;
    people_.clear();
    try {
        QFile text(file);
        if (!text.open(QFile::ReadOnly)) throw std::runtime_error("There is no " + file.toStdString());
        for (const RankingEntry& entry : FromJson<std::vector<RankingEntry>>(text.readAll().toStdString())) {
            people_ += RankedPerson::From(entry);
            people_.back().Place = static_cast<int>(people_.size());
        }
    } catch (const std::exception& error) {
        Db::LogError(error.what());
    }
    Q_EMIT changed();
}

}  // namespace ulvar
