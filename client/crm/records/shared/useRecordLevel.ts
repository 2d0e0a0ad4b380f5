import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { Level } from '#common/access/reach.ts'
import type { RecordOf } from '#common/core/records.ts'
import { staysInTeam } from '#common/crm/records/staysInTeam.ts'

type People = Pick<RecordOf<'CrmRecord'>, 'owner_email' | 'team_id' | 'editor_emails' | 'archived_at'> & {
  kind?: string
}

/** How far the person gets with records that they read, as the server decides it too. */
export function useRecordLevels() {
  const { user } = useAuth()
  const { teams } = useMemberDirectory()
  const access = useOptionalWorkspaceAccess()
  const email = user?.email ?? ''
  return (record: People) => {
    const { owner_email, team_id, editor_emails = [], archived_at } = record
    const isManager = email === owner_email || !!access?.may('members.manage', 'roles.manage', 'sharing.manage')
    const team = teams.find(({ id }) => id === team_id)
    const isEditor = editor_emails.includes(email) || !!team?.member_emails?.includes(email)
    const level: Level = isManager ? 'MANAGE' : isEditor ? 'EDIT' : 'VIEW'
    /** What is archived is only read. */
    const canShare = level === 'MANAGE' && !archived_at
    /** Whether they can give it to this colleague. */
    const canGive = (to: string) => canShare || (!archived_at && staysInTeam(record, team, [email, to]))
    return { level, canEdit: level !== 'VIEW' && !archived_at, canShare, canGive, canTake: canGive(email) }
  }
}

export const useRecordLevel = (record: People) => useRecordLevels()(record)
