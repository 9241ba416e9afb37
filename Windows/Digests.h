// What signed requests are made of. Any thread.
#pragma once

#include <string>
#include <string_view>

std::string HashSha256(std::string_view bytes);  // the 32 bytes themselves
std::string Base64Encode(std::string_view bytes);
