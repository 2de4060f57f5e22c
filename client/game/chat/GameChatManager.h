#pragma once

#include "client/core/JoinChat.h"
#include "client/core/Manager.h"
#include "client/foundation/widgets/RecordList.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/Screen.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

struct ChatLine {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QString text MEMBER Text)
    Q_PROPERTY(int seat MEMBER Seat)
    Q_PROPERTY(int kind MEMBER Kind)
    Q_PROPERTY(bool notSent MEMBER NotSent)

public:
    int Number = 0;
    QString Name;
    QString Text;
    int Seat = 0;
    /// The player's home planet.
    int Kind = 0;
    bool NotSent = false;
    std::shared_ptr<const ChatThreadMessage> Line;
    /// The number of a line that the user has sent, until the platform reports the line. 0 for all other lines.
    int Sent = 0;
    bool operator==(const ChatLine&) const = default;
};

struct ChatPerson {
    Q_GADGET
    Q_PROPERTY(QString name MEMBER Name)
    Q_PROPERTY(QStringList elements MEMBER Elements)
    Q_PROPERTY(int rank MEMBER Rank)
    Q_PROPERTY(bool own MEMBER IsOwn)

public:
    QString Name;
    /// The parts of the player's picture.
    QStringList Elements;
    int Rank = 0;
    bool IsOwn = false;
};

/// The chat between the players of an online game. While it is open, it takes the log's place.
class GameChatManager : public Manager, public ports::GameChatManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QString game READ GameId NOTIFY changed)
    Q_PROPERTY(bool shown READ Shown NOTIFY changed)
    Q_PROPERTY(QList<ulvar::ChatPerson> people READ People NOTIFY changed)
    Q_PROPERTY(QAbstractItemModel* lines READ Lines CONSTANT)

public:
    GameChatManager();

    void Setup(const Guid& gameId, const Guid& localPlayerId) override;
    /// Shows the chat as the platform has it. Lines that have come or gone out while the thread was loading are added.
    void ShowThread(const ChatThread& thread);
    void AddChat(const ChatThreadMessage& line) override;
    QString GameId() const { return QString::fromStdString(gameId_.ToString()); }
    bool Shown() const override { return shown_; }
    void SetShown(bool shown) override;
    int Unread() const override { return unread_; }
    /// All players of the game, in the order of their seats.
    QList<ChatPerson> People() const;
    QAbstractItemModel* Lines() { return &lines_; }

    /// Sends a text to the other players. Returns false when the text stays in the input field.
    Q_INVOKABLE bool send(const QString& text);
    /// Keeps the text that the user has begun to write in this game, until the game is open again.
    Q_INVOKABLE void keep(const QString& words) { begun_[GameId()] = words; }
    Q_INVOKABLE QString begun() const { return begun_.value(GameId()); }
    Q_INVOKABLE void openProfile(int seat) { ports::MainGameScreenManager::Instance().ShowSmallProfile(seat, true); }
    Q_INVOKABLE void close() { SetShown(false); }

private:
    void Load();
    /// The line as the chat shows it. Nothing for an empty line, or when the sender isn't in the game.
    std::optional<ChatLine> Take(const ChatThreadMessage& line) const;
    void Set(std::vector<ChatLine> lines);
    bool Add(const ChatThreadMessage& line, int sent = 0);
    /// Counts a line of another player as unread and plays a sound, unless the chat is open.
    void Notice(const ChatThreadMessage& line);
    /// Marks a line of the user as arrived. Returns false when the line wasn't written here.
    bool Settle(const ChatThreadMessage& line);
    void MarkAsNotSent(int sent);

    LeftThreads<ChatLine> left_;
    QHash<QString, QString> begun_;
    RecordList<ChatLine> lines_{[](const ChatLine& line) { return QString::number(line.Number); }};
    /// Whether the thread couldn't be loaded. Opening the chat then loads it again.
    bool isMissing_ = false;
    /// Whether the thread has been loaded since the game came on screen. Lines that appear in it later are new.
    bool isKnown_ = false;
    int unread_ = 0;
    int lastSent_ = 0;
    bool shown_ = false;

    Guid own_;
    Guid gameId_;
};

}  // namespace ulvar
