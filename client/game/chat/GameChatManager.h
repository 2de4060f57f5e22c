#pragma once

#include "client/core/Manager.h"
#include "client/foundation/widgets/RecordList.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/Screen.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// A line of the chat.
struct ChatLine {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(QString time MEMBER Time)
    Q_PROPERTY(int seat MEMBER Seat)
    Q_PROPERTY(int kind MEMBER Kind)
    Q_PROPERTY(bool notSent MEMBER NotSent)

public:
    int Number = 0;
    QString Name;
    QString Text;
    /// Empty for what was written before the game came on screen.
    QString Time;
    int Seat = 0;
    /// The planet that the player comes from.
    int Kind = 0;
    bool NotSent = false;
    bool operator==(const ChatLine&) const = default;
};

/// What the players of an online game write to each other. It takes the log's place while it is open.
class GameChatManager : public Manager, public ports::GameChatManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(bool shown READ Shown NOTIFY changed)
    Q_PROPERTY(int unread READ Unread NOTIFY changed)
    Q_PROPERTY(QAbstractItemModel* lines READ Lines CONSTANT)

public:
    void Setup(const QString& localPlayerName, const Guid& gameId, int localSeat, bool chattingAllowed,
               const Guid& localPlayerId) override;
    void Clear() override;
    void HideAnims() override;
    bool Shown() const override { return shown_; }
    void SetShown(bool shown) override;
    void AddChat(const QString& content, int seat, const QString& playerName, bool showNewMessage,
                 DateTime timestamp) override;

    int Unread() const override { return unread_; }
    QAbstractItemModel* Lines() { return &lines_; }

    /// False when the text stays where it was typed.
    Q_INVOKABLE bool send(const QString& text);
    Q_INVOKABLE void openProfile(int seat) { ports::MainGameScreenManager::Instance().ShowSmallProfile(seat, true); }
    Q_INVOKABLE void close() { SetShown(false); }

Q_SIGNALS:
    void changed();

private:
    void Add(ChatLine line);
    void MarkAsNotSent(int number);

    RecordList<ChatLine> lines_{[](const ChatLine& line) { return QString::number(line.Number); }};
    int lastNumber_ = 0;
    int unread_ = 0;
    bool shown_ = false;

    QString ownName_;
    Guid own_;
    int ownSeat_ = 0;
    Guid gameId_;
    bool mayChat_ = false;
};

}  // namespace ulvar
