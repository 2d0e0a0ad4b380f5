import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RecordRunList } from '#client/crm/automations/shared/RecordRunList.tsx'
import { useRecordRuns } from '#client/crm/automations/shared/useRecordRuns.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useText } from '#client/crm/sequences/copy.ts'
import { listSequences, openEnrollment } from '#client/crm/sequences/data.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'
import { isLeadOpen } from '#common/crm/records/recordLabels.ts'

/** In which sequences a lead is, how far each has got, and what else it can be enrolled in. */
export default function SequenceEnrollmentPanel({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { language } = useLanguage()
  const mayWrite = useWorkspaceAccess().may('automations.manage')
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
        !!offered &&
        (offered.length > 0 ? (
          <Button size="sm" variant="ghost" onClick={() => openEnrollment({ record_id, title })}>
            {t('Enrol')}
          </Button>
        ) : (
          mayWrite && (
            <Button asChild variant="link" size="sm">
              <Link to={createPageUrl('CRM', { section: 'sales-sequences' })}>
                {pickLanguageText(language, ...titleOfCrmSection('sales-sequences'))}
              </Link>
            </Button>
          )
        ))
      }
    >
      {!isEmpty && <RecordRunList {...enrolled} record_id={record_id} canEdit={canEdit} />}
    </RecordBlock>
  )
}
