-- Admins whom the owner lets manage private fields too. What stands there says how far all others get, which is as far as before.
update record set circle = coalesce(circle, '{}') || array[['OTHERS', 'MANAGE'], ['MANAGE', 'FIELD_ADMINS']]
  where kind = 'CustomField' and people is null;
