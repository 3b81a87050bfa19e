"""The table in which players keep their saves."""
import base64
import hashlib
import subprocess

from frame import ADDRESSES, KEYS, Refusal, answer, memory

ADDRESSES["cloud_address"] = "/cloud"
SIGNATURE = "?sv=2012-02-12&sig=opens%2Fit"


def encipher(text):
    """As the game reads it: AES with a key made of its name, filled up with zeros."""
    data = text.encode() + bytes(-len(text) % 16)
    key = hashlib.md5(b"Quorvane").hexdigest()
    command = ["openssl", "enc", "-aes-128-cbc", "-K", key, "-iv", "0" * 32, "-nopad"]
    return base64.b64encode(subprocess.run(command, input=data, check=True, stdout=subprocess.PIPE).stdout).decode()


for table in ("QuorvaneFacebookSaves", "QuorvaneDebugSaves"):
    KEYS["social_net_cloud_sas_" + table] = encipher(SIGNATURE)


def check_signature(request):
    if "?" + request.query != SIGNATURE:
        raise Refusal(403, "wrong signature")


@answer("PUT", "/cloud/<entity>")
def keep(request, entity):
    check_signature(request)
    memory["cloud"][entity] = request.body.decode()
    return ""


@answer("GET", "/cloud/<entity>")
def give(request, entity):
    check_signature(request)
    if entity not in memory["cloud"]:
        raise Refusal(404, "no such entity")
    return memory["cloud"][entity]
