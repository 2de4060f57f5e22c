/*
 * Turns SDL's controller events into button presses and one stick position for a Gamepad. Read()
 * first empties the event queue, reporting presses at once and noting held buttons and axes for
 * each controller, then works out the stick from these notes. They outlast the call because SDL
 * reports only changes: a stick that is held still sends nothing new.
 */
#include "client/foundation/input/GameControllers.h"

#include <SDL.h>

#include <utility>

namespace ulvar {

namespace {

const std::map<int, Gamepad::Button> Buttons{{SDL_CONTROLLER_BUTTON_A, Gamepad::Button::A},
                                             {SDL_CONTROLLER_BUTTON_B, Gamepad::Button::B},
                                             {SDL_CONTROLLER_BUTTON_X, Gamepad::Button::X},
                                             {SDL_CONTROLLER_BUTTON_Y, Gamepad::Button::Y},
                                             {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, Gamepad::Button::LeftBumper},
                                             {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, Gamepad::Button::RightBumper}};

const std::map<int, Gamepad::Button> Triggers{{SDL_CONTROLLER_AXIS_TRIGGERLEFT, Gamepad::Button::LeftTrigger},
                                              {SDL_CONTROLLER_AXIS_TRIGGERRIGHT, Gamepad::Button::RightTrigger}};

}  // namespace

GameControllers::GameControllers() {
    // Ctrl+C in a terminal still ends the program.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    // The kernel reads the controllers. Another way to do so would change how they work in other programs.
    SDL_SetHint(SDL_HINT_JOYSTICK_HIDAPI, "0");
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
}

GameControllers::~GameControllers() { SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER); }

void GameControllers::Read(Gamepad& gamepad) {
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
        case SDL_CONTROLLERDEVICEADDED:
            // The event's own number is out of date when another controller has gone since.
            for (int i = 0; i < SDL_NumJoysticks(); i++) {
                // SDL sends button and axis events only for opened controllers. Those that are
                // open already are skipped, so none is opened twice.
                if (!SDL_GameControllerFromInstanceID(SDL_JoystickGetDeviceInstanceID(i))) SDL_GameControllerOpen(i);
            }
            break;
        case SDL_CONTROLLERDEVICEREMOVED:
            SDL_GameControllerClose(SDL_GameControllerFromInstanceID(event.cdevice.which));
            // Otherwise a stick that was pushed when its controller went would keep pushing.
            states_.erase(event.cdevice.which);
            break;
        case SDL_CONTROLLERBUTTONDOWN:
            if (const auto button = Buttons.find(event.cbutton.button); button != Buttons.end())
                gamepad.Press(button->second);
            // A press must also be noted as held, since the directional pad is read from these
            // notes below.
            [[fallthrough]];
        case SDL_CONTROLLERBUTTONUP:
            states_[event.cbutton.which].Buttons[event.cbutton.button] = event.cbutton.state == SDL_PRESSED;
            break;
        case SDL_CONTROLLERAXISMOTION:
            const double position = event.caxis.value / 32768.0;
            // A trigger counts as pressed only when it crosses the middle: going from 0.3 to 0.6
            // presses once, and going on to 0.9 does nothing until it has been below 0.5 again.
            const double before = std::exchange(states_[event.caxis.which].Axes[event.caxis.axis], position);
            const auto trigger = Triggers.find(event.caxis.axis);
            if (trigger != Triggers.end() && before < 0.5 && position >= 0.5) gamepad.Press(trigger->second);
        }
    }

    // The stick or directional pad that is pushed furthest counts.
    gamepad.Stick = {};
    for (auto& [id, state] : states_) {
        auto& [axes, held] = state;
        // Opposite directions cancel out, so left and right together give 0. Up is positive here,
        // while SDL's stick axis is positive downwards, hence the minus below.
        const QPointF directions(held[SDL_CONTROLLER_BUTTON_DPAD_RIGHT] - held[SDL_CONTROLLER_BUTTON_DPAD_LEFT],
                                 held[SDL_CONTROLLER_BUTTON_DPAD_UP] - held[SDL_CONTROLLER_BUTTON_DPAD_DOWN]);
        const QPointF stick(axes[SDL_CONTROLLER_AXIS_LEFTX], -axes[SDL_CONTROLLER_AXIS_LEFTY]);
        const QPointF push = directions.isNull() ? stick : directions;
        // Compares the sums of both axes: (0.6, 0.3) counts 0.9 and loses to a directional pad's
        // 1. In a tie the earlier controller stays.
        if (push.manhattanLength() > gamepad.Stick.manhattanLength()) gamepad.Stick = push;
    }
}

}  // namespace ulvar
