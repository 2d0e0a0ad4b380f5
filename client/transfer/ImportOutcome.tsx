import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/transfer/copy.ts'
import { RefusedRows } from '#client/transfer/RefusedRows.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { importStageLabel } from '#common/transfer/importStages.ts'

/** How far an import is, or what has come of it. */
export function ImportOutcome({ run }: { run: RecordOf<'WorkspaceImport'> }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatRelativeTime } = useDates()
  const { id, file_name, status, stage, done, total, refused, refused_count, unknown_people, problem, conflict_count } =
    run
  const label = importStageLabel(stage, language)
  if (status === 'RUNNING')
    return (
      <output className="grid gap-sm">
        <span>
          <bdi>{file_name}</bdi> · {label}
          {!!total && ` · ${t('{0} of {1}', done, total)}`}
        </span>
        <Progress aria-label={label} value={total ? (100 * done) / total : 0} />
        <small className="text-muted">{t('You can leave this page: the import goes on.')}</small>
      </output>
    )

  const rows = refused.map(({ reason, ...row }) => ({ ...row, reason: reason[language] }))
  const hasFailed = status === 'FAILED'
  return (
    <Notice
      tone={hasFailed ? 'danger' : 'success'}
      action={
        !!conflict_count && (
          <Button asChild size="sm" variant="outline">
            <Link to={createPageUrl('ImportConflicts', { run_id: id })}>{t('Review')}</Link>
          </Button>
        )
      }
    >
      <strong>{hasFailed ? t('Import failed') : t('Import completed')}</strong>
      <small className="block">
        <bdi>{file_name}</bdi> · {formatRelativeTime(run.updated_date)}
        {hasFailed && ` · ${label}`}
      </small>
      {problem && <p>{problem[language]}</p>}
      <p>
        {t(
          '{0} tasks added, {1} duplicates skipped, {2} sent for conflict review.',
          run.created_tasks,
          run.skipped_duplicates,
          conflict_count,
        )}
      </p>
      {!!unknown_people.length && (
        <p>{t('These people of the file are not in the workspace: {0}', unknown_people.join(' · '))}</p>
      )}
      <RefusedRows rows={rows} count={refused_count} />
    </Notice>
  )
}
