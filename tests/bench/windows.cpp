// Every window of every room, as the tour opens them, and the turning of cities. Where the tour would take a picture, this tells
// the worst frame on the way there, and the most that pictures held. Drawing by the graphics driver is switched off. No frame
// may take more than 16 ms. Those in which the lobby is built, behind closed clouds, are told apart.
#include "base/log.h"
#include "engine/inside/texture.h"
#include "game/lobby/main_menu_scene.h"
#include "tests/city/builder.h"
#include "tests/support/onlooker.h"
#include "tests/tour/tour.h"

#include <benchmark/benchmark.h>
#include <cstdlib>

namespace {
class TimedTour : public Tour {
public:
    TimedTour() : Tour({}) {}
    void picture(Player& player, const std::string& name) override {
        player.engine->step(0ms);
        worst[name] = std::max(worst[name], std::exchange(onTheWay, 0));
    }
    std::map<std::string, double> worst;
    double arrival = 0;
    int64_t held = 0;

private:
    void frame(double time) {
        const auto* lobby = dynamic_cast<MainMenuScene*>(engine().scenes.scene(MainMenuScene::name));
        inLobby = lobby && lobby->mainMenuUI ? inLobby + 1 : 0;
        if (inLobby > ARRIVAL) onTheWay = std::max(onTheWay, time);
        else if (inLobby > 0) arrival = std::max(arrival, time);
        held = std::max(held, pictureBytes());
    }
    static constexpr int ARRIVAL = 4; // frames in which the lobby is built, behind the clouds
    int inLobby = 0;
    double onTheWay = 0;
    Onlooker onlooker{{.onFrame = [this](double time) { frame(time); }}};
};

void turnCities(Tour& tour) {
    Builder player({.city = 12, .built = 123});
    for (const auto& [name, x] : {std::pair{"back", 120.0f}, {"forward", screen().width - 120}}) {
        for (int i = 0; i < 8; ++i) {
            player.tap(Point{x, screen().height * 0.7f});
            player.wait(700ms);
        }
        tour.picture(player, name);
    }
}

void measure(benchmark::State& state, const std::function<void(Tour&)>& play) {
    setenv("GALLIUM_NOOP", "1", 1);
    setLogListener([](std::string_view) {});
    TimedTour tour;
    for (auto _ : state) play(tour);
    double worst = 0;
    std::string each;
    for (const auto& [name, time] : tour.worst) {
        worst = std::max(worst, time);
        each += fmt::format(" {}={:.1f}", name, time);
    }
    state.counters["worst_ms"] = worst;
    state.counters["arrival_ms"] = tour.arrival;
    state.counters["held_MB"] = static_cast<double>(tour.held) / 1e6;
    state.SetLabel((worst > 16 ? "TOO SLOW" : "") + each);
}

void add(const std::string& name, std::function<void(Tour&)> play) {
    benchmark::RegisterBenchmark(("windows/" + name).c_str(), measure, play)->Unit(benchmark::kSecond)->Iterations(1);
}
} // namespace

int main(int count, char** arguments) {
    for (const auto& chapter : chapters())
        if (chapter.name != "start-time") add(chapter.name, chapter.play);
    add("turning_cities", turnCities);
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
