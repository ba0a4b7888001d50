/*
 * Replaces forbidden words in input fields once editing ends.
 */
#include "ui/widgets/word_filter.h"

#include "core/sensitive_words.h"
#include "engine/tree/node.h"
#include "engine/widgets/input_field.h"

namespace game {

REGISTER(SensitiveWordSubstitution, "SensitiveWordSubstitution")

void SensitiveWordSubstitution::Created() {
  // The fields are gathered once, hidden ones included, so a field added below later is not
  // filtered.
  for (InputField* field : Owner().GetAllBelow<InputField>(Node::Which::All)) {
    field->onEndEdit.Add(Handler<const String&>(field, [field](const String& text) {
      field->SetText(DataManager_Sensitiveword::instance()->替换敏感词(text));
    }));
  }
}

}  // namespace game
