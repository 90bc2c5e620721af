/*
 * Records what the game shares, mails or opens instead of passing it on, in lists that tests can
 * read and in the log. A mail also becomes a text file, and a sheet tells the player where it lies
 * or that it couldn't be written. openStorePage() only finds the address and leaves the rest to
 * openAddress().
 */
#include "base/files.h"
#include "engine/device.h"
#include "engine/engine.h"
#include "engine/phone/local.h"
#include "engine/phone/phone_sheet.h"

Later<> LocalSharing::share(const std::string& text, const std::string& link) {
    shared.push_back(text + "\n" + link);
    log("Shared: {} {}", text, link);
    // Silent hands out a Later that nobody sets, so who waits for it doesn't go on.
    return silent ? Later<>() : nextFrame();
}

void LocalSharing::mail(const std::string& recipient, const std::string& subject, const std::string& body) {
    mails.push_back({recipient, subject, body});
    const auto folder = engine().settings.home / "mails";
    std::error_code error;
    // An error is not looked at here: without the folder the writing fails, and written tells the
    // player.
    std::filesystem::create_directories(folder, error);
    // With three files in the folder the next is 0004.txt.
    const auto file = folder / fmt::format("{:04}.txt", listFolder(folder).size() + 1);
    const bool written = writeFile(file, fmt::format("To: {}\nSubject: {}\n\n{}\n", recipient, subject, body));
    if (written) log("A mail lies in {}", file.string());
    // While a sheet is open, a further mail is kept and written but not announced.
    if (sheet) return;
    sheet = std::make_shared<PhoneSheet>("Mail", PhoneSheet::Options{.width = 1400, .height = 700});
    sheet->line(written ? "Your mail to " + recipient + " isn't sent from here. It lies in" : "Your mail could not be written to",
                -130, 44);
    sheet->line(file.string(), 30, 36);
    sheet->button("CLOSE", {0, 240}, greenPaint, [this] { sheet = nullptr; });
}

void LocalSharing::openStorePage() {
    const auto& device = *engine().device;
    openAddress(
        text(field(engine().settings.other, "storePage"), device.platform, "https://pellory.example/" + device.targetStore));
}

void LocalSharing::openAddress(const std::string& url) {
    opened.push_back(url);
    log("Opens {}", url);
}
