-- Mailboxes are found by their address.
update record set keys = coalesce(keys, '{}') || ('address:' || (doc->>'address')) where kind = 'MailboxConnection';
