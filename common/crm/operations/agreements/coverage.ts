import type { RecordOf, Records } from '#common/core/records.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import type { AgreementPeriod } from '#common/crm/operations/agreements/records.ts'

/** Why a service account covers its customer now, or does not. */
export type CoverageReason =
  | 'ELIGIBLE'
  | 'ARCHIVED'
  | 'SOURCE_ARCHIVED'
  | 'REVOKED'
  | 'SUSPENDED'
  | 'NO_AGREEMENT'
  | 'OUTSIDE_VALIDITY'

type Account = Pick<Records['CrmServiceAccount'], 'archived_at' | 'coverage_state' | 'periods' | 'version'>

export const MOST_PERIODS = 50

/** The newest version that counts at an instant. */
export const periodAt = ({ periods }: Pick<Account, 'periods'>, now: string) =>
  periods
    .filter(({ from, until }) => from <= now && now < until)
    .toSorted((one, other) => other.version - one.version)[0]

/** After this one nothing is agreed any more. */
const lastPeriod = ({ periods }: Pick<Account, 'periods'>) =>
  periods.toSorted((one, other) => Date.parse(one.until) - Date.parse(other.until)).at(-1)

/** When that is. */
export const endOfAgreement = (account: Pick<Account, 'periods'>) => lastPeriod(account)?.until

/** The same as a day, where the agreement holds. `timeZone` is for those of which nobody knows that. */
export function lastDayOfAgreement(account: Pick<Account, 'periods'>, timeZone: string) {
  const last = lastPeriod(account)
  return last && clockIn(last.timezone ?? timeZone, new Date(last.until)).day
}

/** Those that can still count once another is published: neither over, nor hidden behind it for all their time. */
export const periodsWith = (periods: readonly AgreementPeriod[], next: AgreementPeriod, now: string) => [
  ...periods.filter(({ from, until }) => until > now && !(from >= next.from && until <= next.until)),
  next,
]

interface Sources {
  customer?: Pick<RecordOf<'CrmCustomer'>, 'archived_at'>
  product?: Pick<RecordOf<'CrmProduct'>, 'archived'>
}

export function coverageOf(account: Account, { customer, product }: Sources, now: string): CoverageReason {
  if (account.archived_at) return 'ARCHIVED'
  if (!customer || customer.archived_at || !product || product.archived) return 'SOURCE_ARCHIVED'
  if (account.coverage_state !== 'ACTIVE') return account.coverage_state
  if (!account.version) return 'NO_AGREEMENT'
  return periodAt(account, now) ? 'ELIGIBLE' : 'OUTSIDE_VALIDITY'
}

/** What people type of an agreement: a day and a time each, such as "2026-07-01T09:00", or nothing yet. */
export interface TypedValidity {
  validFrom: string
  validUntil: string
  serviceTimezone: string
}

/** The same as instants. Nothing if a day is missing or never comes, or if it ends before it begins. */
export function parseAgreementValidity({ validFrom, validUntil, serviceTimezone }: TypedValidity) {
  const [valid_from, valid_until] = [validFrom, validUntil].map(typed => {
    const [, day, time] = /^(\d{4}-\d\d-\d\d)T(\d\d:\d\d)$/.exec(typed) ?? []
    if (!day || !time) return
    const instant = instantIn(serviceTimezone, day, time)
    if (Number.isNaN(instant.getTime())) return
    // No clock there ever shows 30 February, or an hour that is left out in spring.
    const shown = clockIn(serviceTimezone, instant)
    return shown.day === day && shown.time === time ? instant.toISOString() : undefined
  })
  if (valid_from && valid_until && valid_until > valid_from) return { valid_from, valid_until }
}
