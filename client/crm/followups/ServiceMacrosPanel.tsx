import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/followups/copy.ts'
import { listRecordRuns, listServiceMacros } from '#client/crm/followups/data.ts'
import { openServiceMacros } from '#client/crm/followups/openServiceMacros.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { automationRunStatusLabel } from '#common/automations/advice/automationRunStatusLabel.ts'

/** Does several things with a ticket at once, and shows what has come of them. */
export default function ServiceMacrosPanel({ record: { id: record_id, title }, canEdit }: RecordSectionProps) {
  const t = useText()
  const { language } = useLanguage()
  const applied = useAnswer(
    () => listRecordRuns({ record_id, event: 'crm.ticket.macro_requested', __fresh: true }),
    ({ entity, id }) => entity === 'CrmRecord' && id === record_id,
  )
  const runs = applied.answer?.rows ?? []
  const { answer } = useAnswer(
    () => listServiceMacros({ record_id, __fresh: true }),
    ({ entity }) => entity === 'AutomationRule',
  )
  const hasAny = !!answer?.macros.length
  const isEmpty = !!applied.answer && !runs.length
  const none =
    answer && !hasAny && canEdit
      ? t('No enabled macro has permitted current actions and destinations.')
      : t('No macros have been applied.')
  return (
    <RecordBlock
      isWaiting={applied.isLoading && !applied.answer}
      title={t('Service macros')}
      count={isEmpty && <span className="max-md:hidden">{none}</span>}
      actions={
        canEdit &&
        hasAny && (
          <Button size="sm" variant="ghost" onClick={() => openServiceMacros({ record_id, title })}>
            {t('Apply a macro')}
          </Button>
        )
      }
    >
      <ErrorNotice error={applied.answer ? undefined : applied.error} onRetry={applied.reload} />
      {runs.length > 0 && (
        <ul className="grid gap-sm pt-sm">
          {runs.map(({ id, name, status, created_date }) => (
            <li key={id}>
              <bdi>{name}</bdi> · {automationRunStatusLabel(status, language).label}{' '}
              <span className="type-caption text-muted">
                <CrmTime value={created_date} />
              </span>
            </li>
          ))}
        </ul>
      )}
    </RecordBlock>
  )
}
