#pragma once

// Before the rules: Qt's build tool can't read their headers otherwise.
#include <QObject>

#include "client/ports/menu/Profile.h"
#include "client/tutorial/scenarios/LocalResults.h"

namespace ulvar {

/// Counts the player's games against the computer, and gives out what scenarios reward. It works without the platform;
/// with it, both come to know the same.
class RewardsManager : public QObject, public ports::RewardsManager {
    Q_OBJECT

public:
    explicit RewardsManager(const QString& folder = {});

    void ProcessGame(const GamePtr& game, bool scenarioSuccess) override;
    /// After each sign-in.
    void Init() override;

    /// Those of whoever plays here now, as are the rewards.
    std::vector<LocalAiStatistics> Statistics() const;
    bool HasEarned(Reward::Kind kind, const std::string& id) const;

Q_SIGNALS:
    void changed();

private:
    void Count(const InsertLocalAiStatisticsSignal& game);
    void UpdateRewards();
    void Unlock(int type, const std::string& id);

    void Upload();
    void UploadNextGame(std::size_t next);
    void UploadRewards(int type);
    void EndUpload();
    void Download();
    void DownloadRewards();

    LocalResults results_;
    std::vector<Guid> counted_;
    bool isUploading_ = false;
    bool uploadsAgain_ = false;
};

}  // namespace ulvar
