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
  /** The message that they came for, if it is not the last one. */
  anchorId: string | null
}

interface Place {
  channelId: string
  /** The first message of a thread. */
  parentMessageId?: string
}

interface Source {
  read: (wanted: Wanted) => Promise<MessagePage>
  /** These messages as they are now. Those that are gone are missing. */
  readAgain: (ids: string[]) => Promise<Message[]>
}

const PAGE = 50
const everything = Number.MAX_SAFE_INTEGER
const GATHER_MS = 20

const nothing: MessageWindowState = {
  messages: [],
  hasOlder: false,
  hasNewer: false,
  isLoading: true,
  error: null,
  firstUnreadId: null,
  anchorId: null,
}

/** The part of a conversation or thread that somebody looks at. It grows at both ends, and follows what others do. */
export function createMessageWindow({ channelId, parentMessageId }: Place, { read, readAgain }: Source) {
  const listeners = new Set<() => void>()
  let state = nothing
  let oldest: string | null = null
  let newest: string | null = null
  /** Something may have happened that nobody has read. */
  let isStale = false
  let changed = new Set<string>()
  let timer: ReturnType<typeof setTimeout> | undefined
  let last = Promise.resolve()
  const growing = new Set<'older' | 'newer'>()

  function show(next: Partial<MessageWindowState>) {
    state = { ...state, ...next }
    for (const listener of listeners) listener()
  }

  const holds = (id: string | null) => state.messages.some(message => message.id === id)

  /** One reading after the other: each goes on from what the one before has found. */
  function inOrder(work: () => Promise<void>) {
    last = last.then(work).catch((error: Error) => {
      isStale = true
      show({ isLoading: false, error })
    })
    return last
  }

  function begin(page: MessagePage, anchorId: string | null) {
    ;({ oldest, newest } = page)
    isStale = false
    show({
      messages: page.messages.toReversed(),
      hasOlder: page.has_more,
      hasNewer: page.has_more_after,
      isLoading: false,
      error: null,
      firstUnreadId: page.first_unread_message_id,
      anchorId,
    })
  }

  /** Reads the end again: what was deleted there goes too. */
  const refresh = () =>
    inOrder(async () => {
      const page = await read({ limit: PAGE })
      const first = page.messages.at(-1)
      const end = state.messages.at(-1)
      const hasGap = !!first && !!end && page.has_more && first.number > end.number + 1
      if (hasGap || !end) return begin(page, null)
      isStale = false
      newest = page.newest
      const messages = mergeChatMessageCache([...state.messages], page.messages, { maxMessages: everything })
      show({ messages, hasNewer: false, error: null })
    })

  async function grow(end: 'older' | 'newer') {
    if (growing.has(end) || !(end === 'older' ? state.hasOlder : state.hasNewer)) return
    growing.add(end)
    await inOrder(async () => {
      const page = await read({ limit: PAGE, ...(end === 'older' ? { before: oldest! } : { after: newest! }) })
      const found = page.messages.filter(({ id }) => !holds(id)).toReversed()
      if (end === 'older') {
        oldest = page.oldest
        show({ messages: [...found, ...state.messages], hasOlder: page.has_more, error: null })
      } else {
        newest = page.newest
        show({ messages: [...state.messages, ...found], hasNewer: page.has_more_after, error: null })
      }
    })
    growing.delete(end)
  }

  /** Somebody has written something. */
  const readOn = () =>
    inOrder(async () => {
      if (state.hasNewer || state.isLoading) return
      const page = await read({ limit: PAGE, ...(newest && { after: newest }) })
      newest = page.newest
      for (const message of page.messages.toReversed()) take(message)
      if (page.has_more_after) show({ hasNewer: true })
    })

  const readChanged = (ids: string[]) =>
    inOrder(async () => {
      const now = new Map((await readAgain(ids)).map(message => [message.id, message]))
      const messages = state.messages.flatMap(each => (ids.includes(each.id) ? (now.get(each.id) ?? []) : each))
      show({ messages })
    })

  /** Puts a message into its place. */
  function take(message: Message) {
    const at = state.messages.findIndex(({ id }) => id === message.id)
    if (at >= 0) return show({ messages: state.messages.with(at, message) })
    if (!state.isLoading && !state.hasNewer)
      show({ messages: [...state.messages, message].toSorted((one, other) => one.number - other.number) })
  }

  function catchUp() {
    clearTimeout(timer)
    timer = setTimeout(() => {
      if (!listeners.size) return void (isStale = true)
      const ids = [...changed]
      changed = new Set()
      if (ids.length) void readChanged(ids)
      void readOn()
    }, GATHER_MS)
  }

  return {
    subscribe: (listener: () => void) => {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    getSnapshot: () => state,

    /** Somebody comes: for a certain message, or for what is new. */
    open(messageId?: string) {
      if (messageId && holds(messageId)) return show({ anchorId: messageId })
      if (messageId)
        return inOrder(async () => begin(await read({ limit: PAGE, anchorMessageId: messageId }), messageId))
      if (state.isLoading || state.hasNewer)
        return inOrder(async () => {
          const page = await read({ limit: PAGE, anchorUnread: true })
          begin(page, page.anchor_message_id)
        })
      const firstNew = state.messages.at(-1)?.number ?? 0
      return isStale
        ? refresh().then(() => {
            const first = state.messages.find(({ number }) => number > firstNew)
            show({ firstUnreadId: first?.id ?? null, anchorId: null })
          })
        : show({ firstUnreadId: null, anchorId: null })
    },
    loadOlder: () => grow('older'),
    loadNewer: () => grow('newer'),
    toLatest: () => inOrder(async () => begin(await read({ limit: PAGE }), null)),
    /** After a failure: what comes near the window is then read again, too. */
    retry() {
      show({ error: null })
      if (!state.hasNewer) void refresh()
    },
    refresh: () => (listeners.size && !state.hasNewer ? refresh() : void (isStale = true)),

    hear({ entity, id, action, phase, revision, record }: EntityChangeEvent) {
      if (phase === 'optimistic') return
      const message = record as Message | null
      const isHere = message?.channel_id === channelId && (message.parent_message_id ?? undefined) === parentMessageId
      if (entity === 'ChatMessage' && action !== 'deleted' && isHere && message?.number) return take(message)
      if (entity === 'ChatMessage' && id && holds(id)) {
        const known = state.messages.find(each => each.id === id)!
        if (revision && revision <= known.record_revision) return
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
