"""Facebook, where everybody logs in with one click."""
import json
import urllib.parse

from frame import ADDRESSES, KEYS, Refusal, answer, memory
from promotions import draw

ADDRESSES["facebook_address"] = "/facebook/"
ADDRESSES["facebook_login_address"] = "/facebook/login"
ADDRESSES["share_page_address"] = "/facebook/quorvane"
ADDRESSES["open_graph_address"] = "/open_graph.php"
ADDRESSES["banner_address"] = "/banners"
KEYS["facebook_account_id"] = KEYS.get("facebook_account_id") or "5150"
PLAYER = "10017"


@answer("GET", "/facebook/login")
def show_login(request):
    fields = request.fields
    if fields["client_id"] != KEYS["facebook_account_id"] or fields["response_type"] != "token":
        raise Refusal(400, "unknown game")
    token = f"short{len(memory['facebook_tokens']) + 1}"
    memory["facebook_tokens"][token] = PLAYER
    state = urllib.parse.quote(fields["state"])
    return (f"<!doctype html><title>Facebook</title><h1>Quorvane wants to know you</h1>"
            f"<p><a href='{fields['redirect_uri']}#access_token={token}&amp;state={state}'>Allow</a></p>"
            f"<p><a href='{fields['redirect_uri']}?error=access_denied&amp;state={state}'>Refuse</a></p>")


def find_player(token):
    player = memory["facebook_tokens"].get(token)
    if not player:
        raise Refusal(400, json.dumps({"error": {"message": "The login has expired", "code": 2500}}))
    return player


@answer("GET", "/facebook/me")
def tell_player(request):
    return {"id": find_player(request.fields.get("access_token"))}


@answer("POST", "/facebook/oauth/access_token")
def extend_login(request):
    fields = dict(urllib.parse.parse_qsl(request.body.decode()))
    if fields["client_secret"] != KEYS["facebook_secret"] or fields["client_id"] != KEYS["facebook_account_id"]:
        raise Refusal(403, "unknown game")
    token = fields["fb_exchange_token"].replace("short", "long")
    memory["facebook_tokens"][token] = find_player(fields["fb_exchange_token"])
    return {"access_token": token}


@answer("GET", "/facebook/me/likes/<page>")
def tell_likes(request, page):
    find_player(request.fields.get("access_token"))
    return {"data": [{"id": page}]}


@answer("GET", "/facebook/me/<kind>")
def post(request, kind):
    player = find_player(request.fields.pop("access_token", ""))
    number = str(len(memory["facebook_posts"]) + 1)
    memory["facebook_posts"][number] = {"player": player, "kind": kind, **request.fields}
    return {"id": number}


# What posts lead to

@answer("GET", "/facebook/quorvane")
def show_shared_page(_):
    return "<!doctype html><title>Quorvane</title><h1>Somebody has found something</h1>"


@answer("GET", "/open_graph.php")
def describe_post(request):
    kind, name = request.fields["type"], request.fields["id"]
    return (f"<!doctype html><meta property='og:type' content='{kind}'><meta property='og:title' content='{name}'>"
            f"<title>{name}</title>")


@answer("GET", "/banners/.*")
def send_banner(_):
    return draw(200, 200)
