// The first picture of every start, with the bar that fills while the game is made ready. It opens again after every
// sign-in, new user name and change of language, and then reads everything afresh.
//
// On its way to the lobby it may stop at the popups of maintenance and update, at the choice of a user name, and for a
// returning guest at the choice to sign in.
#pragma once
#include "base/record.h"
#include "base/task.h"
#include "engine/scenes.h"
#include "game/loading/key_store_popup.h"

#include <memory>
#include <string>

// In place of the scene that shows.
void openLoadingScene(bool reloading = false);

// Under way: what the storage's two files say holds as soon as they come. That is the event, the prices, and whether the game may
// be played at all.
Task takeLateFiles();

class AnimationClass;
class LoginChoice;
class ProgressBarClass;

class LoadingScene : public Scene {
public:
    static constexpr const char* name = "loadingScene";
    LoadingScene();
    ~LoadingScene() override;
    void create(const std::any& parameters) override;

private:
    void drawPicture();
    void showProgress();
    void say(std::string_view words); // in the player's language
    void expectAnswer();              // after ten seconds of silence the player reads why nothing moves
    Task prepare();
    Async<bool> takeFiles(); // from the storage; false: the start ends here
    Task connect();          // again and again, until the server lets the player in
    void failed();
    Task join(Record lobbyData);
    Task giveName();
    Task finish();
    Task goToMainMenu();

    Ref<Image> wexley; // leaves the picture while he stands at a dialog
    Ref<Text> status;
    std::shared_ptr<ProgressBarClass> bar;
    std::shared_ptr<AnimationClass> star;
    int progress = 0; // of 100
    Timer slowFill, patience;
    std::optional<std::string> eventName; // unknown until the key file has been fetched; empty: none runs
    bool hasAllFiles = false;             // of the storage
    int failures = 0;
    bool heard = false;     // the connection has reported something since it was looked at last
    bool joined = false;    // the player is in
    bool firstTime = false; // an entry of this opening has said so, though a later one may not
    KeyStorePopupClass keyStorePopup;
    std::unique_ptr<LoginChoice> loginChoice;
    std::unique_ptr<Scope> intake; // of the last entry; each begins anew
    std::unique_ptr<Scope> naming; // the player is typing a name, also while the line is down
    Scope scope;
};
