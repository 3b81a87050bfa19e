"""What the makers have to tell: promotions for every place of the game that shows some."""
import struct
import zlib

from frame import ADDRESSES, answer, command

ADDRESSES["promotion_address"] = "/api/"
SIZES = {"main_menu_promo_image": (300, 110), "artefact_promo_image": (120, 120), "episode_promo_image": (64, 56),
         "spring": (300, 110), "fullscreen_promo_background_image": (500, 180), "fullscreen_promo_logo_image": (200, 100)}
PLACES = {"main_menu": ["main_menu_promo_image"], "artefact": ["artefact_promo_image"],
          "episodes_all": ["episode_promo_image"],
          "fullscreen": ["fullscreen_promo_background_image", "fullscreen_promo_logo_image"]}
TEXTS = {"artefact_promo_header": "A lamp from afar", "episode_promo_header": "Another garden",
         "episode_promo_body": "Seeds, rain and patience", "body": "Another garden awaits you."}


def draw(width, height):
    """A PNG picture: evening sky"""
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    rows = b"".join(b"\0" + bytes((40 + 160 * y // height, 60 + 60 * y // height, 140)) * width for y in range(height))
    return (b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", width, height, 8, 2, 0, 0, 0)) +
            chunk(b"IDAT", zlib.compress(rows)) + chunk(b"IEND", b""))


def get_address(request):
    return "http" + "s" * request.is_secure + "://" + request.headers["Host"]


@command("start_game", signed=True)
def tell_banners(request):
    address = get_address(request)
    return f'<Banners><banner id="spring" url="{address}/garden" image="{address}/promotions/spring.png"/></Banners>'


@answer("GET", "/api/")
def tell_promotions(request):
    address = get_address(request)
    texts = [{"type": "text", "name": name, "text": text} for name, text in TEXTS.items()]
    link = {"type": "url", "name": "promo_link", "url": address + "/garden", "game_id": "garden"}
    return {"promo": [{"id": number, "promo_type": place, "vertical_priority": 1, "horizontal_priority": 1,
                       "content": texts + [link] + [{"type": "file", "name": name, "version": 1,
                                                     "path": address + "/promotions/", "filename": name + ".png"}
                                                    for name in names]}
                      for number, (place, names) in enumerate(PLACES.items(), 1)]}


@answer("GET", "/promotions/<name>.png")
def send_picture(_, name):
    return draw(*SIZES[name])


@answer("GET", "/garden")
def show_garden(_):
    return "<!doctype html><title>Another garden</title><h1>Another garden</h1>"
