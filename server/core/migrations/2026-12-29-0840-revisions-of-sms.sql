-- Jobs note in them how much has left or come in. Only what people change raises this one.
update record set doc = doc || '{"revision": 0}' where kind in ('SmsCeiling', 'ReceivingSettings');
