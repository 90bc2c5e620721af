// Handing things over to the phone's other apps. None of them tells what became of it.
#pragma once
#include "base/task.h"

#include <string>

class Sharing {
public:
    virtual ~Sharing() = default;
    virtual Later<> share(const std::string& text, const std::string& link) = 0; // told once the sheet has closed
    virtual void mail(const std::string& recipient, const std::string& subject, const std::string& body) = 0;
    virtual void openStorePage() = 0; // where the game itself can be updated and rated
    virtual void openAddress(const std::string& url) = 0;
};
