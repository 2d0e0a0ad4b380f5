import { useAnswer } from '#client/core/data/useAnswer.ts'
import { getCrmPeople } from '#client/crm/records/shared/recordPeople.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** The colleagues to whom something in the CRM can be given, and the teams of the workspace. */
export function useCrmPeople() {
  const { members, teams } = useMemberDirectory()
  const { answer, error, isLoading, reload } = useAnswer(() => getCrmPeople({}))
  return { people: members.filter(({ email }) => answer?.includes(email)), teams, error, isLoading, reload }
}
