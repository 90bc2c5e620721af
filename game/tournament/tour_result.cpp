/*
 * Pages through the ranking of the previous day, beside the player's own picture and score. Every
 * page goes through turn(): it works out the first rank, fetches going forward, and lets drawPage
 * build the rows. Fetched rows collect in player() in order of rank, so going back needs no
 * request. busy keeps a second turn from starting while one runs, and the own score is filled in
 * by whichever comes with it, the reply or the player's row.
 */
#include "game/tournament/tour_result.h"

#include "game/connection/connection.h"
#include "game/kit/by_language.h"
#include "game/kit/reconnect_ui.h"
#include "game/shell/config.h"
#include "game/shell/regional.h"
#include "game/shell/translations.h"
#include "game/state/player.h"
#include "game/tournament/pieces.h"
#include "rules/message_compressor.h"

using namespace tournament;

namespace {
constexpr int rowsAPage = 8;
constexpr float listX = 215, listWidth = 1150, ownX = -590;
constexpr float rankX = -490, faceX = -375, nameX = -320, scoreX = 185, rewardX = 440; // from the middle of the list
// The eighth row stands at -178 + 7 * 72 = 326, which leaves room above the paging buttons at 410.
// More rows or a larger step would run into them.
constexpr float headsY = -240, firstRowY = -178, rowStep = 72, pagingY = 410;

// The frame may arrive later, so the callback holds its own copy of the face. otherwise is kept as
// a bare pointer until then: pass a literal.
void putOn(const Face& face, int frame, const char* otherwise) {
    config.classes.resolver->getFrameImage(frame).then(
        [face, otherwise](const Frame& ring) { face.setFrame(ring ? ring : art::avatarNFlag[otherwise]); });
}

void addReward(Group& line, const Record& reward) {
    // Tokens win when a reward has both. With no tokens and no cash entry the line shows a plain 0
    // without an icon.
    const bool tokens = whole(reward, "token") != 0;
    if (!tokens && field(reward, "cash").is_null()) return void(value(line, "0", {.x = rewardX, .size = 38}));
    line.image(art::dailyTour[tokens ? "global_rank_token" : "global_rank_cash"], {.x = rewardX - 60});
    value(line, grouped(whole(reward, tokens ? "token" : "cash")), {.x = rewardX - 24, .size = 38, .room = 140, .anchor = left});
}

// One after the other, so that only one download runs.
Task loadPictures(std::vector<std::pair<Face, Record>> players) {
    // The list is a parameter by value, so the coroutine owns it across the waits. A reference
    // would dangle as soon as drawPage returned.
    for (const auto& [face, row] : players) {
        const int avatar = std::max(whole(row, "avatar"), 1);
        face.setPicture(co_await config.classes.resolver->getAvatarImage(avatar, PlayerPhoto::at(text(row, "pic"))));
    }
}
} // namespace

Task TourResult::show(Ref<Group> host) {
    TourResult ranking(host);
    // Step 0 asks for the first page. It runs in the window's scope while show() already waits for
    // the player to leave.
    ranking.scope.start(ranking.turn(0));
    co_await ranking.left();
}

TourResult::TourResult(const Ref<Group>& host)
    : Popup({.panel = art::dailyTour["result_base"], .veil = 0.01f, .parent = host}),
      total(whole(player().getDailyTourData(), "playerCount")) {
    addTitle(*this, "PREVIOUS RESULT");
    addHeads();
    addOwnScore();
    previous = addPaging("previous", listX - 140, "Previous", -1);
    next = addPaging("next", listX + 140, "Next", +1);
    previous->visible = false;
    // A total of 8 fits on one page and needs no Next; 9 does.
    next->visible = total > rowsAPage;
}

void TourResult::addHeads() {
    const auto list = view->group({.x = listX});
    // Written ::left because plain left would find the popup's left() inside this class.
    label(*list, "Global Rank", {.x = 10 - listWidth / 2, .y = -300, .size = 50, .room = 520, .anchor = ::left});
    value(*list, translated("Total players") + " " + grouped(total),
          {.x = listWidth / 2 - 10, .y = -300, .size = 38, .room = 560, .anchor = right});
    label(*list, "Rank", {.x = rankX, .y = headsY, .size = 34, .room = 150, .color = gold});
    for (const auto& [words, x] : {std::pair{"Score", scoreX}, {"Reward", rewardX}})
        label(*list, words, {.x = x, .y = headsY, .size = 34 * byLanguage({{"de", 0.8f}}), .room = 220, .color = gold});
    label(*list, "Name", {.x = nameX, .y = headsY, .size = 34, .room = 300, .color = gold, .anchor = ::left});
}

void TourResult::addOwnScore() {
    plate(*view, {ownX, 74}, 400, 572);
    const Face face(*view, {ownX, -45}, 220, "avatarmaskpastresult1.png", player().getVIP());
    const int avatar = player().getCurrentAvatar().value_or(1);
    config.classes.resolver->getAvatarImage(avatar, NameResolver::ownPhoto()).then([face, avatar](const Frame& picture) {
        // Without a picture, avatar 1 is passed on empty and gets avatar1 from setPicture; any
        // other number gets avatar2 here.
        face.setPicture(picture || avatar == 1 ? picture : art::avatarNFlag["avatar2"]);
    });
    putOn(face, player().getCurrentFrame(), "frame2");
    label(*view, "Your Score",
          {.x = ownX, .y = 150, .size = 50 * byLanguage({{"th", 0.8f}, {"ja", 0.8f}, {"it", 0.8f}}), .room = 360});
    // The 0 stands until fetch() finds myScore in a reply or addRow() meets the player's own row.
    ownScore = value(*view, "0", {.x = ownX, .y = 240, .size = 84, .room = 360, .color = gold});
}

// The grey one is always there; the green one lies over it while there is a page that way.
Ref<Group> TourResult::addPaging(const std::string& way, float x, const char* words, int step) {
    const auto grey = view->group({.x = x, .y = pagingY});
    grey->image(art::dailyTour[way + "_inactive"]);
    const Ref<Group> green = pressable(*view, art::dailyTour[way + "_active"], {x, pagingY}, [this, step] {
        // Presses during a turn are dropped, not queued, so two turns can't both change first.
        if (!busy) scope.start(turn(step));
    });
    const float size = 36 * byLanguage({{"ru", 0.7f}, {"it", 0.9f}});
    // Both versions get the same words, so nothing shifts when the green one is hidden. The words
    // move 8 away from the side the button leads to: right for Previous, left for Next.
    for (const auto& button : {grey, green})
        label(*button, words, {.x = -8 * static_cast<float>(step), .y = -5, .size = size, .room = 170});
    return green;
}

// The last page may be short: with a total of 20, the page from 17 ends at 20 and not at 24.
int TourResult::lastOfPage(int from) const { return std::min(from + rowsAPage - 1, total); }

// Pages before the one that shows are at hand.
Task TourResult::turn(int step) {
    busy = true;
    // From rank 9, Next gives 17 and Previous gives 1.
    const int from = rows ? first + step * rowsAPage : 1; // a first page that never came is asked for again
    // The order of the test matters: a step back never reaches fetch(). If fetch() fails, first
    // stays as it was, so the same button asks for the same page again.
    if (step < 0 || co_await fetch(from)) drawPage(from);
    // This second keeps the buttons quiet after a press; the opening turn skips it.
    if (step != 0) co_await wait(1s);
    busy = false;
}

// False: the page can't be shown.
Async<bool> TourResult::fetch(int from) {
    const auto reply =
        co_await connection().request("connector.entryHandler.getPreviousData", {{"frm", from}, {"to", lastOfPage(from)}});
    if (!reply) {
        reconnectUI().create(true);
        co_return false;
    }
    const Record day = field(MessageCompressor::decode(*reply), "dailyTournament");
    const auto held = [] { return static_cast<int>(player().getDailyTourPrevData().size()); };
    if (const Record& page = field(day, "globalRank"); page.is_array()) {
        // Row n must stay at index n - 1. Page 1 therefore starts the list anew, and a later page
        // goes in only where the list ends just before it: the page from 17 needs 16 rows held. A
        // page fetched again after going back finds more rows than that and isn't added twice.
        if (from == 1) player().setDailyTourPrevData(page);
        else if (held() == from - 1) player().updateDailyTourPrevData(page);
        if (const auto score = wholeFrom(field(day, "myScore"))) ownScore->set(grouped(*score));
    }
    // One row of the page is enough, since drawPage stops at the rows that are held. Rows from an
    // earlier fetch count even if this reply had no ranking.
    co_return held() >= from;
}

void TourResult::drawPage(int from) {
    first = from;
    previous->visible = first > 1;
    // With a total of 17, the page from 9 ends at 16 and still offers Next; the page from 17
    // doesn't.
    next->visible = lastOfPage(first) < total;
    rows->remove();
    rows = view->group({.x = listX});

    const Record& held = player().getDailyTourPrevData();
    std::vector<std::pair<Face, Record>> players;
    // Bounded by the rows held as well as by the total, because the server may have sent fewer
    // than playerCount promises.
    for (int rank = first; rank <= std::min(lastOfPage(first), static_cast<int>(held.size())); ++rank) {
        const Record& row = held[static_cast<size_t>(rank - 1)];
        const auto line = rows->group({.y = firstRowY + rowStep * static_cast<float>(rank - first)});
        addRow(*line, rank, row);
        const Face face(*line, {faceX, 0}, 70, "avatarmaskpastresult2.png", whole(row, "isVIP") == 1);
        putOn(face, whole(row, "current_frame"), "frame1");
        players.emplace_back(face, row);
    }
    // The loading belongs to the scope of this page's rows, not to the window.
    rows->scope().start(loadPictures(std::move(players)));
}

void TourResult::addRow(Group& line, int rank, const Record& row) {
    const auto back = plate(line, {}, listWidth, rowStep - 6);
    value(line, grouped(rank), {.x = rankX, .size = 42, .room = 130, .color = rank <= 3 ? gold : white});
    // Player names go through value(), so that a name that happens to be a known phrase is not
    // translated.
    value(line, text(row, "username"), {.x = nameX, .size = 38, .room = 380, .anchor = ::left});
    value(line, grouped(whole(row, "coins")), {.x = scoreX, .size = 38, .room = 220});
    addReward(line, field(row, "winningReward"));
    // Only the player's own row gets past this: it turns opaque orange, and its coins also become
    // the score beside the list.
    if (text(row, "uid") != player().getLocalID()) return;
    back->color = rgb(0xF08A12), back->alpha = 1;
    ownScore->set(grouped(whole(row, "coins")));
}
