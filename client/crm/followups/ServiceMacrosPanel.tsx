import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { RecordRunList } from '#client/crm/automations/shared/RecordRunList.tsx'
import { useRecordRuns } from '#client/crm/automations/shared/useRecordRuns.ts'
import { useText } from '#client/crm/followups/copy.ts'
import { listServiceMacros } from '#client/crm/followups/data.ts'
import { openServiceMacros } from '#client/crm/followups/openServiceMacros.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Does several things with a ticket at once, and shows what has come of them. */
export default function ServiceMacrosPanel({ record: { id: record_id, title }, canEdit }: RecordSectionProps) {
  const t = useText()
  const mayPublish = useWorkspaceAccess().may('automations.manage')
  const applied = useRecordRuns(record_id, 'crm.ticket.macro_requested')
  const { answer, isLoading } = useAnswer(
    () => listServiceMacros({ record_id, __fresh: true }),
    ({ entity }) => entity === 'AutomationRule',
  )
  const hasAny = !!answer?.macros.length
  const isEmpty = !applied.runs.length && !applied.isLoading && !applied.error
  const none =
    answer && !hasAny && canEdit
      ? t('No enabled macro has permitted current actions and destinations.')
      : t('No macros have been applied.')
  return (
    <RecordBlock
      isWaiting={!applied.runs.length && (applied.isLoading || isLoading)}
      isDaily={canEdit && hasAny}
      title={t('Service macros')}
      count={isEmpty && <span className="max-md:hidden">{none}</span>}
      actions={
        canEdit &&
        (hasAny ? (
          <Button size="sm" variant="ghost" onClick={() => openServiceMacros({ record_id, title })}>
            {t('Apply a macro')}
          </Button>
        ) : (
          !!answer &&
          mayPublish && (
            <Button asChild variant="link" size="sm">
              <Link to={createPageUrl('CRM', { section: 'automations' })}>{t('Publish or edit in Automation')}</Link>
            </Button>
          )
        ))
      }
    >
      {!isEmpty && <RecordRunList {...applied} record_id={record_id} canEdit={canEdit} />}
    </RecordBlock>
  )
}
