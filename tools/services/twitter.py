"""Twitter, which checks every signature."""
import base64
import hashlib
import hmac
import re
import urllib.parse

from frame import ADDRESSES, KEYS, Refusal, answer, memory

ADDRESSES["twitter_address"] = "/twitter"
PLAYER = {"user_id": "38", "screen_name": "wren"}


def quote(text):
    return urllib.parse.quote(text, safe="-._~")


def check(request):
    """The parameters of a request that is signed by the game and, once there is a login, by the player."""
    header = request.headers.get("Authorization", "")
    protocol = {name: urllib.parse.unquote(value) for name, value in re.findall(r'(oauth_\w+)="([^"]*)"', header)}
    fields = {**request.fields, **dict(urllib.parse.parse_qsl(request.body.decode(), keep_blank_values=True))}
    secret = memory["twitter_tokens"].get(protocol.get("oauth_token"), "")

    signature = protocol.pop("oauth_signature", "")
    scheme = "https" if request.is_secure else "http"
    address = f"{scheme}://{request.headers['Host']}{request.path}"
    parameters = "&".join(f"{quote(name)}={quote(value)}" for name, value in sorted({**protocol, **fields}.items()))
    text = "&".join(map(quote, (request.method, address, parameters)))
    key = quote(KEYS["twitter_secret"]) + "&" + quote(secret)
    if signature != base64.b64encode(hmac.new(key.encode(), text.encode(), hashlib.sha1).digest()).decode():
        raise Refusal(401, "wrong signature")
    if memory["twitter_nonces"].setdefault(protocol["oauth_nonce"], text) is not text:
        raise Refusal(401, "this request came before")
    return protocol, fields


def make_token():
    token = f"token{len(memory['twitter_tokens']) + 1}"
    memory["twitter_tokens"][token] = "secret-of-" + token
    return f"oauth_token={token}&oauth_token_secret=secret-of-{token}"


@answer("POST", "/twitter/oauth/request_token")
def start_login(request):
    protocol, _ = check(request)
    reply = make_token()
    memory["twitter_logins"][reply.split("&")[0].partition("=")[2]] = protocol["oauth_callback"]
    return reply + "&oauth_callback_confirmed=true"


@answer("GET", "/twitter/oauth/authenticate")
def show_login(request):
    token = request.fields["oauth_token"]
    back = memory["twitter_logins"].get(token)
    if not back:
        raise Refusal(403, "unknown login")
    return (f"<!doctype html><title>Twitter</title><h1>Quorvane wants to tweet for you</h1>"
            f"<p><a href='{back}&amp;oauth_token={token}&amp;oauth_verifier=verified'>Allow</a></p>"
            f"<p><a href='{back}&amp;denied={token}'>Refuse</a></p>")


@answer("POST", "/twitter/oauth/access_token")
def finish_login(request):
    _, fields = check(request)
    if fields["oauth_verifier"] != "verified":
        raise Refusal(401, "not allowed")
    return make_token() + "".join(f"&{name}={value}" for name, value in PLAYER.items())


@answer("POST", "/twitter/1.1/statuses/update.json")
def post(request):
    _, fields = check(request)
    number = str(len(memory["tweets"]) + 1)
    memory["tweets"][number] = fields["status"]
    return {"id": number}


@answer("POST", "/twitter/1.1/friendships/create.json")
def follow(request):
    _, fields = check(request)
    memory["followed"][fields["screen_name"]] = True
    return {"screen_name": fields["screen_name"]}


@answer("GET", "/twitter/1.1/friendships/lookup.json")
def tell_friend(request):
    _, fields = check(request)
    return {"relationship": {"target": {"followed_by": memory["followed"].get(fields["screen_name"], False)}}}


@answer("POST", "/twitter/1.1/friendships/update.json")
def notify(request):
    _, fields = check(request)
    return {"relationship": {"target": {"screen_name": fields["screen_name"]}}}
