// What players win or buy, as the tables write it: "diamond:100|stuff:905,3|pet:10101,1".
#pragma once

#include "server/purse.h"

namespace server {

// Gives it all. The result names the new pets, gems, artifacts and buildings, for routes that show them.
BonDocument Grant(Call& call, const String& rewards);

// Into the mailbox, where the player takes it out. time: when he earned it.
void Send(BonDocument player, const String& rewards, const String& text, int time = Now());

void GainStuff(BonDocument player, int id, int count);  // refuses to take what is not there

}  // namespace server
