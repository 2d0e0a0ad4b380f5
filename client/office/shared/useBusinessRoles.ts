import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { appointmentsOf, businessRolesOf } from '#common/office/businessRoles/businessRoles.ts'

const all = { limit: 500, sort: 'created_date' } as const
const isWhole = { isWhole: true }

/** The business roles of the open workspace, and who holds them, in step with what others change. */
export function useBusinessRoles() {
  const { members, teams, isLoading: isDirectoryLoading } = useMemberDirectory()
  const definitions = useRecords('BusinessRoleDefinition', all, isWhole)
  const assignments = useRecords('BusinessRoleAssignment', all, isWhole)
  const organizations = useRecords('Organization')
  const [organization] = organizations.records
  const head = organization?.head_email
  const roles = useMemo(() => businessRolesOf(definitions.records), [definitions.records])
  const appointments = useMemo(() => {
    const emails = new Set(members.map(({ email }) => email))
    return appointmentsOf({ assignments: assignments.records, teams, head }, email => emails.has(email))
  }, [assignments.records, teams, head, members])
  const lists = [definitions, assignments, organizations]
  return {
    roles,
    appointments,
    organization,
    isLoading: isDirectoryLoading || lists.some(({ isLoading }) => isLoading),
    error: lists.find(({ error }) => error)?.error ?? null,
    reload: () => {
      for (const list of lists) list.reload()
    },
  }
}
