#include "client/menu/lobby/LobbyCounts.h"

#include "client/core/Db.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"

namespace ulvar {

void LobbyCounts::Load() {
    const int load = ++load_;
    ports::Platform::Instance()
        .Call(LobbyCalls::LobbysInfo)
        .Done(this,
              [this, load](const LobbysInfoReplySignal& reply) {
                  if (load != load_) return;
                  last_ = reply;
                  ports::MenuScreenManager::Instance().SetCount(MenuTab::Lobbys, reply.MyInvitesCount);
                  Q_EMIT changed();
              })
        .Fail(this, [](const LobbysInfoReplySignal& reply) {
            Db::LogError("Lobbies could not be counted: " + reply.Error.value_or(""));
        });
}

}  // namespace ulvar
