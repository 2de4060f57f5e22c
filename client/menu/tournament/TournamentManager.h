#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Start.h"

namespace ulvar {

/// The page of a knockout tournament: a new one, its players until it starts, and then its matches.
class TournamentManager : public Manager, public ports::MenuPage, public ports::TournamentManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Page CONSTANT)
    Q_PROPERTY(int stage READ CurrentStage NOTIFY changed)

public:
    enum Stage { New, Players, Matches };
    Q_ENUM(Stage)

    void Init(const std::optional<KoTournament>& tournament) override;
    Guid HostedTournament() const override;

    Tweener* Page() override { return &tweener_; }
    void Open() override { isOpen_ = true; }
    void Leave() override { isOpen_ = false; }
    int CurrentStage() const;

    Q_INVOKABLE void back();

Q_SIGNALS:
    void changed();

private:
    Tweener tweener_;
    std::optional<KoTournament> tournament_;
    /// Late answers don't bring the page back.
    bool isOpen_ = false;
};

}  // namespace ulvar
