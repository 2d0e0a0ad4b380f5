/** The tools are there only in the row that somebody has reached. */
const controls = ':is(a, button):not(.task-row-tools *)'
const PATIENCE_MS = 1000

/**
 * Is called before a task changes in such a way that it may leave its place in a table. Whoever works there by keyboard stays
 * where they are: the next task gets the focus, at the same control.
 */
export function keepPlace(taskId: string) {
  const row = document.querySelector(`.task-row[data-task-drag-source="${CSS.escape(taskId)}"]`)
  const rows = [...(row?.closest('.task-table')?.querySelectorAll('.task-row') ?? [])]
  if (!row) return
  const next = rows[rows.indexOf(row) + 1] ?? rows[rows.indexOf(row) - 1]
  const used = row.querySelector(':focus, [data-state=open]') ?? row.querySelector('.task-row-title')
  const at = [...row.querySelectorAll(controls)].indexOf(used!)
  const end = Date.now() + PATIENCE_MS
  function look() {
    if (row!.isConnected || document.activeElement !== document.body) {
      if (Date.now() < end) requestAnimationFrame(look)
      return
    }
    const control = next?.querySelectorAll<HTMLElement>(controls)[at]
    control?.focus()
    if (!control?.matches(':focus-visible')) control?.blur() // a pointer is somewhere else already
  }
  look()
}
