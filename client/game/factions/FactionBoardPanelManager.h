#pragma once

#include "client/game/factions/PlayerBoard.h"
#include "client/game/panels/GamePanel.h"
#include "client/game/players/PlayerStrip.h"
#include "client/ports/game/Factions.h"

#include <optional>

namespace ulvar {

/// The board of a player, or of somebody who has just taken a faction. The player's special actions can be taken here;
/// here a tech tile is covered, and a federation token scored again.
class FactionBoardPanelManager : public GamePanel<ports::FactionBoardPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(ulvar::PlayerBoard board READ Board NOTIFY changed)
    Q_PROPERTY(ulvar::PlayerStrip* strip READ Strip NOTIFY changed)
    Q_PROPERTY(bool preview READ IsPreview NOTIFY changed)
    Q_PROPERTY(QString chosen READ Chosen NOTIFY changed)

public:
    void SetSelectedPlayerId(const Guid& playerId) override;
    Guid SelectedPlayerId() const override { return playerId_; }
    void Preview(Faction faction) override;
    bool Show() override;
    void Hide() override;
    void GoBack() override { preview_ ? showInfo() : Hide(); }
    void Reset() override;
    void UpdateView() override;

    void DoAnyAction(const Guid& playerId) override;
    void AnyActionDone() override;
    void DoSelectStandardTechTile(const Guid& playerId) override;
    void DoSelectFederationToken(const Guid& playerId) override;

    PlayerBoard Board() const;
    /// Where the player's numbers are counted; nothing for a preview.
    PlayerStrip* Strip() const;
    bool IsPreview() const { return preview_.has_value(); }
    QString Chosen() const { return chosen_; }

    /// A tap on a thing: the bar explains it, and does what can be done with it.
    Q_INVOKABLE void choose(const QString& name);
    /// The page about the faction.
    Q_INVOKABLE void showInfo();

private:
    enum class Question { None, CoverTile, ScoreToken };

    void Ask(Question question, const Guid& playerId, const char* prompt);
    void Answer(int index);
    void Deselect();

    Guid playerId_;
    std::optional<Faction> preview_;
    QString chosen_;
    /// Who can take any action now.
    Guid actingPlayerId_;
    Question question_ = Question::None;
    Guid askedPlayerId_;
    Guid askedGameId_;
};

}  // namespace ulvar
