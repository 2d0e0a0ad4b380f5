import { useRecord } from '#client/core/data/useRecord.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { textIn, useText } from '#client/crm/records/editor/copy.ts'
import { useStages } from '#client/crm/records/editor/StageField.tsx'
import type { TypedRecord } from '#client/crm/records/editor/typedRecord.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

const names = {
  title: 'Title',
  customer_id: 'Customer',
  status: 'Status',
  source: 'Source',
  qualification: 'Qualification',
  stage_id: 'Stage',
  amount: 'Amount',
  currency: 'Currency',
  expected_close: 'Expected close',
  close_reason: 'Close reason',
  queue_id: 'Queue',
  priority: 'Priority',
  description: 'Description',
} as const satisfies Record<keyof TypedRecord, Parameters<ReturnType<typeof textIn>>[0]>

interface OvertakenFieldsProps {
  /** What both have changed. */
  overtaken: readonly (keyof TypedRecord)[]
  /** What the record holds now. */
  saved: TypedRecord
  onChange: (changes: Partial<TypedRecord>) => void
}

/** Tells somebody who edits a record what others have made of the same fields meanwhile. */
export function OvertakenFields({ overtaken, saved, onChange }: OvertakenFieldsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { dateOnly, decimal } = useCrmFormatters()
  const { stage } = useStages(saved.stage_id)
  const { record: customer } = useRecord('CrmCustomer', overtaken.includes('customer_id') ? saved.customer_id : null)
  const { record: queue } = useRecord('CrmQueue', overtaken.includes('queue_id') ? saved.queue_id : null)
  if (!overtaken.length) return null

  const shown: Partial<Record<keyof TypedRecord, string>> = {
    customer_id: customer?.name,
    stage_id: stage?.name,
    queue_id: queue?.name,
    amount: decimal(saved.amount),
    expected_close: saved.expected_close && dateOnly(saved.expected_close),
    status: recordStatusLabel(saved.status, language),
    priority: recordStatusLabel(saved.priority, language),
  }
  return (
    <Notice>
      {t('Somebody has changed this while you were writing. Your words are kept; saving puts them in place of these:')}
      <ul>
        {overtaken.map(name => (
          <li key={name} className="flex items-center gap-sm">
            <span className="line-clamp-3 grow">
              {t(names[name])}: <bdi>{(shown[name] ?? saved[name]) || t('empty')}</bdi>
            </span>
            <Button type="button" size="sm" variant="ghost" onClick={() => onChange({ [name]: saved[name] })}>
              {t('Use this')}
            </Button>
          </li>
        ))}
      </ul>
    </Notice>
  )
}
