-- Whoever had left a workspace went on looking after the links to meetings that they had made there, and read all that was said in these.
insert into job (name, input)
select distinct 'handOverMeetings', jsonb_build_object('account', member.doc->>'user_id', 'workspace', member.home)
from record meeting join record member on member.home = meeting.doc->>'source_workspace_id' and member.doc->>'user_email' = meeting.doc->>'organizer_email'
where meeting.kind = 'Meeting' and meeting.doc->>'create_mode' = 'LINK'
  and member.kind = 'WorkspaceMembership' and member.doc->>'status' = 'deactivated' and member.doc->>'user_id' <> '';
