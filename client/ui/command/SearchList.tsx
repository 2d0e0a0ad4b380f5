import './Command.css'
import { type KeyboardEvent, type ReactNode, useId, useLayoutEffect, useRef, useState } from 'react'
import { RiridaSearch } from '#client/ui/icons/RiridaSearch.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

interface SearchListProps<Option> {
  /** What people choose here, for screen readers. */
  label: string
  placeholder?: string
  query: string
  onQueryChange: (query: string) => void
  /** Those that fit the query. */
  options: readonly Option[]
  keyOf: (option: Option) => string
  /** One line, as high as those of all other options. */
  children: (option: Option) => ReactNode
  isChosen?: (option: Option) => boolean
  onChoose: (option: Option) => void
  /** Hears of each key first, together with the option at which it is aimed. */
  onKeyDown?: (event: KeyboardEvent, active: Option | undefined) => void
  /** Called when somebody comes near the last option, to load more. */
  onNearEnd?: () => void
  /** Stands where there are no options. */
  empty: ReactNode
  className?: string
}

/** So many options are drawn beyond the edges, so that none is missing while somebody scrolls. */
const MARGIN = 8

/**
 * A search field, and below it options of any number: only those in view are drawn. The focus stays in the field. Arrows,
 * Home and End move along the options, and Enter chooses.
 */
export function SearchList<Option>(props: SearchListProps<Option>) {
  const { label, placeholder, query, onQueryChange, options, keyOf, onChoose, onKeyDown } = props
  const { isChosen = () => false } = props
  const id = useId()
  const list = useRef<HTMLDivElement>(null)
  const [activeKey, setActiveKey] = useState<string>()
  const [{ height, count }, setView] = useState({ height: 36, count: 20 })
  const [scrolled, setScrolled] = useState(0)

  const at = Math.max(
    options.findIndex(option => keyOf(option) === activeKey),
    0,
  )
  const start = Math.max(Math.min(scrolled, options.length - count) - MARGIN, 0)
  const end = start + count + 2 * MARGIN

  useLayoutEffect(() => {
    const row = list.current!.querySelector<HTMLElement>('[role=option]')?.offsetHeight
    const room = list.current!.clientHeight
    if (row && room) setView({ height: row, count: Math.ceil(room / row) })
  }, [options])

  const beginning = options[0] && keyOf(options[0])
  useLayoutEffect(() => {
    list.current!.scrollTop = 0
  }, [query, beginning])

  function activate(to: number) {
    const next = Math.min(Math.max(to, 0), options.length - 1)
    if (!options[next]) return
    setActiveKey(keyOf(options[next]))
    const box = list.current!
    const lowest = (next + 1) * height - box.clientHeight + 8
    box.scrollTop = Math.min(Math.max(box.scrollTop, lowest), next * height)
  }

  function followKeys(event: KeyboardEvent) {
    if (event.nativeEvent.isComposing) return
    onKeyDown?.(event, options[at])
    if (event.defaultPrevented) return
    const page = Math.max(count - 1, 1)
    const steps: Record<string, number> = { ArrowDown: at + 1, ArrowUp: at - 1, PageDown: at + page, PageUp: at - page }
    const to = { ...steps, Home: 0, End: options.length - 1 }[event.key]
    if (to !== undefined) activate(to)
    else if (event.key !== 'Enter') return
    else if (options[at]) onChoose(options[at])
    event.preventDefault()
  }

  function followScrolling({ scrollTop, scrollHeight, clientHeight }: HTMLElement) {
    setScrolled(Math.floor(scrollTop / height / 4) * 4)
    if (scrollHeight - scrollTop < 2 * clientHeight) props.onNearEnd?.()
  }

  return (
    <div className={classNames('rd-command-root', props.className)}>
      <div className="rd-command-search">
        <RiridaSearch size={16} />
        <input
          type="text"
          role="combobox"
          dir="auto"
          autoComplete="off"
          aria-label={placeholder ?? label}
          aria-expanded
          aria-autocomplete="list"
          aria-controls={id}
          aria-activedescendant={at >= start && at < end && options[at] ? `${id}${at}` : undefined}
          placeholder={placeholder}
          value={query}
          onChange={event => {
            setActiveKey(undefined)
            onQueryChange(event.target.value)
          }}
          onKeyDown={followKeys}
        />
      </div>
      <div
        ref={list}
        id={id}
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a select shows nothing but words
        role="listbox"
        aria-label={label}
        tabIndex={-1}
        className="rd-command-list"
        onMouseDown={event => event.preventDefault()} // the focus stays where it is
        onScroll={event => followScrolling(event.currentTarget)}
      >
        {options.length === 0 && <div className="rd-command-empty">{props.empty}</div>}
        <div
          role="presentation"
          style={{ paddingBlock: `${start * height}px ${Math.max(options.length - end, 0) * height}px` }}
        >
          {options.slice(start, end).map((option, row) => (
            <button
              key={row}
              type="button"
              id={`${id}${start + row}`}
              // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- as above
              role="option"
              tabIndex={-1}
              aria-selected={isChosen(option)}
              aria-posinset={start + row + 1}
              aria-setsize={options.length}
              data-selected={start + row === at}
              className="rd-command-item"
              onPointerMove={() => setActiveKey(keyOf(option))}
              onClick={() => onChoose(option)}
            >
              {props.children(option)}
            </button>
          ))}
        </div>
      </div>
    </div>
  )
}
