/*
 * Runs one build from three arguments; exits with 2 on wrong usage and 1 when the build throws.
 */
#include <cstdio>

#include "bundle/bundle.h"

int main(int count, char** arguments) {
  if (count != 4) {
    std::fprintf(stderr, "bundle RESOURCES OUTPUT VERSION\n");
    return 2;
  }
  try {
    bundle::Make({arguments[1], arguments[2], arguments[3]});
  } catch (const std::exception& error) {
    std::fprintf(stderr, "bundle: %s\n", error.what());
    return 1;
  }
}
