/*
 * Turns a built-in JSON file into ranked people whose places follow from their order in the file.
 */
#include "client/menu/profile/FixedRanking.h"

#include "client/core/BuiltInFile.h"
#include "client/core/Db.h"
#include "rules/model/JsonForm.h"

namespace ulvar {

void FixedRanking::Read(const QString& file) {
    file_ = file;
    people_.clear();
    try {
        for (const RankingEntry& entry : FromJson<std::vector<RankingEntry>>(ReadBuiltIn(file).toStdString())) {
            people_ += RankedPerson::From(entry);
            // The size after adding is the place, so the first entry gets 1.
            people_.back().Place = static_cast<int>(people_.size());
        }
    } catch (const std::exception& error) {
        Db::LogError(error.what());
    }
    Q_EMIT changed();
}

}  // namespace ulvar
