import { useState } from 'react'
import { taskAccess, type TaskReference } from '#client/core/tasks/taskAccess.ts'
import { useText } from '#client/tasks/links/copy.ts'
import { RiridaAlert } from '#client/ui/icons/RiridaAlert.ts'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { isTaskBlocked } from '#common/links/taskLinks.ts'

interface BlockedBadgeProps {
  task: RecordOf<'Task'>
  /** Shows more of them, when it is pressed. */
  onOpen?: () => void
}

/** Says that a task has to wait, and when somebody comes to it, for what. Nothing shows of a task that can go on. */
export function BlockedBadge({ task, onOpen }: BlockedBadgeProps) {
  const t = useText()
  const [found, setFound] = useState<readonly TaskReference[]>([])
  if (!isTaskBlocked(task)) return

  const names = found.map(({ task_number, title }) => (task_number ? `#${task_number} · ${title}` : title))
  const text = names.length ? [t('Waiting on:'), ...names].join('\n') : t('Blocked')
  const lookUp = () =>
    void taskAccess.getBlockers(task.id).then(
      answer => setFound(answer.blockers),
      () => {}, // then it says no more than that the task is blocked
    )
  const explanation = { 'data-tooltip': text, 'aria-description': text }
  const badge = (
    <RiridaBadge tone="danger" {...(!onOpen && explanation)} onPointerEnter={lookUp}>
      <RiridaAlert size={12} aria-hidden />
      {t('Blocked')}
    </RiridaBadge>
  )
  if (!onOpen) return badge
  return (
    <button type="button" onClick={onOpen} onFocus={lookUp} className="rd-touch" {...explanation}>
      {badge}
    </button>
  )
}
