"""The game's own server: settings, mana for everybody, and what it is told about the game."""
from frame import GAME_SERVER, answer, command, memory, run_command
from promotions import describe_games

SETTINGS = {"social_net_cloud_enabled": 1, "config_update_time": 3600}

answer("POST", GAME_SERVER)(run_command)    # statistics with a form


@command("get_config", signed=True)
def tell_settings(request):
    settings = {**SETTINGS, **describe_games(request), **memory["settings"]}
    return "".join(f"{key} {value}\n" for key, value in settings.items())


@command("reward", signed=True)
def tell_reward(request):
    return str(memory["rewards"].get(request.fields["udid"], 0))    # in all, since the first


@command("set_token", signed=True)
def set_token(_):
    return ""


@command("stat", signed=True)
def count(request):
    event = request.fields["event"]
    memory["statistics"][event] = memory["statistics"].get(event, 0) + 1
    return ""


@command("check_email")
def tell_subscription(request):
    return str(int(request.fields["udid"] in memory["subscribers"]))


# For tests: /control/grant?mana=50&udid=win32, /control/subscribe?udid=win32, /control/setting?key=price_shop_hint1&value=5

@answer("GET", "/control/grant")
def grant(request):
    player = request.fields["udid"]
    memory["rewards"][player] = memory["rewards"].get(player, 0) + int(request.fields["mana"])
    return ""


@answer("GET", "/control/subscribe")
def subscribe(request):
    memory["subscribers"][request.fields["udid"]] = True
    return ""


@answer("GET", "/control/setting")
def change_setting(request):
    memory["settings"][request.fields["key"]] = request.fields["value"]
    return ""
