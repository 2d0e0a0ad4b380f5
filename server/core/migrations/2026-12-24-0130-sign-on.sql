-- The workspace whose own sign-on has opened a session. It speaks for people only as long as they are in no other one.
alter table session add signed_on text;
