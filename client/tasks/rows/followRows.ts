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

/** What stands in a row behind the name of its task. */
function valuesOf(row: Element | undefined) {
  const parts = [...(row?.children ?? [])]
  const name = parts.findIndex(part => part.matches('.task-row-name'))
  return name < 0 ? [] : parts.slice(name + 1)
}

/** Where one of these values can be changed. */
const fieldIn = (value: Element | undefined) =>
  value?.matches('button') ? (value as HTMLElement) : value?.querySelector<HTMLElement>('button, input')

/** The next value in the direction of an arrow that somebody can change: in the same row, or in the same column. */
function findField(table: Element, row: Element, value: Element, key: string) {
  const isAhead = key === 'ArrowDown' || key === (document.dir === 'rtl' ? 'ArrowLeft' : 'ArrowRight')
  const values = valuesOf(row)
  const at = values.indexOf(value)
  const isColumn = key === 'ArrowDown' || key === 'ArrowUp'
  const line = isColumn ? [...table.querySelectorAll('.task-row')] : values
  const place = line.indexOf(isColumn ? row : value)
  const ahead = isAhead ? line.slice(place + 1) : line.slice(0, place).toReversed()
  const field = ahead.map(next => fieldIn(isColumn ? valuesOf(next)[at] : next)).find(Boolean)
  return field ?? (isColumn || isAhead ? undefined : row.querySelector<HTMLElement>('.task-row-title'))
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

  /** From value to value, as in any table, before the button of a menu takes the key to open that. */
  onKeyDownCapture(event: KeyboardEvent<HTMLElement>) {
    const { key, target, currentTarget } = event
    if (!key.startsWith('Arrow') || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return
    const row = target instanceof Element && target.closest('.task-row')
    const value = row && valuesOf(row).find(each => each.contains(target))
    if (!value || target.ariaExpanded === 'true' || target.matches('input:not([type=checkbox]), textarea')) return
    const field = findField(currentTarget, row, value, key)
    event.preventDefault()
    event.stopPropagation()
    field?.focus()
    field?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  },

  /**
   * While the name of a task has the focus, up and down go from task to task. Along the line of reading subtasks open and close,
   * and then the values follow.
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
      else if (key === ahead) valuesOf(row).map(fieldIn).find(Boolean)?.focus()
    } else if (buttons[key]) row.querySelector<HTMLElement>(buttons[key])?.click()
    else return
    event.preventDefault()
  },
}
