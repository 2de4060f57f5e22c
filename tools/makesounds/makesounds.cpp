#include "tools/makesounds/Sounds.h"

#include <filesystem>
#include <iostream>

/// Writes every sound as a WAV file into the folders effects/ and music/ of the current one.
int main() {
    try {
        for (const auto& [folder, sounds] : {std::pair{"effects", MakeEffects()}, {"music", MakeMusic()}}) {
            std::filesystem::create_directory(folder);
            for (const auto& [name, samples] : sounds)
                synth::WriteWav(samples, std::string(folder) + "/" + name + ".wav");
        }
    } catch (const std::exception& error) {
        std::cerr << error.what() << '\n';
        return 1;
    }
}
