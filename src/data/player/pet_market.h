// Pet fragments, and the market where players sell spare copies.
#pragma once

#include "core/reflect/base_data.h"

namespace game {

class SD_PetFragment;

class TD_PetFragment : public Base_TickData {
  TYPE(TD_PetFragment, Base_TickData)
  RECORD_KEY(psId)
  FIELD(psId, int);
  FIELD(psNum, int);

  Ref<SD_PetFragment> Seed() const;
  String Name() const;
  // Whether they make a pet: alone, with universal fragments, with diamonds.
  bool 可以兑换() const;
  bool 可以万能兑换() const;
  bool 可以花钻兑换() const;
};

// One offer.
class TD_PetExchangeSell : public Base_TickData {
  TYPE(TD_PetExchangeSell, Base_TickData)
  RECORD_KEY()
  FIELD(sellId, int);
  FIELD(uId, int);
  FIELD(sId, int);
  FIELD(pId, int);
  FIELD(num, int);
  FIELD(left, int);  // unsold ones: they come back with the diamonds
  FIELD(price, int);
  FIELD(sTime, int);  // offered
  FIELD(tTime, int);  // sold
  FIELD(tuId, int);   // buyer
  FIELD(commission, int);
  FIELD(status, int);
  FIELD(uName, String);
  FIELD(uAvatar, String);
};

class TD_PetExchange : public Base_TickData {
  TYPE(TD_PetExchange, Base_TickData)
  RECORD_KEY()
  FIELD(rTime, int);  // when the offers were last drawn
  FIELD(reSellIds, String);
  FIELD(reSells, Map<int, Ref<TD_PetExchangeSell>>);
  FIELD(mySellIds, String);
  FIELD(mySells, Map<int, Ref<TD_PetExchangeSell>>);
};

}  // namespace game
