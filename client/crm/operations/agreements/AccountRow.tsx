/*
 * Shows a service account as three neighbouring parts: its name, its coverage now and its last
 * day. It returns them without an element around them, so whoever uses it must bring the row, as
 * AccountsOfCustomer does with a link.
 */
import type { ReactNode } from 'react'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { CoverageLabel } from '#client/crm/operations/agreements/CoverageLabel.tsx'
import type { useCoverage } from '#client/crm/operations/agreements/useCoverage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import type { RecordOf } from '#common/core/records.ts'
import { endOfAgreement, lastDayOfAgreement } from '#common/crm/operations/agreements/coverage.ts'

interface AccountRowProps {
  account: RecordOf<'CrmServiceAccount'>
  coverage: ReturnType<typeof useCoverage>
  /** Below its name. */
  children?: ReactNode
}

/**
 * A month counts as 30 days here, whatever the calendar says.
 */
const MONTH_MS = 30 * 86_400_000

/** What a customer has, whether they are covered, and until when. */
export function AccountRow({ account, coverage, children }: AccountRowProps) {
  const timeZone = useTimeZone()
  const end = endOfAgreement(account)
  const { reason } = coverage.of(account)
  // Only an account that is covered now and has an end can be marked. On 1 June an end on 20 June
  // is 19 days away and gets the mark, while one on 15 July is 44 days away and does not.
  const isSoon = reason === 'ELIGIBLE' && !!end && Date.parse(end) - Date.parse(coverage.now) < MONTH_MS
  return (
    <>
      <span className="service-account-name">
        <bdi>{account.name}</bdi>
        {children}
      </span>
      <CoverageLabel reason={reason} />
      <span className={classNames('service-account-end', isSoon && 'is-soon')}>
        {end && <CrmTime dateOnly value={lastDayOfAgreement(account, timeZone)} />}
      </span>
    </>
  )
}
