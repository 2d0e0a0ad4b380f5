import { useText } from '#client/forms/responses/copy.ts'
import { personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { ReceivedResponse } from '#common/forms/output/functions.ts'

/** What people call whoever has sent a response. */
export function useSender() {
  const t = useText()
  const { everybody } = useMemberDirectory()
  return ({ submitted_by, sender_name }: Pick<ReceivedResponse, 'submitted_by' | 'sender_name'>) => {
    if (!submitted_by) return t('Anonymous respondent')
    // Guests know few people, but may read who has written to them.
    const known = everybody.find(({ email }) => email === submitted_by)
    return known ? personName(known) : sender_name || submitted_by
  }
}
