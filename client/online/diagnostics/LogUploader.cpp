/*
 * Puts together a report and sends it through the hub. Describe gathers the user's text, the log,
 * versions, preferences, facts about the device and the game on screen. UploadLog sends that at
 * once and turns an exception on the way into a rejected promise. TryUploadLog is the way in for
 * users: it first sees to a valid access token, with a sign-in if need be, and then calls
 * UploadLog behind a cover.
 */
#include "client/online/diagnostics/LogUploader.h"

#include "client/commands/core/GameHolder.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/stage/Renderer.h"
#include "rules/model/Game.h"
#include "rules/model/RulesVersion.h"

#include <QFile>
#include <QGuiApplication>
#include <QScreen>
#include <QSysInfo>

namespace ulvar {

namespace {

/// The first line of one of the system's files about the machine. Empty when the file can't be read.
QByteArray FirstLineOf(const char* path) {
    QFile file(path);
    // simplified() turns each run of white space into one space. MegabytesOfMemory relies on that
    // when it splits the line at spaces.
    return file.open(QFile::ReadOnly) ? file.readLine().simplified() : QByteArray();
}

// With 32768000 as the second word the result is 32768000 / 1024 = 32000. If the file can't be
// read there is no second word; value(1) is then empty and the result is 0.
int MegabytesOfMemory() {
    // The line reads "MemTotal: 32768000 kB".
    return FirstLineOf("/proc/meminfo").split(' ').value(1).toInt() / 1024;
}

void DescribeDevice(ReportBugSignal& report) {
    report.DeviceType = QSysInfo::kernelType().toStdString();
    const QByteArray model = FirstLineOf("/sys/class/dmi/id/product_name");
    // A machine without this file is described by the architecture of its processor, so the model
    // isn't left empty.
    report.DeviceModel = (model.isEmpty() ? QSysInfo::currentCpuArchitecture() : model).toStdString();
    report.OperatingSystem = QSysInfo::prettyProductName().toStdString();
    report.SystemMemory = MegabytesOfMemory();
    report.GraphicsMemory = MegabytesOfGraphicsMemory();
    if (const QScreen* screen = QGuiApplication::primaryScreen()) {
        report.Dpi = static_cast<float>(screen->logicalDotsPerInch());
        // size() counts device-independent pixels. A screen of 1280 x 720 with a ratio of 1.5 is
        // reported as 1920 x 1080.
        const QSizeF pixels = QSizeF(screen->size()) * screen->devicePixelRatio();
        report.ResolutionWidth = qRound(pixels.width());
        report.ResolutionHeight = qRound(pixels.height());
    }
}

/// Adds the game on screen to the report if it is a local game. The platform has the online games itself.
void AddLocalGame(ReportBugSignal& report) {
    const GameData* current = GameHolder::Instance().CurrentGameOrNull();
    if (!current) return;
    const Game& game = *current->Data;
    // The id is set before the return below, so a report about an online game still says which
    // game it was.
    report.GameId = game.Id;
    // A tutorial is sent in full as well, even when it isn't marked as local.
    if (!current->IsLocal && game.MetaGameInfos.GameType != GameType::Tutorial) return;
    report.ZippedJsonLocalGame = ZipHelper::ZipText(ToJson(game));
    report.InitialBaseLogicVersion = game.MetaGameInfos.InitialBaseLogicVersion;
    report.InitialGameLogicVersion = game.MetaGameInfos.InitialGameLogicVersion;
    // The earlier state is optional: when there is none, the report goes out with the present
    // state alone.
    if (const GamePtr undo = ports::MainGameScreenManager::Instance().LastStadium()) {
        report.ZippedJsonLastStadium = ZipHelper::ZipText(ToJson(*undo));
    }
}

ReportBugSignal Describe(const QString& text) {
    ReportBugSignal report;
    report.BugReport = text.toStdString();
    report.Log = Db::RecentEntries();
    report.Prefix = ParameterHolder::Prefix.toStdString();
    report.Version = std::to_string(GameLogicController::LogicVersion);
    report.BuildTimeStamp = ParameterHolder::BuildTime().toStdString();
    report.BaseLogicVersion = GameLogicController::BaseLibraryVersion;
    report.GameLogicVersion = GameLogicController::GameLibraryVersion;
    Dictionary<std::string, std::string> preferences;
    const QVariantMap stored = ports::MenuScreenManager::Instance().StoredPreferences();
    for (auto entry = stored.begin(); entry != stored.end(); ++entry) {
        preferences.Set(entry.key().toStdString(), entry.value().toString().toStdString());
    }
    report.SetPreferences(preferences);
    DescribeDevice(report);
    AddLocalGame(report);
    return report;
}

}  // namespace

Promise<QString> LogUploader::TryUploadLog(const QString& text) {
    ports::HalvexIdentityManager& identity = ports::HalvexIdentityManager::Instance();
    // Holds the text by value, since the upload may run long after this method has returned.
    const auto upload = [text, this] { return CoverUntil(UploadLog(text)); };
    if (identity.CheckAccessTokenValid()) return upload();

    const Deferred<QString> sent;
    // An empty reason tells the caller that the user chose not to go on, which is no error to
    // show. A "no" to the question below ends the same way. Other reasons are passed on as they
    // are.
    const auto fail = [sent](const QString& why) { sent.Reject(why == ports::SignInCancelled ? QString() : why); };
    // A token that has run out is renewed without a question, unless the platform refuses that.
    const bool wasSignedIn = !identity.HalvexId().IsEmpty();
    (wasSignedIn ? Resolved(true)
                 : ports::YesNoActionPanelManager::Instance().Show({Translate("Menu/Sign in to report")}))
        .Always(this, [=, this, &identity](bool yes) {
            if (!yes) return fail({});
            identity.RegisterOrLogin().Fail(this, fail).Done(this, [=] {
                upload().Fail(fail).Done([sent] { sent.Resolve(); });
            });
        });
    return sent;
}

Promise<QString> LogUploader::UploadLog(const QString& text) {
    // Describe can throw, for instance while a game is turned into JSON. Callers then get a
    // rejected promise, the same as when sending fails, and need no handler for exceptions.
    try {
        return hub_.ReportBug(Describe(text));
    } catch (...) {
        Db::LogException("A report cannot be put together", std::current_exception());
        return Rejected(QString::fromStdString(ErrorText(std::current_exception())));
    }
}

}  // namespace ulvar
