-- What the workspaces of an account ask of it, of each rule the strictest: see signInRules.ts.
alter table account
  add column session_limit interval,
  add column idle_limit interval,
  add column password_limit interval,
  add column needs_code boolean not null default false,
  add column password_set timestamptz not null default now();
alter table session add column opened timestamptz not null default now();
