#include <benchmark/benchmark.h>

#include "engine/log_output.h"
#include "engine/sound/mixer.h"

int main(int count, char** arguments) {
  engine::WriteLogToErrors(false);
  benchmark::Initialize(&count, arguments);
  if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
  benchmark::RunSpecifiedBenchmarks();
  engine::Mixer::Close();  // its thread would outlive the program's static data
}
