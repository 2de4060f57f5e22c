#pragma once

#include <string>
#include <string_view>

/// Passwords, tokens and keys stay out of logs and bug reports.
namespace ulvar {

/// Whether the member or preference of this name lets someone sign in.
bool IsSecret(std::string_view name);

/// The JSON text with its secrets blotted out, for logs.
std::string WithoutSecrets(std::string_view json);

}  // namespace ulvar
