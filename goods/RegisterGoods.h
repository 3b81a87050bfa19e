#pragma once

// Makes all kinds of goods known to the data file.
void registerGoods();
