import type { ReactNode } from 'react'
import { useText } from '#client/tasks/copy.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface TaskGroupProps {
  label: string
  /** Shows the label. */
  title: ReactNode
  count: ReactNode
  isFolded: boolean
  onFold: () => void
  /** Begins a new task in the group. Missing for whoever may not add any. */
  onAdd?: () => void
  children: ReactNode
}

/** Some of the tasks of a `TaskTable` under a heading that folds them. */
export function TaskGroup({ label, title, count, isFolded, onFold, onAdd, children }: TaskGroupProps) {
  const t = useText()
  return (
    <section className="task-group" aria-label={label}>
      <h2 className="task-group-head">
        <button type="button" aria-expanded={!isFolded} onClick={onFold}>
          <ChevronDownGlyph className="task-group-fold" />
          {title}
          <span className="task-group-count">{count}</span>
        </button>
        {onAdd && (
          <span className="task-group-tools">
            <RiridaIconButton data-adds-task label={t('Add Task')} onClick={onAdd}>
              <RiridaPlus size={16} />
            </RiridaIconButton>
          </span>
        )}
      </h2>
      {children}
    </section>
  )
}
