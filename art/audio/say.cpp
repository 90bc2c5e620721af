// Lets one of flite's voices call something, with a melody of our own in place of the flat one it would read with.
//
//   say OUT.wav VOICE STRETCH PITCH RANGE MELODY PHRASE
//
// STRETCH: 1 is the voice's own pace. PITCH: the middle, in hertz. RANGE: how much of the voice's own ups and downs is kept.
// MELODY: "0:2 0.4:6 1:-3" puts the beginning two half tones up, then six, and the end three down.
// The file holds the speech alone, without the silence around it. Prints how long it takes, in milliseconds.
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <sstream>
#include <string>
#include <vector>

extern "C" {
#include <flite/cst_cg.h>
#include <flite/flite.h>
cst_voice* register_cmu_us_slt(const char*);
cst_voice* register_cmu_us_rms(const char*);
cst_voice* register_cmu_us_awb(const char*);
}

namespace {
struct Point {
    double place, halfTones;
};

std::vector<Point> readMelody(const char* text) {
    std::vector<Point> melody;
    std::istringstream in(text);
    Point point;
    for (char colon; in >> point.place >> colon >> point.halfTones;) melody.push_back(point);
    return melody;
}

double halfTones(const std::vector<Point>& melody, double place) {
    for (size_t i = 1; i < melody.size(); ++i) {
        const auto &a = melody[i - 1], &b = melody[i];
        if (place > b.place && i + 1 < melody.size()) continue;
        const double way = std::min(1.0, std::max(0.0, (place - a.place) / (b.place - a.place)));
        return a.halfTones + (b.halfTones - a.halfTones) * (1 - std::cos(way * M_PI)) / 2;
    }
    return 0;
}
} // namespace

int main(int count, char** arguments) {
    if (count != 8) return std::fprintf(stderr, "say OUT.wav VOICE STRETCH PITCH RANGE MELODY PHRASE\n"), 2;
    const std::string name = arguments[2];
    const double pitch = std::stod(arguments[4]), range = std::stod(arguments[5]);
    const auto melody = readMelody(arguments[6]);

    flite_init();
    cst_voice* voice = name == "slt"   ? register_cmu_us_slt(nullptr)
                       : name == "rms" ? register_cmu_us_rms(nullptr)
                                       : register_cmu_us_awb(nullptr);
    flite_feat_set_float(voice->features, "duration_stretch", std::stof(arguments[3]));
    cst_utterance* speech = flite_synth_text(arguments[7], voice);

    double start = 0, end = 0; // of the speech, between the silences
    for (auto* sound = relation_head(utt_relation(speech, "Segment")); sound; sound = item_next(sound)) {
        const bool silent = std::string(item_feat_string(sound, "name")) == "pau";
        if (!silent) end = item_feat_float(sound, "end");
        else if (end == 0) start = item_feat_float(sound, "end");
    }

    cst_cg_db* voiceData = val_cg_db(utt_feat_val(speech, "cg_db"));
    cst_track* track = val_track(utt_feat_val(speech, "param_track"));
    cst_track* strengths = voiceData->mixed_excitation ? val_track(utt_feat_val(speech, "str_track")) : nullptr;

    double sum = 0;
    int voiced = 0;
    for (int i = 0; i < track->num_frames; ++i)
        if (track->frames[i][0] > 0) sum += std::log(track->frames[i][0]), ++voiced;
    const double middle = voiced ? sum / voiced : 0;
    for (int i = 0; i < track->num_frames; ++i) {
        float& hertz = track->frames[i][0];
        if (hertz <= 0) continue;
        const double place = (i * voiceData->frame_advance - start) / (end - start);
        hertz = std::exp(std::log(pitch) + range * (std::log(hertz) - middle) + halfTones(melody, place) * std::log(2) / 12);
    }
    cst_track* smooth = voiceData->do_mlpg ? mlpg(track, voiceData) : track;
    cst_wave* wave = mlsa_resynthesis(smooth, strengths, voiceData, nullptr, 0);

    const int first = std::max(0.0, start - 0.01) * wave->sample_rate;
    const int last = std::min<int>(wave->num_samples, (end + 0.04) * wave->sample_rate);
    wave->samples += first;
    wave->num_samples = last - first;
    std::printf("%d", wave->num_samples * 1000 / wave->sample_rate);
    return cst_wave_save_riff(wave, arguments[1]) == CST_OK_FORMAT ? 0 : 1;
}
