/*
 * Shows the tasks of a saved view on a map, with a list of the same tasks beside it. SavedViewMap
 * decides where they come from: a snapshot is shown as it is, otherwise the search of the view
 * runs once the places are loaded. PlacedTasks keeps those with a pin and opens LocationDialog for
 * the one being edited, and TaskFacts draws a task both on the map and in the list.
 */
import '#client/tasks/views/insight/insight.css'
import { useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTaskRules } from '#client/tasks/detail/useTaskCapabilities.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { useShowClosedTasks } from '#client/tasks/shared/useShowClosedTasks.ts'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import { useText } from '#client/tasks/views/insight/copy.ts'
import { LocationDialog } from '#client/tasks/views/insight/LocationDialog.tsx'
import { TaskMap } from '#client/tasks/views/TaskMap.tsx'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { RiridaLocation } from '#client/ui/icons/RiridaLocation.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { findPutAway } from '#common/spaces/putAway.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'
import { isOnMap, taskPlace } from '#common/tasks/taskPlace.ts'
import { notClosed, viewTaskSearch } from '#common/tasks/views/viewTaskSearch.ts'

type Task = RecordOf<'Task'>

/**
 * Only this many are asked for, and nothing here loads further ones. The heading shows a plus when
 * there are more.
 */
const MOST_TASKS = 100

interface SavedViewMapProps {
  view: RecordOf<'View'>
  /** Shows these, and asks nobody. */
  snapshot?: readonly Task[]
}

/** Where the tasks of a saved view take place. */
export default function SavedViewMap({ view, snapshot }: SavedViewMapProps) {
  const [withClosed] = useShowClosedTasks()
  const { lists, folders, spaces, isLoading: arePlacesLoading } = usePlaces(undefined, !!snapshot)
  // The search depends on lists, folders and spaces, so its result counts only after these are
  // loaded.
  const { query, where = [] } = viewTaskSearch(view, lists, findPutAway(lists, folders, spaces))
  // Null holds the request back, for good with a snapshot and otherwise until the places are
  // there. A search sent earlier would be built from incomplete places. Closed tasks are left out
  // by one more condition, added to those of the view.
  const { records, isLoading, error, reload, hasMore } = useRecords(
    'Task',
    snapshot || arePlacesLoading
      ? null
      : {
          query: { ...query, is_on_map: true },
          where: withClosed ? where : [...where, notClosed],
          projection: 'task_list',
          limit: MOST_TASKS,
        },
  )
  // Loading places count as waiting too. The request is still held back then, and having no
  // records would otherwise look like a map without tasks. Records that are already there stay
  // visible despite an error.
  if (!snapshot && !records.length && (isLoading || arePlacesLoading || error))
    return <UnreadRecords error={error} reload={reload} />
  return <PlacedTasks tasks={snapshot ?? records} isPreview={!!snapshot} hasMore={hasMore} />
}

function PlacedTasks({ tasks, isPreview, hasMore }: { tasks: readonly Task[]; isPreview: boolean; hasMore: boolean }) {
  const t = useText()
  const { language } = useLanguage()
  const rulesOf = useTaskRules()
  // The task whose dialog is open. Closing sets it back to undefined, which unmounts the dialog,
  // so the next task starts with fresh fields.
  const [editing, setEditing] = useState<Task>()
  // The search asks for tasks on the map already, but a snapshot has not been through it and can
  // hold tasks without a pin.
  const placed = tasks.filter(isOnMap)
  if (!placed.length)
    return (
      <AppEmptyState
        icon={RiridaLocation}
        title={t('No tasks with locations yet')}
        description={t('Give a task a location with a pin, and it stands here.')}
      />
    )
  // The number is written in the digits of the language, and 100 tasks with more to come read as
  // "100+" in English. An entry opens the dialog only for those who can edit the task, and not in
  // a preview; otherwise it leads to the task.
  return (
    <div className="insight-map">
      <TaskMap tasks={placed} describe={task => <TaskFacts task={task} isLinked />} />
      <section>
        <h2>{t('Tasks ({0})', placed.length.toLocaleString(language) + (hasMore ? '+' : ''))}</h2>
        <ul>
          {placed.map(task => (
            <li key={task.id}>
              {rulesOf(task).canEdit && !isPreview ? (
                <button type="button" title={t('Edit Location')} onClick={() => setEditing(task)}>
                  <TaskFacts task={task} />
                </button>
              ) : (
                <Link to={taskAddress(task.id)}>
                  <TaskFacts task={task} />
                </Link>
              )}
            </li>
          ))}
        </ul>
      </section>
      {editing && <LocationDialog task={editing} onClose={() => setEditing(undefined)} />}
    </div>
  )
}

/**
 * The title is a link only on the map. In the list the facts already stand inside a button or a
 * link, and HTML does not allow a link within either.
 */
function TaskFacts({ task, isLinked }: { task: Task; isLinked?: boolean }) {
  const { placeOf } = useTaskTable()
  const { text } = taskPlace(task)
  // A status that is not found among those of the task's place still gets a pill, made from its
  // raw value.
  return (
    <span className="insight-place">
      <span className="insight-place-facts">
        {task.task_code && <Badge variant="outline">{task.task_code}</Badge>}
        {task.status && (
          <StatusPill status={findStatusOption(placeOf(task).statuses, task) ?? { value: task.status }} />
        )}
      </span>
      {isLinked ? (
        <Link to={taskAddress(task.id)}>
          <bdi>{task.title}</bdi>
        </Link>
      ) : (
        <span>
          <bdi>{task.title}</bdi>
        </span>
      )}
      {text && (
        <small>
          <RiridaLocation size={12} aria-hidden />
          <bdi>{text}</bdi>
        </small>
      )}
    </span>
  )
}
