"""Shows names, angles, references and four-letter codes in gdb as a person reads them; ./run --debug loads it.

For a code that is kept as a plain number there is a function: print $id4(evento)
"""
import gdb
import gdb.printing


def letras(numero):
    return ''.join(chr(numero >> bits & 0xff) for bits in (24, 16, 8, 0)).rstrip('\0')


class Texto:
    """A value that is shown as one text."""

    def __init__(self, texto):
        self.texto = texto

    def to_string(self):
        return self.texto


def nombre32(valor):
    return Texto('"%s"' % valor['letras']['_M_elems'].string('latin-1').split('\0')[0])


def angulo(valor):
    return Texto('%.1f degrees' % (int(valor) * 360 / 2**32))


def ref(valor):
    objetivo = valor['objetivo']
    if not int(objetivo):
        return Texto('null')
    return Texto('(%s*) %s' % (valor.type.strip_typedefs().template_argument(0), objetivo))


def busca(valor):
    tipo = valor.type.unqualified()
    nombre = tipo.name or ''
    if nombre == 'Angulo':  # an alias: its own type is any number's
        return angulo(valor)
    nombre = tipo.strip_typedefs().name or ''
    if nombre == 'Nombre32':
        return nombre32(valor)
    return ref(valor) if nombre.startswith('Ref<') else None


class Id4(gdb.Function):
    def __init__(self):
        super().__init__('id4')

    def invoke(self, numero):
        return letras(int(numero))


gdb.pretty_printers.append(busca)
Id4()
