import { useState } from 'react'
import { useText } from '#client/clips/copy.ts'
import { ClipPicture } from '#client/clips/library/ClipCard.tsx'
import { useRecordsIn } from '#client/core/data/useRecordsIn.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { restoreLast } from '#client/trash/shared/restoreLast.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyBinDrawing } from '#client/ui/kit/drawings.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'

const search = { query: { original_entity: 'ScreenClip' }, sort: '-created_date', limit: 100 } as const

/** Deleted clips, and the way back. */
export function TrashedClips({ workspaceIds }: { workspaceIds: readonly string[] }) {
  const t = useText()
  const { formatDate } = useDates()
  const { records, isLoading, error, reload } = useRecordsIn('TrashItem', search, workspaceIds)
  const [busy, setBusy] = useState('')

  async function restore({ id, original_id, workspace_id }: RecordOf<'TrashItem'>) {
    setBusy(id)
    await attempt(() => restoreLast(original_id, workspace_id), {
      failed: t('Restoring has failed'),
      done: t('Restored to where it was'),
    })
    setBusy('')
  }
  if (!records.length)
    return isLoading || error ? (
      <UnreadRecords error={error} reload={reload} />
    ) : (
      <AppEmptyState
        illustration={<EmptyBinDrawing />}
        title={t('The trash is empty')}
        description={t('What you delete appears here and can be brought back.')}
      />
    )
  return (
    <div className="clips-scroll">
      <ul className="clip-grid" aria-label={t('Trash')}>
        {records.map(item => (
          <li key={item.id} className="clip" data-waiting>
            <span className="clip-picture">
              <ClipPicture clip={item.original_data} />
              <b className="clip-time">{t('Trash')}</b>
            </span>
            <div className="clip-words">
              <span className="clip-name">
                <bdi>{item.title}</bdi>
              </span>
              <Button
                variant="outline"
                size="sm"
                busy={busy === item.id}
                disabled={!!busy}
                onClick={() => void restore(item)}
              >
                {t('Restore')}
              </Button>
            </div>
            <p className="clip-meta">{formatDate(item.deleted_at)}</p>
          </li>
        ))}
      </ul>
    </div>
  )
}
