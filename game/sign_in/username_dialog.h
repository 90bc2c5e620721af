// The player gives the account a name. There is no way out but a name that the server takes.
#pragma once
#include "base/record.h"
#include "engine/widgets.h"
#include "game/kit/popup.h"
#include "game/kit/texture_manager.h"

struct UsernameDialogOptions {
    Ref<Group> parent = {}; // none: above everything
    std::function<void()> onSend = {}, onRefused = {};
};

// Gives the account as the server holds it with its new name; nothing when another device has taken it over meanwhile.
Async<std::optional<Record>> chooseUsername(UsernameDialogOptions options);

// A line to type in on one of the input pictures. What is longer than sixteen letters is cut to sixteen bytes.
Ref<TextField> nameField(Group& parent, const Frame& sleeve, float y, std::function<void(const std::string& text)> onEdit = {});
