#pragma once

// Where players write to the makers: "support_url" of the services.
bool hasSupportPage();
void openSupportPage();    // which learns which game they play
