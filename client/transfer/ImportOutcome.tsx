import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/transfer/copy.ts'
import { RefusedRows } from '#client/transfer/RefusedRows.tsx'
import { RiridaFileUp } from '#client/ui/icons/RiridaFileUp.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { SettingsRow } from '#client/ui/settings/SettingsRow.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { importStageLabel } from '#common/transfer/importStages.ts'

/** How far an import is, or what has come of it. */
export function ImportOutcome({ run }: { run: RecordOf<'WorkspaceImport'> }) {
  const t = useText()
  const { language } = useLanguage()
  const ageLabel = useAgeLabel()
  const {
    id,
    kind,
    file_name,
    status,
    stage,
    done,
    total,
    refused,
    unknown_people,
    problem,
    conflict_count,
    closed_places,
  } = run
  const label = importStageLabel(stage, language)
  const name = <bdi>{file_name}</bdi>
  if (status === 'RUNNING')
    return (
      <SettingsRow icon={RiridaFileUp} title={name}>
        <output>
          {label}
          {!!total && ` · ${t('{0} of {1}', done, total)}`}
        </output>
        <Progress className="my-sm" aria-label={label} value={total ? (100 * done) / total : 0} />
        <p>{t('You can leave this page: the import goes on.')}</p>
      </SettingsRow>
    )

  const hasFailed = status === 'FAILED'
  return (
    <SettingsRow
      icon={RiridaFileUp}
      title={name}
      status={hasFailed ? t('Import failed') : t('Import completed')}
      needsAttention={hasFailed}
      actions={
        !!conflict_count && (
          <Button asChild size="sm" variant="outline">
            <Link to={createPageUrl('ImportConflicts', { run_id: id })}>{t('Review')}</Link>
          </Button>
        )
      }
    >
      <output>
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
        {!!closed_places?.length && (
          <p>
            {t(
              'Some people were kept out of these, so only whoever has imported them can open them until they are shared again: {0}',
              closed_places.join(' · '),
            )}
          </p>
        )}
      </output>
      <p>{joinFacts([hasFailed && label, ageLabel(run.updated_date)])}</p>
      <RefusedRows
        count={run.refused_count}
        // Whoever opens a backup finds no lines in it.
        rows={refused.map(({ line, title, reason }) => ({
          line: kind === 'workspace_csv' ? line : undefined,
          title,
          reason: reason[language],
        }))}
      />
    </SettingsRow>
  )
}
