import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { RecordOf } from '#common/core/records.ts'

type CrmRecord = RecordOf<'CrmRecord'>

/** The amount of a deal, as it is stored to the last digit. Until somebody knows it, that is 0. */
export function RecordAmount({ amount, currency }: Pick<CrmRecord, 'amount' | 'currency'>) {
  const { money } = useCrmFormatters()
  return Number(amount) ? (
    <bdi dir="ltr" className="record-amount">
      {money(amount, currency)}
    </bdi>
  ) : null
}

export function RecordOwner({ email, hasName }: { email: string; hasName?: boolean }) {
  const { everybody } = useMemberDirectory()
  const [profile] = findProfiles(everybody, [email])
  const name = personName(profile!)
  return (
    <>
      <PersonAvatar profile={profile!} size={20} title={name} aria-label={hasName ? undefined : name} />
      {hasName && <bdi className="truncate">{name}</bdi>}
    </>
  )
}
