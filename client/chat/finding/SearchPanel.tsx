/*
 * Searches a conversation by words, sender and day, and lists what is found under a heading for
 * each new day. The three criteria are state of this component and are turned into one query on
 * each render, whose matches come from `useMessageSearch`. Pressing a result hands the message to
 * `open`, and the panel itself stays as it is. Loading, failure and an empty result each have
 * their own display, and older matches are added on request.
 */
import './SearchPanel.css'
import { Fragment, useState } from 'react'
import { useText } from '#client/chat/copy.ts'
import { useMessageSearch } from '#client/chat/finding/useMessageSearch.ts'
import { messagePreview } from '#client/chat/shared/message/messageCopyText.ts'
import { useDays } from '#client/chat/shared/stream/useDays.ts'
import { useAsideKeys } from '#client/chat/shared/useAsideKeys.ts'
import { usePeople } from '#client/chat/shared/usePeople.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useTimeZone } from '#client/tasks/shared/useTimeZone.ts'
import { CommandItem } from '#client/ui/command/Command.tsx'
import { SearchSelect } from '#client/ui/command/SearchSelect.tsx'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import { useMobileLayerHistory } from '#client/ui/viewport/mobileLayerHistory.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { addDays } from '#common/core/days.ts'
import { excerptAround, markWords } from '#common/core/markWords.ts'
import type { RecordOf } from '#common/core/records.ts'
import { instantIn } from '#common/core/text/timeZones.ts'

interface SearchPanelProps {
  channel: Conversation
  open: (message: RecordOf<'ChatMessage'>) => void
  close: () => void
}

/** Looks for messages of a conversation: by their words, by who has written them, and by their day. */
export default function SearchPanel({ channel, open, close }: SearchPanelProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { dayOf, dayName } = useDays()
  const timeZone = useTimeZone()
  const people = usePeople(channel)
  const { members } = useMemberDirectory(channel.workspace_id ?? undefined)
  // Words, sender and day live only here, so they are gone once the panel is unmounted.
  const [text, setText] = useState('')
  // Undefined means anyone, which is also what the first entry of the list of people sets.
  const [sender, setSender] = useState<string>()
  const [isChoosing, setIsChoosing] = useState(false)
  const [day, setDay] = useState<string | null>(null)
  // The panel counts as an open layer for as long as it is mounted, with `close` as the way out of
  // it.
  useMobileLayerHistory(true, close)

  // A day is only a calendar date, so its midnight is worked out in the person's time zone. The
  // same day begins at different instants for people in different zones.
  const instantOf = (day: string) => instantIn(timeZone, day, '00:00').toISOString()
  // A chosen day becomes the span from its own midnight to that of the next day. The next day is
  // found on the calendar and not by adding 24 hours, so days of 23 or 25 hours, when clocks
  // change, are covered exactly. Without a day the spread adds nothing, and neither bound is part
  // of the query.
  const found = useMessageSearch({
    channelId: channel.id,
    query: text,
    sender,
    ...(day && { since: instantOf(day), until: instantOf(addDays(day, 1)) }),
  })
  // In a direct conversation the people are its own members, and a null list gives none, which
  // leaves only the entry for anyone. In other conversations the members of the workspace are
  // offered.
  const named = channel.type === 'DM' ? (channel.member_emails ?? []) : members.map(({ email }) => email)

  // `useAsideKeys` is a hook that is called within the markup, so no early return may be put above
  // this one.
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- Escape closes it
    <aside className="chat-thread chat-aside" aria-label={t('Search messages')} onKeyDown={useAsideKeys(close)}>
      <header className="chat-head">
        <h2 className="chat-identity">{t('Search messages')}</h2>
        <RiridaIconButton label={t('Close')} onClick={close}>
          <CloseGlyph />
        </RiridaIconButton>
      </header>
      <search className="chat-search-controls">
        <RiridaSearchInput
          autoFocus // oxlint-disable-line jsx-a11y/no-autofocus -- the panel is there to type in
          aria-label={t('Search messages')}
          placeholder={t('Search')}
          value={text}
          onChange={({ target }) => setText(target.value)}
        />
        <div className="flex gap-sm">
          <SearchSelect
            label={t('From')}
            shown={<span className="truncate">{sender ? people(sender).name : t('Anyone')}</span>}
            words={{ search: t('Search people'), none: t('Nothing fits. Try another name.') }}
            isOpen={isChoosing}
            onOpenChange={setIsChoosing}
          >
            {[undefined, ...named].map(email => (
              <CommandItem
                key={email ?? ''}
                value={email ? `${people(email).name} ${email}` : t('Anyone')}
                onSelect={() => {
                  // The entry for anyone passes undefined, which lifts the filter.
                  setSender(email)
                  // The list is controlled through `isChoosing`, so it stays open after a choice
                  // unless it is closed here.
                  setIsChoosing(false)
                }}
              >
                <bdi>{email ? people(email).name : t('Anyone')}</bdi>
              </CommandItem>
            ))}
          </SearchSelect>
          <DayPicker label={t('Day')} value={day} onChange={setDay}>
            <Button variant="outline" aria-label={t('Day')}>
              {day ? formatDate(day) : t('Any day')}
            </Button>
          </DayPicker>
        </div>
      </search>
      <div className="chat-search-results" aria-busy={found.isLoading}>
        {!!found.error && (
          <Notice tone="danger" onRetry={found.retry}>
            {localizeUiError(found.error)}
          </Notice>
        )}
        {found.isLoading && !found.messages.length && <ContentSkeleton compact />}
        {found.isWanted && !found.isLoading && !found.error && !found.messages.length && (
          <EmptyState title={t('No message fits')} description={t('Try fewer words, or another day.')} />
        )}
        {found.messages.map((message, at) => {
          const { id, sender_id, created_date } = message
          // The first message always gets a heading, and later ones only if their day differs from
          // that of the message before. For days A, A, B the headings stand at positions 0 and 2.
          // This relies on messages of one day being adjacent, as a day that came up again later
          // would get a second heading.
          const isOtherDay = !at || dayOf(found.messages[at - 1]!.created_date) !== dayOf(created_date)
          // The preview is the text that gets searched for a passage, cut and marked, so what is
          // highlighted is what the person reads here.
          const words = messagePreview(message)
          // If there is no passage to cut around, the beginning has to do: of 300 characters the
          // first 120 are shown, and a text of 80 is shown whole.
          const snippet = excerptAround(words, text) ?? words.slice(0, 120)
          // The name is looked up again for each message, by the same function that labels the
          // list of people, so both show somebody under the same name.
          const { name, avatar_url } = people(sender_id)
          return (
            <Fragment key={id}>
              {isOtherDay && <h3 className="chat-search-day">{dayName(created_date)}</h3>}
              <button type="button" className="chat-search-result" onClick={() => open(message)}>
                <Face name={name} src={avatar_url} size={24} />
                <span>
                  <span className="chat-search-who">
                    <bdi>{name}</bdi> <time>{formatDate(created_date, { timeStyle: 'short' })}</time>
                  </span>
                  <span className="line-clamp-3" dir={detectTextDirection(snippet)}>
                    {markWords(snippet, text).map(({ text, isMatch }, at) =>
                      isMatch ? <mark key={at}>{text}</mark> : text,
                    )}
                  </span>
                </span>
              </button>
            </Fragment>
          )
        })}
        {found.hasMore && (
          <Button
            variant="ghost"
            onClick={() => void attempt(found.loadMore, { failed: t('Messages could not be loaded.') })}
          >
            {t('Show older ones')}
          </Button>
        )}
      </div>
    </aside>
  )
}
