import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { appointmentsOf, businessRoleName, businessRolesOf } from '#common/office/businessRoles/businessRoles.ts'
import type { Post } from '#common/people/peopleRows.ts'

const all = { limit: 500, sort: 'created_date' } as const

/**
 * The business roles of a workspace, the active one unless another is named, and who holds them, in step with what others
 * change. `posts` says of each appointment what people call it.
 */
export function useBusinessRoles(workspaceId?: string) {
  const { language } = useLanguage()
  const { members, teams, isLoading: isDirectoryLoading } = useMemberDirectory(workspaceId)
  const options = { workspaceId, isWhole: true }
  const definitions = useRecords('BusinessRoleDefinition', all, options)
  const assignments = useRecords('BusinessRoleAssignment', all, options)
  const organizations = useRecords('Organization', {}, options)
  const lists = [definitions, assignments, organizations]
  const [organization] = organizations.records
  const head = organization?.head_email
  const roles = useMemo(() => businessRolesOf(definitions.records), [definitions.records])
  const appointments = useMemo(() => {
    const emails = new Set(members.map(({ email }) => email))
    return appointmentsOf({ assignments: assignments.records, teams, head }, email => emails.has(email))
  }, [assignments.records, teams, head, members])
  const posts = useMemo(() => {
    const roleOf = new Map(roles.map(role => [role.role_key, role]))
    const teamOf = new Map(teams.map(team => [team.id, team]))
    return appointments.map(({ id, user_email, role_key, scope_id }): Post => {
      const role = roleOf.get(role_key)
      const name = role ? businessRoleName(role, language) : role_key.replaceAll('_', ' ')
      const team = teamOf.get(scope_id)?.name
      return { id, user_email, name: team ? `${name} · ${team}` : name, color: role?.color ?? '' }
    })
  }, [roles, appointments, teams, language])
  return {
    roles,
    appointments,
    posts,
    organization,
    isLoading: isDirectoryLoading || lists.some(({ isLoading }) => isLoading),
    error: lists.find(({ error }) => error)?.error ?? null,
    reload: () => {
      for (const list of lists) list.reload()
    },
  }
}
