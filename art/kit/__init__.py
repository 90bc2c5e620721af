"""Everything that the pictures are made of. See art/README.md."""
from .svg import *
from .words import JAPANESE, KOREAN, PLAIN, ROUND, THAI, text, width
from .icons import emoji, flag, icon, placed
from .pieces import *
from .bingo import *
from .people import avatar, friends, presenter, wexley
from .portraits import portrait, ring
from .powers import *
from .goods import *
from .offers import *
from .dialogs import celebration, dialog, reward_card
from .signs import *
from .collection import collectible
from .logo import logo
