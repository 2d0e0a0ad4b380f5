-- What became of the last message to a browser.
alter table push_subscription add last_push timestamptz, add last_status text;
