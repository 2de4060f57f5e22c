#pragma once

#include <QLocalServer>
#include <functional>

/// People may start the program while it runs already, for example with a game that news has named.
namespace ulvar {

class ClientApplication;

/// Hands an online game to the program that runs. False when that one doesn't take it.
bool HandOver(const QString& gameId);

/// Tells people that the program runs already, in the place of everything else, until they close the window.
int SayThatItRuns(ClientApplication& application);

/// Takes the games that later starts of the same user hand over.
class LaterStarts : public QObject {
public:
    explicit LaterStarts(std::function<void(const QString& gameId)> open);

private:
    void Hear(QLocalSocket& start);

    QLocalServer door_;
    std::function<void(const QString& gameId)> open_;
};

}  // namespace ulvar
