/*
 * Calls a handler of the switches directly and shows the answer that it has put into the queue as
 * Yes or No. The request must be in the queue when the handler returns, because TakeAnswer looks
 * for it at once.
 */
#pragma once

#include "client/commands/core/AnswerCommands.h"
#include "client/commands/core/Dispatcher.h"
#include "client/game/decisions/BrainstoneSwitches.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/AnswerSignals.h"

namespace ulvar {

/// Lets the switches answer, as if the rules had asked.
class BrainstoneSample : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString answer MEMBER answer_ NOTIFY changed)

public:
    Q_INVOKABLE void askForPower(const ulvar::BrainstoneSwitches* switches) {
        switches->DoSpendBrainstone({});
        TakeAnswer();
    }
    Q_INVOKABLE void askForToken(const ulvar::BrainstoneSwitches* switches) {
        switches->DoUseBrainstoneAsTokenLost({});
        TakeAnswer();
    }

private:
    void TakeAnswer() {
        // Both casts are to references, so a request or signal of another type throws
        // std::bad_cast instead of showing a wrong answer.
        const auto& request = dynamic_cast<const RequestCommand&>(*queues_.NextRequest());
        answer_ = dynamic_cast<const RequestCompleteBooleanSignal&>(*request.Given).Boolean ? "Yes" : "No";
        // Clears only after the answer was read, and leaves nothing that the next question could
        // mistake for its own.
        queues_.ClearQueues();
        Q_EMIT changed();
    }

    ports::LPManager messages_;
    GameHolder games_;
    Dispatcher queues_;
    MessageManager port_;
    QString answer_;
};

}  // namespace ulvar
