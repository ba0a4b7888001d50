// For the .cpp files of this folder.
#pragma once

// Rows carry the name under which documents tag them.
#define REGISTER_SEED(Class) REGISTER(Class, "kestrin.palu.data.sd." #Class)
