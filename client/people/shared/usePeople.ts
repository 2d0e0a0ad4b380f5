import { useMemo } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useBusinessRoles } from '#client/office/shared/useBusinessRoles.ts'
import { memberDirectories } from '#client/ui/people/memberDirectories.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { openInviteLinks, toPeopleRows } from '#common/people/peopleRows.ts'

/** Most workspaces are there with one answer. */
const all = { limit: 5000 }
const isWhole = { isWhole: true }

/** Everybody of the open workspace, in step with what others change. */
export function usePeople() {
  const { language } = useLanguage()
  const access = useWorkspaceAccess()
  const { record: workspace } = useRecord('Workspace', access.workspace?.id)
  const members = useRecords('WorkspaceMembership', all, isWhole)
  const invitations = useRecords('WorkspaceInvite', all, isWhole)
  const everyRole = useRecords('Role', all, isWhole)
  const [{ records: invites }, { records: roles }] = [invitations, everyRole]
  const { everybody: people, teams, isLoading: isDirectoryLoading, error: directoryError } = useMemberDirectory()
  const { posts } = useBusinessRoles()
  const { records: memberships, error, reload } = members
  // Nobody is shown by their address first, and then by name.
  const isWaiting = isDirectoryLoading || (members.isLoading && !memberships.length)
  const owner_email = workspace?.owner_email
  // Somebody types in the search field, and there can be thousands.
  const rows = useMemo(
    () => (isWaiting ? [] : toPeopleRows({ owner_email, memberships, invites, people, roles, teams, posts }, language)),
    [isWaiting, owner_email, memberships, invites, people, roles, teams, posts, language],
  )
  /** Given if nobody's name and teams could be read. */
  const reloadDirectory =
    workspace && directoryError && !people.length ? memberDirectories.open(workspace.id).refresh : undefined
  const unread = [invitations, everyRole].filter(({ records, error }) => error && !records.length)
  /** Given if the people are there, but not who is invited, or what they may do. */
  const reloadRest = unread.length ? () => unread.forEach(list => list.reload()) : undefined
  const links = useMemo(() => openInviteLinks({ invites, memberships }), [invites, memberships])
  return { workspace, rows, links, roles, teams, isLoading: isWaiting, error, reload, reloadDirectory, reloadRest }
}
