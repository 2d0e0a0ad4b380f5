-- After how long without doing anything people are signed out, whichever workspace they are in. There is one row.
create table logout_policy (
  is_only boolean primary key default true check (is_only),
  desktop_minutes float8 not null default 43200,
  mobile_days float8 not null default 30,
  -- In which units operators see them.
  desktop_unit text not null default 'days',
  mobile_unit text not null default 'days'
);
insert into logout_policy default values;

alter table session add column is_mobile boolean not null generated always as (device ~* 'mobile|android') stored;
