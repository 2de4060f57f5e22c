#pragma once

#include "client/menu/options/GrownUpQuestion.h"
#include "client/ports/menu/Options.h"

namespace ulvar {

/// Does what waits behind its question when the answer is right. After a wrong one, and after it was cancelled, that
/// goes on waiting for the next right answer.
class ParentalGateManager : public GrownUpQuestion, public ports::ParentalGateManager {
    Q_OBJECT

public:
    void Show(const std::function<void()>& pass) override;
    void RevokePermission() override;

    void confirm(const QString& answer) override;

private:
    std::vector<std::function<void()>> waiting_;
};

}  // namespace ulvar
