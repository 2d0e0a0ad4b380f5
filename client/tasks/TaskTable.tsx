import { type CSSProperties, startTransition, useEffect, useRef, useState } from 'react'
import { useText } from '#client/tasks/copy.ts'
import { TaskRow } from '#client/tasks/TaskRow.tsx'
import type { RecordOf } from '#common/core/records.ts'

const rowsAtOnce = 25
/** From so many blocks before the end on, the next page is read. */
const blocksAhead = 8

interface TaskTableProps {
  tasks: RecordOf<'Task'>[]
  /** Is called when the last rows come near. */
  onNearEnd?: () => void
}

/** The tasks in blocks, of which only those near the window are drawn. */
export function TaskTable({ tasks, onNearEnd }: TaskTableProps) {
  const t = useText()
  const blocks = Array.from({ length: Math.ceil(tasks.length / rowsAtOnce) }, (_, at) =>
    tasks.slice(at * rowsAtOnce, (at + 1) * rowsAtOnce),
  )
  return (
    <table className="w-full table-fixed">
      <thead className="border-b type-caption text-muted">
        <tr>
          <th className="text-start font-[inherit]">{t('Title')}</th>
          <th className="w-[140px] text-start font-[inherit]">{t('Status')}</th>
        </tr>
      </thead>
      {blocks.map((block, at) => (
        <Block key={at} tasks={block} onNear={at >= blocks.length - blocksAhead ? onNearEnd : undefined} />
      ))}
    </table>
  )
}

function Block({ tasks, onNear }: { tasks: RecordOf<'Task'>[]; onNear?: () => void }) {
  const body = useRef<HTMLTableSectionElement>(null)
  const [isNear, setIsNear] = useState(false)
  useEffect(() => {
    const element = body.current!
    const observer = new IntersectionObserver(
      ([entry]) => {
        // Where somebody is typing stays as it is, however far they look around.
        const isNeeded = entry!.isIntersecting || element.contains(document.activeElement)
        startTransition(() => setIsNear(isNeeded)) // scrolling goes before
      },
      { rootMargin: '100%', scrollMargin: '100%' }, // the page scrolls within its sheet
    )
    observer.observe(element)
    return () => observer.disconnect()
  }, [])
  useEffect(() => {
    if (isNear) onNear?.()
  }, [isNear, onNear])
  return (
    <tbody ref={body}>
      {isNear ? (
        tasks.map(task => <TaskRow key={task.id} task={task} />)
      ) : (
        <tr
          style={{ '--rows': tasks.length } as CSSProperties}
          className="h-[calc(var(--rows)*var(--rd-row-h))] max-md:h-[calc(var(--rows)*var(--rd-touch))]"
        />
      )}
    </tbody>
  )
}
