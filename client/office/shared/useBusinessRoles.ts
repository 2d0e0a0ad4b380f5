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
  const roles = useMemo(() => businessRolesOf(definitions.records), [definitions.records])
  const appointments = useMemo(() => {
    const emails = new Set(members.map(({ email }) => email))
    return appointmentsOf({ assignments: assignments.records, teams }, email => emails.has(email))
  }, [assignments.records, teams, members])
  return {
    roles,
    appointments,
    isLoading: definitions.isLoading || assignments.isLoading || isDirectoryLoading,
    error: definitions.error ?? assignments.error,
    reload: () => {
      definitions.reload()
      assignments.reload()
    },
  }
}
