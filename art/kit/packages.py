"""Where the icons, flags and fonts lie: npm packages, installed once for all checkouts by the versions of the lock file."""
import fcntl
import hashlib
import os
import shutil
import subprocess
from pathlib import Path

ART = Path(__file__).resolve().parent.parent
CACHE = Path(os.environ.get('PELLORY_ART_CACHE') or Path.home() / '.cache/pellory-art')


def _installed():
    lock = ART / 'package-lock.json'
    folder = CACHE / f'packages-{hashlib.sha256(lock.read_bytes()).hexdigest()[:12]}'
    CACHE.mkdir(parents=True, exist_ok=True)
    with open(CACHE / 'packages.lock', 'w') as one_at_a_time:
        fcntl.flock(one_at_a_time, fcntl.LOCK_EX)
        if not (folder / 'complete').exists():
            shutil.rmtree(folder, ignore_errors=True)
            folder.mkdir()
            for name in ('package.json', 'package-lock.json'):
                shutil.copy(ART / name, folder)
            print('Fetching icons, flags and fonts from npm.', flush=True)
            soon = ['--fetch-retry-mintimeout=1000', '--fetch-retry-maxtimeout=5000']     # without a network, npm would try for a minute
            if subprocess.run(['npm', 'ci', '--no-audit', '--no-fund', '--silent', *soon], cwd=folder).returncode:
                raise SystemExit('The icons, flags and fonts from npm are missing and could not be fetched. Connect to the network and start again.')
            (folder / 'complete').touch()
    return folder / 'node_modules'


MODULES = _installed()
FONTS = MODULES / '@expo-google-fonts'
ICONS = MODULES / '@iconify-json/fluent-emoji/icons.json'
FLAGS = MODULES / 'flag-icons/flags/4x3'
