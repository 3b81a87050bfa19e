"""What the makers have to tell: promotions for every place of the game that shows some."""
import json
import struct
import zlib

from frame import ADDRESSES, answer, command

ADDRESSES["promotion_address"] = "/api/"
SIZES = {"main_menu_promo_image": (300, 110), "artefact_promo_image": (120, 120), "episode_promo_image": (64, 56),
         "spring": (300, 110), "icon": (100, 100), "page": (200, 60), "page_small": (170, 60), "store": (130, 60),
         "store_small": (32, 32),
         "fullscreen_promo_background_image": (500, 180), "fullscreen_promo_logo_image": (200, 100)}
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


def describe_games(request):
    """Settings that tell of another game, with a button to its page and one to its store"""
    pictures = request.server + "/promotions/"
    buttons = [{"id": name, "type": kind, "click_uri": request.server + "/garden", "img_uri": f"{pictures}{name}_small.png",
                "img_uri2": f"{pictures}{name}.png"} for name, kind in {"page": 2, "store": 1}.items()]
    game = {"id": "garden", "banner_uri": pictures + "spring.png", "game_img": pictures + "spring.png",
            "icon": pictures + "icon.png", "desc1": "Another garden", "desc2": "Seeds, rain and patience",
            "buttons": buttons}
    return {"social_net_show_quorv_universe": 1, "social_net_universe_show_with": 0,
            "universe_baners": json.dumps({"ids": ["universe_1", "universe_2", "universe_3"]}),
            "universe_1": json.dumps(game), "universe_1_order": json.dumps({"banners": ["page", "store"]}),
            "universe_2": "{}", "universe_3": "{}"}


@command("start_game", signed=True)
def tell_banners(request):
    return (f'<Banners><banner id="spring" url="{request.server}/garden" '
            f'image="{request.server}/promotions/spring.png"/></Banners>')


@answer("GET", "/api/")
def tell_promotions(request):
    address = request.server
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
