#pragma once

#include "client/menu/options/GrownUpQuestion.h"
#include "client/ports/menu/Options.h"

namespace ulvar {

/// Asks a grown-up before an action that isn't for children. Without a right answer the action waits for the next one.
class ParentalGateManager : public GrownUpQuestion, public ports::ParentalGateManager {
    Q_OBJECT

public:
    void Show(const std::function<void()>& pass);
    void RevokePermission() override;

    void confirm(const QString& answer) override;

private:
    std::vector<std::function<void()>> waiting_;
};

}  // namespace ulvar
