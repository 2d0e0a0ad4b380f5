import type { KeyboardEvent, MouseEvent } from 'react'
import { openTaskMenu } from '#client/tasks/actions/taskQuestions.ts'

/** What a row answers to: each is a button in it, which it may lack. */
const buttons: Record<string, string> = { F2: '[data-row-key=rename]', Insert: '[data-row-key=add]' }

function stepTo(table: Element, row: Element, step: number) {
  const rows = [...table.querySelectorAll('.task-row')]
  const next = rows[rows.indexOf(row) + step]
  next?.querySelector<HTMLElement>('.task-row-title')?.focus()
  next?.scrollIntoView({ block: 'nearest' })
}

const controls = 'a, button, input, label, [data-tooltip]'

/** So that the menu opens at once, also when the connection is lost by then. */
const preloadMenu = () => void openTaskMenu.preload().catch(() => {}) // says so when it opens

/** What a table of tasks answers to, for all its rows. */
export const followRows = {
  onPointerEnter: preloadMenu,
  onFocus: preloadMenu,

  /** Wherever a row has nothing else to press, it opens its task. */
  onClick({ target }: MouseEvent<HTMLElement>) {
    if (!(target instanceof Element) || target.closest(controls)) return
    target.closest('.task-row')?.querySelector<HTMLElement>('a.task-row-title')?.click()
  },

  /**
   * While the name of a task has the focus, up and down go from task to task, and along the line of reading subtasks open and
   * close.
   */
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
