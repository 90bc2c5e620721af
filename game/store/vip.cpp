/*
 * Offers the VIP subscription on two screens: a promotion picture named by a remote record, and a
 * popup built from the game's own art. Both create the same offer object, add its controls and
 * wait until it is left. Buying and restoring share one story, which ends in the congratulations
 * or gives the close button back. The promotion must be loaded first, because its screen reads the
 * stored record and shows nothing without a picture on disk.
 */
#include "game/store/vip.h"

#include "base/files.h"
#include "base/http.h"
#include "engine/engine.h"
#include "engine/phone.h"
#include "game/kit/animation.h"
#include "game/kit/busy.h"
#include "game/kit/fitted_text.h"
#include "game/kit/new_button.h"
#include "game/kit/veil.h"
#include "game/shell/firebase.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/store/shop_tab.h"

namespace {
constexpr auto usualProduct = "vip_premium";

// What both screens have: the close button, buying, restoring on an iPhone, and the congratulations.
class VipOffer : public Popup {
public:
    VipOffer(const PopupOptions& options, std::string product, Record eventParameters)
        : Popup(options), product(std::move(product)), eventParameters(std::move(eventParameters)) {}

    // The origin is the middle of the art, so the corner is half its size. For a corner at (600,
    // 400) the close button stands at (575, -375), in the upper right, and the restore button at
    // (385, 300).
    void addControls(Point corner) { // the lower right one of the art
        closeBtn = newButton(*view, {.up = art::mainmenu["closeup"],
                                     .down = art::mainmenu["closedown"],
                                     .x = corner.x - 25,
                                     .y = 25 - corner.y,
                                     .onRelease = [this] { close(); }});
        if (config.isIOS())
            smallButton("restorepurchase_", "Restore Purchase", corner - Point{215, 100},
                        [this] { scope.start(obtain(restored)); });
    }
    void smallButton(const std::string& frames, const char* words, Point at, std::function<void()> action) {
        newButton(*view, {.up = art::vip[frames + "up"],
                          .down = art::vip[frames + "down"],
                          .x = at.x,
                          .y = at.y,
                          .onRelease = std::move(action),
                          .txt = {.text = words, .size = 32}});
    }
    void buy() { scope.start(obtain(bought)); }

private:
    enum Way { bought, restored };
    // Needs closeBtn, so addControls() must have run; both screens call it before they first wait.
    // The story runs in the popup's scope and ends with it.
    Task obtain(Way way) {
        move(closeBtn, {.alpha = 0, .time = 200ms});
        const InAppShoppingManager::Wish wish{
            .purchaseId = product, .purchaseType = "subscription", .type = "subscription", .host = layer};
        Goods goods;
        {
            // The inner block ends the busy state as soon as the answer is there, before the event
            // is logged and the congratulations play.
            const Busy busy(*layer);
            goods = co_await (way == bought ? shopping().purchase(wish) : shopping().restore(wish));
        }
        // Without an answer nothing is logged, since the outcome is still open. A failure has the
        // same event name for buying and restoring.
        if (goods.outcome != Goods::unanswered)
            logEvent(!goods ? "VIP_Purchase_failed" : way == bought ? "VIP_Purchased" : "VIP_Restore", eventParameters);
        if (!goods) {
            // After a failure the offer stays open, so the player can try again or close it.
            move(closeBtn, {.alpha = 1, .time = 200ms});
            co_return;
        }
        // Granted before the animation, so that the status does not depend on the congratulations
        // being played to the end.
        grantVIP();
        darken(*layer, veils::deep);
        const Point middle = screen().middle();
        const auto words =
            Animation::create({.skeleton = "vipcongratulationstext", .parent = layer, .x = middle.x, .y = middle.y});
        co_await words->playOnce("animation");
        close();
    }

    const std::string product;
    const Record eventParameters;
    Ref<> closeBtn;
};

Record promotionRecord() {
    if (!config.isSimulator()) return config.classes.firebase->getFetchedRecord("vip_icon");
    return {{"show", true},
            {"purchaseId", "vip_4"},
            {"name", "vip_icon.png"},
            {"prev", "vip_icon1.png"},
            {"link", engine().settings.storage + "/popups/vip_click_android.png"}};
}

// The name comes from a record and becomes part of a path, so anything but a plain file name is
// turned down. The error code keeps a failing file check from throwing; it then counts as no file,
// just like a missing one.
std::optional<std::filesystem::path> document(const std::string& name) {
    if (!Files::plainName(name)) return {};
    auto file = engine().files->documents / name;
    std::error_code unreadable;
    return std::filesystem::is_regular_file(file, unreadable) ? std::optional(file) : std::nullopt;
}

Task sweep(Ref<> strip, float reach) {
    for (;;) {
        strip->x = -reach;
        // The strip rests at the left end for the second of delay, then crosses in two. The loop
        // has no end, so it must be started in a scope that stops it.
        co_await move(strip, {.x = reach, .time = 2s, .delay = 1s});
    }
}

void addGlitter(VipOffer& offer, Point corner) {
    const auto light = offer.view->group();
    // Reaching 100 beyond the corner lets the strip rest past the edge of the art between two
    // passes.
    offer.scope.start(sweep(light->image(art::vip["shine_strip"], {.alpha = 0.5f}), corner.x + 100));
    light->setMask(loadPicture(engine().files->packs / "images/mask/vipmask.jpg"));
    // Side -1 puts a star at the upper left and side 1 at the lower right, the second starting 1.5
    // seconds later so that they do not twinkle together.
    for (const float side : {-1.f, 1.f})
        Animation::create(
            {.skeleton = "starshine", .parent = offer.view, .x = side * (corner.x - 40), .y = side * (corner.y - 40)})
            ->playWithDelay("starshine", side < 0 ? 0ms : 1500ms, {.loop = true});
}

void addLegalPages(VipOffer& offer, float y) {
    const auto opens = [](const char* setting, const char* usual) {
        // The address is looked up when the button is made, with the built-in one as fallback, and
        // the handler keeps its own copy.
        return [address = text(engine().settings.other, setting, usual)] { engine().phone->sharing->openAddress(address); };
    };
    offer.smallButton("privacypolicy", "Privacy Policy", {-545, y}, opens("privacyPolicy", "https://pellory.example/privacy"));
    offer.view->text("&", {.x = -370, .y = y - 4, .translate = false, .outline = ink::line});
    offer.smallButton("termsofuse", "Terms of Use", {-195, y}, opens("termsOfUse", "https://pellory.example/terms"));
}
} // namespace

void VipIcon::load() {
    Record record = promotionRecord();
    if (!record.is_object()) return;
    // With the picture already on disk the record is usable at once; otherwise it is stored after
    // the download.
    if (document(text(record, "name"))) _data = std::move(record);
    else scope.start(download(std::move(record)));
}

Task VipIcon::download(Record record) {
    const auto name = text(record, "name"), previous = text(record, "prev");
    const Download fetched = co_await engine().http->download(text(record, "link"), engine().files->documents, name);
    // The old picture goes only once the new one has arrived. With equal names it must stay,
    // because the new file has been written under that very name.
    if (const auto old = document(previous); fetched && old && previous != name) removeFile(*old);
    // Stored even after a failed download; show() then finds no file and returns.
    _data = std::move(record);
}

Task VipIcon::show(Ref<Group> host) {
    const auto file = document(text(_data, "name"));
    const Picture picture = file ? loadPicture(*file) : Picture{};
    if (!picture) co_return;
    VipOffer offer({.veil = 0, .parent = host, .sheets = {art::vip}}, text(_data, "purchaseId", usualProduct), {});
    // The offer is made with a veil of 0 and gets its own here. It goes behind the picture, and
    // its listeners are replaced by one that closes the offer on a touch.
    const auto veil = darken(*offer.layer, 0.9f);
    veil->toBack();
    veil->clearListeners();
    veil->onTouch([&](const Touch&) { return offer.close(), true; });
    // Buying waits for the end of the touch, but the other phases are answered with true as well.
    // The handlers may refer to offer because it lives in this coroutine until left() is done.
    offer.view->image(picture, {.scale = 2})->onTouch([&](const Touch& touch) {
        if (touch.phase == Touch::ended) offer.buy();
        return true;
    });
    // The picture is drawn at scale 2, so its plain width and height are half of what shows: one
    // of 300 by 200 has its corner at (300, 200).
    offer.addControls({picture.width, picture.height});
    co_await offer.left();
}

Task VIPPopup::show(Ref<Group> host) {
    // These go along with the events of this screen's purchase or restore; the promotion screen
    // passes an empty record instead.
    Record parameters = player().commonEventParams();
    parameters.update({{"session_games", player().getSessionGamesPlayed()}, {"screen", player().getScreen()}});
    VipOffer offer({.panel = art::vip["vip"], .veil = veils::deep, .parent = host, .sheets = {art::vip}}, usualProduct,
                   parameters);
    const Point corner = art::vip.size("vip") * 0.5f;
    addGlitter(offer, corner);
    // One set of options serves both lines; moving y by 62 puts the second at 82.
    TextOptions line{.y = 20, .size = 46, .maxWidth = 1340, .outline = ink::line, .outlineColor = ink::violet};
    fitted(*offer.view, "Daub Alert, Auto Bingo and Double XP, always on", line);
    line.y += 62;
    fitted(*offer.view, "Every day: power-ups, a second spin and 8 free cards", line);
    newButton(*offer.view, {.up = art::vip["tryforfree_up"],
                            .down = art::vip["tryforfree_down"],
                            .y = 195,
                            .onRelease = [&] { offer.buy(); },
                            .txt = {.text = "Become a VIP", .size = 60, .outlineColor = ink::green}});
    // Without a price text the line is left out, so that "a month" does not stand there alone.
    if (const auto price = ShopItem::priced("", usualProduct, "").price; !price.empty())
        fitted(*offer.view, price + " " + translated("a month"),
               {.y = 285, .size = 38, .translate = false, .outline = ink::line});
    if (config.isIOS()) addLegalPages(offer, corner.y - 95);
    offer.addControls(corner);
    co_await offer.left();
}
