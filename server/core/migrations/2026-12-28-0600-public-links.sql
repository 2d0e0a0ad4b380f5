-- Links that open a record to somebody outside: see server/sharing.
create table public_link (
  id text primary key default gen_random_uuid()::text,
  token text not null unique, -- only its hash
  purpose text not null,
  home text not null, -- the workspace of the record
  kind text not null,
  record text not null,
  maker text not null, -- the account of whoever has made it, if anybody
  is_theirs boolean not null, -- it opens only what its maker reads
  options jsonb not null default '{}',
  created timestamptz(3) not null default now(),
  until timestamptz(3) -- nothing: until somebody ends it
);
create index on public_link (record);
create index on public_link (until) where until is not null;

-- What was sent before goes on: one to something in the trash too, which may come back.
with kept as (
  select id, kind, home, author, doc from record where kind in ('DocumentLink', 'ScreenClipLink')
  union all
  select id, record->>'kind', record->>'home', record->>'author', record->'doc' from trash
  where record->>'kind' in ('DocumentLink', 'ScreenClipLink')
)
insert into public_link (token, purpose, home, kind, record, maker, is_theirs, options, until)
select token, purpose, home,
  case
    when doc->>'document_library_id' is not null then 'DocumentLibrary'
    when doc->>'document_folder_id' is not null then 'DocumentFolder'
    when doc->>'document_entry_id' is not null then 'DocumentEntry'
    when doc->>'folder_id' is not null then 'ScreenClipFolder'
    else 'ScreenClip'
  end,
  coalesce(doc->>'item_id', doc->>'folder_id', doc->>'clip_id'),
  maker, true,
  case purpose when 'documents' then jsonb_build_object('download_allowed', doc->'download_allowed') else '{}' end,
  case purpose when 'documents' then until end
from kept join link on subject = home || '/' || kept.id and purpose in ('documents', 'clips')
join (select id maker, email from account) person on email = author;

delete from link where purpose in ('documents', 'clips');
delete from record where kind in ('DocumentLink', 'ScreenClipLink');
delete from trash where record->>'kind' in ('DocumentLink', 'ScreenClipLink');
