#include "client/program/SecondStart.h"

#include "client/core/Texts.h"
#include "client/foundation/FoundationRoom.h"
#include "client/stage/ClientApplication.h"
#include "client/stage/WindowSize.h"

#include <iostream>

namespace ulvar {

int SayThatItRuns(ClientApplication& application) {
    const QString text = Translate("Menu/RunsAlready");
    std::cerr << text.toStdString() << std::endl;
    FoundationRoom room;
    for (const ScenePart& part : room.Parts()) Scene::Instance().Add(part);
    room.Blocker.ShowBlock(text, Translate("Menu/Quit"), QGuiApplication::quit, 0, false, 0, true);
    WindowSize::Set(Scene::Instance().Window(), {1024, 720});
    application.Run();
    return EXIT_FAILURE;
}

}  // namespace ulvar
