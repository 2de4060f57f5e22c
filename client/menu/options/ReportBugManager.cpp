#include "client/menu/options/ReportBugManager.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/menu/Options.h"
#include "client/ports/online/PushedMessages.h"

namespace ulvar {

ReportBugManager::ReportBugManager() {
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const ports::SignedOut& message) {
        if (message.WasGuest) return;
        keep({});
        tweener_.Exit();
    });
}

Promise<> ReportBugManager::Show(const QString& text) {
    // A caller that waits for an earlier report is answered together with this one.
    const Deferred<> before = std::exchange(sent_, Deferred<>());
    sent_.Always([before] { before.Resolve(); });
    Open(text);
    return sent_;
}

void ReportBugManager::ShowWithoutPromise(const QString& text) {
    ports::ParentalLockManager::InitIfOn([this, text] { Open(text); });
}

void ReportBugManager::Open(const QString& text) {
    if (!text.isEmpty()) text_ = text;
    Q_EMIT changed();
    tweener_.Enter();
}

Promise<> ReportBugManager::SendBugSilent(const QString& text) {
    Db::Log(text);
    ports::OptionsManager::Instance().PointAtBugReport();
    return Resolved();
}

void ReportBugManager::send(const QString& text) {
    tweener_.Exit();
    if (DoHiddenWord(text)) return keep({});
    Db::Log("Report: " + text);
    ports::LogUploader::Instance()
        .TryUploadLog(text)
        .Done(this,
              [this] {
                  text_.clear();
                  Notify(Translate("Menu/Thankyou bugreport"));
              })
        .Fail(this, [this, text](const QString& error) {
            keep(text);
            // An empty error means that the user doesn't want to sign in, and so sends no report.
            if (error.isEmpty()) return void(sent_.Resolve());
            ports::SoundManager::Instance().Play("Error");
            Notify(Translate("Menu/Error bugreport") + '\n' + error);
        });
}

/// Testers type these words in the place of a report. False if the text is none of them.
bool ReportBugManager::DoHiddenWord(const QString& text) {
    if (text == "plomvext") {
        if (AutoMatchMakeAction) AutoMatchMakeAction();
        return true;
    }
    if (text == "\\vantiqre") {
        ParameterHolder::DebugBuild = !ParameterHolder::DebugBuild;
        Notify(QStringLiteral("Debuglog: ") + (ParameterHolder::DebugBuild ? "True" : "False"));
        return true;
    }
    return text == "quiltorbesphunwik" || text == "\\fizzlepotkramy";
}

void ReportBugManager::Notify(const QString& text) {
    ShowMessage(text.trimmed());
    sent_.Resolve();
}

}  // namespace ulvar
