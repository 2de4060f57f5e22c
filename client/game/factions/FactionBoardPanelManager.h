#pragma once

#include "client/game/factions/PlayerBoard.h"
#include "client/game/panels/GamePanel.h"
#include "client/game/players/PlayerStrip.h"
#include "client/ports/game/Factions.h"

#include <optional>

namespace ulvar {

/// The board of a player, or a preview of a faction's board at the start. Here the player takes special actions, covers
/// a tech tile, and scores a federation token again.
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
    /// The strip that counts the player's numbers, or nullptr for a preview.
    PlayerStrip* Strip() const;
    bool IsPreview() const { return preview_.has_value(); }
    QString Chosen() const { return chosen_; }

    /// Explains a thing in the action bar after a tap, and offers what can be done with it.
    Q_INVOKABLE void choose(const QString& name);
    Q_INVOKABLE void showInfo();

private:
    enum class Question { None, CoverTile, ScoreToken };

    void Ask(Question question, const Guid& playerId, const char* prompt);
    void Answer(int index);
    void Deselect();

    Guid playerId_;
    std::optional<Faction> preview_;
    QString chosen_;
    /// The player who can take any action at this moment, or an empty id.
    Guid actingPlayerId_;
    Question question_ = Question::None;
    Guid askedPlayerId_;
    Guid askedGameId_;
};

}  // namespace ulvar
