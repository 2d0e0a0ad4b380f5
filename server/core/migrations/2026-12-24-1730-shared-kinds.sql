-- What people share in a conversation is found by its kind: here also what was sent before that was noted.
with said as (
  select id, array(
    select case
      when file->>'file_name' ~* '(^|[/_\s-])(voice|recording)[_\s.-]|(^|[\\/])voice[-_ ]?note([-_. ]|$)'
        or file->>'attachment_kind' ~* '^(voice[-_ ]note|audio[-_]note)$' then 'voice'
      when file->>'file_type' ~* '^audio/' or file->>'file_name' ~* '\.(mp3|m4a|wav|ogg|oga|opus|flac|aac)$' then 'music'
      when file->>'file_type' ~* '^(image|video)/'
        or file->>'file_name' ~* '\.(png|jpe?g|gif|webp|avif|heic|svg|mp4|mov|webm|m4v)$' then 'media'
      else 'files'
    end
    from jsonb_array_elements(case jsonb_typeof(doc->'attachments') when 'array' then doc->'attachments' else '[]' end) file
    union select 'links' where doc->>'body_rich' ~* 'https?://[^\s)<>"/@]+([\s)<>"/]|$)'
  ) kinds
  from record where kind = 'ChatMessage' and not doc ? 'shared_kinds' and doc->>'deleted_at' is null
)
update record set doc = doc || jsonb_build_object('shared_kinds', kinds),
    keys = keys || array(select 'shared_kinds:' || each from unnest(kinds) each)
  from said where record.kind = 'ChatMessage' and record.id = said.id and kinds <> '{}';
