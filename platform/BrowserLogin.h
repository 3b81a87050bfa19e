#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

struct LoginVisit;

// A login in the system's browser. The network sends the browser back to an address of this machine, with a number that
// nobody else can know.
class BrowserLogin
{
public:
    using Fields = std::map<std::string, std::string>;

    BrowserLogin();
    BrowserLogin(const BrowserLogin&) = delete;
    ~BrowserLogin();    // from now on the login doesn't count

    const std::string& getAddress() const { return address; }
    const std::string& getState() const { return state; }

    // Hears on the main thread the field that is wanted, once the browser comes back with it, with the state and with
    // what else is expected. "": the player has refused. Nothing: they have let the time pass. False when this machine
    // can't wait for a browser now.
    using Listener = std::function<void(const std::optional<std::string>& value)>;
    [[nodiscard]] bool wait(const std::string& wanted, const Fields& expected, const Listener& done,
                            std::chrono::milliseconds limit = std::chrono::minutes(10));

private:
    std::string address, state;
    std::shared_ptr<LoginVisit> visit;    // null when this machine lets nobody listen
};
