/*
 * Keeps the device's list of accounts in a saved file, while their secrets go to the credential
 * store. ReadAccounts joins the two halves, and WriteAccounts parts them again on copies, so the
 * records that the caller holds keep their secrets. A store entry is found by platform, kind and
 * owner, so these three must be the same when it is saved, loaded and forgotten.
 */
#include "login/accounts/account.h"

#include "core/save/save_data.h"
#include "login/accounts/account_panel.h"
#include "platform/credentials.h"

namespace game {

REGISTER(AccountSaveData, "AccountSaveData")

namespace {

constexpr const char* kFile = "accounts";

// One name for each secret of an account.
struct Secret {
  String AccountSaveData::* field;
  const char* kind;
  String AccountSaveData::* owner;
};
// The token belongs to the platform's id, the password to the username. A JQ account's token is
// stored under "JQ auth".
const Secret kSecrets[] = {{&AccountSaveData::password, "", &AccountSaveData::username},
                           {&AccountSaveData::auth, " auth", &AccountSaveData::id}};

String Store(const AccountSaveData& account, const Secret& secret) {
  return Concat(account.platform, secret.kind);
}

void Reveal(AccountSaveData& account) {
  for (const Secret& secret : kSecrets) {
    String& value = account.*secret.field;
    String stored = platform::LoadCredential(Store(account, secret), account.*secret.owner);
    // An older client kept it in the file.
    if (stored.IsNone() && !value.IsEmpty()) {
      platform::SaveCredential(Store(account, secret), account.*secret.owner, value);
    } else {
      // The store wins over whatever the file held.
      value = stored.IsNone() ? String("") : stored;
    }
  }
}

Ref<AccountSaveData> WithoutSecrets(const AccountSaveData& account) {
  auto plain = New<AccountSaveData>();
  // Goes through the reflected fields, so a newly declared FIELD is saved without a change here.
  for (const Field& field : account.GetType().Fields()) field.type->copy(field.At(*plain), field.At(account));
  for (const Secret& secret : kSecrets) {
    const String& value = account.*secret.field;
    // An empty secret leaves the store's present entry as it is.
    if (!value.IsEmpty()) platform::SaveCredential(Store(account, secret), account.*secret.owner, value);
    (*plain).*secret.field = "";
  }
  return plain;
}

}  // namespace

AccountList ReadAccounts() {
  AccountList accounts = AccountList::NewEmpty();
  for (const Ref<AccountSaveData>& account : SaveData::LoadObjPersistent<AccountList>(kFile)) {
    if (!account || account->showName.IsEmpty()) continue;
    Reveal(*account);
    accounts.Add(account);
  }
  return accounts;
}

void WriteAccounts(AccountList accounts) {
  // Later logins come first: 200 goes before 100.
  accounts.Sort([](const auto& a, const auto& b) { return a->lastLogin > b->lastLogin; });
  AccountList plain = AccountList::NewEmpty();
  for (const Ref<AccountSaveData>& account : accounts) plain.Add(WithoutSecrets(*account));
  SaveData::SaveObjPersistent(kFile, plain);
}

void RemoveGuests(AccountList accounts) {
  // Runs backwards, so that a removal doesn't shift the rows still to be looked at.
  for (int i = accounts.Count(); i-- > 0;) {
    if (!accounts[i]->IsGuest()) continue;
    ForgetSecrets(*accounts[i]);
    accounts.RemoveAt(i);
  }
}

void ForgetSecrets(const AccountSaveData& account) {
  for (const Secret& secret : kSecrets)
    platform::RemoveCredential(Store(account, secret), account.*secret.owner);
}

void AccountSaveData::Login(LoginDone done) {
  // A stand-by function, so that done can be called below without a test.
  if (!done) done = [](const Ref<AccountSaveData>&, bool) {};
  Ref<AccountSaveData> self = this;
  if (platform == "Kestrin") {
    KestrinUI::Show(self, std::move(done));
  } else if (platform == "JQ") {
    TollvaneUI::Show(self, std::move(done));
  } else {
    // No panel opens here, and done runs before Login returns: "Guest" gives true, a channel's
    // number gives false.
    done(self, IsGuest());
  }
}

}  // namespace game
