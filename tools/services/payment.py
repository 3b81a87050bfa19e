"""The payment service: its catalogue, and the page on which a player pays. What is paid there appears as a receipt that
the game server reports until the game has confirmed it."""
import json

from frame import ADDRESSES, KEYS, Refusal, answer, command, memory

ADDRESSES["payment_address"] = "/payment/merchant/"
ADDRESSES["payment_page_address"] = "/payment/paystation2/"
KEYS["payment_project"] = KEYS.get("payment_project") or "24157"
KEYS["payment_merchant"] = KEYS.get("payment_merchant") or "18022"

PRICES = {"mana200": 0.99, "mana450": 1.99, "mana1000": 3.99, "mana3000": 9.99, "mana10000": 24.99, "mana30000": 49.99,
          "x2_mana1000": 3.99, "x2_mana3000": 9.99, "x2_mana10000": 24.99, "x2_mana30000": 49.99,
          "mana_unlimited": 39.99, "mana_unlimited_sale": 19.99, "inappStarterKit": 1.99, "noads": 2.99,
          "bonus_mana1000": 2.99, "bonus_mana3000": 7.99, "inapp_pentagram": 4.99, "inapp_bonuspack": 1.99,
          "inapp_hint3": 0.99, "inappHint3": 0.99}


def check_merchant(request):
    if request.headers.get("Authorization") != "Basic " + KEYS["payment_credential"]:
        raise Refusal(401, "unknown merchant")


@answer("GET", "/payment/merchant/projects/<project>/virtual_items/items")
def list_items(request, project):
    check_merchant(request)
    if project != KEYS["payment_project"]:
        raise Refusal(404, "unknown project")
    return [{"id": number, "sku": sku, "enabled": True, "disposable": True, "default_currency": "USD",
             "prices": {"USD": price}} for number, (sku, price) in enumerate(PRICES.items(), 1)]


@answer("POST", "/payment/merchant/merchants/<merchant>/token")
def open_payment(request, merchant):
    check_merchant(request)
    order = json.loads(request.body)
    item, = order["purchase"]["virtual_items"]["items"]
    if merchant != KEYS["payment_merchant"] or str(order["settings"]["project_id"]) != KEYS["payment_project"]:
        raise Refusal(404, "unknown merchant or project")
    if item["sku"] not in PRICES or item["amount"] != 1:
        raise Refusal(422, "no such item")
    token = f"token{len(memory['tokens']) + 1}"
    memory["tokens"][token] = {"user": order["user"]["id"]["value"], "sku": item["sku"]}
    return {"token": token}


def find_order(request):
    order = memory["tokens"].get(request.fields.get("access_token"))
    if not order:
        raise Refusal(403, "unknown token")
    return order


@answer("GET", "/payment/paystation2/")
def show_page(request):
    order = find_order(request)
    return (f"<!doctype html><title>Pay</title><h1>{order['sku']}</h1><p>{PRICES[order['sku']]} USD</p>"
            f"<p><a href='pay?access_token={request.fields['access_token']}'>Pay now</a></p>")


def take_money(order):
    purchases = memory["purchases"]
    purchases[f"{700001 + len(purchases)}"] = {**order, "approved": False}


@answer("GET", "/payment/paystation2/pay")
def pay(request):
    take_money(find_order(request))
    return "<!doctype html><title>Paid</title><h1>Thank you!</h1><p>The game has it in a moment.</p>"


@command("ask_xsolla_items")
def tell_purchases(request):
    user = ".".join(request.fields[name] for name in ("udid", "game_id", "game_type"))
    memory["players"]["last"] = user
    own = {receipt: purchase for receipt, purchase in memory["purchases"].items() if purchase["user"] == user}
    confirmed = [receipt for receipt in json.loads(request.fields.get("list", "{}")) if receipt in own]
    for receipt in confirmed:
        own[receipt]["approved"] = True
    news = {receipt: purchase["sku"] for receipt, purchase in own.items() if not purchase["approved"]}
    memory["reports"]["count"] = memory["reports"].get("count", 0) + bool(news)
    return {"list": news, "approved": {receipt: own[receipt]["sku"] for receipt in confirmed}}


# For tests: /control/pay?sku=mana200, by whoever has asked last

@answer("GET", "/control/pay")
def pay_at_once(request):
    take_money({"user": memory["players"]["last"], "sku": request.fields["sku"]})
    return ""


@answer("GET", "/control/reports")
def count_reports(_):
    return str(memory["reports"].get("count", 0))


@answer("GET", "/control/unconfirmed")
def count_unconfirmed(_):
    return str(sum(not purchase["approved"] for purchase in memory["purchases"].values()))
