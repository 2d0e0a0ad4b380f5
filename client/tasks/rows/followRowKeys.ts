import type { KeyboardEvent } from 'react'

/** What a row answers to: each is a button in it, which it may lack. */
const buttons: Record<string, string> = { F2: '[data-row-key=rename]', Insert: '[data-row-key=add]' }

function stepTo(table: Element, row: Element, step: number) {
  const rows = [...table.querySelectorAll('.task-row')]
  const next = rows[rows.indexOf(row) + step]
  next?.querySelector<HTMLElement>('.task-row-title')?.focus()
  next?.scrollIntoView({ block: 'nearest' })
}

/**
 * The keys of a table of tasks, while the name of one has the focus: up and down go from task to task, and along the line of
 * reading subtasks open and close.
 */
export const followRowKeys = {
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const { key, target, currentTarget } = event
    const row = target instanceof Element && target.matches('.task-row-title') && target.closest('.task-row')
    if (!row || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return
    const ahead = document.dir === 'rtl' ? 'ArrowLeft' : 'ArrowRight'
    const fold = row.querySelector<HTMLElement>('.task-fold')
    const isOpen = fold?.ariaExpanded === 'true'
    if (key === 'ArrowDown' || key === 'ArrowUp') stepTo(currentTarget, row, key === 'ArrowDown' ? 1 : -1)
    else if (key === 'ArrowRight' || key === 'ArrowLeft') {
      if (fold && isOpen !== (key === ahead)) fold.click()
    } else if (buttons[key]) row.querySelector<HTMLElement>(buttons[key])?.click()
    else return
    event.preventDefault()
  },
}
