import type { KeyboardEvent, ReactNode } from 'react'
import type { ConversationSearch, SearchFilters } from '#client/chat/finding/conversationSearch.ts'
import { useText } from '#client/chat/finding/copy.ts'
import { SearchDays } from '#client/chat/finding/SearchDays.tsx'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaChevronDown } from '#client/ui/icons/RiridaChevronDown.ts'
import { RiridaChevronUp } from '#client/ui/icons/RiridaChevronUp.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'

interface ChatSearchNavigatorProps {
  channelId: string
  search: ConversationSearch
  /** Where among the matches somebody is, from 0 on, or -1. */
  at: number
  count: number
  /** There are more than those that are counted. */
  hasMore: boolean
  isBusy: boolean
  /** 1 leads to the next older match, -1 to a newer one. */
  step: (by: 1 | -1) => void
  filter: (filters: SearchFilters) => void
  /** Stands in the line above. */
  field?: ReactNode
  /** Stands at the end of the line. */
  children?: ReactNode
}

/** Leads from match to match, and to those of a day. */
export function ChatSearchNavigator({
  channelId,
  search,
  at,
  count,
  hasMore,
  isBusy,
  ...props
}: ChatSearchNavigatorProps) {
  const { step, filter, field, children } = props
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { start, end, ...others } = search.filters
  const day = start === end ? start : undefined
  const canGo = { older: !isBusy && (at < count - 1 || hasMore), newer: !isBusy && at > 0 }

  function stepByKey(event: KeyboardEvent) {
    const { key, altKey, ctrlKey, metaKey, target } = event
    const isWithin = event.currentTarget.contains(target as Node) // and not in the calendar, which opens over the page
    if (event.defaultPrevented || altKey || ctrlKey || metaKey || !isWithin) return
    const isOlder = key === 'ArrowUp' || (key === 'Enter' && target instanceof HTMLInputElement)
    if (!(isOlder ? canGo.older : key === 'ArrowDown' && canGo.newer)) return
    event.preventDefault()
    step(isOlder ? 1 : -1)
  }

  const total = `${formatNumber(count, language)}${hasMore ? '+' : ''}`
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- arrows do what its buttons do
    <fieldset aria-label={t('Show search results')} className="chat-search-controls" onKeyDown={stepByKey}>
      {field}
      <div className="chat-search-steps">
        <output className="type-caption text-muted">
          {at >= 0 && `${formatNumber(at + 1, language)} / `}
          {count > 0 && total}
        </output>
        {isBusy && <i className="rd-busy" />}
        {day && (
          <Chip aria-label={t('Clear date: {0}', formatDate(day))} onClick={() => filter(others)}>
            {formatDate(day)}
            <CloseGlyph />
          </Chip>
        )}
        <span className="flex-1" />
        <RiridaIconButton label={t('Older match')} disabled={!canGo.older} onClick={() => step(1)}>
          <RiridaChevronUp size={18} />
        </RiridaIconButton>
        <RiridaIconButton label={t('Newer match')} disabled={!canGo.newer} onClick={() => step(-1)}>
          <RiridaChevronDown size={18} />
        </RiridaIconButton>
        <SearchDays
          channelId={channelId}
          search={search}
          day={day}
          choose={day => filter({ ...others, start: day, end: day })}
        />
        {children}
      </div>
    </fieldset>
  )
}
