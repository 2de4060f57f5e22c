#include "client/game/history/HistoryPanelManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/ports/game/Factions.h"
#include "client/ports/game/Federation.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"

#include <ranges>

namespace ulvar {

namespace {

GamePtr GameOf(const GameData* entry) { return entry ? entry->Data : nullptr; }
/// In a plan that is its copy, and the real game goes on.
GamePtr GameOnScreen() { return GameOf(GameHolder::CurrentGameOrNull()); }

const std::vector<std::shared_ptr<Game>>& SavePoints(const GamePtr& game) {
    static const std::vector<std::shared_ptr<Game>> none;
    return game && game->SavePoints ? *game->SavePoints : none;
}

/// What people can go back to, and in a replay ahead to.
const std::vector<std::shared_ptr<Game>>& Moments() {
    const auto& recorded = ports::ReplayManager::Instance().Rounds;
    return recorded.empty() ? SavePoints(GameOnScreen()) : recorded;
}

/// While a player's board is open, the log is about that player.
int SeatInView(const Game& game) {
    const ports::FactionBoardPanelManager& board = ports::FactionBoardPanelManager::Instance();
    return board.Shown() ? IndexOf(game.PlayerGuidsSorted, board.SelectedPlayerId()) : -1;
}

}  // namespace

// The log

void HistoryPanelManager::LinkToGame(const GamePtr&) {
    deeds_ = {};
    all_.clear();
    moment_ = -1;
    PopulateConsole();
    Redraw();
}

void HistoryPanelManager::UpdateView() {
    if (!filling_.IsWaiting()) filling_ = FrameLoop::Instance().EndOfFrame(this, [this] { PopulateConsole(); });
}

void HistoryPanelManager::PopulateConsole() {
    if (ports::TutorialManager::Instance().HoldsPhase()) return;
    // What is planned has not happened, least of all what the others seem to do meanwhile.
    const GamePtr game = GameOf(GameHolder::PlayedGameOrNull());
    if (!game) return lines_.Set({});
    const std::set<std::size_t> changed = deeds_.Read(*game);
    all_.resize(deeds_.All().size());
    for (const std::size_t place : changed) all_[place] = LineFor(*game, deeds_.All()[place]);

    std::vector<HistoryLine> newestFirst;
    const int seat = SeatInView(*game);
    for (const std::optional<HistoryLine>& line : all_ | std::views::reverse) {
        if (line && (seat < 0 || line->Seat == seat || line->IsRound)) newestFirst.push_back(*line);
    }
    lines_.Set(std::move(newestFirst));
    Redraw();
}

// The time line

int HistoryPanelManager::Stops() const { return static_cast<int>(Moments().size()) + 1; }
int HistoryPanelManager::Now() const { return static_cast<int>(SavePoints(GameOnScreen()).size()); }
int HistoryPanelManager::Stop() const { return moment_ < 0 ? Now() : moment_ + (moment_ >= Now()); }

bool HistoryPanelManager::IsOwnTurn() const {
    const GameData* current = GameHolder::CurrentGameOrNull();
    // Whoever plans has been told already.
    return current && Moment() && !ports::PlanningModeManager::Instance().Planning() &&
           std::ranges::any_of(current->LocalPlayers,
                               [&](const Guid& player) { return IsAwaited(*current->Data, player); });
}

GamePtr HistoryPanelManager::Moment() const {
    if (!Shown() || moment_ < 0) return nullptr;
    const auto index = static_cast<std::size_t>(moment_);
    return index < Moments().size() ? Moments()[index] : nullptr;
}

bool HistoryPanelManager::Show() {
    if (Shown()) {
        PutAside(false);
        return true;
    }
    moment_ = -1;
    if (!GamePanel::Show()) return false;
    ports::GamePanelManager::Instance().UpdateAll();
    return true;
}

void HistoryPanelManager::Hide() {
    const bool wasPast = Moment() != nullptr;
    GamePanel::Hide();
    moment_ = -1;
    wasPast ? ShowMoment() : ports::GamePanelManager::Instance().UpdateAll();
    Redraw();
}

void HistoryPanelManager::Reset() {
    GamePanel::Reset();
    moment_ = -1;
}

bool HistoryPanelManager::ShowsFederations() const {
    return Shown() && ports::FederationsPanelManager::Instance().Shown();
}

void HistoryPanelManager::goTo(int stop) {
    const int now = Now();
    if (stop < 0 || stop >= Stops() || stop == Stop() || ports::TutorialManager::Instance().InTutorial()) return;
    moment_ = stop == now ? -1 : stop - (stop > now);
    // What people have belongs to the present.
    if (moment_ >= 0) ports::ExchangePanelManager::Instance().Hide();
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
