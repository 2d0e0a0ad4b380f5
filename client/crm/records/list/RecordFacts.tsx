import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useRecordDates } from '#client/crm/records/shared/useRecordDates.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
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

/** When a deal is expected to close, in red once that has passed. */
export function ClosingDay({ record, today }: { record: CrmRecord; today: string }) {
  const { day } = useRecordDates(today)
  const { expected_close, status } = record
  if (!expected_close) return null
  const isLate = status === 'OPEN' && expected_close < today
  return (
    <time dateTime={expected_close} className={classNames('record-day', isLate && 'is-late')}>
      {day(expected_close)}
    </time>
  )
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
