#pragma once

#include "client/game/panels/GamePanel.h"
#include "client/ports/game/Chat.h"

#include <map>

namespace ulvar {

/// The player's notes about the game on screen. Notes of a local game lie beside the game on the disk. All other notes
/// are on the platform, and are loaded each time the panel opens. Notes that haven't reached the platform stay here,
/// and are sent again when the connection is back, and every minute. If another device has changed them meanwhile, both
/// texts stay.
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
    Promise<> SendAll() override;

    /// Takes over the text from the panel. It is saved when the panel closes, or the user turns to another program.
    Q_INVOKABLE void write(const QString& text);

private:
    void Load();
    void Forget();
    void Take(const QString& text);
    void Keep();
    void Send(const Guid& gameId);
    /// Puts the notes in the place of those that the platform has.
    Promise<> Write(const Guid& gameId);
    void Await(const Guid& gameId, const Promise<>& answer);
    /// Sends the notes again that the platform hasn't taken.
    void SendAgain();

    /// The game for which the panel was opened. Another game may have come on screen since.
    Guid gameId_;
    bool isLocal_ = false;
    bool isShared_ = false;
    QString text_;
    QString kept_;
    bool isEditable_ = false;
    struct Letter {
        QString Text;
        /// The notes in whose place these come.
        QStringList Older;
        Promise<> Answer = Resolved();
    };
    /// The newest notes of each online game, until the platform has taken them.
    std::map<Guid, Letter> letters_;
    FrameTask retry_;
};

}  // namespace ulvar
