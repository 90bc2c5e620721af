// A message as it goes over the line.
#pragma once
#include <cstdint>
#include <vector>

using Bytes = std::vector<uint8_t>;
