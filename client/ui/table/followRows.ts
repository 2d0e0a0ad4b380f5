import type { KeyboardEvent, MouseEvent } from 'react'

/** What a row answers to: each is a button in it, which it may lack. */
const buttons: Record<string, string> = { F2: '[data-row-key=rename]', Insert: '[data-row-key=add]' }

function stepTo(table: Element, row: Element, step: number) {
  const rows = [...table.querySelectorAll('.row-table-row')]
  const next = rows[rows.indexOf(row) + step]
  if (next) titleOf(next)?.focus()
  next?.scrollIntoView({ block: 'nearest' })
}

/** What stands in a row behind its name. */
function valuesOf(row: Element) {
  const parts = [...row.children]
  const name = parts.findIndex(part => part.matches('.row-table-name'))
  return name < 0 ? [] : parts.slice(name + 1)
}

/** Where one of these values can be changed. */
const fieldIn = (value: Element) =>
  value.matches('button') ? (value as HTMLElement) : value.querySelector<HTMLElement>('button, input')

const ringOf = (row: Element) => row.querySelector<HTMLElement>('button.row-table-ring')
const titleOf = (row: Element) => row.querySelector<HTMLElement>('.row-table-title')

/** Where the arrows stop in a row: at its ring, its name, and each value that somebody can change. */
const stopsIn = (row: Element) => [ringOf(row), titleOf(row), ...valuesOf(row).map(fieldIn)]

/** The next stop in the direction of an arrow: in the same row, or in the same column. */
function findStop(table: Element, row: Element, at: number, key: string) {
  const isAhead = key === 'ArrowDown' || key === (document.dir === 'rtl' ? 'ArrowLeft' : 'ArrowRight')
  const onwards = <Each>(line: readonly Each[], place: number) =>
    isAhead ? line.slice(place + 1) : line.slice(0, place).toReversed()
  if (key === 'ArrowLeft' || key === 'ArrowRight') return onwards(stopsIn(row), at).find(Boolean)
  const rows = [...table.querySelectorAll('.row-table-row')]
  return onwards(rows, rows.indexOf(row))
    .map(next => stopsIn(next)[at])
    .find(Boolean)
}

const controls = 'a, button, input, label, [data-tooltip]'

/** What a `RowTable` answers to, for all its rows. */
export const followRows = {
  /** Wherever a row has nothing else to press, it opens what it stands for. */
  onClick({ target }: MouseEvent<HTMLElement>) {
    if (!(target instanceof Element) || target.closest(controls)) return
    target.closest('.row-table-row')?.querySelector<HTMLElement>('a.row-table-title')?.click()
  },

  /** From value to value, as in any table, before the button of a menu takes the key to open that. */
  onKeyDownCapture(event: KeyboardEvent<HTMLElement>) {
    const { key, target, currentTarget } = event
    if (!key.startsWith('Arrow') || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return
    const row = target instanceof Element && target.closest('.row-table-row')
    if (!row || target.ariaExpanded === 'true' || target.matches('input:not([type=checkbox]), textarea')) return
    const value = valuesOf(row).findIndex(each => each.contains(target))
    if (value < 0 && target !== ringOf(row)) return
    const field = findStop(currentTarget, row, value < 0 ? 0 : value + 2, key)
    event.preventDefault()
    event.stopPropagation()
    field?.focus()
    field?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  },

  /**
   * While the name of a row has the focus, up and down go from row to row. Along the line of reading what lies in it opens and
   * closes, and then the values follow.
   */
  onKeyDown(event: KeyboardEvent<HTMLElement>) {
    const { key, target, currentTarget } = event
    const row = target instanceof Element && target.matches('.row-table-title') && target.closest('.row-table-row')
    if (!row || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return
    const ahead = document.dir === 'rtl' ? 'ArrowLeft' : 'ArrowRight'
    const fold = row.querySelector<HTMLElement>('.row-table-fold')
    const isOpen = fold?.ariaExpanded === 'true'
    if (key === 'ArrowDown' || key === 'ArrowUp') stepTo(currentTarget, row, key === 'ArrowDown' ? 1 : -1)
    else if (key === 'ArrowRight' || key === 'ArrowLeft') {
      if (fold && isOpen !== (key === ahead)) fold.click()
      else if (key === ahead) valuesOf(row).map(fieldIn).find(Boolean)?.focus()
      else ringOf(row)?.focus()
    } else if (buttons[key]) row.querySelector<HTMLElement>(buttons[key])?.click()
    else return
    event.preventDefault()
  },
}
