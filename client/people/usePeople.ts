import { useMemo } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useBusinessRoles } from '#client/office/shared/useBusinessRoles.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { businessRoleName } from '#common/office/businessRoles/businessRoles.ts'
import { type Post, toPeopleRows } from '#common/people/peopleRows.ts'

/** Most workspaces are there with one answer. */
const all = { limit: 5000 }
const isWhole = { isWhole: true }

/** Everybody of the open workspace, in step with what others change. */
export function usePeople() {
  const { language } = useLanguage()
  const access = useWorkspaceAccess()
  const { record: workspace } = useRecord('Workspace', access.workspace?.id)
  const members = useRecords('WorkspaceMembership', all, isWhole)
  const { records: invites } = useRecords('WorkspaceInvite', all, isWhole)
  const { records: roles } = useRecords('Role', all, isWhole)
  const { everybody: people, teams, isLoading: isDirectoryLoading } = useMemberDirectory()
  const { roles: businessRoles, appointments } = useBusinessRoles()
  const { records: memberships, error, reload } = members
  // Nobody is shown by their address first, and then by name.
  const isWaiting = isDirectoryLoading || (members.isLoading && !memberships.length)
  const owner_email = workspace?.owner_email
  const posts = useMemo(() => {
    const roleOf = new Map(businessRoles.map(role => [role.role_key, role]))
    const teamOf = new Map(teams.map(team => [team.id, team]))
    return appointments.map(({ id, user_email, role_key, scope_id }): Post => {
      const role = roleOf.get(role_key)
      const name = role ? businessRoleName(role, language) : role_key.replaceAll('_', ' ')
      const team = teamOf.get(scope_id)?.name
      return { id, user_email, name: team ? `${name} · ${team}` : name, color: role?.color ?? '' }
    })
  }, [businessRoles, appointments, teams, language])
  // Somebody types in the search field, and there can be thousands.
  const rows = useMemo(
    () => (isWaiting ? [] : toPeopleRows({ owner_email, memberships, invites, people, roles, teams, posts }, language)),
    [isWaiting, owner_email, memberships, invites, people, roles, teams, posts, language],
  )
  return { workspace, rows, roles, teams, isLoading: isWaiting, error, reload }
}
