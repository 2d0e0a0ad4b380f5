/*
 * Shows a record as a board card whose whole surface links to the record's page in the current
 * section. Beside the card itself it works out one line of facts from the record and the list
 * context.
 */
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { RecordCard } from '#client/crm/records/list/RecordCard.tsx'
import { useRecordList } from '#client/crm/records/list/recordListContext.ts'
import { placeOfRecord } from '#client/crm/records/shared/recordGroups.ts'
import { ReplacedMark } from '#client/crm/records/shared/ReplacedMark.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

/** A record as a card that opens it. */
export function RecordTile({ record }: { record: RecordOf<'CrmRecord'> }) {
  const { language } = useLanguage()
  const { section } = useCrmPage()
  const { queues, isFlat, places } = useRecordList()
  const { priority, queue_id } = record
  // The order here is the order handed on. A fact that does not apply stays in the array as a
  // falsy value, so `joinFacts` has to cope with those: when the list is not flat, the first entry
  // is false, because the place label is wanted only in a flat list.
  const facts = [
    isFlat && places.find(({ id }) => id === placeOfRecord(record))?.label,
    priority && recordStatusLabel(priority, language),
    queue_id && queues.get(queue_id),
  ]
  return (
    <div className="board-card">
      <Link to={createPageUrl('CRM', { section, record: record.id })}>
        <RecordCard record={record} line={joinFacts(facts)} />
        <ReplacedMark record={record} />
      </Link>
    </div>
  )
}
