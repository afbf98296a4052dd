/*
 * Ties the shop's data, which has no fields, to its window id and declares its registration.
 */
#pragma once

#include "ui/windows/WindowData.h"

namespace Preview {

struct ShopData : WindowData<WindowId::ShopWindow> {};
void AddShopWindow(ModuleManager& modules);

}
