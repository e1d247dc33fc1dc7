// Where the build keeps what tests read. Functions, so that no test is compiled anew in another checkout.
#pragma once

#include <string>

std::string CarpetaMuestra();  // the sample's installation; ends in "/"
std::string CarpetaPruebas();  // the sources of the running test program; doesn't
