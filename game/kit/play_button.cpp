#include "game/kit/play_button.h"

#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/by_language.h"
#include "game/kit/texture_manager.h"

Ref<NewButton> playButton(Group& parent, std::function<void(Ref<Button>)> onRelease) {
    const auto self = std::make_shared<Ref<Button>>(); // a removed button lets go of its callbacks, and so of itself
    const auto play =
        newButton(parent, {.up = art::mainmenu["playup"],
                           .down = art::mainmenu["playdown"],
                           .x = screen().middle().x,
                           .y = screen().bottom() - 116,
                           .onRelease = [self, onRelease = std::move(onRelease)] { onRelease(*self); },
                           .txt = {.text = "PLAY_1", .size = 90, .y = -32, .outline = ink::line, .outlineColor = ink::gold},
                           .txt2 = {.text = "PLAY_2", .size = 44, .y = 74, .color = ink::gold},
                           .sound = sounds::BUTTON_MAIN});
    play->txt->setSize(90 * byLanguage({{"ja", 0.75f}, {"ru", 0.93f}})); // else as large as in English, as far as there is room
    play->txt2->setSize(44);
    *self = play;
    return play;
}
