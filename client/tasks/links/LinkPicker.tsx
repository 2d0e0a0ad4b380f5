import { useEffect, useState } from 'react'
import { taskIdFromLink } from '#client/chat/shared/composer/taskLinkMentions.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { taskCodeFromPath } from '#client/core/navigation/entityLinkPaths.ts'
import { taskAccess } from '#client/core/services/taskAccess.ts'
import { useText } from '#client/tasks/links/copy.ts'
import { linkModes } from '#client/tasks/links/linkModes.ts'
import { SearchList } from '#client/ui/command/SearchList.tsx'
import { focusSearch } from '#client/ui/destination/PickerDialog.tsx'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { mentions } from '#common/core/words.ts'
import { findRivalLink, LINK_MODES, type LinkMode, type TaskLink } from '#common/links/taskLinks.ts'
import { createTaskStatusResolver } from '#common/tasks/taskStatusState.ts'

type Task = RecordOf<'Task'>

interface LinkPickerProps {
  task: Task
  links: readonly TaskLink[]
  onClose: () => void
}

/** Links a task with another one, which people find by a word of its title, by its code or by its address. */
export function LinkPicker({ task, links, onClose }: LinkPickerProps) {
  const t = useText()
  const [mode, setMode] = useState<LinkMode>('WAITING_ON')
  const [query, setQuery] = useState('')
  const { tasks, isLoading } = useFoundTasks(task, query)
  const { spaces, lists } = usePlaces(task.workspace_id ?? undefined)
  const statusOf = createTaskStatusResolver({ spaces })
  const rivalOf = ({ id }: Task) => findRivalLink(links, id, mode)

  function choose(other: Task) {
    if (rivalOf(other)) return
    onClose() // the link shows at once
    void attempt(() => taskAccess.saveRelationship(task, other.id, mode), { failed: t('The tasks were not linked') })
  }
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent className="task-link-picker" onOpenAutoFocus={focusSearch}>
        <DialogHeader>
          <DialogTitle>{t('Link a task')}</DialogTitle>
          <DialogDescription>{t(linkModes[mode].meaning)}</DialogDescription>
        </DialogHeader>
        <SegmentedControl
          ariaLabel={t('Kind of link')}
          value={mode}
          onValueChange={setMode}
          options={LINK_MODES.map(value => ({ value, label: t(linkModes[value].label) }))}
        />
        <SearchList
          label={t('Link a task')}
          placeholder={t('Search by title or code, or paste a link')}
          query={query}
          onQueryChange={setQuery}
          options={tasks}
          keyOf={({ id }) => id}
          onChoose={choose}
          empty={t(isLoading ? 'Loading tasks…' : 'No tasks found')}
        >
          {other => (
            <>
              <StatusProgressCircle status={statusOf(other)} size={14} aria-hidden />
              <bdi className="truncate">{other.title || t('Untitled task')}</bdi>
              <span className="task-link-place">
                {rivalOf(other) ? t('Already linked') : lists.find(({ id }) => id === other.list_id)?.name}
              </span>
            </>
          )}
        </SearchList>
      </DialogContent>
    </Dialog>
  )
}

/** So many fit a glance. Who does not find a task among them types more of its title. */
const shown = { limit: 80, sort: '-updated_date', projection: 'task_list' } as const

/** The other tasks of the workspace with these words, or the one whose address was pasted, the latest change first. */
function useFoundTasks({ id, workspace_id }: Task, query: string) {
  const wanted = query.trim().replace(/^#/, '')
  const text = useSettled(wanted)
  const token = /^(https?:|\/)/.test(text) ? taskIdFromLink(text) : ''
  const search = token && !taskCodeFromPath(`/${token}`) ? { query: { id: token } } : { text: token || text }
  const { records, isLoading } = useRecords('Task', { ...shown, ...search }, { workspaceId: workspace_id ?? undefined })
  const [last, setLast] = useState(records)
  if (!isLoading && last !== records) setLast(records)

  // Until there is an answer, those of the last one stay that fit: Enter takes no task that nobody has asked for.
  const isWaiting = isLoading || text !== wanted
  const fits = ({ title, task_code }: Task) => !isWaiting || mentions([title, task_code ?? ''], wanted)
  const tasks = (isLoading ? last : records).filter(task => task.id !== id && !task.is_archived && fits(task))
  return { tasks, isLoading: isWaiting }
}

/** What was typed, as soon as nothing more is typed for a moment. */
function useSettled(text: string) {
  const [settled, setSettled] = useState(text)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(text), 120)
    return () => clearTimeout(timer)
  }, [text])
  return settled
}
