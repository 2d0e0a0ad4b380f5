import type { Day } from '#common/core/days.ts'
import type { BookPeriod } from '#common/crm/commercial/pricing/records.ts'

/** The version of a price book that counts on a day: of those that hold, the newest. */
export const currentPeriod = ({ periods }: { periods: readonly BookPeriod[] }, day: Day) =>
  periods
    .filter(({ effectiveFrom, effectiveUntil }) => effectiveFrom <= day && (!effectiveUntil || day <= effectiveUntil))
    .toSorted((one, other) => other.version - one.version)[0]
