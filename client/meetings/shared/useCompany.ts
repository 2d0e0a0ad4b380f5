import { useCallback } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/meetings/copy.ts'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Says in a few words with whom a meeting is: "With Elif and 5 more". */
export function useCompany() {
  const t = useText()
  const { everybody } = useMemberDirectory()
  const email = useAuth().user?.email.toLowerCase()
  return useCallback(
    ({ member_emails }: Pick<RecordOf<'Meeting'>, 'member_emails'>) => {
      const others = member_emails.filter(each => each !== email)
      const [first, second] = findProfiles(everybody, others.slice(0, 2)).map(personName)
      if (others.length > 2) return t('With {0} and {1} more', first!, others.length - 1)
      return second ? t('With {0} and {1}', first!, second) : first ? t('With {0}', first) : ''
    },
    [t, everybody, email],
  )
}
