/*
 * Feeds virtual SDL joysticks into GameControllers and checks what arrives in one shared Gamepad.
 * Connect gives a virtual device the button mapping of a real model, and the test then presses
 * buttons by the model's raw numbers and expects the matching letters. Every change to a device
 * has to be followed by a read before the pad shows it.
 */
#include "client/foundation/input/GameControllers.h"

#include <gtest/gtest.h>

#include <SDL.h>

#include <array>
#include <string>

namespace ulvar {
namespace {

/// Connects a controller that numbers its buttons and axes like the model with this GUID.
SDL_Joystick* Connect(const char* model) {
    const SDL_JoystickGUID guid = SDL_JoystickGetGUIDFromString(model);
    SDL_VirtualJoystickDesc desc{};
    desc.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
    desc.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
    desc.naxes = 6;
    desc.nbuttons = 16;
    desc.nhats = 1;
    SDL_GetJoystickGUIDInfo(guid, &desc.vendor_id, &desc.product_id, nullptr, nullptr);
    const int index = SDL_JoystickAttachVirtualEx(&desc);

    // A GUID is written as 32 hexadecimal digits, and the last place is for the terminating zero.
    char own[33];
    SDL_JoystickGetGUIDString(SDL_JoystickGetDeviceGUID(index), own, sizeof own);
    char* mapping = SDL_GameControllerMappingForGUID(guid);
    // A mapping begins with the GUID it is for. Its first 32 characters are replaced by the GUID
    // of the virtual device, as SDL would otherwise not apply the model's mapping to it.
    if (mapping) SDL_GameControllerAddMapping((own + std::string(mapping).substr(sizeof own - 1)).c_str());
    SDL_free(mapping);
    return SDL_JoystickOpen(index);
}

TEST(GameControllersTest, AllServeAtOnceAndByTheirLetters) {
    GameControllers controllers;
    Gamepad pad;
    const auto read = [&] {
        // The frame is ended first, so that WentDown tells about this read and not about the one
        // before.
        pad.EndFrame();
        controllers.Read(pad);
    };

    struct Model {
        const char* Name;
        const char* Guid;
        /// The numbers of the buttons A, B, X and Y, or of those in their places.
        std::array<int, 4> Buttons;
        SDL_Joystick* Joystick = nullptr;
    };
    // On the first model A has the number 1 and B the number 0, so a press of button 1 must arrive
    // as A.
    Model models[] = {{"Switch, by Bluetooth", "050000007e0500000920000001800000", {1, 0, 2, 3}},
                      {"PlayStation 4", "050000004c050000cc09000000810000", {0, 1, 3, 2}},
                      {"Xbox One, by Bluetooth", "050000005e040000fd02000003090000", {0, 1, 3, 4}},
                      {"a cheap one", "03000000100800000300000010010000", {2, 1, 3, 0}}};
    for (Model& model : models) model.Joystick = Connect(model.Guid);
    read();
    for (const Model& model : models) {
        SCOPED_TRACE(model.Name);
        for (std::size_t i = 0; i < model.Buttons.size(); i++) {
            SDL_JoystickSetVirtualButton(model.Joystick, model.Buttons[i], 1);
            read();
            // The index serves as the button itself, so A, B, X and Y must be the first four
            // values of the enum, in this order.
            for (std::size_t j = 0; j < model.Buttons.size(); j++)
                EXPECT_EQ(pad.WentDown(static_cast<Gamepad::Button>(j)), i == j) << "ABXY"[i];
            SDL_JoystickSetVirtualButton(model.Joystick, model.Buttons[i], 0);
            read();
            EXPECT_FALSE(pad.IsPressed());
        }
    }

    // A trigger counts once until it is let go.
    SDL_Joystick* playStation = models[1].Joystick;
    int pulls = 0;
    // The way up to 32767 is one pull, however many values lie on it. The drop to -20000 lets go,
    // and the last 20000 is the second pull.
    for (const int value : {-32768, -1000, 1000, 20000, 32767, -20000, 20000}) {
        SDL_JoystickSetVirtualAxis(playStation, 2, static_cast<Sint16>(value));
        read();
        pulls += pad.WentDown(Gamepad::Button::LeftTrigger);
    }
    EXPECT_EQ(pulls, 2);

    // A stick that hardly moves doesn't get in the way of another controller.
    SDL_JoystickSetVirtualAxis(playStation, 0, 1000);
    // The stick's y axis points up, so down on the hat is -1.
    SDL_JoystickSetVirtualHat(models[0].Joystick, 0, SDL_HAT_DOWN);
    read();
    EXPECT_EQ(pad.Stick, QPointF(0, -1));
    SDL_JoystickSetVirtualAxis(playStation, 0, -32768);
    SDL_JoystickSetVirtualHat(models[0].Joystick, 0, SDL_HAT_CENTERED);
    read();
    EXPECT_EQ(pad.Stick, QPointF(-1, 0));

    // Detaching moves later devices to lower indices, so the loop runs from the last one to the
    // first.
    for (int i = SDL_NumJoysticks(); i-- > 0;) SDL_JoystickDetachVirtual(i);
    read();
    EXPECT_EQ(pad.Stick, QPointF());
}

}  // namespace
}  // namespace ulvar
