#pragma once

#include "client/core/Manager.h"
#include "client/core/Promise.h"
#include "client/foundation/widgets/RecordList.h"
#include "rules/protocol/ChatRecords.h"

#include <QtQml/qqmlregistration.h>
#include <QHash>

namespace ulvar {

/// What somebody has written, and who. Both are safe to draw as styled text, whatever people call themselves. Threads
/// are long: only what is in sight is put into words.
struct WrittenLine {
    Q_GADGET
    Q_PROPERTY(QString author READ Author)
    Q_PROPERTY(QString words READ Words)
    Q_PROPERTY(QString time READ Time)
    Q_PROPERTY(QString moment READ Moment)
    Q_PROPERTY(bool own READ IsOwn)
    Q_PROPERTY(bool ofFriend READ IsOfFriend)
    Q_PROPERTY(bool notSent MEMBER IsNotSent)

public:
    /// Mark-up stays as people have written it, or `<b>` and `<i>` count.
    enum class Markup { None, Emphasis };

    QString Author() const;
    QString Words() const;
    /// With the full date.
    QString Time() const;
    /// With the day.
    QString Moment() const;
    bool IsOwn() const;
    bool IsOfFriend() const;

    std::shared_ptr<const ChatThreadMessage> Line;
    Markup Shows = Markup::None;
    /// Counts within the thread.
    int Number = 0;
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
    using Markup = WrittenLine::Markup;

    explicit ChatManager(Markup markup = Markup::None);

    /// Another thread is on its way. What is written there meanwhile joins it.
    void Await() { awaited_.emplace(); }
    void AddToAwaited(const ChatThreadMessage& line);
    /// The same thread again brings what has been missed, and keeps lines that have not arrived.
    void Show(const ChatThread& thread, Way way);
    void Clear();
    /// What the platform pushes. Own lines stand there already, and find their place among those of others.
    void Add(const ChatThreadMessage& line);

    /// Newest first.
    QAbstractItemModel* Lines() { return &lines_; }
    /// Empty when there is none.
    QString Thread() const { return thread_; }
    /// Lines that the platform has.
    int Length() const;

    /// False when nothing could be sent: the text stays where it was typed.
    Q_INVOKABLE bool send(const QString& text);
    /// What people are writing waits with its thread, wherever they are led meanwhile.
    Q_INVOKABLE void keep(const QString& words);
    Q_INVOKABLE QString begun() const { return begun_.value(thread_); }

Q_SIGNALS:
    void changed();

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
    int lastSent_ = 0;
    RecordList<WrittenLine, int> lines_{[](const WrittenLine& line) { return line.Number; }};
};

}  // namespace ulvar
