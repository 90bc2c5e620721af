/*
 * Offers the styles of daubs to choose or buy, and a row of colours for them. The constructor
 * lists the styles, builds the pager that draws them, then adds the colours. Choosing a style or a
 * colour writes it to the preferences and to the player's state and then refreshes the cards. Each
 * card works out its standing anew from the stored choice and from what the player owns or is
 * offered, so nothing has to be kept in step by hand.
 */
#include "game/profile/custom_dauber.h"

#include "base/preferences.h"
#include "engine/engine.h"
#include "game/kit/audio_manager.h"
#include "game/kit/ink.h"
#include "game/kit/name_resolver.h"
#include "game/profile/cosmetics.h"
#include "game/shell/firebase.h"
#include "game/state/player.h"

namespace {
constexpr ChoiceCard::Look cardLook{.card = "daubframe", .lockedCard = "daublocked", .lockedPlate = "daub_lockedbutton"};
constexpr int colourCount = rules::daubColours.size();

Preferences& preferences() { return *engine().preferences; }
int currentDaub() { return asWhole(preferences().get("currentDaub"), 1); }
// addStyle() uses the colour less 1 as an index, so a stored value out of range is brought back to
// it: 0 becomes 1.
int currentDaubColor() {
    return std::clamp(asWhole(preferences().get("currentDaubColor"), rules::usualDaubColour), 1, colourCount);
}
// Colours stand 80 apart from -310 on: colour 3 is at -150.
float placeOf(int colour) { return -310 + 80 * static_cast<float>(colour - 1); }
} // namespace

CustomDauber::CustomDauber(Popup& window) : Tab(window, "daubstitle", "Daub Styles") {
    // The built-in numbers must come first and without gaps, because position 1 to lastCityLook is
    // taken for the number itself elsewhere.
    for (int style = 1; style <= rules::lastCityLook; ++style) styles.emplace_back(style);
    for (const auto& key : cosmetics::eventItems(rules::daubers)) styles.emplace_back(key);
    // Built only now, since it needs the final count and at once calls addStyle(), which reads the
    // list.
    pager.emplace(*view,
                  PagerOptions{.y = -42, .count = styles.size(), .step = {250, 344}, .fill = [this](Group& cell, size_t item) {
                                   return addStyle(cell, static_cast<int>(item) + 1);
                               }});
    addColours();
    // Needs both the pager, which it refreshes, and the marker made by addColours(), which it
    // moves.
    colourListener(currentDaubColor());
    if (preferences().get("currentDaub").is_null()) preferences().set("currentDaub", 1);
    // An event's style may have moved since it was stored. It is found by its key and selected
    // again, which writes its present position. Nothing happens if it isn't in the list or isn't
    // owned.
    if (const int stored = storedPosition(); stored && standing(stored) == Standing::chosen) selectDaubListener(stored);
}

void CustomDauber::addColours() {
    const auto bar = view->group({.y = 368});
    const float leftEdge = -bar->image(art::profile["changecolourbase"])->width / 2;
    bar->text("Change Colour", {.x = leftEdge + 270, .y = -4, .anchor = right, .maxWidth = 240, .outline = ink::line});
    for (int colour = 1; colour <= colourCount; ++colour) {
        const auto disc = art::profile["colour" + std::to_string(colour)];
        button(*bar, {.up = disc, .down = disc, .x = placeOf(colour), .y = -2, .onRelease = [this, colour] {
                          colourListener(colour);
                          playSound(sounds::BUTTON_SUB);
                      }});
    }
    // It gets its x from the first call of colourListener().
    activeColour = bar->image(art::profile["activecolour"], {.y = -2});
}

PagerOptions::Refresh CustomDauber::addStyle(Group& cell, int position) {
    const auto select = [this, position] {
        player().countToday(DailyQuest::changeDaub);
        selectDaubListener(position);
    };
    const ChoiceCard card(cell, cardLook, {.select = select, .buy = [this, position] { scope.start(buy(position)); }});
    const auto daub = card.picture->image(Frame{}, {.y = -14, .width = 100, .height = 100});
    card.picture->image(art::profile["daubgloss"], {.y = daub->y});
    // A built-in style is a number and has no text, so its key is empty. Position 1 is the default
    // and position 2 belongs to city 1.
    if (const auto& key = heldText(styleAt(position)); key.empty()) {
        card.label(position == 1 ? "Default" : player().getCityName(position - 1), "City Completion");
        daub->setFrame(art::daubs["daub" + std::to_string(position)]);
    } else {
        card.label(player().getOldEventName(key), "");
        config.classes.resolver->getEventImage(key).then([daub](const Frame& picture) { daub->setFrame(picture); });
    }
    return [this, card, daub, position] {
        const Record& style = styleAt(position);
        // Brightness is given separately, as a style can be for sale through getDaubEconomy()
        // alone: it is then on offer, but not bright.
        card.show(standing(position), cosmetics::isOwned(rules::daubers, style) || cosmetics::isOnOffer(rules::daubers, style));
        daub->tint = player().getDaubColorCodes()[static_cast<size_t>(currentDaubColor()) - 1];
    };
}

int CustomDauber::storedPosition() const {
    // Up to lastCityLook the stored number is the style itself. Above it the number tells only
    // that an event's style was chosen, and the stored key says which.
    const Record stored = currentDaub() <= rules::lastCityLook ? Record(currentDaub()) : preferences().get("currentDaubImage");
    const auto found = std::find(styles.begin(), styles.end(), stored);
    return found == styles.end() ? 0 : static_cast<int>(found - styles.begin()) + 1;
}

Standing CustomDauber::standing(int position) const {
    const Record& style = styleAt(position);
    if (cosmetics::isOwned(rules::daubers, style)) return position == storedPosition() ? Standing::chosen : Standing::owned;
    // Must come before the next line, which would otherwise ask for the economy of city 0.
    if (position == 1) return Standing::none;
    const bool forSale = cosmetics::isOnOffer(rules::daubers, style) || !player().getDaubEconomy(position - 1);
    return forSale ? Standing::onOffer : Standing::locked;
}

void CustomDauber::opened() {
    logProfileEvent("Dauber_tab", {{"currentDauber", currentDaub()}, {"currentDauberColor", currentDaubColor()}});
}

void CustomDauber::update() { pager->refresh(); }

void CustomDauber::selectDaubListener(int position) {
    // Both keys are saved together, since storedPosition() needs the second for events' styles;
    // for a built-in one it is empty. This has to precede update(), where the cards read the
    // choice back.
    preferences().save({{"currentDaub", position}, {"currentDaubImage", heldText(styleAt(position))}});
    player().setCurrentDauber(position);
    update();
    logProfileEvent("Dauber_selected", {{"dauberID", position}});
}

void CustomDauber::colourListener(int colour) {
    activeColour->x = placeOf(colour);
    // Stored before update(), because the cards take their tint from the preference.
    preferences().set("currentDaubColor", colour);
    player().setDaubColour(colour);
    update();
    logProfileEvent("dauber_color_selected", {{"colorID", colour}});
}

Task CustomDauber::buy(int position) {
    Record event = player().commonEventParams(); // with the cash from before
    if (!co_await cosmetics::buy(layer, rules::daubers, styleAt(position))) co_return;
    // Events' styles have no city number and become owned through the lists in the reply. The list
    // of styles here isn't rebuilt, so the card keeps its place until the tab is made again.
    if (position <= rules::lastCityLook) player().setDaubers(position);
    update();
    event.update({{"dauberID", position}, {"tokenSpent", 1}});
    logEvent("daub_bought", event);
}
