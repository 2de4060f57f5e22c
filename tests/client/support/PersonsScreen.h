/*
 * Stands in for the board, panels and dialogs through which a game asks a person something. A
 * question leaves a short word in a shared string, sometimes with its numbers, and nothing is
 * shown or answered. Questions and undo points go to separate strings, which Take and
 * TakeUndoPoints hand over and empty. To go on, a test calls Confirm, which runs the callback of
 * the last dialog message, or calls Hurry beforehand, so that the screen reports automatic
 * confirmation.
 */
#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Factions.h"
#include "client/ports/game/Federation.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Research.h"
#include "client/ports/game/Rounds.h"
#include "client/ports/game/Screen.h"

#include <sstream>

namespace ulvar {

/// The boards and panels on which a person is asked. They note what is asked, and leave the answer to the test.
class PersonsScreen {
public:
    /// What was noted since the last call: "Mine 0 2, Mine 0 2" for a question on both boards.
    std::string Take() { return std::exchange(notes_, {}); }
    /// The undo points since the last call: "can undo, fixed".
    std::string TakeUndoPoints() { return std::exchange(undoPoints_, {}); }
    /// Confirms the open dialog, with this number on its counter.
    void Confirm(int number) {
        // The number is set before the callback runs, because the callback can read it through
        // CounterValue. A message with a callback must have been shown before: calling an empty
        // std::function throws.
        dialog_.number_ = number;
        dialog_.confirm_();
    }

    /// What can be confirmed is confirmed without asking.
    void Hurry() { screen_.isHurried_ = true; }

private:
    std::string notes_;
    std::string undoPoints_;

    /// A neighbour that writes down what it is asked for.
    template <typename Port>
    struct Noting : Port {
        explicit Noting(std::string& notes) : notes_(notes) {}

        // Adds a comma if something is noted already, then the word, then the details with a blank
        // before each. After "Mine 0 2", Note("Charge", 1, 3) makes it "Mine 0 2, Charge 1 3".
        // Without details just the word is added.
        template <typename... Details>
        void Note(const char* what, const Details&... details) {
            std::ostringstream note;
            note << (notes_.empty() ? "" : ", ") << what;
            ((note << ' ' << details), ...);
            notes_ += note.str();
        }
        std::string& notes_;
    };

    // The Guid that comes with a question is not noted, so a test can tell what was asked and how
    // often, but not for whom.
    struct Board : Noting<ports::MapViewController> {
        using Noting::Noting;
        void DoBuildMine(const Guid&, int freeSteps, int bonusRange) override { Note("Mine", freeSteps, bonusRange); }
        // The four numbers are noted in the order of the parameters, so free steps 1, range 2,
        // mine 3 and project 4 read "MineOrProject 1 2 3 4".
        void DoBuildMineOrStartVessaProject(const Guid&, int freeSteps, int bonusRange, int mine,
                                            int project) override {
            Note("MineOrProject", freeSteps, bonusRange, mine, project);
        }
        void DoBuildSpaceStation(const Guid&) override { Note("SpaceStation"); }
        void DoConvertTransdim(const Guid&) override { Note("ConvertTransdim"); }
        void DoDestroyPlanet(const Guid&) override { Note("DestroyPlanet"); }
        void DoDowngradeResearchLab(const Guid&) override { Note("DowngradeLab"); }
        void DoPlaceLostPlanet(const Guid&) override { Note("LostPlanet"); }
        void DoRotateSector(const Guid&) override { Note("RotateSector"); }
        void DoSelectStartPlanet(const Guid&) override { Note("StartPlanet"); }
        void DoStartVessaProject(const Guid&, int bonusRange) override { Note("VessaProject", bonusRange); }
        void DoSwapPlanetaryInstitute(const Guid&) override { Note("SwapInstitute"); }
    };
    // Its notes go to the string for undo points, so these never mix with the questions in Take.
    struct Screen : Noting<ports::MainGameScreenManager> {
        Screen(std::string& undoPoints, Board& board) : Noting(undoPoints), board_(board) {}
        Board& Map() override { return board_; }
        void SetResetPoint(bool allowUndo) override { Note(allowUndo ? "can undo" : "fixed"); }
        bool AutoConfirm() const override { return isHurried_; }
        Board& board_;
        // Hurry sets this and nothing here sets it back, so it holds for the rest of this object's
        // life.
        bool isHurried_ = false;
    };
    struct AnyAction : Noting<ports::GamePanelManager> {
        using Noting::Noting;
        void DoAnyAction(const Guid&) override { Note("AnyAction"); }
    };
    struct Commit : Noting<ports::CommitButton> {
        using Noting::Noting;
        void Activate(const Guid&) override { Note("Commit"); }
    };
    // Keeps the callback of the last message until Confirm runs it. Confirm doesn't clear it, so a
    // second Confirm runs the same callback again.
    struct Dialog : Noting<ports::DialogPanelManager> {
        using Noting::Noting;
        void ShowMessage(const Message& message) override {
            // A message that is only displayed asks nothing and leaves no note. Its callback still
            // replaces the one before it, so Confirm belongs to the latest message of either kind.
            if (!message.DisplayOnly) Note("Number", message.CounterMax);
            confirm_ = message.Confirm;
        }
        // Gives 0 until Confirm has set a number, and afterwards the last number set.
        int CounterValue() const override { return number_; }
        // Takes down the title but no callback, so Confirm does not answer a question of this
        // kind.
        void DoYesOrNo(const Guid&, const QString& title, const QString&) override {
            Note("YesOrNo", title.toStdString());
        }
        std::function<void()> confirm_;
        int number_ = 0;
    };
    struct ChargePower : Noting<ports::ChargePowerPanelManager> {
        using Noting::Noting;
        void DoCharge(int cost, int power) override { Note("Charge", cost, power); }
    };
    struct BonusResource : Noting<ports::BonusResourcePanelManager> {
        using Noting::Noting;
        // The choices themselves are left out: a test sees that a bonus was asked for, but not
        // which ones were offered.
        void DoSelectBonusResource(const Guid&, const ActionList&, const QString&) override { Note("Bonus"); }
    };
    struct PowerOrder : Noting<ports::PowerOrderPanelManager> {
        using Noting::Noting;
        void DoSelectPowerOrder(const Guid&, const ActionList&) override { Note("PowerOrder"); }
    };
    struct TerranResources : Noting<ports::TerranResourcePanelManager> {
        using Noting::Noting;
        void DoTerranResourceExchange(const Guid&, int power) override { Note("TerranResources", power); }
    };
    struct Payment : Noting<ports::PaymentPanelManager> {
        using Noting::Noting;
        void DoExchangesBeforeBuying(const Guid&, const ResourceList&) override { Note("Exchanges"); }
    };
    struct FactionSelector : Noting<ports::FactionSelectorManager> {
        using Noting::Noting;
        void DoSelectFaction(const Guid&) override { Note("Faction"); }
    };
    struct FactionBid : Noting<ports::FactionBidPanelManager> {
        using Noting::Noting;
        // Notes how many factions are up for bidding and not which, so three of them give "Bid 3".
        void DoFactionBid(const Guid&, const std::vector<Faction>& factions) override { Note("Bid", factions.size()); }
    };
    struct FactionBoard : Noting<ports::FactionBoardPanelManager> {
        using Noting::Noting;
        void DoSelectStandardTechTile(const Guid&) override { Note("CoverTile"); }
        // The federations panel has a method of the same name. The different words, "RescoreToken"
        // here and "GainToken" there, tell a test which panel was asked.
        void DoSelectFederationToken(const Guid&) override { Note("RescoreToken"); }
    };
    struct Federations : Noting<ports::FederationsPanelManager> {
        using Noting::Noting;
        void DoSelectFederationToken(const Guid&) override { Note("GainToken"); }
    };
    struct ResearchBoard : Noting<ports::ResearchBoardPanelManager> {
        using Noting::Noting;
        // One method serves two questions, and the flag decides which word a test reads.
        void DoSelectResearchArea(const Guid&, bool lowest) override { Note(lowest ? "LowestArea" : "Area"); }
        void DoSelectTechTile(const Guid&) override { Note("GainTile"); }
    };
    struct RoundBoard : Noting<ports::RoundInfoPanelManager> {
        using Noting::Noting;
        void DoSelectRoundBooster(const Guid&) override { Note("Booster"); }
    };

    Board board_{notes_};
    AnyAction anyAction_{notes_};
    Commit commit_{notes_};
    Dialog dialog_{notes_};
    ChargePower chargePower_{notes_};
    BonusResource bonusResource_{notes_};
    PowerOrder powerOrder_{notes_};
    TerranResources terranResources_{notes_};
    Payment payment_{notes_};
    FactionSelector factionSelector_{notes_};
    FactionBid factionBid_{notes_};
    FactionBoard factionBoard_{notes_};
    Federations federations_{notes_};
    ResearchBoard researchBoard_{notes_};
    RoundBoard roundBoard_{notes_};

    Screen screen_{undoPoints_, board_};
};

}  // namespace ulvar
