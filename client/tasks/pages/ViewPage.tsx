/*
 * Decides what a view address shows: the list of views when it names none, a redirect for an
 * arrangement of the My Tasks page, the view itself, or a notice that it is not there.
 */
import { Link, Navigate, useSearchParams } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { ClosedItem } from '#client/sharing/shared/ClosedItem.tsx'
import { useText } from '#client/tasks/views/saved/copy.ts'
import { SavedView } from '#client/tasks/views/saved/SavedView.tsx'
import { SavedViews } from '#client/tasks/views/saved/SavedViews.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { isArrangementOf } from '#common/tasks/views/savedViews.ts'

/** A saved view with its tasks, or all saved views where the address names none. */
export default function ViewPage() {
  const t = useText()
  const [address] = useSearchParams()
  const id = address.get('view_id') ?? address.get('id')
  const { record: view, isLoading, error, reload } = useRecord('View', id)
  // Comes after `useRecord` because hooks must run in the same order on each render, so that hook
  // also gets a null id.
  if (!id) return <SavedViews />
  // `replace` takes this address out of the history; otherwise Back would lead here and straight
  // forward again.
  if (view && isArrangementOf(view, 'my-tasks'))
    return <Navigate to={createPageUrl('MyTasks', { arrangement: view.id })} replace />
  // A record at hand is shown even if a reload is running or has failed.
  if (view) return <SavedView key={view.id} view={view} />
  return (
    <AppPage>
      {isLoading || error ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <ClosedItem
          kind="View"
          id={id}
          title={t('This view is not here')}
          back={
            <Button asChild variant="ghost">
              <Link to={createPageUrl('ViewPage')}>{t('Back to the views')}</Link>
            </Button>
          }
        />
      )}
    </AppPage>
  )
}
