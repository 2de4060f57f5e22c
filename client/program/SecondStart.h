#pragma once

#include <QLocalServer>
#include <functional>
#include <optional>

/// What happens when the user starts the program while it runs already, for example with a game that news has named.
namespace ulvar {

class ClientApplication;

/// Brings the program that runs already to the front, and hands it the online game that the user has named. Returns as
/// soon as its window has come. False when that program hangs, or runs on another machine.
bool HandOver(const std::optional<QString>& gameId);

/// Shows the message that the program runs already, and nothing else, until the user closes the window.
int SayThatItRuns(ClientApplication& application);

/// Opens the online games that later starts of the program hand over. Only starts by the same user are heard.
class LaterStarts : public QObject {
public:
    /// `open` gets an empty id from a start that names no game.
    explicit LaterStarts(std::function<void(const QString& gameId)> open);

private:
    void Hear(QLocalSocket& start);

    QLocalServer door_;
    std::function<void(const QString& gameId)> open_;
};

}  // namespace ulvar
