import { Suspense, useMemo } from 'react'
import { Link, useNavigate } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useSteady } from '#client/core/data/useSteady.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { openSharing } from '#client/sharing/shared/openSharing.ts'
import { UnreadRecords } from '#client/spaces/shared/UnreadRecords.tsx'
import { ListCommands } from '#client/tasks/list/ListCommands.tsx'
import { countStatuses } from '#client/tasks/list/useListStatuses.ts'
import { useShowClosedTasks } from '#client/tasks/list/useShowClosedTasks.ts'
import { useTaskViewFields } from '#client/tasks/list/useTaskViewFields.ts'
import { useTaskViewPreferences } from '#client/tasks/list/useTaskViewPreferences.ts'
import { RefusedNotice } from '#client/tasks/shared/RefusedNotice.tsx'
import { TaskTable } from '#client/tasks/shared/TaskTable.tsx'
import { UnsentNotice } from '#client/tasks/shared/UnsentNotice.tsx'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { useTaskPriorities } from '#client/tasks/shared/useTaskPriorities.ts'
import { deleteView } from '#client/tasks/views/data.ts'
import { openArrangements } from '#client/tasks/views/openArrangements.ts'
import { AddViewButton } from '#client/tasks/views/saved/AddViewButton.tsx'
import { useText } from '#client/tasks/views/saved/copy.ts'
import { openViewEditor } from '#client/tasks/views/saved/openViewEditor.ts'
import { useViewPlace } from '#client/tasks/views/saved/useViewPlace.ts'
import { viewTypeOf } from '#client/tasks/views/saved/viewTypes.ts'
import { useSavedArrangement } from '#client/tasks/views/useSavedArrangement.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { normalizeEmail } from '#common/access/principals.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Condition } from '#common/core/search.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'
import { taskSearchOrder } from '#common/tasks/taskSearchOrder.ts'
import { resolveVisibleTaskFields, sortByStoredOrder, type TaskViewPreferences } from '#common/tasks/viewPreferences.ts'
import { viewPreferencesFromSavedView } from '#common/tasks/views/savedViews.ts'
import { viewTaskSearch } from '#common/tasks/views/viewTaskSearch.ts'

/** One saved view, in the layout of its type. */
export function SavedView({ view }: { view: RecordOf<'View'> }) {
  const t = useText()
  const type = viewTypeOf(view)
  const placeOf = useViewPlace()
  return (
    <AppPage
      data-ririda-layout="table"
      className={classNames('task-list-page', type.type === 'BOARD' && 'task-list-page--board')}
    >
      <AppPageHeader
        eyebrow={
          <>
            <Link to={createPageUrl('ViewPage')}>{t('Views')}</Link> · <bdi>{placeOf(view)}</bdi>
          </>
        }
        title={
          <span className="flex items-center gap-sm">
            <bdi>{view.name}</bdi>
            {view.is_private && <RiridaLock size={16} title={t('Private View')} className="flex-none text-muted" />}
          </span>
        }
        actions={<ViewActions view={view} />}
      />
      <UnsentNotice />
      <RefusedNotice />
      <ViewTasks view={view} />
    </AppPage>
  )
}

function ViewActions({ view }: { view: RecordOf<'View'> }) {
  const t = useText()
  const navigate = useNavigate()
  const { user } = useAuth()
  const { may } = useWorkspaceAccess()
  const { confirm } = useAppDialogs()
  const isOwn = normalizeEmail(view.created_by) === normalizeEmail(user?.email)

  async function remove() {
    const isSure = await confirm({
      tone: 'danger',
      title: t('Remove this view?'),
      description: view.name,
      confirmLabel: t('Remove'),
      cancelLabel: t('Cancel'),
    })
    if (!isSure) return
    const isDone = await attempt(() => deleteView({ view_id: view.id }), { failed: t('The view was not removed.') })
    if (isDone) await navigate(createPageUrl('ViewPage'), { replace: true })
  }
  return (
    <>
      {isOwn && (
        <>
          <RiridaIconButton label={t('Share')} onClick={() => openSharing('View', view)}>
            <RiridaShare size={16} />
          </RiridaIconButton>
          <RiridaIconButton label={t('Remove')} onClick={() => void remove()}>
            <RiridaTrash size={16} />
          </RiridaIconButton>
        </>
      )}
      {may('create_views') && (
        <>
          {(isOwn || !view.is_protected) && (
            <RiridaIconButton label={t('Edit view')} onClick={() => openViewEditor({ view })}>
              <RiridaPencil size={16} />
            </RiridaIconButton>
          )}
          <AddViewButton variant="secondary" />
        </>
      )}
    </>
  )
}

function ViewTasks({ view }: { view: RecordOf<'View'> }) {
  const t = useText()
  const { Layout, readsItself, ...type } = viewTypeOf(view)
  const { scope_type, scope_id, workspace_id } = view
  const isPhone = usePhoneLayout()
  const scopeKey = `view:${view.id}`
  const scope = isPhone ? `${scopeKey}:mobile` : scopeKey
  const defaults = useMemo(
    () => ({ ...viewPreferencesFromSavedView(view), updatedAt: Date.parse(view.updated_date) }),
    [view],
  )
  const [preferences, change] = useTaskViewPreferences(scope, defaults)
  useSavedArrangement({ scopeKey, preferences, onChange: change })
  const [showsClosed] = useShowClosedTasks()

  const { statuses, placeOf } = useTaskPlaces()
  const listId = scope_type === 'LIST' ? scope_id : undefined
  const { lists, isLoading: arePlacesLoading } = usePlaces()
  const spaceId = scope_type === 'SPACE' ? scope_id : lists.find(({ id }) => id === listId)?.space_id
  const priorities = useTaskPriorities({ list_id: listId, space_id: spaceId })
  const { catalogue, customFields } = useTaskViewFields({ workspaceId: workspace_id, spaceId, listId })

  const { statusFilters, statusOrder, sortField, sortDirection, showSubtasks } = preferences
  const { query, where = [] } = viewTaskSearch(view, lists)
  const search = {
    query: { ...query, parent_task_id: showSubtasks ? undefined : null },
    where: showsClosed ? where : [...where, notClosed],
  }
  const reading = {
    ...taskSearchOrder({ sortField, sortDirection, statuses, priorities }),
    projection: 'task_list',
    limit: 200,
  }
  const all = useSteady(
    useRecords('Task', readsItself || arePlacesLoading ? null : { ...search, ...reading, countBy: 'status' }),
  )
  const counted = sortByStoredOrder(countStatuses(statuses, all.counts), statusOrder, ({ status }) =>
    statusKey(status.value),
  )
  const columns = counted.filter(
    ({ status }) => !statusFilters.length || statusFilters.includes(statusKey(status.value)),
  )
  const chosen =
    columns.length < counted.length && all.counts
      ? { ...search, query: { ...search.query, status: columns.flatMap(({ values }) => values) } }
      : null
  const some = useRecords('Task', chosen && { ...chosen, ...reading })
  const { records, isLoading, error, reload, hasMore, loadMore } = useSteady(chosen ? some : all)

  const captionOf = useTaskCaptions(records, view, preferences)
  const isEmpty = !readsItself && !records.length
  return (
    <>
      {!readsItself && (
        <ListCommands
          counted={counted}
          catalogue={catalogue}
          preferences={preferences}
          onChange={change}
          layout={type.type === 'LIST' ? undefined : { ...type, key: type.type.toLowerCase() }}
          download={{ name: view.name, search: chosen ?? search }}
          hasPlaces
          onArrange={() => openArrangements({ scope_type, scope_id, scopeKey, scope, view })}
        />
      )}
      {isEmpty && (isLoading || arePlacesLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : isEmpty ? (
        <AppEmptyState title={t('No matching tasks')} description={t('No tasks match these filters.')} />
      ) : (
        <TaskTable
          statuses={statuses}
          placeOf={placeOf}
          captionOf={captionOf}
          fields={resolveVisibleTaskFields(preferences.visibleFields, catalogue)}
          customFields={customFields}
          wrapsText={preferences.wrapText}
          showsSubtasks={false} // they stand among the others
          sortField={sortField}
          sortDirection={sortDirection}
        >
          <Suspense>
            <Layout
              view={view}
              tasks={records}
              loadMore={hasMore ? loadMore : undefined}
              search={chosen ?? search}
              columns={columns}
              catalogue={catalogue}
              preferences={preferences}
              onChange={change}
            />
          </Suspense>
        </TaskTable>
      )}
    </>
  )
}

/** Where tasks lie and in which task, as far as the person wants to see that. Of the tasks around them, those at hand are known. */
function useTaskCaptions(
  tasks: readonly RecordOf<'Task'>[],
  { scope_type }: RecordOf<'View'>,
  { showTaskLocations, showParentNames }: Pick<TaskViewPreferences, 'showTaskLocations' | 'showParentNames'>,
) {
  const t = useText()
  const { spaces, lists } = usePlaces()
  return useMemo(() => {
    if (!showTaskLocations && !showParentNames) return
    const isWide = scope_type === 'WORKSPACE' // else the page says which space it is
    const names = new Map([...(isWide ? spaces : []), ...lists].map(({ id, name }) => [id, name]))
    const titles = new Map(showParentNames ? tasks.map(({ id, title }) => [id, title]) : [])
    return ({ space_id, list_id, parent_task_id }: RecordOf<'Task'>) => {
      const place = showTaskLocations ? [space_id, list_id].flatMap(id => names.get(id ?? '') ?? []).join(' / ') : ''
      const parent = titles.get(parent_task_id ?? '')
      return [place, parent && t('Within: {0}', parent)].filter(Boolean).join(' · ')
    }
  }, [tasks, scope_type, spaces, lists, showTaskLocations, showParentNames, t])
}

const notClosed = { field: 'is_closed', texts: ['true'], isNot: true } satisfies Condition<'is_closed'>
