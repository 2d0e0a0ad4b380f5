/** The events that reach the other tabs of this browser too. Each carries plain data, or nothing. */
const relayedEvents = [
  'ririda:entity-changed',
  'ririda:chat-notification-preference-changed',
  'ririda:notification-settings-changed',
  'ririda:timer-changed',
  'ririda:profile-updated',
  'workspace-access-changed',
  'workspace-branding-changed',
  'ririda:workspace-email-request-changed',
  'forms:list-created',
  'forms:list-renamed',
  'clips:library-updated',
  'vault:locked',
]

interface RelayMessage {
  type: string
  detail: unknown
}

const fromOtherTabs = new WeakSet<Event>()
let isHeardByAll = false

/** Whether an event was raised in this tab, and not in another one of this browser. */
export const isOwnTabEvent = (event: Event) => !fromOtherTabs.has(event)

/** Raises events about what the other tabs hear of by themselves, as from the server: they are not relayed. */
export function raiseWhatAllHear(raise: () => void) {
  isHeardByAll = true
  try {
    raise()
  } finally {
    isHeardByAll = false
  }
}

let crossTabEventRelay: BroadcastChannel | undefined

/** Brings the events of this tab to the other tabs of this browser, and theirs here. */
export function installCrossTabRelay() {
  if (crossTabEventRelay || typeof window === 'undefined' || typeof BroadcastChannel === 'undefined') return
  const channel = (crossTabEventRelay = new BroadcastChannel('ririda:events'))

  const relay = (event: Event) => {
    if (isHeardByAll || fromOtherTabs.has(event)) return
    try {
      channel.postMessage({ type: event.type, detail: (event as CustomEvent).detail ?? {} } satisfies RelayMessage)
    } catch {
      // What can not be copied stays in this tab.
    }
  }
  for (const name of relayedEvents) window.addEventListener(name, relay)

  channel.addEventListener('message', ({ data }: MessageEvent<Partial<RelayMessage> | null>) => {
    const type = String(data?.type ?? '')
    if (!relayedEvents.includes(type)) return
    const event = new CustomEvent(type, { detail: data?.detail ?? {} })
    fromOtherTabs.add(event)
    window.dispatchEvent(event)
  })
}
