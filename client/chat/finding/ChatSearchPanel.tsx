/*
 * Lets somebody search a conversation and walk through its matches, while the caller holds the
 * whole state of the search. A change of words, filters or active match goes out through
 * `onChange` and comes back as `search`, from which `useMessageSearch` gets the matches. Choosing
 * a result or stepping with the navigator marks that message as active and hands it to `open`. On
 * a phone an opened match folds the panel into a bar with the navigator, which has a button back
 * to the list. Otherwise the matches stand grouped by day, under chips for people whose names fit
 * the words.
 */
import './ChatSearchPanel.css'
import { type KeyboardEvent, useState } from 'react'
import { AsideHead } from '#client/chat/AsideHead.tsx'
import { ChatSearchFilters } from '#client/chat/finding/ChatSearchFilters.tsx'
import { ChatSearchNavigator } from '#client/chat/finding/ChatSearchNavigator.tsx'
import { ChatSearchResultCard } from '#client/chat/finding/ChatSearchResultCard.tsx'
import {
  type ConversationSearch,
  noSearch,
  type SearchFilters as Filters,
} from '#client/chat/finding/conversationSearch.ts'
import { useText } from '#client/chat/finding/copy.ts'
import { useMessageSearch } from '#client/chat/finding/useMessageSearch.ts'
import { useDays } from '#client/chat/shared/stream/useDays.ts'
import { usePeople } from '#client/chat/shared/usePeople.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaListFilter } from '#client/ui/icons/RiridaListFilter.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { Count } from '#client/ui/kit/Count.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { useMobileLayerHistory } from '#client/ui/viewport/mobileLayerHistory.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { Conversation } from '#common/chat/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { mentions } from '#common/core/words.ts'

/** Whoever types a name may want to read what that person has written. */
const MOST_WRITERS = 3

interface ChatSearchPanelProps {
  channel: Conversation
  search?: ConversationSearch
  /** Goes on with the search in this conversation. */
  onChange: (search: ConversationSearch, channelId: string) => void
  open: (message: RecordOf<'ChatMessage'>) => void
  close: () => void
  /** Of `useAsideKeys`: where the person came from is known before this has loaded. */
  keys: (event: KeyboardEvent) => void
}

/** Looks for messages of a conversation, and leads from one to the next. */
export default function ChatSearchPanel({
  channel,
  search = noSearch,
  onChange,
  open,
  close,
  keys,
}: ChatSearchPanelProps) {
  const t = useText()
  const { language } = useLanguage()
  const { dayOf, dayName } = useDays()
  const people = usePeople(channel)
  const { everybody } = useMemberDirectory(channel.workspace_id ?? undefined)
  const isPhone = usePhoneLayout()
  const [isFiltering, setIsFiltering] = useState(false)
  const [isStepping, setIsStepping] = useState(false)
  // Every hook has to stand above the early return for the preview, because React needs the same
  // hooks in the same order when the panel switches between bar and list.
  const found = useMessageSearch(channel, search)
  const { messages, hasMore } = found
  const { text, filters, activeId } = search
  // `show` sets the flag on every screen, but it counts only in the phone layout. Elsewhere the
  // list stays as it is beside the opened message.
  const isPreview = isPhone && !!search.isPreview
  // Keeps everything the patch does not name, so going to another match loses neither the words
  // nor the filters.
  const change = (patch: Partial<ConversationSearch>) => onChange({ ...search, ...patch }, channel.id)
  // Builds the search anew from words and filters, which drops `activeId` and `isPreview`: a place
  // among the old matches would mean nothing among the new ones. Another `channelId` carries the
  // search over to that conversation.
  const filter = (filters: Filters, channelId = channel.id, words = text) =>
    onChange({ text: words, filters }, channelId)
  const showList = () => change({ isPreview: false })
  // The callback depends on the state: from the bar it leads back to the list, and from the list
  // it closes the search.
  useMobileLayerHistory(true, isPreview ? showList : close)

  // Both the result cards and the steps end here, so the active match and the opened message stay
  // the same one.
  function show(message: RecordOf<'ChatMessage'>) {
    change({ activeId: message.id, isPreview: true })
    open(message)
  }
  // This is -1 while no match is active, or when the active one is not among the loaded messages.
  // A step by 1 then lands on index 0, the first match.
  const at = messages.findIndex(({ id }) => id === activeId)
  // Goes to a neighbour that is loaded, or else fetches more and goes to the first of those. With
  // 20 matches loaded and `at` 19, a step by 1 finds nothing at index 20, so `loadMore` runs and
  // its first message is shown.
  async function step(by: 1 | -1) {
    const known = messages[at + by]
    if (known) return show(known)
    // This reaches the navigator as `isBusy`, which disables both directions, so a second press
    // cannot start another load meanwhile.
    setIsStepping(true)
    await attempt(
      async () => {
        const [next] = await found.loadMore()
        // There may be nothing further, in which case the active match stays where it is.
        if (next) show(next)
      },
      { failed: t('Messages could not be loaded.') },
    )
    setIsStepping(false)
  }
  const navigation = {
    channelId: channel.id,
    search,
    at,
    count: messages.length,
    hasMore,
    isBusy: isStepping,
    step: (by: 1 | -1) => void step(by),
    filter,
  }

  // The bar has no search field and no results. `search` keeps the words and filters meanwhile, so
  // the list comes back with them.
  if (isPreview)
    return (
      <search className="chat-search-preview">
        <ChatSearchNavigator {...navigation}>
          <Button variant="ghost" size="sm" onClick={showList}>
            {t('Show as List')}
          </Button>
          <RiridaIconButton label={t('Close search')} onClick={close}>
            <CloseGlyph />
          </RiridaIconButton>
        </ChatSearchNavigator>
      </search>
    )

  // A Map keeps the order of insertion, so the days appear in the order in which their first
  // messages were found, and each day gets one section even if its messages are not adjacent.
  const days = new Map<string, RecordOf<'ChatMessage'>[]>()
  for (const message of messages) {
    const day = dayOf(message.created_date)
    const found = days.get(day)
    if (found) found.push(message)
    else days.set(day, [message])
  }
  // In a direct conversation only its own members can have written, so the names come from its
  // list of addresses, which may be null. Elsewhere they come from the directory of the workspace.
  const senders = channel.type === 'DM' ? (channel.member_emails ?? []).map(people) : everybody
  // Spaces around do not count: " a " has length 1 and offers nobody, while "an" has 2 and does.
  const isOffered = text.trim().length > 1
  // Once a sender is chosen, theirs is the only chip, and pressing it lifts the filter but keeps
  // the words. Before that, pressing a chip sets the sender and empties the words, since the name
  // typed was meant for the person and not for the text of messages.
  const writers = filters.sender
    ? [people(filters.sender)]
    : senders.filter(({ name }) => isOffered && mentions([name], text)).slice(0, MOST_WRITERS)
  // Start and end count as one filter, so a sender with a range of days makes 2, and the highest
  // count is 3.
  const filterCount = [filters.sender, filters.has, filters.start ?? filters.end].filter(Boolean).length
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- Escape closes it
    <aside className="chat-thread chat-aside" aria-label={t('Search messages')} onKeyDown={keys}>
      <AsideHead title={t('Search messages')} close={close} closeLabel={t('Close search')} />
      <ChatSearchNavigator
        {...navigation}
        field={
          <div className="flex items-center gap-sm">
            <RiridaSearchInput
              autoFocus={!isPhone || !activeId} // oxlint-disable-line jsx-a11y/no-autofocus -- the panel is there to type in
              className="flex-1"
              aria-label={t('Search messages')}
              placeholder={t('Search')}
              value={text}
              onChange={({ target }) => onChange({ text: target.value, filters }, channel.id)}
            />
            <RiridaIconButton
              label={t('Search filters')}
              className="chat-search-filter"
              aria-pressed={filterCount > 0}
              onClick={() => setIsFiltering(true)}
            >
              <RiridaListFilter size={18} />
              <Count value={filterCount} />
            </RiridaIconButton>
          </div>
        }
      />
      {writers.length > 0 && (
        <div className="chat-search-writers">
          {writers.map(({ email, name }) => (
            <Chip
              key={email}
              aria-pressed={!!filters.sender}
              onClick={() =>
                filters.sender
                  ? filter({ ...filters, sender: undefined })
                  : filter({ ...filters, sender: email }, channel.id, '')
              }
            >
              {t('Messages by {0}', name)}
              {filters.sender && <CloseGlyph />}
            </Chip>
          ))}
        </div>
      )}
      <div className="chat-search-results" aria-busy={found.isLoading}>
        <ErrorNotice error={found.error} onRetry={found.retry} />
        {found.isLoading && !messages.length && <ContentSkeleton compact />}
        {!found.isWanted && (
          <EmptyState title={t('What are you looking for?')} description={t('Type a word, or choose a day.')} />
        )}
        {found.isWanted && !found.isLoading && !found.error && !messages.length && (
          <EmptyState title={t('No message fits')} description={t('Try fewer words, or another day.')} />
        )}
        {[...days].map(([day, found]) => (
          <section key={day}>
            <h3 className="chat-search-day">
              {dayName(found[0]!.created_date)} <span>{formatNumber(found.length, language)}</span>
            </h3>
            {found.map(message => (
              <ChatSearchResultCard
                key={message.id}
                message={message}
                text={text}
                people={people}
                channel={channel}
                isActive={message.id === activeId}
                open={() => show(message)}
              />
            ))}
          </section>
        ))}
        {hasMore && (
          <Button
            variant="ghost"
            onClick={() => void attempt(found.loadMore, { failed: t('Messages could not be loaded.') })}
          >
            {t('Show older ones')}
          </Button>
        )}
      </div>
      {isFiltering && (
        <ChatSearchFilters
          channel={channel}
          filters={filters}
          apply={(channelId, next) => filter(next, channelId)}
          onClose={() => setIsFiltering(false)}
        />
      )}
    </aside>
  )
}
