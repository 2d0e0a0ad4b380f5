-- It counts what comes in too, and what mailboxes send by themselves.
alter table hosted_sending rename to mail_count;
alter table mail_count rename column mailbox to what;
alter table mail_count rename column people to number;
