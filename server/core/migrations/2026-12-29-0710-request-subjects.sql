-- What a request of somebody unknown is about is kept as a hash, as server/core/door/keyedRequests.ts makes it.
update request
set account = 'for ' || rtrim(translate(encode(sha256(convert_to(substr(account, 5), 'UTF8')), 'base64'), '+/', '-_'), '=')
where account like 'for %';
