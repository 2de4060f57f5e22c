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
    std::shared_ptr<const ChatThreadMessage> Line;
    /// Counts those that the user has written, until the platform tells of them. 0 for all others.
    int Sent = 0;
    bool operator==(const ChatLine&) const = default;
};

/// A player who reads the chat, too.
struct ChatPerson {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QStringList elements MEMBER Elements)
    Q_PROPERTY(int rank MEMBER Rank)
    Q_PROPERTY(bool own MEMBER IsOwn)

public:
    QString Name;
    /// What the person's picture consists of.
    QStringList Elements;
    int Rank = 0;
    bool IsOwn = false;
};

/// What the players of an online game write to each other. It takes the log's place while it is open.
class GameChatManager : public Manager, public ports::GameChatManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QString game READ GameId NOTIFY changed)
    Q_PROPERTY(bool shown READ Shown NOTIFY changed)
    Q_PROPERTY(int unread READ Unread NOTIFY changed)
    Q_PROPERTY(QList<ulvar::ChatPerson> people READ People NOTIFY changed)
    Q_PROPERTY(QAbstractItemModel* lines READ Lines CONSTANT)

public:
    GameChatManager();

    void Setup(const Guid& gameId, const Guid& localPlayerId) override;
    /// What the platform has. Lines that have come or gone out while it was on its way join it.
    void ShowThread(const ChatThread& thread);
    void AddChat(const ChatThreadMessage& line) override;
    QString GameId() const { return QString::fromStdString(gameId_.ToString()); }
    bool Shown() const override { return shown_; }
    void SetShown(bool shown) override;
    int Unread() const override { return unread_; }
    /// Everybody who sits there, by their seats.
    QList<ChatPerson> People() const;
    QAbstractItemModel* Lines() { return &lines_; }

    /// False when the text stays where it was typed.
    Q_INVOKABLE bool send(const QString& text);
    Q_INVOKABLE void openProfile(int seat) { ports::MainGameScreenManager::Instance().ShowSmallProfile(seat, true); }
    Q_INVOKABLE void close() { SetShown(false); }

Q_SIGNALS:
    void changed();

private:
    void Load();
    /// Nothing when there is nothing to read, or nobody in the game has written it.
    std::optional<ChatLine> Take(const ChatThreadMessage& line) const;
    void Set(std::vector<ChatLine> lines);
    bool Add(const ChatThreadMessage& line, int sent = 0);
    /// Others have written it. While the chat is closed, its button says so.
    void Notice(const ChatThreadMessage& line);
    /// False unless it was written here.
    bool Settle(const ChatThreadMessage& line);
    void MarkAsNotSent(int sent);

    RecordList<ChatLine> lines_{[](const ChatLine& line) { return QString::number(line.Number); }};
    /// Opening the chat asks for the thread once more.
    bool isMissing_ = false;
    /// The thread has been here since the game came on screen: what it brings later is new.
    bool isKnown_ = false;
    /// Lines that have come while the chat was closed.
    int unread_ = 0;
    int lastSent_ = 0;
    bool shown_ = false;

    Guid own_;
    Guid gameId_;
};

}  // namespace ulvar
