// All scripts together become one module, hotfix.dll.bytes. Beside it lies which of its lines come from which
// file, so that faults can be found.
#include <algorithm>

#include "pack/packer.h"
#include "pack/text.h"

namespace pack {

void PlanScripts(const std::vector<Source>& sources, Plan& plan) {
  std::string module, symbols;
  auto line = [&] { return std::ranges::count(module, '\n') + 1; };
  for (const Source& source : sources) {
    if (!source.path.ends_with(".lua")) continue;
    symbols += std::to_string(line() + 1) + " " + source.path + "\n";
    // Locals of one file stay unknown to the others.
    module += "do\n" + source.bytes + "\nend\n";
  }
  if (module.empty()) return;
  for (const auto& [key, bytes] : {std::pair("hotfix.dll.bytes", module), {"hotfix.pdb.bytes", symbols}}) {
    plan.Add({key, "scripts", Hash(bytes), [bytes = bytes] { return Made{bytes, {}}; }});
  }
}

}  // namespace pack
