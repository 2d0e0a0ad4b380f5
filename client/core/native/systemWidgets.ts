import { appleHandler, shellPlugin } from '#client/core/native/shell.ts'
import {
  WIDGET_KINDS,
  type WidgetKind,
  type WidgetSnapshot,
  writeSnapshot,
} from '#client/core/native/widgetSnapshot.ts'

interface Answer {
  kinds?: string[]
  /** False: whoever keeps the widgets has refused. */
  available?: boolean
}

type WidgetTransport = (method: 'available' | 'write', snapshot?: WidgetSnapshot | null) => Promise<Answer | void>

/** The service worker gives no answer to what it does not understand. */
const WORKER_PATIENCE_MS = 5000

const isInstalledApp = () =>
  ['standalone', 'window-controls-overlay'].some(mode => matchMedia(`(display-mode: ${mode})`).matches)

/** What the shells take: an empty text clears. */
const jsonOf = (snapshot?: WidgetSnapshot | null) => (snapshot && writeSnapshot(snapshot)) ?? ''

/** The way to the widgets of this device, or null where it has none. `clear` finds those of an installed application, too. */
export async function widgetSnapshotTransport({ clear = false } = {}): Promise<WidgetTransport | null> {
  const app = shellPlugin('RiridaApp')
  if (app)
    return (method, snapshot) =>
      method === 'available' ? app.hasSystemWidgets() : app.setSystemWidgetSnapshot({ json: jsonOf(snapshot) })

  const handler = appleHandler('riridaWidgets')
  if (handler)
    return (method, snapshot) => handler.postMessage({ method, json: jsonOf(snapshot) }) as Promise<Answer | void>

  const worker = (await navigator.serviceWorker?.getRegistration())?.active
  if (!worker || !(clear || isInstalledApp())) return null
  return (method, snapshot = null) =>
    new Promise((resolve, reject) => {
      const { port1, port2 } = new MessageChannel()
      const timer = setTimeout(() => {
        port1.close()
        reject(new Error('The widgets do not answer'))
      }, WORKER_PATIENCE_MS)
      port1.onmessage = ({ data }: MessageEvent<Answer>) => {
        clearTimeout(timer)
        port1.close()
        resolve(data)
      }
      worker.postMessage({ type: 'RIRIDA_WIDGETS', method, snapshot }, [port2])
    })
}

/** Which widgets the person has placed on this device. */
export async function listSystemWidgetKinds(): Promise<WidgetKind[]> {
  const answer = await (await widgetSnapshotTransport())?.('available')
  return WIDGET_KINDS.filter(kind => answer?.kinds?.includes(kind))
}

/** Has the widgets show this, or nothing of the person any more. False where that can not be. */
export async function writeSystemWidgetSnapshot(snapshot: WidgetSnapshot | null) {
  if (snapshot && !writeSnapshot(snapshot)) return false // the widgets keep what they have
  const send = await widgetSnapshotTransport({ clear: !snapshot })
  if (!send) return false
  return (await send('write', snapshot))?.available !== false
}
