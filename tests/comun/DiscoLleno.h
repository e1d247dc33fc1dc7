// While it lives no file may grow past 100 bytes, which fails as a full disk does.
#pragma once

#include <sys/resource.h>

#include <csignal>

class DiscoLleno {
 public:
  DiscoLleno() {
    std::signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &antes);
    const rlimit corto{100, antes.rlim_max};
    setrlimit(RLIMIT_FSIZE, &corto);
  }
  ~DiscoLleno() { setrlimit(RLIMIT_FSIZE, &antes); }
  DiscoLleno(const DiscoLleno&) = delete;

 private:
  rlimit antes;
};
