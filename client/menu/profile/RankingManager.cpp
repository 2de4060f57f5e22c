/*
 * Loads the ranking of the player whose profile is shown, and lists the best players and the
 * neighbours. Load() runs for each shown profile, whatever tab is open, and again when the ranking
 * tab is opened. Rows are built from ranking_ and whose_ whenever they are read, so both are set
 * before `changed` is emitted.
 */
#include "client/menu/profile/RankingManager.h"

#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/elements/RatingInWords.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/online/Calls.h"

namespace ulvar {

namespace {

constexpr int BestRank = 17;
constexpr int MostRows = 10;

}  // namespace

RankedPerson RankedPerson::From(const RankingEntry& entry) {
    return {.Id = QString::fromStdString(entry.AccountId.ToString()),
            .Place = entry.Rank,
            .Name = Person::NameFrom(entry.DisplayName),
            .Rating = entry.EloScore};
}

RankingManager::RankingManager(ProfileManager& profile) : profile_(profile) {
    connect(&profile, &ProfileManager::shown, this, &RankingManager::Load);
    connect(&profile, &ProfileManager::tabOpened, this, [this](int tab) {
        if (tab == static_cast<int>(ProfileManager::Tab::Ranking)) Load();
    });
}

int RankOf(const RankingInfo& ranking, int otherwise) {
    // The platform calls a rank "Rank12".
    bool isNumber = false;
    // Skips the first four letters, so "Rank12" gives 12. An empty name has no number and "Rank18"
    // is above BestRank, so both give `otherwise`.
    const int rank = ToQString(ranking.MyRankName).mid(4).toInt(&isNumber);
    return isNumber && rank >= 0 && rank <= BestRank ? rank : otherwise;
}

QString NameOfRank(const RankingInfo& ranking) {
    // No rank is negative, so -1 tells an unknown rank from rank 0.
    return RankOf(ranking, -1) < 0 ? QString() : RankInWords(ranking.MyRankName);
}

QList<RankedPerson> RankingManager::Listed(const std::optional<std::vector<RankingEntry>>& entries) const {
    QList<RankedPerson> rows;
    if (!entries) return rows;
    for (const RankingEntry& entry : *entries) {
        if (rows.size() == MostRows) break;
        rows += RankedPerson::From(entry);
        rows.back().IsShown = entry.AccountId == whose_;
    }
    return rows;
}

void RankingManager::Load() {
    BeginVisit();
    const Guid& person = profile_.Profile().HalvexId;
    // The old numbers stay while the same player is loaded again; those of another player are
    // dropped at once.
    if (std::exchange(whose_, person) != person) ranking_ = {};
    isLoading_ = true;
    Q_EMIT changed();
    ports::Platform::Instance()
        .Call(GameCalls::Ranking, GuidSignal(person))
        .Fail(this, [this] { Fail(); })
        .Done(this, [this](const RankingReplySignal& reply) {
            isLoading_ = false;
            ranking_ = reply.RankingInfo.value_or(RankingInfo());
            Q_EMIT changed();
        });
}

void RankingManager::Fail() {
    isLoading_ = false;
    Q_EMIT changed();
    // chooseTab() emits `tabOpened` for the profile tab, which the handler in the constructor
    // ignores, so this starts no new request.
    ShowMessage(Translate("Generic/Error"),
                [this] { profile_.chooseTab(static_cast<int>(ProfileManager::Tab::Profile)); });
}

}  // namespace ulvar
