#pragma once

#include "core/JsonDocument.h"

std::string writeJson(const JsonNode& node, const std::string& indent);    // "": all on one line
