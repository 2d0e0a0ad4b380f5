-- Notifications keep no copy of the comments, messages and tasks that they quote: a sign (U+FFFC) stands for the words.
create function pg_temp.unquoted(sentence text) returns text language sql as $$
  select coalesce(substring(sentence from '^.*?: '), '') || U&'\FFFC'
$$;
update record set doc = doc || jsonb_build_object(
    'quoted', jsonb_build_object('entity', 'Comment', 'id', doc->'metadata'->'comment_id'),
    'message', pg_temp.unquoted(doc->>'message'),
    'words', doc->'words' || jsonb_build_object('message',
      (select jsonb_object_agg(key, pg_temp.unquoted(value)) from jsonb_each_text(doc->'words'->'message'))))
  where kind = 'InboxItem' and doc->'quoted' is null and jsonb_typeof(doc->'metadata'->'comment_id') = 'string'
    and jsonb_typeof(doc->'words'->'message') = 'object';
update record set doc = doc || jsonb_build_object('message', U&'\FFFC')
  where kind = 'InboxItem' and doc->>'message' = '' and jsonb_typeof(doc->'quoted') = 'object';
-- Text messages that wait have a title of their own now.
update job set input = input || jsonb_build_object('title', '', 'message', input->'text') where name = 'sendSms';
