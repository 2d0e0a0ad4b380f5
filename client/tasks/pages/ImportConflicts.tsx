import { useState } from 'react'
import { Link, useNavigate, useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { ConflictReview } from '#client/tasks/conflicts/ConflictReview.tsx'
import { useText } from '#client/tasks/conflicts/copy.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { canReviewTaskConflicts } from '#common/access/workspaceAccess.ts'

type Filter = 'OPEN' | 'RESOLVED' | 'ALL'

/** What two people have changed at once, or a file says otherwise, until somebody decides which version stays. */
export default function ImportConflicts() {
  const t = useText()
  const ageLabel = useAgeLabel()
  const access = useWorkspaceAccess()
  const { everybody } = useMemberDirectory()
  const [address] = useSearchParams()
  const navigate = useNavigate()
  const [filter, setFilter] = useState<Filter>('OPEN')
  const run_id = address.get('run_id')
  const { records, hasMore, isLoading, error, loadMore, reload } = useRecords('ImportConflict', {
    query: { ...(filter !== 'ALL' && { status: filter }), ...(run_id && { import_run_id: run_id }) },
    sort: run_id ? 'source_row_index' : '-created_date',
    limit: 50,
  })
  const id = records.map(({ existing_entity_id }) => existing_entity_id)
  const tasks = useRecords('Task', id.length ? { query: { id }, projection: 'task_list' } : null)
  const titleOf = (taskId: string) => tasks.records.find(task => task.id === taskId)?.title
  const nameOf = (email: string) => everybody.find(person => person.email === email)?.name ?? email
  const askedId = address.get('conflict_id')
  // A single one needs no choice.
  const chosenId = askedId ?? (records.length === 1 ? records[0]!.id : null)
  const isEmpty = !records.length && !isLoading && !error

  return (
    <AppPage>
      <AppPageHeader
        title={t('Conflict Center')}
        description={t(
          'Where the same thing was changed in two ways at once, or an imported file differs, both versions wait here for a decision.',
        )}
      />
      {run_id && (
        <p className="mb-lg text-muted">
          {t('These are the differences of one import.')}{' '}
          <Link to={createPageUrl('ImportConflicts')} className="underline">
            {t('Show all conflicts')}
          </Link>
        </p>
      )}
      <div className="grid gap-xl md:grid-cols-[280px_minmax(0,1fr)]">
        <nav
          aria-label={t('Conflicts')}
          className={classNames('grid grid-cols-1 content-start gap-sm', askedId && 'max-md:hidden')}
        >
          <SegmentedControl
            size="sm"
            className="justify-self-start"
            ariaLabel={t('Show')}
            value={filter}
            onValueChange={setFilter}
            options={[
              { value: 'OPEN', label: t('To decide') },
              { value: 'RESOLVED', label: t('Decided') },
              { value: 'ALL', label: t('All') },
            ]}
          />
          {error && (
            <Notice tone="danger" onRetry={reload}>
              {t('Could not load conflicts')}. {localizeUiError(error)}
            </Notice>
          )}
          <ul>
            {records.map(({ id, existing_entity_id, title, user_email, created_date, status }) => (
              <li key={id}>
                <Link
                  to={createPageUrl('ImportConflicts', { run_id, conflict_id: id })}
                  aria-current={id === chosenId ? 'page' : undefined}
                  className="block rounded-md p-sm hover:bg-hover aria-[current=page]:bg-press"
                >
                  <bdi className="block truncate">
                    {titleOf(existing_entity_id) ?? title.replace('Task conflict: ', '')}
                  </bdi>
                  <small className="block truncate text-muted">
                    {t('{0}, {1}', nameOf(user_email), ageLabel(created_date))}
                    {filter === 'ALL' && ` · ${status === 'OPEN' ? t('To decide') : t('Decided')}`}
                  </small>
                </Link>
              </li>
            ))}
          </ul>
          {hasMore && (
            <Button variant="ghost" onClick={loadMore}>
              {t('Show more')}
            </Button>
          )}
        </nav>
        {chosenId ? (
          <div className="grid content-start gap-md">
            {askedId && canReviewTaskConflicts(access) && (
              <Link to={createPageUrl('ImportConflicts', { run_id })} className="text-muted md:hidden">
                {t('Back to all conflicts')}
              </Link>
            )}
            <ConflictReview
              key={chosenId}
              conflictId={chosenId}
              onResolved={isDeleted => {
                if (isDeleted) return void navigate(createPageUrl('ImportConflicts', { run_id }))
                // It stays in the list, with what has become of it.
                setFilter('ALL')
                void navigate(createPageUrl('ImportConflicts', { run_id, conflict_id: chosenId }), { replace: true })
              }}
            />
          </div>
        ) : isEmpty ? (
          <AppEmptyState
            illustration={<EmptyListDrawing />}
            title={t('Nothing to decide')}
            description={t('All changes have found their place.')}
          />
        ) : (
          !!records.length && (
            <p className="text-muted max-md:hidden">{t('Choose a conflict to compare both versions.')}</p>
          )
        )}
      </div>
    </AppPage>
  )
}
