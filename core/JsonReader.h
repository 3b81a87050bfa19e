#pragma once

#include "core/JsonDocument.h"

#include <string_view>

// Reads what people and servers write, not only strict JSON. False for a broken text.
bool readJson(std::string_view text, JsonNode& root);
