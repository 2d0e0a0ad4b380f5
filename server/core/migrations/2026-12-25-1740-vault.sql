-- What people keep in their vaults. All that says something is encrypted on their devices, and no key that opens it is here. None of it
-- is a record: so no search, history, export or console finds it.
create table vault_profile (
  account text primary key references account on delete cascade,
  public_key text not null,
  doc jsonb not null -- a VaultPasswordCopy
);

-- What each recovery key opens that its owner may have kept. Once they have confirmed one, the others go.
create table vault_recovery_copy (
  account text not null references account on delete cascade,
  version int not null,
  is_confirmed boolean not null default false,
  doc jsonb not null, -- a VaultRecoveryCopy
  primary key (account, version)
);

create table vault_recovery_request (
  id text primary key default gen_random_uuid()::text,
  account text not null references account on delete cascade,
  workspace text not null, -- whose administrators decide
  status text not null default 'PENDING',
  created timestamptz(3) not null default now(),
  until timestamptz(3) not null
);
create index on vault_recovery_request (account, created desc);

create table vault_folder (
  id text primary key default gen_random_uuid()::text,
  account text not null references account on delete cascade,
  name text not null,
  color text not null,
  created timestamptz(3) not null default now()
);
create index on vault_folder (account);

create table vault_item (
  id text primary key,
  owner text not null, -- an account. When that is erased, somebody else gets the item
  workspace text, -- the one that it belongs to
  status text not null default 'ACTIVE',
  payload text not null,
  iv text not null,
  version int not null,
  created timestamptz(3) not null default now(),
  updated timestamptz(3) not null default now() -- when its content was last written
);
create index on vault_item (owner);
create index on vault_item (workspace) where workspace is not null;

-- The key of an item for each person who can open it, its owner too.
create table vault_access (
  id text primary key default gen_random_uuid()::text,
  item text not null references vault_item on delete cascade,
  account text not null references account on delete cascade,
  envelope text not null,
  role text not null,
  workspace text, -- through which they have it: it opens only while they belong there
  until timestamptz(3),
  folder text references vault_folder on delete set null,
  is_favorite boolean not null default false,
  created timestamptz(3) not null default now(),
  unique (item, account)
);
create index on vault_access (account);
create index on vault_access (folder) where folder is not null;

-- Somebody asks for an item of their workspace.
create table vault_request (
  id text primary key default gen_random_uuid()::text,
  item text not null references vault_item on delete cascade,
  account text not null references account on delete cascade,
  role text not null,
  status text not null default 'PENDING',
  created timestamptz(3) not null default now()
);
create unique index on vault_request (item, account) where status = 'PENDING';
create index on vault_request (account);

create table vault_event (
  id bigint generated always as identity primary key,
  account text not null references account on delete cascade,
  action text not null,
  address text not null,
  created timestamptz(3) not null default now()
);
create index on vault_event (account, id desc);

create function is_open(access vault_access) returns boolean stable language sql as $$
  select (access.until is null or access.until > now()) and (access.workspace is null or exists (
    select from record where home = access.workspace and kind = 'WorkspaceMembership'
      and keys @> array['user_id:' || access.account] and doc->>'status' = 'active'
  ))
$$;

-- Gives items whose owner can not open them any more to somebody who can: first to those who manage them, then to those who had them first. Answers
-- to whom, once for each item.
create function pass_vault_items(items text[]) returns setof text language sql as $$
  with heir as (
    select distinct on (item.id) item.id, access.id access, access.account, item.workspace
    from vault_item item join vault_access access on access.item = item.id and is_open(access)
    where item.id = any(items) and not exists (
      select from vault_access own where own.item = item.id and own.account = item.owner and is_open(own)
    )
    order by item.id, array_position(array['MANAGE', 'EDIT', 'VIEW'], access.role), access.created
  ), passed as (
    update vault_item set owner = heir.account from heir where vault_item.id = heir.id
  ), risen as (
    update vault_access set role = 'MANAGE', until = null, workspace = heir.workspace from heir
    where vault_access.id = heir.access
  )
  select account from heir
$$;

-- An account is erased. What nobody else could ever open goes with it.
create function keep_vault_items() returns trigger language plpgsql as $$
begin
  perform pass_vault_items(array(select item from gone));
  delete from vault_item using gone where vault_item.id = gone.item
    and not exists (select from vault_access where vault_access.item = gone.item);
  return null;
end $$;
create trigger keep_vault_items after delete on vault_access referencing old table as gone
  for each statement execute function keep_vault_items();
