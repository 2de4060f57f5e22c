#include "client/game/history/HistoryPanelManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Factions.h"
#include "client/ports/game/Federation.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"

namespace ulvar {

namespace {

GamePtr LiveGame() {
    const GameData* current = GameHolder::CurrentGameOrNull();
    return current ? current->Data : nullptr;
}

const std::vector<std::shared_ptr<Game>>& SavePoints(const GamePtr& game) {
    static const std::vector<std::shared_ptr<Game>> none;
    return game && game->SavePoints ? *game->SavePoints : none;
}

/// While a player's board is open, the log is about that player.
int SeatInView(const Game& game) {
    const ports::FactionBoardPanelManager& board = ports::FactionBoardPanelManager::Instance();
    return board.Shown() ? IndexOf(game.PlayerGuidsSorted, board.SelectedPlayerId()) : -1;
}

void PutAside(ports::GamePanel& question) {
    auto* panel = dynamic_cast<GamePanelBase*>(&question);
    if (panel && question.Shown()) panel->PutAside(true);
}

/// What is asked is a tab at the edge while people look back. The bar lists the choices.
template <typename... Questions>
void PutAllAside() {
    (PutAside(Questions::Instance()), ...);
}

}  // namespace

// The log

void HistoryPanelManager::LinkToGame(const GamePtr&) {
    all_.clear();
    read_ = 0;
    earlier_ = -1;
    PopulateConsole();
    Redraw();
}

void HistoryPanelManager::UpdateView() {
    if (!filling_.IsWaiting()) filling_ = FrameLoop::Instance().EndOfFrame(this, [this] { PopulateConsole(); });
}

void HistoryPanelManager::PopulateConsole() {
    const GamePtr game = LiveGame();
    if (!game) return lines_.Set({});
    const auto& history = game->GameHistory;
    if (history.size() < read_) {  // Moves were taken back.
        all_.clear();
        read_ = 0;
    }
    // The last entry may wait for its answer.
    for (; read_ < history.size() && history[read_]->Completed; read_++) {
        std::optional<HistoryLine> line = LineFor(*game, static_cast<int>(read_));
        if (!line) continue;
        const auto place = std::ranges::lower_bound(all_, line->Number, {}, &HistoryLine::Number);
        if (place == all_.end()) {
            all_.push_back(std::move(*line));
        } else {
            *place = std::move(*line);
        }
    }

    std::vector<HistoryLine> newestFirst;
    const int seat = SeatInView(*game);
    for (auto line = all_.rbegin(); line != all_.rend(); ++line) {
        if (seat < 0 || line->Seat == seat || line->IsRound) newestFirst.push_back(*line);
    }
    lines_.Set(std::move(newestFirst));
    Redraw();
}

// The time line

int HistoryPanelManager::Stops() const { return static_cast<int>(SavePoints(LiveGame()).size()) + 1; }
int HistoryPanelManager::Stop() const { return earlier_ < 0 ? Stops() - 1 : earlier_; }

GamePtr HistoryPanelManager::Moment() const {
    if (!Shown() || earlier_ < 0) return nullptr;
    const auto& savePoints = SavePoints(LiveGame());
    const auto index = static_cast<std::size_t>(earlier_);
    return index < savePoints.size() ? savePoints[index] : nullptr;
}

bool HistoryPanelManager::Show() {
    if (Shown()) {
        PutAside(false);
        return true;
    }
    earlier_ = -1;
    if (!GamePanel::Show()) return false;
    PutAllAside<ports::ChargePowerPanelManager, ports::PowerOrderPanelManager, ports::TerranResourcePanelManager,
                ports::BonusResourcePanelManager>();
    ports::GamePanelManager::Instance().UpdateAll();
    return true;
}

void HistoryPanelManager::Hide() {
    const bool wasPast = Moment() != nullptr;
    GamePanel::Hide();
    earlier_ = -1;
    wasPast ? ShowMoment() : ports::GamePanelManager::Instance().UpdateAll();
    Redraw();
}

void HistoryPanelManager::Reset() {
    GamePanel::Reset();
    earlier_ = -1;
}

bool HistoryPanelManager::ShowsFederations() const {
    return Shown() && ports::FederationsPanelManager::Instance().Shown();
}

void HistoryPanelManager::goTo(int stop) {
    const int now = Stops() - 1;
    if (stop < 0 || stop > now || stop == Stop() || ports::TutorialManager::Instance().InTutorial()) return;
    earlier_ = stop == now ? -1 : stop;
    // What people have belongs to the present.
    if (earlier_ >= 0) ports::ExchangePanelManager::Instance().Hide();
    ShowMoment();
    Redraw();
}

void HistoryPanelManager::toggle() { ports::GameTabsManager::Instance().OnHistoryTabClicked(); }

/// Everything on the screen shows another moment now.
void HistoryPanelManager::ShowMoment() {
    ports::MainGameScreenManager::Instance().UpdateMaps();
    ports::PlayerInfoManager::Instance().UpdatePlayerInfos();
}

}  // namespace ulvar
