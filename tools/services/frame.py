"""What all stand-ins share: their addresses, their memory, and the troubles that a network has.

A service is a module beside this one. It names its addresses in ADDRESSES and answers with functions:

    ADDRESSES["news_address"] = "/news/"        the game finds it under this key of its services file

    @answer("GET", "/news/<topic>")
    def tell_news(request, topic):
        return {"topic": topic}                 a text, bytes, or what becomes JSON; raise Refusal for anything but 200

The game server is one script with many commands: @command("get_news"), and @command("get_news", signed=True) for those
that carry a signature.
"""
import hashlib
import json
import os
import pathlib
import re
import ssl
import threading
import urllib.parse
from collections import defaultdict
from http.server import BaseHTTPRequestHandler, ThreadingHTTPServer

SHIPPED_KEYS = pathlib.Path(__file__).resolve().parents[2] / "data/data/services.txt"
GAME_SERVER = "/quorvane/stats.php"
TROUBLES = {"fail", "hang", "slow", "cut", "garbage", "close"}
SLOWNESS = 3    # seconds

ADDRESSES = {"game_server_address": GAME_SERVER}
KEYS = {}    # of the services file: those that come with the game, and what a module adds
memory = defaultdict(dict)    # shared by all services: memory["purchases"]...
lock = threading.RLock()    # held while a service answers

routes = []    # method, pattern, function
commands = {}    # name: function, whether signed
troubles = []    # what the next requests meet: {"on", "how", "times"}
journal = []    # all that was asked: {"method", "address", "body", "status"}
ending = threading.Event()


class Refusal(Exception):
    def __init__(self, status, text=""):
        super().__init__(text)
        self.status = status


class Request:
    def __init__(self, method, address, headers, body, is_secure=False):
        self.method, self.address, self.headers, self.body = method, address, headers, body
        self.is_secure = is_secure
        self.path, _, self.query = address.partition("?")
        self.server = f"http{'s' * is_secure}://{headers['Host']}"    # as the game knows it
        self.fields = dict(urllib.parse.parse_qsl(self.query, keep_blank_values=True))


def read_settings(path):
    lines = (line.partition(" ") for line in path.read_text(encoding="utf-8").splitlines())
    return {key: value for key, _, value in lines if key}


KEYS.update(read_settings(SHIPPED_KEYS))


def answer(method, path):
    """Makes a function answer requests for a path, in which <name> stands for any text without a slash."""
    pattern = re.compile(re.sub(r"<\w+>", "([^/]*)", path))

    def register(function):
        routes.append((method, pattern, function))
        return function
    return register


def command(name, signed=False):
    def register(function):
        commands[name] = function, signed
        return function
    return register


@answer("GET", GAME_SERVER)
def run_command(request):
    function, signed = commands.get(request.fields.get("cmd"), (None, False))
    if not function:
        raise Refusal(404, "no such command")
    if signed:
        check_signature(request)
    return function(request)


def check_signature(request):
    text, _, signature = ("?" + request.query).rpartition("&sig=")
    if signature != hashlib.md5((text + KEYS.get("game_server_salt", "")).encode()).hexdigest():
        raise Refusal(403, "wrong signature")


def find_answer(request):
    for method, pattern, function in routes:
        match = pattern.fullmatch(request.path)
        if match and method == request.method:
            return function(request, *match.groups())
    raise Refusal(404, "nobody answers here")


# For tests: /control/trouble?on=ask_xsolla&how=cut&times=3, /control/journal, /control/memory, /control/reset

@answer("GET", "/control/trouble")
def make_trouble(request):
    how = request.fields["how"]
    if how not in TROUBLES:
        raise Refusal(400, "how: " + ", ".join(sorted(TROUBLES)))
    troubles.append({"on": request.fields.get("on", ""), "how": how, "times": int(request.fields.get("times", 1))})
    return troubles


@answer("GET", "/control/journal")
def tell_journal(_):
    return journal


@answer("GET", "/control/memory")
def tell_memory(_):
    return memory


@answer("GET", "/control/reset")
def reset(_):
    for collection in (troubles, journal, memory):
        collection.clear()
    return ""


def meet_trouble(address):
    for trouble in troubles:
        if trouble["on"] in address and trouble["times"] > 0:
            trouble["times"] -= 1
            return trouble["how"]
    return None


class Handler(BaseHTTPRequestHandler):
    def handle_request(self):
        body = self.rfile.read(int(self.headers.get("Content-Length", 0)))
        request = Request(self.command, self.path, self.headers, body, isinstance(self.connection, ssl.SSLSocket))
        with lock:
            is_control = request.path.startswith("/control/")
            trouble = None if is_control else meet_trouble(request.address)
            status, reply = (500, b"") if trouble == "fail" else self.ask(request)
            if not is_control:
                journal.append({"method": request.method, "address": request.address, "status": status,
                                "body": body.decode(errors="replace"), "trouble": trouble})
        if trouble == "hang":
            ending.wait()
        elif trouble == "slow":
            ending.wait(SLOWNESS)
        elif trouble == "garbage":
            reply = os.urandom(2000)
        elif trouble == "close":
            return    # without a word
        self.send(status, reply, trouble == "cut")

    do_GET = do_POST = do_PUT = do_DELETE = handle_request

    @staticmethod
    def ask(request):
        try:
            reply = find_answer(request)
        except Refusal as refusal:
            return refusal.status, str(refusal).encode()
        if not isinstance(reply, (str, bytes)):
            reply = json.dumps(reply)
        return 200, reply.encode() if isinstance(reply, str) else reply

    def send(self, status, reply, cut):
        self.send_response(status)
        self.send_header("Content-Type", "text/html" if reply.startswith(b"<") else "application/json")
        self.send_header("Content-Length", str(len(reply) + cut))
        self.end_headers()
        self.wfile.write(reply[:len(reply) // 2] if cut else reply)

    def log_message(self, *_):
        pass    # the journal has it


class Server(ThreadingHTTPServer):
    daemon_threads = True

    def handle_error(self, *_):
        pass    # a game that was killed hangs up in the middle of a request
