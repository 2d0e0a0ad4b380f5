import { useAnswer } from '#client/core/data/useAnswer.ts'
import { RecordRunList } from '#client/crm/automations/shared/RecordRunList.tsx'
import { useRecordRuns } from '#client/crm/automations/shared/useRecordRuns.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useText } from '#client/crm/sequences/copy.ts'
import { listSequences, openEnrollment } from '#client/crm/sequences/data.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { isLeadOpen } from '#common/crm/records/recordLabels.ts'

/** In which sequences a lead is, how far each has got, and what else it can be enrolled in. */
export default function SequenceEnrollmentPanel({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { id: record_id, title } = record
  const enrolled = useRecordRuns(record_id, 'crm.lead.enrolled')
  const { answer: offered } = useAnswer(
    () => listSequences({ record_id, __fresh: true }),
    ({ entity }) => entity === 'AutomationRule',
  )
  const isOpen = canEdit && isLeadOpen(record) && !record.archived_at
  const isEmpty = !enrolled.runs.length && !enrolled.isLoading && !enrolled.error
  const none = isOpen && offered?.length === 0 ? t('There is no sequence that you can use.') : t('In no sequence yet.')
  return (
    <RecordBlock
      title={t('Sequences')}
      isWaiting={!enrolled.runs.length && enrolled.isLoading}
      count={isEmpty && <span className="max-md:hidden">{none}</span>}
      actions={
        isOpen &&
        !!offered?.length && (
          <Button size="sm" variant="ghost" onClick={() => openEnrollment({ record_id, title })}>
            {t('Enrol')}
          </Button>
        )
      }
    >
      {!isEmpty && <RecordRunList {...enrolled} record_id={record_id} canEdit={canEdit} />}
    </RecordBlock>
  )
}
