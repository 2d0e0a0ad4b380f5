/** What a browser can show beyond what the types know. */
interface ShownOptions extends NotificationOptions {
  renotify: boolean
  vibrate?: number[]
  actions?: { action: string; title: string }[]
}

const ICON = '/branding/ririda-icon-192.png?v=12'

export const isCall = (type: unknown) => type === 'CALL_RINGING' || type === 'INCOMING_CALL'

const visibleText = (value: unknown) =>
  typeof value === 'string'
    ? value
        .replace(/\[object Object\]/gi, '')
        .replace(/\s+/g, ' ')
        .trim()
    : ''

const textOf = (value: unknown) =>
  typeof value === 'number' || (value && typeof value === 'string') ? `${value}` : null

/** Makes a notification of what was pushed. Whatever that is, people get something that they can read. */
export function readPush(payload: unknown) {
  const push = (payload && typeof payload === 'object' && !Array.isArray(payload) ? payload : {}) as Record<
    string,
    unknown
  >
  const title = visibleText(push.title) || 'Ririda'
  const isCallPush = isCall(textOf(push.type)?.toUpperCase())
  const data = {
    id: textOf(push.id),
    type: push.type ?? null,
    callId: textOf(push.callId ?? push.call_id),
    channelId: textOf(push.channelId ?? push.channel_id),
    url: textOf(push.url) ?? '/',
  }
  const icon = textOf(push.icon) ?? ICON
  const actions = Array.isArray(push.actions)
    ? push.actions
        .map(action => ({ ...action, title: visibleText(action?.title) }))
        .filter(action => action.title && typeof action.action === 'string')
    : undefined
  const options: ShownOptions = {
    body: visibleText(push.body) || visibleText(push.message),
    tag: textOf(push.tag) ?? data.id ?? title,
    icon,
    badge: textOf(push.badge) ?? icon,
    renotify: typeof push.renotify === 'boolean' ? push.renotify : isCallPush,
    requireInteraction: typeof push.requireInteraction === 'boolean' ? push.requireInteraction : isCallPush,
    silent: push.silent === true,
    data,
  }
  const vibrate = Array.isArray(push.vibrate) ? push.vibrate : isCallPush && [500, 180, 500, 180, 900]
  if (vibrate && !options.silent) options.vibrate = vibrate // the browser refuses both together
  if (actions) options.actions = actions
  else if (isCallPush)
    options.actions = [
      { action: 'open-call', title: 'Open call' },
      { action: 'dismiss-call', title: 'Dismiss' },
    ]
  const ringsFor = isCallPush ? Number(push.ringsFor) || 0 : 0
  return { title, options, isCallPush, callId: data.callId, ringsFor }
}
