// Tokens become cash here, a hundred for each.
#pragma once
#include "engine/widgets.h"
#include "game/kit/popup.h"

class Converter : public Popup {
public:
    static Task show(Ref<Group> host);

private:
    explicit Converter(const Ref<Group>& host);
    void choose(int count);
    void setEnabled(bool on);
    Task convert();

    int tokens = 0; // chosen
    Ref<Text> tokenText, cashText;
    Ref<Button> up, down, convertBtn, closeBtn;
};
