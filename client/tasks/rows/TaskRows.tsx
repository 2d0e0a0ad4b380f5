import { type CSSProperties, memo, startTransition, useEffect, useLayoutEffect, useRef, useState } from 'react'
import { TaskFamily } from '#client/tasks/rows/TaskFamily.tsx'
import { followSight } from '#client/ui/viewport/followSight.ts'
import type { RecordOf } from '#common/core/records.ts'

const rowsAtOnce = 25
/** From so many blocks before the end on, the next page is read. */
const blocksAhead = 4

interface TaskRowsProps {
  tasks: readonly RecordOf<'Task'>[]
  /** Is called when the last rows come near. */
  onNearEnd?: () => void
}

/** Tasks in blocks, of which only those near the window are drawn. They stand in a `TaskTable`. */
export function TaskRows({ tasks, onNearEnd }: TaskRowsProps) {
  const blocks = Array.from({ length: Math.ceil(tasks.length / rowsAtOnce) }, (_, at) =>
    tasks.slice(at * rowsAtOnce, (at + 1) * rowsAtOnce),
  )
  return blocks.map((block, at) => (
    <Block key={at} tasks={block} onNear={at >= blocks.length - blocksAhead ? onNearEnd : undefined} />
  ))
}

interface BlockProps {
  tasks: readonly RecordOf<'Task'>[]
  onNear?: () => void
}

/** Of a long list most blocks are the same when more tasks arrive, or one of them changes. */
const isSameBlock = (one: BlockProps, other: BlockProps) =>
  one.onNear === other.onNear &&
  one.tasks.length === other.tasks.length &&
  one.tasks.every((task, at) => task === other.tasks[at])

const Block = memo(function Block({ tasks, onNear }: BlockProps) {
  const element = useRef<HTMLUListElement>(null)
  const [isNear, setIsNear] = useState(false)
  /** How high it was when it was last drawn: subtasks may have been open. */
  const [height, setHeight] = useState<number>()
  // What is in sight is there at once: the observer answers only after an empty list has been seen.
  useLayoutEffect(() => {
    const { top, bottom } = element.current!.getBoundingClientRect()
    setIsNear(top <= window.innerHeight && bottom >= 0)
  }, [])
  useEffect(() => {
    const block = element.current!
    return followSight(
      block,
      entry => {
        // Where somebody is typing stays as it is, however far they look around.
        const isNeeded = entry.isIntersecting || block.contains(document.activeElement)
        const drawn = block.childElementCount ? entry.boundingClientRect.height : undefined
        // Scrolling goes before.
        startTransition(() => {
          setIsNear(isNeeded)
          if (!isNeeded) setHeight(drawn)
        })
      },
      { rootMargin: '100%', scrollMargin: '100%' }, // the page scrolls within its sheet
    )
  }, [])
  useEffect(() => {
    if (isNear) onNear?.()
  }, [isNear, onNear])
  const away = { '--rows': tasks.length, height } as CSSProperties
  return (
    <ul ref={element} className={isNear ? undefined : 'task-rows-away'} style={isNear ? undefined : away}>
      {isNear && tasks.map(task => <TaskFamily key={task.id} task={task} />)}
    </ul>
  )
}, isSameBlock)
