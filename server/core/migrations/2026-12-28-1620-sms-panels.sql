-- The accounts of workspaces at providers of text messages are records like other connections. Which account it is, is said anew when
-- somebody connects it again: that lies in what is sealed.
with moved as (
  select panel.*, gen_random_uuid()::text id, workspace.doc->>'owner_email' owner
  from sms_panel panel join record workspace on workspace.id = panel.home and workspace.kind = 'Workspace'
), kept as (
  insert into secret (record, secret) select id, credentials from moved
)
insert into record (id, kind, home, parent, place, author, doc)
select id, 'SmsPanel', home, home, home, owner, jsonb_build_object(
  'provider', provider,
  'name', case provider when 'TWILIO' then 'Twilio' else 'Farapayamak' end,
  'accountName', '',
  'enabled', is_enabled and sender_line <> '',
  'senderLines', to_jsonb(sender_lines),
  'allowedSenderLines', case when is_enabled and sender_line <> '' then jsonb_build_array(sender_line) else '[]' end,
  'verifiedAt', to_char(verified at time zone 'UTC', 'YYYY-MM-DD"T"HH24:MI:SS.MS"Z"'),
  'balance', null,
  'noticeLine', case when is_enabled and sender_line <> '' then sender_line end,
  'owner_email', owner,
  'team_id', null,
  'status', 'CONNECTED'
) from moved;
drop table sms_panel;
