import { appleHandler, shellPlugin, windowsHost, type WindowsHost } from '#client/core/native/shell.ts'

/** A share as a shell keeps it. Its files are read when the person has said where it is to go. */
export interface NativeShare {
  id: string
  text: string
  files: { name: string; size: number; type: string }[]
}

/** The shells for phones offer it as a plugin, and those for desktops answer messages. */
export interface ShareBridge {
  list: (input: object) => Promise<{ shares: NativeShare[] }>
  /** The next bytes of a file, as Base64. */
  read: (piece: { id: string; index: number; offset: number }) => Promise<{ data: string }>
  acknowledge: (share: { id: string }) => Promise<unknown>
}

const PATIENCE_MS = 15_000
const TYPE = 'ririda-incoming-share'

/** The desktop shell of Windows answers a message with another one. */
const askWindows = (host: WindowsHost, method: string, input: object) =>
  new Promise<unknown>((resolve, reject) => {
    const requestId = crypto.randomUUID()
    const end = () => {
      clearTimeout(timer)
      host.removeEventListener('message', hear)
    }
    const timer = setTimeout(() => {
      end()
      reject(new Error('Share request timed out'))
    }, PATIENCE_MS)
    function hear(event: Event) {
      const answer = Object((event as MessageEvent).data) as Record<'type' | 'requestId' | 'error', string> & {
        result?: unknown
      }
      if (answer.type !== TYPE || answer.requestId !== requestId) return
      end()
      if (answer.error) reject(new Error(answer.error))
      else resolve(answer.result)
    }
    host.addEventListener('message', hear)
    host.postMessage(JSON.stringify({ type: TYPE, requestId, method, ...input }))
  })

/** What the shell around the page has received from other applications, or null in a browser. */
export function incomingShareBridge(): ShareBridge | null {
  const plugin = shellPlugin('RiridaIncomingShares')
  if (plugin) return plugin
  const [apple, windows] = [appleHandler('riridaIncomingShares'), windowsHost()]
  const ask = (method: keyof ShareBridge) => (input: object) =>
    (apple ? apple.postMessage({ method, ...input }) : askWindows(windows!, method, input)) as Promise<never>
  return apple || windows ? { list: ask('list'), read: ask('read'), acknowledge: ask('acknowledge') } : null
}

const CHUNK = 524_288

/** Reads the files of a share piece by piece, as much as a shell hands over at once. */
export async function readNativeFiles({ id, files }: NativeShare, bridge: Pick<ShareBridge, 'read'>) {
  const read: File[] = []
  for (const [index, { name, size, type }] of files.entries()) {
    const pieces: Uint8Array<ArrayBuffer>[] = []
    for (let offset = 0; offset < size; offset += CHUNK) {
      const { data } = await bridge.read({ id, index, offset })
      const piece = Uint8Array.from(atob(data), letter => letter.charCodeAt(0))
      if (piece.length !== Math.min(CHUNK, size - offset)) throw new Error('Shared file is incomplete')
      pieces.push(piece)
    }
    read.push(new File(pieces, name, { type: type || 'application/octet-stream' }))
  }
  return read
}
