import { useCallback, useEffect, useMemo, useState } from 'react'
import { preloadRecords } from '#client/core/data/preloadRecords.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useSteady } from '#client/core/data/useSteady.ts'
import { useMinute } from '#client/core/text/clock.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { PageSearchOf } from '#common/core/search.ts'
import type { MessageLocation } from '#common/email/records.ts'

/** The lists of a mailbox that follow from what somebody has marked for themselves. */
const marked = {
  STARRED: { starred: true },
  SNOOZED: {},
  MUTED: { muted: true },
} as const
type MarkedView = keyof typeof marked

/** Which mails of a mailbox to show. */
export interface MailView {
  connectionId: string
  /** "INBOX" leaves out what is snoozed or muted. */
  view: 'INBOX' | 'ALL' | 'LABEL' | MarkedView
  /** Only copies in this folder. */
  folderId?: string
  labelId?: string
  isUnreadOnly?: boolean
  text?: string
}

/** A mail with what the person has made of it. */
export interface ListedMail extends RecordOf<'RetrievedMessage'> {
  /** The copy that the list shows. */
  location?: MessageLocation
  starred?: boolean
  snoozedUntil?: string | null
  muted?: boolean
  labelIds?: string[]
  /** When it was back in the inbox after somebody had snoozed it. There it stands as if it had come then. */
  returnedAt?: string
}

/** By which a mail stands in its list. */
export const arrivalOf = ({ returnedAt, created_date }: Pick<ListedMail, 'returnedAt' | 'created_date'>) =>
  returnedAt ?? created_date

/** The newest first. Those that came at once stay as they are. */
export function byArrival(one: ListedMail, other: ListedMail) {
  const [first, second] = [arrivalOf(one), arrivalOf(other)]
  return first === second ? 0 : first < second ? 1 : -1
}

type Mark = RecordOf<'MailMetadata'>

const PAGE = 50
/** These are small, and most people have fewer in a mailbox. */
const MARKS = 500

/** What the server is asked for where nothing is marked. */
const mailSearch = ({ connectionId, folderId, isUnreadOnly, text }: Omit<MailView, 'view' | 'labelId'>) =>
  ({
    query: {
      connectionId,
      ...(folderId && { folderIds: folderId }),
      ...(isUnreadOnly && folderId && { unreadIn: folderId }),
    },
    sort: '-created_date',
    text,
    limit: PAGE,
    projection: 'row',
  }) as const satisfies PageSearchOf<'RetrievedMessage'>

const markSearch = (connectionId: string) =>
  ({ query: { connectionId }, sort: '-created_date', limit: MARKS }) as const satisfies PageSearchOf<'MailMetadata'>

/** Those that somebody has snoozed, first those that come last. Of older ones nobody remembers that they did. */
const snoozeSearch = (connectionId: string) =>
  ({
    query: { connectionId },
    where: [{ field: 'snoozedUntil', texts: ['2000-01-01T', ''], isRange: true }],
    sort: '-snoozedUntil',
    limit: 100,
  }) satisfies PageSearchOf<'MailMetadata'>

/** Reads a list before somebody opens it, as when the pointer comes near. It is kept for some minutes. */
export function preloadMail(connectionId: string, folderId?: string) {
  for (const stop of [
    preloadRecords('RetrievedMessage', mailSearch({ connectionId, folderId })),
    preloadRecords('MailMetadata', markSearch(connectionId)),
    preloadRecords('MailMetadata', snoozeSearch(connectionId)),
  ])
    setTimeout(stop, 5000)
}

const isSnoozed = ({ snoozedUntil }: Pick<Mark, 'snoozedUntil'>, now: string) => !!snoozedUntil && snoozedUntil > now

const joined = new WeakMap<object, { mark?: Mark; folderId?: string; returnedAt?: string; mail: ListedMail }>()

/** Stays the same object until one of the two changes, so that its row need not be drawn again. */
function join(
  message: RecordOf<'RetrievedMessage'>,
  mark: Mark | undefined,
  { folderId, returnedAt }: { folderId?: string; returnedAt?: string },
) {
  const known = joined.get(message)
  if (known && known.mark === mark && known.folderId === folderId && known.returnedAt === returnedAt) return known.mail
  const { starred, snoozedUntil, muted, labelIds } = mark ?? {}
  const location = message.locations.find(each => each.folderId === folderId) ?? message.locations[0]
  const mail: ListedMail = { ...message, location, starred, snoozedUntil, muted, labelIds, returnedAt }
  joined.set(message, { mark, folderId, returnedAt, mail })
  return mail
}

/** The mails of a view, the newest first, as far as they are loaded. */
export function useMail({ connectionId, view, folderId, labelId, isUnreadOnly, text }: MailView) {
  const now = new Date(useMinute() * 60_000).toISOString()
  const isMarked = view !== 'INBOX' && view !== 'ALL'

  // What is marked has the dates of the mails, so that the newest marks are those of the newest mails.
  const marks = useRecords('MailMetadata', markSearch(connectionId))
  const chosen = useMemo(() => {
    if (!isMarked) return []
    if (view === 'LABEL') return marks.records.filter(({ labelIds }) => !!labelId && labelIds?.includes(labelId))
    if (view === 'SNOOZED') return marks.records.filter(mark => isSnoozed(mark, now))
    return marks.records.filter(mark =>
      Object.entries(marked[view]).every(([field, value]) => mark[field as 'starred'] === value),
    )
  }, [isMarked, view, labelId, marks.records, now])
  const [count, setCount] = useState(PAGE)
  // What is marked may lie elsewhere, or say other words: only all of it shows what there is.
  const isNarrowed = !!text || !!folderId
  const ids = useMemo(
    () => chosen.slice(0, isNarrowed ? undefined : count).map(({ sourceId }) => sourceId),
    [chosen, count, isNarrowed],
  )

  const whole = mailSearch({ connectionId, folderId, isUnreadOnly, text })
  const search: PageSearchOf<'RetrievedMessage'> | null = !isMarked
    ? whole
    : ids.length
      ? { ...whole, query: { ...whole.query, id: ids }, limit: ids.length }
      : null
  const list = useSteady(useRecords('RetrievedMessage', search))

  // What comes back may be far older than what the list has loaded.
  const snoozed = useRecords('MailMetadata', view === 'INBOX' ? snoozeSearch(connectionId) : null).records
  const returned = useMemo(() => snoozed.filter(mark => !isSnoozed(mark, now)), [snoozed, now])
  const returnedIds = returned.map(({ sourceId }) => sourceId)
  const back = useRecords(
    'RetrievedMessage',
    returnedIds.length ? { ...whole, query: { ...whole.query, id: returnedIds }, limit: returnedIds.length } : null,
  ).records

  const mails = useMemo(() => {
    const markOf = new Map([...snoozed, ...marks.records].map(mark => [mark.sourceId, mark]))
    const returnOf = new Map(returned.map(mark => [mark.sourceId, mark.snoozedUntil!]))
    const wanted = isMarked && new Set(ids)
    const joinOne = (message: RecordOf<'RetrievedMessage'>) =>
      join(message, markOf.get(message.id), { folderId, returnedAt: returnOf.get(message.id) })
    const own = list.records
      .filter(({ id, connectionId: mailbox }) => (wanted ? wanted.has(id) : mailbox === connectionId))
      .map(joinOne)
      .filter(mail => view !== 'INBOX' || !(mail.muted || isSnoozed(mail, now)))
    if (!back.length) return own
    const oldest = list.hasMore ? (list.records.at(-1)?.created_date ?? '') : ''
    const others = own.filter(({ id }) => !returnOf.has(id))
    const returning = back.map(joinOne).filter(mail => !mail.muted && arrivalOf(mail) >= oldest)
    return [...others, ...returning].toSorted(byArrival)
  }, [list, marks.records, snoozed, returned, back, isMarked, ids, connectionId, folderId, view, now])

  // The marks of all that shows have to be there, and in a marked list all of them may be of older mails.
  const lastMail = list.records.at(-1)?.created_date ?? ''
  const lastMark = marks.records.at(-1)?.created_date ?? ''
  const needsMarks =
    marks.hasMore && !marks.error && (isMarked ? chosen.length < count || isNarrowed : lastMark > lastMail)
  const { loadMore: loadMarks } = marks
  useEffect(() => {
    if (needsMarks) loadMarks()
  }, [needsMarks, loadMarks, lastMark])

  // Where much is out of sight, a page may have too little to scroll.
  const hasMore = isMarked ? chosen.length > count && !isNarrowed : list.hasMore
  const needsMails = !isMarked && list.hasMore && !list.error && mails.length < PAGE / 2
  const { loadMore: loadMails } = list
  useEffect(() => {
    if (needsMails) loadMails()
  }, [needsMails, loadMails, lastMail])

  const loadMarked = useCallback(
    () => setCount(before => Math.min(before + PAGE, chosen.length + PAGE)),
    [chosen.length],
  )
  return {
    mails,
    isLoading: marks.isLoading || (search ? list.isLoading : false) || (isMarked && needsMarks && !mails.length),
    error: list.error ?? marks.error,
    hasMore,
    loadMore: isMarked ? loadMarked : loadMails,
    reload: () => {
      list.reload()
      marks.reload()
    },
  }
}
