-- Text messages in the name of a workspace, as far as this month's allowance needs them.
create table text_message (
  id text primary key, -- the job that sends it
  home text not null,
  parts int not null,
  created timestamptz not null default now(),
  accepted timestamptz -- until a provider has taken it, its parts are only set aside
);
create index on text_message (home, created);

-- The account at a provider through which a workspace sends its text messages itself.
create table sms_panel (
  home text primary key,
  provider text not null,
  credentials text not null, -- sealed: see secrets.ts
  sender_lines text[] not null,
  sender_line text not null default '',
  is_enabled boolean not null default false,
  verified timestamptz not null default now(),
  revision int not null default 1
);
