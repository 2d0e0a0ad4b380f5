import { firstRead, MESSAGE_PAGE } from '#client/chat/firstRead.ts'
import { mergeChatMessageCache } from '#client/core/chat/messageCache.ts'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import type { getChatMessages, MessagePage } from '#common/chat/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

export type Message = RecordOf<'ChatMessage'>
type Wanted = Omit<InputOf<typeof getChatMessages>, 'channelId'>

export interface MessageWindowState {
  /** Oldest first. */
  messages: readonly Message[]
  hasOlder: boolean
  hasNewer: boolean
  /** Nothing is known yet. */
  isLoading: boolean
  /** The last reading has failed. What was known stays. */
  error: Error | null
  /** The first message that was unread when the person came. */
  firstUnreadId: string | null
  /** The message that they came for, if it is not the last one. Another object each time they come. */
  anchor: { id: string } | null
  /** Messages up to these numbers stay as they are. */
  closed: MessagePage['closed']
  /** A message that is shown, or that one of these quotes. */
  find: (id: string) => Message | undefined
}

interface Place {
  channelId: string
  /** The first message of a thread. */
  parentMessageId?: string
}

interface Source {
  /** Without `isFresh` an answer from earlier will do. */
  read: (wanted: Wanted, isFresh?: boolean) => Promise<MessagePage>
  /** These messages as they are now. Those that are gone are missing. */
  readAgain: (ids: string[]) => Promise<Message[]>
}

const everything = Number.MAX_SAFE_INTEGER
const GATHER_MS = 20
/** So many messages are read again in one go. */
const MOST_AGAIN = 500

/** Answers can overtake each other. */
const newer = (one: Message, other: Message | undefined) =>
  other && other.record_revision >= one.record_revision ? other : one

const byNumber = (one: Message, other: Message) => one.number - other.number

const nothing: MessageWindowState = {
  messages: [],
  hasOlder: false,
  hasNewer: false,
  isLoading: true,
  error: null,
  firstUnreadId: null,
  anchor: null,
  closed: { own: 0, others: 0 },
  find: () => undefined,
}

/** What this browser has changed, and the server has not confirmed yet, lies over what the server has said. */
const withPending = (messages: readonly Message[], pending: readonly EntityChangeEvent[]) =>
  pending.reduce<readonly Message[]>(
    (rows, { id, action, patch }) =>
      rows.flatMap(row => (row.id !== id ? row : action === 'deleted' ? [] : { ...row, ...patch })),
    messages,
  )

/** The part of a conversation or thread that somebody looks at. It grows at both ends, and follows what others do. */
export function createMessageWindow({ channelId, parentMessageId }: Place, { read, readAgain }: Source) {
  const listeners = new Set<() => void>()
  let state = nothing
  /** As the server has them, oldest first. */
  let known: readonly Message[] = []
  /** Messages that these quote, and that stand elsewhere. */
  const quoted = new Map<string, Message>()
  let pending: readonly EntityChangeEvent[] = []
  /** An answer from before they were deleted does not bring them back. */
  const gone = new Set<string>()
  let oldest: string | null = null
  let newest: string | null = null
  /** The number up to which nothing is missing: one's own messages are there before what others wrote meanwhile is read. */
  let through = 0
  /** Something may have happened that nobody has read. */
  let isStale = false
  let changed = new Set<string>()
  /** Heard of while an answer is on its way, which may not have them yet. */
  let meanwhile: Message[] = []
  let timer: ReturnType<typeof setTimeout> | undefined
  let last = Promise.resolve()
  const growing = new Set<'older' | 'newer'>()

  function show(next: Partial<Omit<MessageWindowState, 'find'>> = {}) {
    if (next.messages) known = next.messages.filter(({ id, deleted_at }) => !deleted_at && !gone.has(id))
    const messages = withPending(known, pending)
    let index: Map<string, Message> | undefined
    const find = (id: string) => {
      index ??= new Map([...withPending([...quoted.values()], pending), ...messages].map(each => [each.id, each]))
      return gone.has(id) ? undefined : index.get(id)
    }
    state = { ...state, ...next, messages, find }
    for (const listener of listeners) listener()
  }

  const holds = (id: string | null) => known.some(message => message.id === id)
  /** The message that a thread is about stands above the first reply. */
  const isAtTop = (id: string) => id === parentMessageId && !state.isLoading && !state.hasOlder

  /** What an answer says beside its messages. */
  function note({ quoted: others, closed }: MessagePage) {
    for (const message of others) quoted.set(message.id, message)
    return {
      closed: {
        own: Math.max(closed.own, state.closed.own),
        others: Math.max(closed.others, state.closed.others),
      },
    }
  }

  /** One reading after the other: each goes on from what the one before has found. */
  function inOrder(work: () => Promise<void>) {
    last = last
      .then(() => {
        meanwhile = []
        return work()
      })
      .catch((error: Error) => {
        isStale = true
        show({ isLoading: false, error })
      })
      .then(() => meanwhile.splice(0).forEach(take))
    return last
  }

  function noteEnd(page: MessagePage) {
    newest = page.newest
    through = page.messages[0]?.number ?? through
  }

  function begin(page: MessagePage, anchorId: string | null) {
    oldest = page.oldest
    noteEnd(page)
    isStale = false
    show({
      messages: page.messages.toReversed(),
      hasOlder: page.has_more,
      hasNewer: page.has_more_after,
      isLoading: false,
      error: null,
      firstUnreadId: page.first_unread_message_id,
      anchor: anchorId ? { id: anchorId } : null,
      ...note(page),
    })
  }

  /** Reads the end again: what was deleted there goes too. */
  const refresh = () =>
    inOrder(async () => {
      const page = await read({ limit: MESSAGE_PAGE })
      const first = page.messages.at(-1)
      const hasGap = !!first && page.has_more && first.number > through + 1
      if (hasGap || !known.length) return begin(page, null)
      isStale = false
      noteEnd(page)
      const messages = mergeChatMessageCache([...known], page.messages, { maxMessages: everything })
      show({ messages, hasNewer: false, error: null, ...note(page) })
    })

  async function grow(end: 'older' | 'newer') {
    if (growing.has(end) || !(end === 'older' ? state.hasOlder : state.hasNewer)) return
    growing.add(end)
    await inOrder(async () => {
      const page = await read({ limit: MESSAGE_PAGE, ...(end === 'older' ? { before: oldest! } : { after: newest! }) })
      growing.delete(end) // whoever hears of these may want more at once
      const held = new Set(known.map(({ id }) => id))
      const found = page.messages.filter(({ id }) => !held.has(id)).toReversed()
      if (end === 'older') {
        oldest = page.oldest
        show({ messages: [...found, ...known], hasOlder: page.has_more, error: null, ...note(page) })
      } else {
        noteEnd(page)
        show({
          messages: [...known, ...found].toSorted(byNumber),
          hasNewer: page.has_more_after,
          error: null,
          ...note(page),
        })
      }
    })
    growing.delete(end)
  }

  /** Somebody has written something. */
  const readOn = () =>
    inOrder(async () => {
      if (state.hasNewer || state.isLoading) return
      const page = await read({ limit: MESSAGE_PAGE, ...(newest && { after: newest }) })
      noteEnd(page)
      note(page)
      for (const message of page.messages.toReversed()) take(message)
      show({ error: null, ...(page.has_more_after && { hasNewer: true }) })
    })

  const readChanged = (ids: string[]) =>
    inOrder(async () => {
      const found = await readAgain(ids).catch(error => {
        for (const id of ids) changed.add(id) // what comes next reads them along
        throw error
      })
      const now = new Map(found.map(message => [message.id, message]))
      for (const id of ids) {
        const message = now.get(id)
        if (!message || message.deleted_at) gone.add(id)
        else if (quoted.has(id)) quoted.set(id, message)
      }
      show({ messages: known.map(each => newer(each, now.get(each.id))) })
    })

  /** Puts a message into its place. */
  function take(message: Message) {
    const at = known.findIndex(({ id }) => id === message.id)
    if (at >= 0) return show({ messages: known.with(at, newer(known[at]!, message)) })
    if (quoted.has(message.id)) quoted.set(message.id, message)
    // One that stands further up than all these is read along with those between.
    const isBefore = state.hasOlder && message.number < (known[0]?.number ?? 0)
    if (!state.isLoading && !state.hasNewer && !isBefore) show({ messages: [...known, message].toSorted(byNumber) })
  }

  function catchUp() {
    clearTimeout(timer)
    timer = setTimeout(() => {
      if (!listeners.size) return void (isStale = true)
      takeChanges()
      void readOn()
    }, GATHER_MS)
  }

  function takeChanges() {
    const ids = [...changed]
    changed = new Set()
    for (let at = 0; at < ids.length; at += MOST_AGAIN) void readChanged(ids.slice(at, at + MOST_AGAIN))
  }

  return {
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      return () => {
        listeners.delete(listener)
        // Whoever comes again has come for something else: this would hold them where they were.
        if (!listeners.size) state = { ...state, firstUnreadId: null, anchor: null }
      }
    },
    getSnapshot: () => state,

    /** Somebody comes: for a certain message, or for what is new. */
    open(messageId?: string) {
      takeChanges()
      const isHere = () => !!messageId && (holds(messageId) || isAtTop(messageId))
      const goThere = () => show({ anchor: { id: messageId! } })
      if (isHere()) {
        goThere()
        return isStale ? readOn() : undefined
      }
      if (messageId)
        return inOrder(async () => (isHere() ? goThere() : begin(await read(firstRead(messageId)), messageId)))
      if (state.isLoading || state.hasNewer)
        return inOrder(async () => {
          const fresh = read(firstRead())
          // What the device has from last time is there sooner, unless the answer has come before the page.
          if (state.isLoading && !(await Promise.race([fresh, Promise.resolve()]))) {
            const known = await Promise.race([read(firstRead(), false), fresh]).catch(() => undefined)
            // What was new then may have been read since.
            if (known && !known.unread_count && !known.has_more_after) begin(known, null)
          }
          const page = await fresh
          begin(page, page.anchor_message_id)
        })
      const firstNew = known.at(-1)?.number ?? 0
      return isStale
        ? refresh().then(() => {
            const first = known.find(({ number }) => number > firstNew)
            show({ firstUnreadId: first?.id ?? null, anchor: null })
          })
        : show({ firstUnreadId: null, anchor: null })
    },
    loadOlder: () => grow('older'),
    loadNewer: () => grow('newer'),
    toLatest: () => inOrder(async () => begin(await read({ limit: MESSAGE_PAGE }), null)),
    /** After a failure: what comes near the window is then read again, too. */
    retry() {
      show({ error: null })
      if (!state.hasNewer) void refresh()
    },
    /** Nobody knows what has happened meanwhile. */
    refresh() {
      for (const { id } of [...known, ...quoted.values()]) changed.add(id)
      if (!listeners.size) return void (isStale = true)
      takeChanges()
      if (!state.hasNewer) return refresh()
      if (state.error) show({ error: null }) // what comes near the window is then read again
      return last
    },

    hear(event: EntityChangeEvent) {
      const { entity, id, action, phase, revision, record, mutationId } = event
      const isKnown = !!id && (holds(id) || quoted.has(id))
      const message = record as Message | null
      if (message?.number && quoted.has(message.id)) quoted.set(message.id, newer(quoted.get(message.id)!, message))
      if (entity === 'ChatMessage' && phase) {
        const isOwn = pending.some(other => other.mutationId === mutationId)
        pending = pending.filter(other => other.mutationId !== mutationId)
        if (phase === 'optimistic' && isKnown && action !== 'created') pending = [...pending, event]
        if (phase === 'confirmed' && action === 'deleted' && id) gone.add(id)
        if (isOwn || phase === 'optimistic') show({ messages: known })
      }
      if (phase === 'optimistic') return
      const isHere = message?.channel_id === channelId && (message.parent_message_id ?? undefined) === parentMessageId
      if (entity === 'ChatMessage' && action !== 'deleted' && isHere && message?.number) {
        meanwhile.push(message)
        return take(message)
      }
      if (entity === 'ChatMessage' && isKnown) {
        const held = known.find(each => each.id === id) ?? quoted.get(id)
        if (revision && held && revision <= held.record_revision) return
        changed.add(id)
        catchUp()
      }
      // What a message stands in changes with each new one.
      const isAround = parentMessageId ? id === parentMessageId : entity === 'ChatChannel' && id === channelId
      if (isAround) catchUp()
    },
  }
}
export type MessageWindow = ReturnType<typeof createMessageWindow>
