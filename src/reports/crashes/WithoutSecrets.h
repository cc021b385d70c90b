#pragma once

#include <string>

/// A text from outside, up to where it first gives the value of a token, a receipt or the like.
std::string WithoutSecrets(std::string text);
