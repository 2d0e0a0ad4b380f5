import { appleHandler } from '#client/core/native/shell.ts'

type DeviceKind = 'microphone' | 'camera'

/** The desktop shell of Windows, if it can ask the system for devices. */
const windowsMediaHost = () => (navigator.userAgent.includes('RiridaMediaAccess/1') && window.chrome?.webview) || null

const PATIENCE_MS = 5_000

/**
 * Has a desktop shell ask its system for a microphone or camera, which browsers do by themselves. Answers whether there is a shell
 * that does so.
 */
export async function requestHostMediaAccess(action: 'prepare' | 'retry', kind: DeviceKind) {
  const apple = appleHandler('riridaMediaAccess')
  if (apple) {
    const answer = await apple.postMessage({ action, kind })
    if (action === 'retry' && !(Object(answer) as { granted?: boolean }).granted)
      throw new DOMException('Allow access in System Settings.', 'NotAllowedError')
    return true
  }
  const windows = windowsMediaHost()
  if (!windows) return false
  const requestId = crypto.randomUUID()
  const listening = new AbortController()
  try {
    await new Promise<void>((resolve, reject) => {
      const timer = setTimeout(() => reject(new Error('Windows media access timed out.')), PATIENCE_MS)
      listening.signal.addEventListener('abort', () => clearTimeout(timer))
      const hear = (event: Event) => {
        const answer = readMessage((event as MessageEvent<unknown>).data)
        if (answer.type !== 'ririda.media.result' || answer.requestId !== requestId) return
        if (answer.ok === true) resolve()
        else reject(new Error('Windows media access could not be prepared.'))
      }
      windows.addEventListener('message', hear, { signal: listening.signal })
      windows.postMessage(JSON.stringify({ type: 'ririda.media.request', action, kind, requestId }))
    })
  } finally {
    listening.abort()
  }
  return true
}

function readMessage(data: unknown): Record<string, unknown> {
  try {
    return Object(typeof data === 'string' ? JSON.parse(data) : data) as Record<string, unknown>
  } catch {
    return {} // it is for somebody else
  }
}
