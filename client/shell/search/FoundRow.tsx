import type { ComponentProps, ReactNode } from 'react'
import { markWords } from '#common/core/markWords.ts'

/** A line of the search that can be chosen. */
export interface SearchRow {
  key: string
  icon: ReactNode
  title: string
  /** What else people call it. */
  names?: string[]
  /** What it is, and what else there is to say of it. */
  details?: string[]
  /** Where it lies. */
  scope?: string
  data?: Record<`data-${string}`, string>
  /** Answers false if the search is to stay open. */
  choose: () => unknown
}

export interface RowGroup {
  key: string
  heading?: string
  rows: SearchRow[]
}

interface FoundRowProps extends Omit<ComponentProps<'button'>, 'title'> {
  row: SearchRow
  query: string
  isSelected: boolean
}

export function FoundRow({ row, query, isSelected, ...props }: FoundRowProps) {
  const { icon, title, details = [], scope, data } = row
  return (
    <button
      type="button"
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- an option shows nothing but words
      role="option"
      aria-selected={isSelected}
      tabIndex={-1}
      data-selected={isSelected}
      className="rd-found"
      {...data}
      {...props}
    >
      {icon}
      <span className="rd-found-words">
        <Marked text={title} query={query} />
        {details.length > 0 && (
          <small>
            <Marked text={details.join(' · ')} query={query} />
          </small>
        )}
      </span>
      {scope && (
        <span className="rd-found-scope" dir="auto">
          {scope}
        </span>
      )}
      <kbd aria-hidden>↵</kbd>
    </button>
  )
}

/** A text in which the words stand out that somebody searches for. */
const Marked = ({ text, query }: { text: string; query: string }) => (
  <span dir="auto">
    {markWords(text, query).map(({ text, isMatch }, at) => (isMatch ? <mark key={at}>{text}</mark> : text))}
  </span>
)
