#pragma once

#include <QLocalServer>
#include <functional>

/// What happens when the user starts the program while it runs already, for example with a game that news has named.
namespace ulvar {

class ClientApplication;

/// Hands an online game to the program that runs already. False when that program doesn't take the game.
bool HandOver(const QString& gameId);

/// Shows the message that the program runs already, and nothing else, until the user closes the window.
int SayThatItRuns(ClientApplication& application);

/// Opens the online games that later starts of the program hand over. Only starts by the same user are heard.
class LaterStarts : public QObject {
public:
    explicit LaterStarts(std::function<void(const QString& gameId)> open);

private:
    void Hear(QLocalSocket& start);

    QLocalServer door_;
    std::function<void(const QString& gameId)> open_;
};

}  // namespace ulvar
