#pragma once

#include <string>

namespace ulvar {

/// A fixture in tests/data, by its name there.
std::string TestData(const std::string& name);
/// The folder for pictures that people look at.
std::string PicturesFolder();

}  // namespace ulvar
