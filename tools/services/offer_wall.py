"""The offer wall: a page on which a player earns mana, which the game server hands out once."""
from frame import ADDRESSES, KEYS, Refusal, answer, command, memory

ADDRESSES["offer_wall_address"] = "/offers/dispatch/"
MANA = 25    # for one task


@answer("GET", "/offers/dispatch/<campaign>")
def show_wall(request, campaign):
    if campaign != KEYS["offer_wall_campaign"]:
        raise Refusal(404, "unknown campaign")
    return (f"<!doctype html><title>Offers</title><h1>Earn mana</h1>"
            f"<p><a href='/offers/done?sid={request.fields['sid']}'>Tell us what you like: {MANA} mana</a></p>")


@answer("GET", "/offers/done")
def finish_task(request):
    player = request.fields["sid"]
    memory["credits"][player] = memory["credits"].get(player, 0) + MANA
    return "<!doctype html><title>Done</title><h1>Thank you!</h1>"


@command("get_ads_reward")
def hand_out(request):
    return str(memory["credits"].pop(request.fields["udid"], 0))
