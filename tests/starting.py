#!/usr/bin/python3
"""tests/starting.py FOLDER: the programs that were built there, from their start to their end, and when something is in the way."""
import contextlib
import fcntl
import json
import os
import re
import shutil
import signal
import socket
import subprocess
import sys
import tempfile
import time
import unittest
from pathlib import Path

BUILT = sys.argv.pop(1)
# A window that closes unloads the graphics driver, and what the driver kept would look like a leak. Preloaded, it stays.
DRIVER = ':'.join(['libEGL.so.1', 'libEGL_mesa.so.0', *map(str, Path('/usr/lib').glob('*/dri/swrast_dri.so'))])


class Starting(unittest.TestCase):
    def setUp(self):
        self.home = Path(self.enterContext(tempfile.TemporaryDirectory()))
        self.port, self.files, self.packs = self.reserve_port(), self.reserve_port(), 'build/packs'

    def reserve_port(self):
        """Bound, and never listening: a server may ask for it, but the system deals it to no other test."""
        holder = self.enterContext(socket.socket())
        holder.setsockopt(socket.SOL_SOCKET, socket.SO_REUSEADDR, 1)
        holder.bind(('127.0.0.1', 0))
        return holder.getsockname()[1]

    def start(self, *command, window=False, **variables):
        settings = self.home / 'settings.json'
        settings.write_text(json.dumps({'home': str(self.home), 'packs': str(self.packs), 'window': window, 'port': self.port,
                                        'storage': f'http://127.0.0.1:{self.files}', 'probePort': self.files}))
        outside = {name: value for name, value in os.environ.items() if name not in ('SDL_VIDEODRIVER', 'DISPLAY', 'WAYLAND_DISPLAY')}
        program = subprocess.Popen(command, stdout=subprocess.PIPE, stderr=subprocess.STDOUT, text=True, start_new_session=True,
                                   env={**outside, 'PELLORY_SETTINGS': str(settings), 'SDL_AUDIODRIVER': 'dummy', **variables})
        self.addCleanup(self.end, program)
        return program

    def launch(self, **options):
        """Both programs, as ./play starts them."""
        return self.start('tools/launch', BUILT, **options)

    @staticmethod
    def end(program):
        if program.stdout.closed:
            return ''
        with contextlib.suppress(ProcessLookupError):
            os.killpg(program.pid, signal.SIGKILL)
        return program.communicate()[0]

    def inTheLobby(self):
        events = self.home / 'events.log'
        return events.exists() and b' scene_MainMenuScene ' in events.read_bytes()

    def playToTheLobbyAndStop(self, stop, **options):
        server = self.start(f'{BUILT}/pellory-server')
        self.assertIn('listens', server.stdout.readline())
        game = self.start(f'{BUILT}/pellory', **options)
        late = time.monotonic() + 180
        while not self.inTheLobby():
            if game.poll() is not None or server.poll() is not None or time.monotonic() > late:
                self.fail(f'No lobby.\n{self.end(game)}\n{self.end(server)}')
            time.sleep(0.1)
        for program in game, server:
            program.send_signal(stop)
            said = program.communicate(timeout=120)[0]
            self.assertEqual(program.returncode, 0, said)
            self.assertNotRegex(said, 'Sanitizer|runtime error|Error:|Missing |WARNING')

    def assertEndsWith(self, game, reason):
        said = game.communicate(timeout=120)[0]
        self.assertEqual(game.returncode, 1, said)
        self.assertIn(reason, said.splitlines()[-1], said)

    def test_a_game_that_draws_reaches_the_lobby_and_ends_cleanly_when_killed(self):
        self.playToTheLobbyAndStop(signal.SIGTERM, window=True, SDL_VIDEODRIVER='offscreen', LD_PRELOAD=DRIVER)

    def test_a_game_without_a_window_reaches_the_lobby_and_ends_cleanly_on_ctrl_c(self):
        self.playToTheLobbyAndStop(signal.SIGINT)

    def test_a_second_game_on_the_same_home_ends(self):
        first = self.launch()
        next(line for line in first.stdout if 'Loaded' in line)
        self.assertEndsWith(self.launch(), 'Pellory is open already.')
        self.assertIsNone(first.poll())

    def test_a_second_server_with_the_same_accounts_ends(self):
        first = self.start(f'{BUILT}/pellory-server')
        self.assertIn('listens', first.stdout.readline())
        self.port, self.files = self.reserve_port(), self.reserve_port()
        self.assertEndsWith(self.start(f'{BUILT}/pellory-server'), "Pellory's server runs already")
        self.assertIsNone(first.poll())

    def test_a_server_tells_how_it_runs_and_takes_the_stand_ins_only_when_asked(self):
        for asked, mode in ([], 'off'), (['--test-mode'], 'on'):
            server = self.start(f'{BUILT}/pellory-server', *asked)
            self.assertIn(f'listens on 127.0.0.1:{self.port}, files on port {self.files}; accounts in {self.home}/server, '
                          f'settings from {self.home}/settings.json, test mode {mode}\n', server.stdout.readline())
            self.end(server)

    def test_settings_lie_in_the_projects_folder_and_without_a_home_nothing_starts(self):
        project = Path(self.enterContext(tempfile.TemporaryDirectory(dir=BUILT)))
        (project / 'build').mkdir()
        os.link(f'{BUILT}/pellory-server', project / 'build/pellory-server')
        (project / 'settings.json').write_text('{}')
        done = subprocess.run([project / 'build/pellory-server'], cwd='/', env={}, capture_output=True, text=True)
        self.assertEqual((done.returncode, done.stdout), (2, ''))
        told, = done.stderr.splitlines()
        self.assertIn(f"Can't use the settings in {project.resolve()}/settings.json: There is no home folder", told)

    def test_a_server_that_nobody_talks_to_sleeps_until_it_is_told_to_stop(self):
        server = self.start(f'{BUILT}/pellory-server')
        self.assertIn('listens', server.stdout.readline())

        def naps():
            return int(re.search(r'\nvoluntary_ctxt_switches:\s+(\d+)', Path(f'/proc/{server.pid}/status').read_text())[1])
        before = naps()
        time.sleep(3)
        self.assertLess(naps() - before, 50)
        server.send_signal(signal.SIGTERM)
        self.assertEqual((server.communicate(timeout=10)[0], server.returncode), ('', 0))

    def test_a_server_without_its_packs_says_what_is_missing(self):
        self.packs = self.home / 'nowhere'
        self.assertEndsWith(self.start(f'{BUILT}/pellory-server'), 'nowhere/data/remote_config.json')

    def test_a_server_that_cannot_start_opens_no_game(self):
        with socket.create_server(('127.0.0.1', self.port)):
            self.assertEndsWith(self.launch(), f'port {self.port}')

    def test_nothing_stays_behind_when_the_shell_is_killed_alone_or_with_the_game(self):
        for alone in True, False:
            with self.subTest(alone=alone):
                shell = self.launch()
                next(line for line in shell.stdout if 'Loaded' in line)
                server, game = map(int, Path(f'/proc/{shell.pid}/task/{shell.pid}/children').read_text().split())
                for killed in [shell.pid] if alone else [shell.pid, game]:
                    os.kill(killed, signal.SIGKILL)
                shell.communicate(timeout=60)       # until nobody is left who could say something

    def test_ctrl_c_ends_game_and_server_without_a_word(self):
        shell = self.launch()
        next(line for line in shell.stdout if 'Loaded' in line)
        os.killpg(shell.pid, signal.SIGINT)
        self.assertNotRegex(shell.communicate(timeout=60)[0], 'wait|pid')

    def test_a_tour_to_an_unknown_place_tells_where_it_goes(self):
        tour = self.start(f'{BUILT}/pellory-tour', str(self.home / 'tour'), 'lobby', 'loby')
        said = tour.communicate(timeout=60)[0]
        self.assertEqual(tour.returncode, 1, said)
        self.assertRegex(said, r'(?s)"loby".*\n  lobby\n')

    def test_a_display_that_does_not_answer(self):
        self.assertEndsWith(self.launch(window=True, DISPLAY='/nowhere:0', XDG_RUNTIME_DIR=str(self.home)), "can't start")

    def test_a_window_that_cannot_be_made(self):
        self.assertEndsWith(self.launch(window=True, SDL_VIDEODRIVER='dummy'), "the window can't be made")


class Building(unittest.TestCase):
    def setUp(self):
        self.folder = Path(self.enterContext(tempfile.TemporaryDirectory()))

    def run_quietly(self, *command):
        done = subprocess.run(command, stdout=subprocess.PIPE, stderr=subprocess.STDOUT, text=True)
        self.assertEqual(done.returncode, 0, done.stdout)

    def test_packs_change_in_one_step_and_only_where_something_is_new(self):
        packs, rooms = self.folder / 'packs', ['data', 'fonts', 'texts']
        make = ['art/make', *rooms, '--out', packs]
        self.run_quietly(*make)
        placed = {file: file.stat() for file in packs.rglob('*') if file.is_file()}
        font, older = packs / 'data/fonts/default.ttf', b'the font of yesterday'
        font.write_bytes(older)
        with font.open('rb', buffering=0) as held_by_a_game:
            self.run_quietly(*make)
            self.assertEqual(held_by_a_game.read(), older)
        self.assertGreater(font.stat().st_size, len(older))
        changed = [file.name for file, before in placed.items()
                   if (file.stat().st_ino, file.stat().st_mtime_ns) != (before.st_ino, before.st_mtime_ns)]
        self.assertEqual(changed, [font.name])

    def test_what_is_in_the_way_of_the_art_is_told_in_a_line_and_the_packs_stay(self):
        for name in 'art', 'data':
            shutil.copytree(name, self.folder / name, ignore=shutil.ignore_patterns('__pycache__'))
        make, packs = [self.folder / 'art/make', 'data', '--out', self.folder / 'packs'], self.folder / 'packs/data'
        self.run_quietly(*make)

        def said(**outside):
            done = subprocess.run(make, stdout=subprocess.DEVNULL, stderr=subprocess.PIPE, text=True, env={**os.environ, **outside})
            self.assertEqual(done.returncode, 1, done.stderr)
            return done.stderr.splitlines()

        for table, right, wrong, told in (
                ('data/offer_prices.tsv', 'k_cash_1\t', 'k_cash_1 ', ':20: an offer, a tab and a price'),
                ('data/offer_prices.tsv', 'k_cash_1\t$', 'k_cash_1\t', ':20: an offer, a tab and a price'),
                ('data/offer_prices.tsv', 'k_cash_1\t$', 'k_cash_1\t£', ':20: an offer, a tab and a price'),
                ('data/offer_prices.tsv', 'k_cash_1\t', 'k_cast_1\t', ':20: remote_config.json sells no offer "k_cast_1"'),
                ('data/offer_prices.tsv', 'k_cash_2\t', 'k_cash_1\t', ':21: "k_cash_1" has a price already'),
                ('art/wheels.tsv', '500 credits', '100 cash', ':2: on the wheel "golden" stands an amount of credits'),
                ('art/wheels.tsv', '2 doubleXp', '2 treasure', ':4: on the wheel "powerups" stands')):
            with self.subTest(wrong):
                file = self.folder / table
                before = file.read_text()
                file.write_text(before.replace(right, wrong), encoding='latin-1')   # as some tables' editors still do
                line, = said()
                self.assertIn(file.name + told, line)
                self.assertEqual((packs / file.name).read_text(), before)
                file.write_text(before)

        line, = said(PELLORY_ART_CACHE=str(self.folder / 'cache'), npm_config_registry='http://127.0.0.1:9', npm_config_fetch_retries='0')
        self.assertIn('Connect to the network', line)

    def test_two_builds_in_one_folder_take_turns(self):
        other = os.open(self.folder, os.O_RDONLY)
        fcntl.flock(other, fcntl.LOCK_EX)
        build = subprocess.Popen(['tools/build', self.folder, '--', 'help'], stdout=subprocess.PIPE, text=True)
        self.assertIn('Waiting', build.stdout.readline())
        os.close(other)
        build.communicate()
        self.assertEqual(build.returncode, 0)

    def test_a_folder_whose_compiler_is_gone_is_configured_anew(self):
        compiler = self.folder / 'clang++'
        compiler.symlink_to(shutil.which('clang++-19'))
        self.run_quietly('tools/build', self.folder / 'build', f'-DCMAKE_CXX_COMPILER={compiler}', '--', 'help')
        compiler.unlink()
        self.run_quietly('tools/build', self.folder / 'build', '--', 'pch-engine')


unittest.main()
