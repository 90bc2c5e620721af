// Messages as no honest server writes them: one field is missing, null, negative, huge or of another type.
#pragma once
#include "base/random.h"
#include "base/record.h"

// Changes one field of the record, somewhere in it, and tells which: "/profile/credits: 12 -> null".
std::string bendOneField(Record& record, Random& random);
