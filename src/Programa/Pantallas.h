// Which screens the program has.
#pragma once

class GestorAplicacion;

void CreaPantallas(GestorAplicacion& aplicacion);
