/*
 * Keeps four lists of results as JSON files in one folder: the constructor reads them and Save
 * writes them back. Both go through ForEachFile, which pairs each file name with its list, so
 * reading and writing can't drift apart. Rewards have a JSON form of their own.
 */
#include "client/tutorial/scenarios/LocalResults.h"

#include "client/core/Db.h"
#include "client/core/Numbers.h"
#include "client/core/WholeFile.h"
#include "rules/model/JsonForm.h"

#include <QStandardPaths>

namespace ulvar {

namespace {

// A file that can't be opened, as on the first start, leaves the list as it was, without a
// warning. If the text can't be parsed, FromJson throws before the assignment, so the list is
// untouched then too.
template <typename List>
void Read(const QString& path, List& list) {
    QFile file(path);
    if (!file.open(QFile::ReadOnly)) return;
    try {
        list = FromJson<List>(file.readAll().toStdString());
    } catch (const std::exception& error) {
        Db::LogWarning(path + " cannot be read and is set aside: " + error.what());
        file.close();
        // QFile::rename doesn't overwrite, so a new Guid in each name lets several damaged files
        // lie side by side. Moving the file also keeps the next Save from writing over it.
        file.rename(path + '.' + ToShortText(Guid::NewGuid()) + ".damaged");
    }
}

/// Writes the list unless the file already holds it, because writing to the disk is slow.
template <typename List>
void Write(const QString& path, const List& list) {
    const QByteArray text = QByteArray::fromStdString(ToJson(list));
    // The variable lives only as long as the if statement, so the file is closed again before
    // ReplaceFile works on the same path.
    if (QFile now(path); now.open(QFile::ReadOnly) && now.readAll() == text) return;
    ReplaceFile(path, text);
}

// Results is deduced as const in Save and as non-const in the constructor. A changed file name
// would make the program start with an empty list for it.
template <typename Results, typename Act>
void ForEachFile(Results& results, const QString& folder, Act act) {
    act(folder + "/stats.json", results.Statistics);
    act(folder + "/rewards.json", results.Rewards);
    act(folder + "/statsToSendToServer.json", results.PendingGames);
    act(folder + "/rewardsToSendToServer.json", results.PendingRewards);
}

}  // namespace

LocalResults::LocalResults(const QString& folder)
    : folder_(folder.isEmpty() ? QStandardPaths::writableLocation(QStandardPaths::AppDataLocation) : folder) {
    ForEachFile(*this, folder_, [](const QString& path, auto& list) { Read(path, list); });
}

void LocalResults::Save() const {
    ForEachFile(*this, folder_, [](const QString& path, const auto& list) { Write(path, list); });
}

/// Each reward is written with the name of its kind, without which some readers of the file can't make a reward.
template <>
const json::Form& json::FormOf<Reward>() {
    static constexpr Form form{.write =
                                   [](std::string& out, const void* value) {
                                       // Any Type other than Achievement is written as an avatar
                                       // element. Reading uses no kind name, as Type is a member
                                       // of the record.
                                       const bool isAchievement =
                                           static_cast<const Reward*>(value)->Type == Reward::Achievement;
                                       WriteRecord(out, value, &ShowMembersOf<Reward>,
                                                   isAchievement ? "AchievementReward" : "AvatarElementReward");
                                   },
                               .read = [](Reader& reader, Node node,
                                          void* value) { ReadRecord(reader, node, value, &ShowMembersOf<Reward>); }};
    return form;
}

ULVAR_JSON(std::vector<CountedGames>, std::vector<Reward>, std::vector<PendingGame>)

}  // namespace ulvar
