/*
 * Draws a heading for each column it is given: a button where `canSort` allows it, plain text
 * otherwise. It keeps no state. The current sort comes in as `sort`, a press hands the column to
 * `onSort`, and whether the order then turns round or starts afresh is for the caller to decide.
 * Columns in `hidden` are only counted at the end, with their names in a tooltip.
 */
import { RiridaArrowDown } from '#client/ui/icons/RiridaArrowDown.ts'
import { RiridaArrowUp } from '#client/ui/icons/RiridaArrowUp.ts'
import { MoreCount } from '#client/ui/kit/MoreCount.tsx'
import { useText } from '#client/ui/table/copy.ts'

interface RowHeadProps {
  columns: readonly string[]
  /** Those that somebody wants, and for which there is no room. */
  hidden?: readonly string[]
  nameOf: (column: string) => string | undefined
  canSort: (column: string) => boolean
  /**
   * `field` may name a column that is not among `columns`: then no heading is marked.
   */
  sort: { field: string; direction: 'asc' | 'desc' }
  onSort: (column: string) => void
}

/** The names of the columns of a `RowTable`. Pressing one sorts by it. */
export function RowHead({ columns, hidden = [], nameOf, canSort, sort, onSort }: RowHeadProps) {
  const t = useText()
  const Arrow = sort.direction === 'asc' ? RiridaArrowUp : RiridaArrowDown
  const direction = sort.direction === 'asc' ? t('Ascending') : t('Descending')
  return (
    <fieldset aria-label={t('Sort')} className="row-table-head">
      {columns.map(column => {
        const isActive = column === sort.field
        const label = nameOf(column)
        // Such a column shows neither arrow nor pressed state, even when `sort.field` names it.
        if (!canSort(column))
          return (
            <span key={column}>
              <bdi>{label}</bdi>
            </span>
          )
        return (
          <button
            key={column}
            type="button"
            aria-pressed={isActive}
            aria-label={isActive ? `${label}, ${direction}` : label}
            data-tooltip={isActive ? `${label}: ${direction}` : t('Sort by {0}', label ?? '')}
            onClick={() => onSort(column)}
          >
            <span>{label}</span>
            {isActive && <Arrow size={12} />}
          </button>
        )
      })}
      {hidden.length > 0 && (
        <MoreCount
          count={hidden.length}
          className="row-table-rest"
          data-tooltip={t('No room here for {0}', hidden.map(nameOf).join(', '))}
        />
      )}
    </fieldset>
  )
}
