#pragma once

#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Chat.h"

namespace ulvar {

/// The player's notes about the game on screen. Notes of a local game lie beside the game on the disk. All other notes
/// are on the platform, and are loaded each time the panel opens.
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
    /// False until the notes have been loaded.
    bool IsEditable() const { return isEditable_; }
    /// Whether several people play at this device and share the notes.
    bool IsShared() const { return isShared_; }

    bool Show() override;
    void Hide() override;

    /// Takes over the text from the panel. It is saved when the panel closes, or the user turns to another program.
    Q_INVOKABLE void write(const QString& text);

private:
    void Load();
    void Take(const QString& text);
    void Keep();

    /// The game for which the panel was opened. Another game may have come on screen since.
    Guid gameId_;
    bool isLocal_ = false;
    bool isShared_ = false;
    QString text_;
    QString kept_;
    bool isEditable_ = false;
};

}  // namespace ulvar
