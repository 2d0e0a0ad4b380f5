import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/sprints/copy.ts'
import { legacySources, reconcileLegacy } from '#client/sprints/data.ts'
import { SprintSelect } from '#client/sprints/shared/SprintSelect.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { LegacyPreview } from '#common/sprints/functions.ts'

interface LegacySprintReconcileDialogProps {
  space: RecordOf<'Space'>
  onClose: () => void
}

/** Brings the sprints that lists have themselves over to those of their space, after a look at what that means. */
export function LegacySprintReconcileDialog({ space, onClose }: LegacySprintReconcileDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { answer: sources, error, isLoading, reload } = useAnswer(() => legacySources({ space_id: space.id }))
  const [sourceId, setSourceId] = useState<string>()
  const [sprintId, setSprintId] = useState<string | null>(null)
  const [preview, setPreview] = useState<LegacyPreview>()
  const source = sources?.find(({ id }) => id === sourceId) ?? sources?.[0]
  const misdated = preview?.misdated
  // Whoever has given these tasks other dates looks again.
  const isReady = !!preview && !misdated
  async function goOn() {
    const mapping = { space_id: space.id, kind: source!.kind, source_id: source!.id, sprint_id: sprintId }
    try {
      const answer = await reconcileLegacy({ ...mapping, apply: isReady, fingerprint: preview?.fingerprint })
      if (isReady) return true
      setPreview(answer)
      return false
    } catch (error) {
      setPreview(undefined) // it may be another one by now
      throw error
    }
  }
  const lines: [string, number][] | undefined = preview && [
    [t('Unfinished tasks to move:'), preview.moving_tasks],
    [t('Completed tasks kept in history:'), preview.historical_tasks],
    [t('Manual dates outside target sprint:'), preview.outside_dates],
  ]
  return (
    <FormDialog
      title={t('Reconcile legacy sprints')}
      description={t(
        'Review the mapping before applying. Unfinished work moves through native task rules; completed work and original records retain their history. Manual task dates are preserved.',
      )}
      saveLabel={isReady ? t('Apply reviewed mapping') : t('Preview mapping')}
      canSave={!!source}
      save={goOn}
      onClose={onClose}
    >
      {isLoading ? (
        <p>{t('Loading…')}</p>
      ) : !sources ? (
        <ErrorNotice error={error} onRetry={reload} />
      ) : !sources.length ? (
        <p>{t('No legacy sprints need reconciliation.')}</p>
      ) : (
        <>
          <ChoiceField
            label={t('Legacy sprint source')}
            value={source!.id}
            onChange={id => {
              setSourceId(id)
              setPreview(undefined)
            }}
            options={sources.map(({ id, name }) => [id, name] as const)}
          />
          <div>
            <span className="rd-label">{t('Goes to')}</span>
            <SprintSelect
              workspaceId={space.workspace_id ?? undefined}
              spaceId={space.id}
              value={sprintId}
              onChange={sprint => {
                setSprintId(sprint?.id ?? null)
                setPreview(undefined)
              }}
            />
          </div>
        </>
      )}
      {lines && (
        <ul aria-live="polite">
          {lines.map(([label, number]) => (
            <li key={label}>
              {label} <b>{formatNumber(number, language)}</b>
            </li>
          ))}
        </ul>
      )}
      {misdated && (
        <Notice tone="danger">
          {t('These tasks start after they are due. They can move once they have other dates:')}
          <ul>
            {misdated.titles.map((title, at) => (
              <li key={at}>
                <bdi>{title}</bdi>
              </li>
            ))}
            {misdated.more > 0 && <li>{t('And {0} more', misdated.more)}</li>}
          </ul>
        </Notice>
      )}
    </FormDialog>
  )
}
