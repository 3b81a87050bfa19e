#include "core/Factory.h"
#include "ui/Dialog.h"
#include "ui/RegisterUi.h"

void registerUiDialogs()
{
    registerFactory<Dialog>("Dialog");
}
