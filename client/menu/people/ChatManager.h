#pragma once

#include "client/core/Manager.h"
#include "client/core/Promise.h"
#include "client/foundation/widgets/RecordList.h"
#include "rules/protocol/ChatRecords.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// What somebody has written, and who. Both are safe to draw as styled text, whatever people call themselves.
struct WrittenLine {
    Q_GADGET
    Q_PROPERTY(QString author MEMBER Author)
    Q_PROPERTY(QString words MEMBER Words)
    Q_PROPERTY(QString time MEMBER Time)
    Q_PROPERTY(QString moment MEMBER Moment)
    Q_PROPERTY(bool own MEMBER IsOwn)
    Q_PROPERTY(bool ofFriend MEMBER IsFriend)
    Q_PROPERTY(bool notSent MEMBER IsNotSent)

public:
    /// Counts within the thread.
    int Number = 0;
    QString Author;
    QString Words;
    /// Of earlier days, the date.
    QString Time;
    /// Day and time.
    QString Moment;
    /// As exactly as the platform has noted it.
    std::int64_t Ticks = 0;
    bool IsOwn = false;
    bool IsFriend = false;
    bool IsNotSent = false;
    /// Counts those that the user has written, until the platform tells everybody of them. 0 for all others.
    int Sent = 0;
    bool IsAnswered = false;
    bool operator==(const WrittenLine&) const = default;
};

/// A thread of written lines with a row to write in, which `ChatView` draws. Whoever has the thread shows it and brings
/// what others write:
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
    /// How a line gets to the others. A rejected promise marks it as not sent.
    using Way = std::function<Promise<>(const ChatThreadMessage& line)>;
    /// Mark-up stays as people have written it, or `<b>` and `<i>` count.
    enum class Markup { None, Emphasis };

    explicit ChatManager(Markup markup = Markup::None) : markup_(markup) {}

    /// The same thread again brings what has been missed, and keeps lines that have not arrived.
    void Show(const ChatThread& thread, Way way);
    void Clear() { Show({}, {}); }
    /// What the platform pushes. Own lines stand there already, and find their place among those of others.
    void Add(const ChatThreadMessage& line);

    /// Newest first.
    QAbstractItemModel* Lines() { return &lines_; }
    /// Empty when there is none.
    QString Thread() const { return thread_; }

    /// False when nothing could be sent: the text stays where it was typed.
    Q_INVOKABLE bool send(const QString& text);

Q_SIGNALS:
    void changed();

private:
    WrittenLine Describe(const ChatThreadMessage& line) const;
    void Insert(std::vector<WrittenLine> lines, WrittenLine line);
    void Settle(const ChatThreadMessage& line);
    void EndWay(int sent, bool hasArrived);

    Markup markup_;
    QString thread_;
    Way way_;
    int lastSent_ = 0;
    RecordList<WrittenLine> lines_{[](const WrittenLine& line) { return QString::number(line.Number); }};
};

}  // namespace ulvar
