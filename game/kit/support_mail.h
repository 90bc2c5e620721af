// What a mail to the support tells about the device and the player.
#pragma once
#include <string>

std::string supportReport(); // thirteen lines

void openSupportMail(const std::string& subject, const std::string& body);
