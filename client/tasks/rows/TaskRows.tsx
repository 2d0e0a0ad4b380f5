import { type CSSProperties, startTransition, useEffect, useRef, useState } from 'react'
import { TaskRow } from '#client/tasks/rows/TaskRow.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'

const rowsAtOnce = 25
/** From so many blocks before the end on, the next page is read. */
const blocksAhead = 4

interface TaskRowsProps {
  tasks: readonly RecordOf<'Task'>[]
  statuses: readonly StatusRecord[]
  today: string
  /** Is called when the last rows come near. */
  onNearEnd?: () => void
}

/** Tasks in blocks, of which only those near the window are drawn. */
export function TaskRows({ tasks, onNearEnd, ...row }: TaskRowsProps) {
  const blocks = Array.from({ length: Math.ceil(tasks.length / rowsAtOnce) }, (_, at) =>
    tasks.slice(at * rowsAtOnce, (at + 1) * rowsAtOnce),
  )
  return blocks.map((block, at) => (
    <Block key={at} {...row} tasks={block} onNear={at >= blocks.length - blocksAhead ? onNearEnd : undefined} />
  ))
}

function Block({ tasks, onNear, ...row }: Omit<TaskRowsProps, 'onNearEnd'> & { onNear?: () => void }) {
  const element = useRef<HTMLUListElement>(null)
  const [isNear, setIsNear] = useState(false)
  useEffect(() => {
    const block = element.current!
    const observer = new IntersectionObserver(
      ([entry]) => {
        // Where somebody is typing stays as it is, however far they look around.
        const isNeeded = entry!.isIntersecting || block.contains(document.activeElement)
        startTransition(() => setIsNear(isNeeded)) // scrolling goes before
      },
      { rootMargin: '100%', scrollMargin: '100%' }, // the page scrolls within its sheet
    )
    observer.observe(block)
    return () => observer.disconnect()
  }, [])
  useEffect(() => {
    if (isNear) onNear?.()
  }, [isNear, onNear])
  return (
    <ul
      ref={element}
      className={isNear ? undefined : 'task-rows-away'}
      style={{ '--rows': tasks.length } as CSSProperties}
    >
      {isNear && tasks.map(task => <TaskRow key={task.id} task={task} {...row} />)}
    </ul>
  )
}
