import { entities } from '#client/core/data/entities.ts'
import { recordStore } from '#client/core/data/records.ts'
import { moveTask } from '#client/core/tasks/taskWrites.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/actions/copy.ts'
import { changeTask } from '#client/tasks/data.ts'
import { useCustomFields } from '#client/tasks/fields/useCustomFields.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { ToastOptions } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { isOpenSprint } from '#common/sprints/scrumRules.ts'

type Task = RecordOf<'Task'>

interface Destination {
  workspaceId: string
  listId: string
  /** The task below which it goes. */
  parentId?: string | null
}

/**
 * Moves a task. Answers what else to say of that: which of its fields do not show there, and how it comes back. A personal one
 * that went into a list can not go back.
 */
export async function moveTaskTo(
  taskId: string,
  { workspaceId, listId, parentId }: Destination,
): Promise<Pick<ToastOptions, 'description' | 'action'>> {
  const before = recordStore.find('Task', taskId) as Task | undefined
  const { task: moved } = await moveTask(workspaceId, taskId, listId, before && { ...before }, parentId)
  if (!before?.list_id) return {}
  const move = { before, moved }
  const values = before.custom_fields_values ?? {}
  return { description: <HiddenFields {...move} values={values} />, action: <MoveBack {...move} /> }
}

interface Move {
  before: Task
  moved: Task
}

type Place = Pick<Task, 'workspace_id' | 'space_id' | 'list_id'> & { id?: string }

const useFieldsAround = ({ workspace_id, space_id, list_id, id }: Place) =>
  useCustomFields({ workspaceId: workspace_id, spaceId: space_id, listId: list_id, taskId: id }).fields

const MOST_NAMES = 3

interface HiddenFieldsProps {
  before: Place
  moved: Place
  /** What a task holds. Without it all fields are meant. */
  values?: Record<string, unknown>
}

/** Lists have fields of their own. What tasks hold in those that are missing where they lie now stays, and nobody sees it. */
export function HiddenFields({ before, moved, values }: HiddenFieldsProps) {
  const t = useText()
  const { language } = useLanguage()
  const there = useFieldsAround(moved)
  const hidden = useFieldsAround(before).filter(
    ({ id, key }) => (!values || !!values[id]) && !there.some(other => other.id === id || other.key === key),
  )
  if (!hidden.length) return
  const rest = hidden.length - MOST_NAMES
  const names = hidden.slice(0, MOST_NAMES).map(({ name }) => name)
  return t('Not shown there: {0}', names.join(', ') + (rest > 0 ? ` +${formatNumber(rest, language)}` : ''))
}

/** In another space a task leaves its sprint, which may be over by now. */
const takesTasks = (sprint: string) => entities.Sprint.get(sprint).then(isOpenSprint, () => false)

function MoveBack({ before, moved }: Move) {
  const t = useText()
  // In the other list it may have got another status and priority.
  const { list_id, parent_task_id = null, status, priority, sprint_id } = before
  async function moveBack() {
    const hasLeft = !!sprint_id && moved.sprint_id !== sprint_id && (await takesTasks(sprint_id))
    await changeTask(moved, { list_id, parent_task_id, status, priority, ...(hasLeft && { sprint_id }) })
  }
  return (
    <ToastAction onClick={() => void attempt(moveBack, { failed: t('This could not be undone.') })}>
      {t('Undo')}
    </ToastAction>
  )
}
