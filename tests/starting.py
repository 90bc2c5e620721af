#!/usr/bin/env python3
"""tests/starting.py FOLDER: the programs that were built there, started as ./play starts them, when something is in the way."""
import json
import os
import signal
import socket
import subprocess
import sys
import tempfile
import unittest
from pathlib import Path

BUILT = sys.argv.pop(1)


class Starting(unittest.TestCase):
    def setUp(self):
        self.home = Path(self.enterContext(tempfile.TemporaryDirectory()))
        with socket.create_server(('127.0.0.1', 0)) as game, socket.create_server(('127.0.0.1', 0)) as files:
            self.port, self.files = game.getsockname()[1], files.getsockname()[1]

    def launch(self, window=False, **variables):
        settings = self.home / 'settings.json'
        settings.write_text(json.dumps({'home': str(self.home), 'packs': 'build/packs', 'window': window, 'port': self.port,
                                        'storage': f'http://127.0.0.1:{self.files}', 'probePort': self.files}))
        outside = {name: value for name, value in os.environ.items() if name not in ('SDL_VIDEODRIVER', 'DISPLAY', 'WAYLAND_DISPLAY')}
        game = subprocess.Popen(['tools/launch', BUILT], stdout=subprocess.PIPE, stderr=subprocess.STDOUT, text=True, start_new_session=True,
                                env={**outside, 'PELLORY_SETTINGS': str(settings), 'SDL_AUDIODRIVER': 'dummy', **variables})
        self.addCleanup(self.end, game)
        return game

    @staticmethod
    def end(game):
        if game.poll() is None:
            os.killpg(game.pid, signal.SIGKILL)
        game.communicate()

    def assertEndsWith(self, game, reason):
        said = game.communicate(timeout=120)[0]
        self.assertEqual(game.returncode, 1, said)
        self.assertIn(reason, said.splitlines()[-1], said)

    def test_a_second_game_on_the_same_home_ends(self):
        first = self.launch()
        next(line for line in first.stdout if 'Loaded' in line)
        self.assertEndsWith(self.launch(), 'Pellory is open already.')
        self.assertIsNone(first.poll())

    def test_a_server_that_cannot_start_opens_no_game(self):
        with socket.create_server(('127.0.0.1', self.port)):
            self.assertEndsWith(self.launch(), f'port {self.port}')

    def test_a_display_that_does_not_answer(self):
        self.assertEndsWith(self.launch(window=True, DISPLAY='/nowhere:0', XDG_RUNTIME_DIR=str(self.home)), "can't start")

    def test_a_window_that_cannot_be_made(self):
        self.assertEndsWith(self.launch(window=True, SDL_VIDEODRIVER='dummy'), "the window can't be made")


unittest.main()
