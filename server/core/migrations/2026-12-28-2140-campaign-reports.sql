-- What a mail server has told of an email of a campaign, such as "failed". Anybody can write such a report.
alter table campaign_recipient add reported text;
