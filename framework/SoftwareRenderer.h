#pragma once

// Without a graphics card every pixel takes its time, so there only what has changed is drawn and shown. Whether that
// is so here, and the window can show parts.
bool canShowParts();
