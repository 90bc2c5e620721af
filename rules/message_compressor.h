// Sign-in messages write their top-level keys as short codes. Keys outside the table are dropped both ways.
#pragma once
#include "base/record.h"

class MessageCompressor {
public:
    static Record encode(const Record& record);
    static Record decode(const Record& record);
};
