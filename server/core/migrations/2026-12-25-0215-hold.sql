-- Locks a record that is still as a certain transaction has left it, and fails if it is not.
create function hold(held text, version xid) returns void language plpgsql as $$
begin
  perform from record where id = held and xmin = version for no key update;
  if not found then
    raise serialization_failure using message = 'The record has changed meanwhile';
  end if;
end
$$;
