import { request } from '#client/core/http/httpClient.ts'
import {
  getNativeCallSnapshot,
  installNativeCalls,
  nativeCallsAvailable,
  publishNativeCallSnapshot,
  subscribeNativeCallSnapshot,
} from '#client/core/native/nativeCalls.ts'
import { phonePlatform, requireShellPlugin } from '#client/core/native/shell.ts'

// How the phone's own call screen learns of calls: from the server, which rings at the phone, or from this page.

declare global {
  interface WindowEventMap {
    /** The person wants calls to ring on this phone, or no longer: the server has to know. */
    'ririda:call-registration-changed': Event
  }
}

const TOKEN_PATIENCE_MS = 15_000
const TOKEN_PAUSE_MS = 300
/** An incoming call that takes longer to prepare rings in the page. */
const RING_PATIENCE_MS = 5_000
const HOLD_PATIENCE_MS = 2_000

interface Registration {
  enabled: boolean
  configured?: boolean
}

async function register(deviceId: string, language: string): Promise<Registration | null> {
  if (!nativeCallsAvailable()) return null
  const until = Date.now() + TOKEN_PATIENCE_MS
  await installNativeCalls()
  const calls = requireShellPlugin('RiridaCalls')
  await calls.setEnabled({ enabled: true })
  let known = await calls.registration()
  while (known.configured && !known.token) {
    if (Date.now() >= until) throw new Error('Incoming call registration timed out.')
    await new Promise(resolve => setTimeout(resolve, TOKEN_PAUSE_MS))
    known = await calls.registration()
  }
  if (!known.configured) return { enabled: false, configured: false }
  const { token, environment, diagnostics } = known
  const transport = phonePlatform() === 'android' ? 'fcm' : 'apns-voip'
  const device = { token, environment, transport, deviceId, language, diagnostics }
  return request('POST', '/notifications/native/device', device)
}

let registering: ReturnType<typeof register> | undefined

/** Has calls ring on this phone. Null where the shell has no calls of its own. */
export const registerNativeCallDevice = (deviceId: string, language = 'en') =>
  (registering ??= register(deviceId, language).finally(() => (registering = undefined)))

interface Ring {
  callId: string
  direction: 'incoming' | 'outgoing'
  /** Who calls, or what the call is about. */
  callerName?: string
  ringId?: string
}

const isHeld = ({ callId, ringId }: Ring) => {
  const held = getNativeCallSnapshot()
  const isOver = held.phase === 'idle' || held.phase === 'ending'
  return !isOver && held.callId === callId && (!ringId || !held.ringId || held.ringId === ringId)
}

/** Android tells of a call only when its screen stands. */
const waitUntilHeld = (ring: Ring) =>
  new Promise<boolean>(resolve => {
    const answer = (held: boolean) => {
      stop()
      clearTimeout(timer)
      resolve(held)
    }
    const stop = subscribeNativeCallSnapshot(() => isHeld(ring) && answer(true))
    const timer = setTimeout(answer, HOLD_PATIENCE_MS, false)
  })

async function prepare(ring: Ring) {
  const { callId, direction, callerName, ringId } = ring
  const calls = requireShellPlugin('RiridaCalls')
  const isIncoming = direction === 'incoming'
  if (!isIncoming) {
    const language = document.documentElement.lang || 'en'
    const { granted } = await calls.ensureMediaPermission({ audio: true, video: false, language })
    if (!granted)
      throw Object.assign(new Error('Enable microphone access in device Settings to make calls.'), {
        code: 'permission_denied',
      })
  }
  const prepared = await request<{ inviteStatus?: string; ringId?: string }>(
    'POST',
    '/calls/native/prepare',
    { callId },
    undefined,
    isIncoming ? { timeout: RING_PATIENCE_MS } : {},
  )
  const isStale = prepared.inviteStatus !== 'INVITED' || (!!ringId && prepared.ringId !== ringId)
  if (isIncoming && isStale) return false
  await calls[direction](callerName ? { ...prepared, callerName } : prepared)
  publishNativeCallSnapshot(await calls.snapshot())
  if (!isIncoming || isHeld(ring)) return true
  return phonePlatform() === 'android' && waitUntilHeld(ring)
}

const preparing = new Map<string, Promise<boolean>>()

/** Hands a call to the phone's own call screen. Answers whether that has it now. */
export async function prepareNativeCall(
  callId: string,
  direction: Ring['direction'],
  callerName?: string,
  ringId?: string,
): Promise<boolean> {
  const ring = { callId, direction, callerName, ringId }
  if (isHeld(ring)) return true
  if (!nativeCallsAvailable()) return false
  const key = ringId ?? callId
  const running = preparing.get(key) ?? prepare(ring).finally(() => preparing.delete(key))
  preparing.set(key, running)
  return running
}
