#pragma once

#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Chat.h"

namespace ulvar {

/// What the player notes down about the game on screen. Notes of a local game lie beside it on the disk, others on the
/// platform, where they come from each time the panel opens.
class NotesPanelManager : public GamePanel<ports::NotesPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(bool editable READ IsEditable NOTIFY changed)
    Q_PROPERTY(bool shared READ IsShared NOTIFY changed)

public:
    NotesPanelManager();

    QString Text() const { return text_; }
    /// False until the notes have arrived.
    bool IsEditable() const { return isEditable_; }
    /// Several people play at this device, and all have the same notes.
    bool IsShared() const { return isShared_; }

    bool Show() override;
    void Hide() override;

    /// What stands there now. It is kept when the panel closes, and when people turn to something else.
    Q_INVOKABLE void write(const QString& text);

private:
    void Load();
    void Take(const QString& text);
    void Keep();

    /// The game for which the panel was opened, whatever is on screen now.
    Guid gameId_;
    bool isLocal_ = false;
    bool isShared_ = false;
    QString text_;
    QString kept_;
    bool isEditable_ = false;
};

}  // namespace ulvar
