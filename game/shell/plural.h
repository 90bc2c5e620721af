// Words that follow a number. A language that bends them lists its forms in its cell of the texts: "one|several", or in
// Russian "one|two to four|more".
//
//   fmt::format("{} {}", left, counted("free rounds left", left))
#pragma once
#include <string>
#include <string_view>

std::string counted(std::string_view english, int count);
