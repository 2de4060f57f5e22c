#pragma once

// This include stands before those of the rules, because Qt's build tool can't read their headers otherwise.
#include <QObject>

#include "client/ports/menu/Profile.h"
#include "client/tutorial/scenarios/LocalResults.h"

namespace ulvar {

/// Counts the player's games against computers, and gives the rewards of scenarios. It works without the platform, and
/// exchanges results with it when the client is online.
class RewardsManager : public QObject, public ports::RewardsManager {
    Q_OBJECT

public:
    explicit RewardsManager(const QString& folder = {});

    void ProcessGame(const GamePtr& game, bool scenarioSuccess) override;
    /// Exchanges results with the platform: after each sign-in, and when the scenarios' page opens.
    void Init() override;

    /// The counted games of the account that is signed in. HasEarned is about the same account.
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
