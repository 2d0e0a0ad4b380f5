import type { RecordOf } from '#common/core/records.ts'

/** What was written can be changed and sent again. If it was to leave at a time that is over, it leaves at once then. */
export function asDraft({ delivery }: Pick<RecordOf<'EmailDraft'>, 'delivery'>) {
  const isOver = delivery?.mode === 'SCHEDULED' && Date.parse(delivery.at) < Date.now()
  return { state: 'DRAFT' as const, ...(isOver && { delivery: null }) }
}
