import { useEffect, useRef } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useText } from '#client/crm/records/tickets/copy.ts'
import { RelatedTicket } from '#client/crm/records/tickets/RelatedTicket.tsx'

/** Where a merged ticket goes on, for those who may read that one too. */
export default function MergedTicket({ record }: RecordSectionProps) {
  const t = useText()
  const { record: target, isLoading } = useRecord('CrmRecord', record.merged_into, { projection: 'row' })
  const notice = useRef<HTMLDivElement>(null)
  // Whoever has just merged it further down reads this too.
  useEffect(() => {
    notice.current?.scrollIntoView({ block: 'nearest' })
  }, [])
  if (!target && !isLoading) return null
  return (
    <div ref={notice} className="mt-lg rounded-lg bg-bg px-md py-sm">
      <p>{t('This ticket was merged into another one, where it goes on:')}</p>
      <ul className="min-h-row">{target && <RelatedTicket record={record} ticket={target} operation="MERGE" />}</ul>
    </div>
  )
}
