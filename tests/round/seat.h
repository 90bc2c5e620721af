// A player in a round. The test knows the cards as the server holds them, and decides what is called next.
#pragma once
#include "game/kit/texture_manager.h"
#include "game/shell/translations.h"
#include "tests/round/at_the_room.h"

struct SeatOptions {
    int cards = 1;
    bool late = false; // joins a round that others play already
    size_t soFar = 3;  // balls that have been called by then
    int powerUp = 0;   // the only kind that the meter offers, 1 to 10; 0: whatever comes
    PlayerOptions player = {};
    std::function<void(server::Account&)> prepare = {};
    std::function<void(struct Seat&)> begun = {}; // on the server: the player's screen is still being built
};

struct Seat : AtTheRoom {
    explicit Seat(SeatOptions wish = {})
        : AtTheRoom(wish.player, [&](server::Account& account) {
              account.profile()["level"] = 10; // of the player who may take eight cards
              if (wish.powerUp) {
                  account.own()["created"] = 0; // on the first day any kind would come
                  ::player().setFirstDayLeft(0);
                  for (int kind = 1; kind <= rules::powerUpCount; ++kind)
                      account.addPowerUps(kind, (kind == wish.powerUp ? 9 : 0) - account.powerUps(kind));
              }
              if (wish.prepare) wish.prepare(account);
          }) {
        enter();
        if (wish.late) {
            room().lateEntry = true;
            room().buy({.uid = "friend", .cards = server::Round::dealCards(1, 1, false, server().random)});
            room().startNow();
            until([&] { return round() && round()->soFar().size() == wish.soFar; });
        }
        if (wish.cards == 8) tap(where("8 " + translated("cards")).middle() + Point{0, 150}); // the picture under the words
        else tap(art::cardSelection[fmt::format("{}card", wish.cards)]);
        if (!wish.late) {
            until([&] { return room().hasCards(uid()); });
            wait(1s);
            room().startNow();
        }
        if (wish.begun) {
            until([&] { return round() != nullptr; });
            wish.begun(*this);
        }
        until(translated("Ready!"));
    }

    // ---- the server's side
    server::Room& room() { return server().cityRoom(::player().getActiveCity()); }
    server::Round* round() { return room().running(); }
    std::string uid() { return ::player().getLocalID(); }
    server::Seat& seat() { return *round()->seat(uid()); }
    server::Card& card(int which = 0) { return seat().cards[static_cast<size_t>(which)]; }
    std::vector<int> column(int letter, int which = 0) { // from top to bottom, without the free cell
        std::vector<int> numbers;
        for (int row = 0; row < 5; ++row)
            if (const int number = card(which).numbers[static_cast<size_t>(letter * 5 + row)]; card(which).place(number) >= 0)
                numbers.push_back(number);
        return numbers;
    }
    bool marked(int number, int which = 0) { return card(which).marked[static_cast<size_t>(card(which).place(number))]; }

    // ---- the player's side
    void untilFirstBall() {
        until([this] { return !round()->soFar().empty(); });
    }
    void call(const std::vector<int>& numbers) { // until the last one has rolled in
        round()->callNext(numbers);
        until([&] { return ballShows(numbers.back()); });
    }
    Ref<Text> cell(int number, int which = 0) {
        constexpr float size = 70; // smaller numbers stand elsewhere
        auto found = all(std::to_string(number));
        std::erase_if(found, [](auto& text) { return text->size() != size; });
        const auto cardAt = [](const Ref<Text>& text) { // a shadow card lies in front of the others, wherever it is
            const auto card = text->parent()->parent()->parent();
            return std::pair{card->y, card->x};
        };
        std::sort(found.begin(), found.end(), [&](auto& a, auto& b) { return cardAt(a) < cardAt(b); });
        size_t before = 0;
        for (int other = 0; other < which; ++other) before += card(other).place(number) >= 0;
        return found.at(before);
    }
    bool covered(int number, int which = 0) { return showsGloss(*cell(number, which)->parent()); } // as only a daub has
    static bool showsGloss(Object& object) {
        if (!object.visible) return false;
        if (const auto* image = dynamic_cast<Image*>(&object)) return image->frame.area == art::game["doubgloss"].area;
        if (const auto* group = dynamic_cast<Group*>(&object))
            for (size_t i = 0; i < group->count(); ++i)
                if (showsGloss(*group->child(i))) return true;
        return false;
    }
    void daub(int number, int which = 0) { tap(cell(number, which)->bounds().middle()); }
    void daubColumn() { // the first one, which makes a bingo
        ::player().setAutoPowerUp(false);
        for (const int number : column(0)) {
            call({number});
            daub(number);
        }
        until([this] { return card().hasBingo(); });
    }
    bool ballShows(int number) {
        const auto found = all(std::to_string(number));
        return std::any_of(found.begin(), found.end(), [](auto& text) { return text->size() == 45; });
    }
    static bool inSight(Point at) { return at.y > 0 && at.y < screen().bottom(); }
};
