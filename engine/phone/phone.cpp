#include "engine/phone.h"

Phone::Phone() = default;
Phone::~Phone() = default;
