#pragma once

#include "client/core/JoinChat.h"
#include "client/core/Manager.h"
#include "client/core/Promise.h"
#include "client/foundation/widgets/RecordList.h"
#include "rules/protocol/ChatRecords.h"

#include <QtQml/qqmlregistration.h>
#include <QHash>

namespace ulvar {

/// A line of a chat. Its author and its words are safe to draw as styled text, whatever players write. Threads are
/// long, so these texts are made only for lines in sight.
struct WrittenLine {
    Q_GADGET
    Q_PROPERTY(QString author READ Author)
    Q_PROPERTY(QString words READ Words)
    Q_PROPERTY(QString time READ Time)
    Q_PROPERTY(bool own READ IsOwn)
    Q_PROPERTY(bool ofFriend READ IsOfFriend)
    Q_PROPERTY(bool notSent MEMBER IsNotSent)

public:
    /// None shows mark-up as it was written. With Emphasis, `<b>` and `<i>` change the text.
    enum class Markup { None, Emphasis };

    QString Author() const;
    QString Words() const;
    /// The time with the full date.
    QString Time() const;
    bool IsOwn() const;
    bool IsOfFriend() const;

    std::shared_ptr<const ChatThreadMessage> Line;
    Markup Shows = Markup::None;
    /// The line's number within the thread.
    int Number = 0;
    bool IsNotSent = false;
    /// The number of a line that the user has sent, until the platform has sent it to everybody. 0 for others.
    int Sent = 0;
    bool IsAnswered = false;
    bool operator==(const WrittenLine&) const = default;
};

/// A chat's thread with a field to write in, which `ChatView` draws. Its owner shows a thread, and adds the lines of
/// other players:
///
///     chat_.Show(thread, [](const ChatThreadMessage& line) { return Platform().Call(…); });
///     chat_.Add(line);
class ChatManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Whoever has the thread makes it")
    Q_PROPERTY(QAbstractItemModel* lines READ Lines CONSTANT)
    Q_PROPERTY(QString thread READ Thread NOTIFY changed)

public:
    /// Sends a line to the other players. If the promise is rejected, the line is marked as not sent.
    using Way = std::function<Promise<>(const ChatThreadMessage& line)>;
    using Markup = WrittenLine::Markup;

    explicit ChatManager(Markup markup = Markup::None);

    /// Called while another thread is being loaded. Lines that arrive for it meanwhile are added to it.
    void Await() { awaited_.emplace(); }
    void AddToAwaited(const ChatThreadMessage& line);
    /// Shows a thread. If it is open already, missing lines are added, and lines that have not arrived are kept.
    void Show(const ChatThread& thread, Way way);
    void Clear();
    /// Adds a line that the platform has sent. A line by the user is there already, and gets its place among them.
    void Add(const ChatThreadMessage& line);

    /// The lines, newest first.
    QAbstractItemModel* Lines() { return &lines_; }
    /// The id of the thread; empty when there is none.
    QString Thread() const { return thread_; }
    /// The number of lines that the platform has.
    int Length() const;

    /// Sends a line. False when that isn't possible, so that the text stays in its field.
    Q_INVOKABLE bool send(const QString& text);
    /// Keeps the text that the user has begun to write in this thread, until the thread is open again.
    Q_INVOKABLE void keep(const QString& words);
    Q_INVOKABLE QString begun() const { return begun_.value(thread_); }

Q_SIGNALS:
    /// Another player has written a line.
    void heard();

private:
    WrittenLine Take(const ChatThreadMessage& line) const;
    void Insert(std::vector<WrittenLine> lines, WrittenLine line);
    void Settle(const ChatThreadMessage& line);
    void EndWay(int sent, bool hasArrived);

    Markup markup_;
    QString thread_;
    QHash<QString, QString> begun_;
    Way way_;
    std::optional<std::vector<WrittenLine>> awaited_;
    LeftThreads<WrittenLine> left_;
    int lastSent_ = 0;
    RecordList<WrittenLine, int> lines_{[](const WrittenLine& line) { return line.Number; }};
};

}  // namespace ulvar
