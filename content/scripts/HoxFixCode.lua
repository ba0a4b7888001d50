-- Shows that updated scripts run.
local Abc = class "HoxFixCode.Abc"

Abc.abc = method("int,string", function(self, abc, def)
  Log(11)
end)
