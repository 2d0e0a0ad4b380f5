import { useEffect, useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/sprints/copy.ts'
import { legacySources, reconcileLegacy } from '#client/sprints/data.ts'
import { SprintSelect } from '#client/sprints/shared/SprintSelect.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import type { LegacyPreview, LegacySprintSource } from '#common/sprints/functions.ts'

interface LegacySprintReconcileDialogProps {
  space: RecordOf<'Space'>
  onClose: () => void
}

/** Brings the sprints that lists have themselves over to those of their space, after a look at what that means. */
export function LegacySprintReconcileDialog({ space, onClose }: LegacySprintReconcileDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const [sources, setSources] = useState<LegacySprintSource[]>()
  const [sourceId, setSourceId] = useState('')
  const [sprintId, setSprintId] = useState<string | null>(null)
  const [preview, setPreview] = useState<LegacyPreview>()
  const [readError, setReadError] = useState<unknown>()
  const [reading, setReading] = useState(0)

  useEffect(() => {
    let isGone = false
    legacySources({ space_id: space.id }).then(
      found => {
        if (isGone) return
        setSources(found)
        setSourceId(found[0]?.id ?? '')
      },
      (error: unknown) => isGone || setReadError(error),
    )
    return () => void (isGone = true)
  }, [space.id, reading])

  const source = sources?.find(({ id }) => id === sourceId)
  async function goOn() {
    const mapping = { space_id: space.id, kind: source!.kind, source_id: source!.id, sprint_id: sprintId }
    try {
      const answer = await reconcileLegacy({ ...mapping, apply: !!preview, fingerprint: preview?.fingerprint })
      if (preview) return true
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
      saveLabel={preview ? t('Apply reviewed mapping') : t('Preview mapping')}
      canSave={!!source}
      save={goOn}
      onClose={onClose}
    >
      {readError ? (
        <Notice
          tone="danger"
          onRetry={() => {
            setReadError(undefined)
            setReading(reading + 1)
          }}
        >
          {localizeUiError(readError)}
        </Notice>
      ) : !sources ? (
        <p>{t('Loading…')}</p>
      ) : !sources.length ? (
        <p>{t('No legacy sprints need reconciliation.')}</p>
      ) : (
        <>
          <ChoiceField
            label={t('Legacy sprint source')}
            value={sourceId}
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
    </FormDialog>
  )
}
