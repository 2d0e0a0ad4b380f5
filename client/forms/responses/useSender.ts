import { useText } from '#client/forms/responses/copy.ts'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { ReceivedResponse } from '#common/forms/output/functions.ts'

/** What people call whoever has sent a response. */
export function useSender() {
  const t = useText()
  const { everybody } = useMemberDirectory()
  return ({ submitted_by }: Pick<ReceivedResponse, 'submitted_by'>) =>
    submitted_by ? personName(findProfiles(everybody, [submitted_by])[0]!) : t('Anonymous respondent')
}
