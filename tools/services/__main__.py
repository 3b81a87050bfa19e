#!/usr/bin/env python3
"""Stand-ins for all servers that the game talks to, on this machine alone."""
import argparse
import importlib
import pathlib
import ssl
import subprocess
import tempfile

import frame

for module in sorted(pathlib.Path(__file__).parent.glob("[!_]*.py")):
    importlib.import_module(module.stem)    # each adds its answers


def make_certificate(folder):
    """One that only who is told of it trusts."""
    certificate, key = f"{folder}/certificate.pem", f"{folder}/key.pem"
    subprocess.run(["openssl", "req", "-x509", "-newkey", "rsa:2048", "-nodes", "-days", "30", "-subj", "/CN=localhost",
                    "-addext", "subjectAltName=DNS:localhost", "-keyout", key, "-out", certificate],
                   check=True, stderr=subprocess.DEVNULL)
    return certificate, key


def write_settings(path, base):
    addresses = {key: base + place for key, place in frame.ADDRESSES.items()}
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text("".join(f"{key} {value}\n" for key, value in {**frame.KEYS, **addresses}.items()))


def main():
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("--port", type=int, default=8400, help="0: any that is free")
    parser.add_argument("--file", type=pathlib.Path, default="build/services.txt", help="the services file for the game")
    parser.add_argument("--tls", action="store_true", help="https:// with a certificate of its own")
    options = parser.parse_args()

    with frame.Server(("127.0.0.1", options.port), frame.Handler) as server:
        start = f"QUORVANE_SERVICES={options.file.resolve()}"
        if options.tls:
            folder = tempfile.TemporaryDirectory()    # goes with the program
            certificate, key = make_certificate(folder.name)
            context = ssl.SSLContext(ssl.PROTOCOL_TLS_SERVER)
            context.load_cert_chain(certificate, key)
            server.socket = context.wrap_socket(server.socket, server_side=True)
            start += f" SSL_CERT_FILE={certificate}"
        base = f"{'https' if options.tls else 'http'}://localhost:{server.server_address[1]}"
        write_settings(options.file, base)
        print(f"{base} answers. Start the game against it:\n{start} ./play", flush=True)
        try:
            server.serve_forever()
        except KeyboardInterrupt:
            pass
        finally:
            frame.ending.set()


main()
