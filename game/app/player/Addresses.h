#pragma once

#include <string>

// Where the player finds and reaches the makers, from the section "addresses" of app.txt. "" when it says nothing.
namespace addresses {

std::string privacyPolicy();
std::string feedbackMail();

}   // namespace addresses
