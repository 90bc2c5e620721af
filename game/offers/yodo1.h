// The screens' one way to advertisements.
#pragma once
#include "engine/task.h"

class Yodo1 {
public:
    virtual ~Yodo1() = default;
    virtual Later<> show() = 0; // one between two screens, if one is loaded; told when it is over
};
