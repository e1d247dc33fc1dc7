// Stops the program for a developer.
#pragma once

namespace plataforma {

void ParaEnDepurador();  // at a breakpoint when a debugger is attached; goes on at once without one

}  // namespace plataforma
