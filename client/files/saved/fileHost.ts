import { clickDownloadLink } from '#client/core/files/downloads.ts'
import { safeFileName } from '#client/core/files/safeFileName.ts'
import { appleHandler, type WindowsHost } from '#client/core/native/shell.ts'
import type { SavedFileRecord } from '#client/files/saved/savedFileStore.ts'

/** The application around the page on a desktop, which keeps files under their ids. */
export interface FileHost {
  record: Extract<SavedFileRecord, { mac: true } | { windows: true }>
  /** False, if the person has changed their mind. */
  save: (id: string, content: Blob, name: string) => Promise<boolean>
  exists: (id: string) => Promise<boolean>
  open: (id: string) => Promise<boolean>
  /** Whether it will know the file again that the person has chosen. */
  rememberOriginal: (id: string, file: File) => Promise<boolean>
}

async function withAddress<Result>(content: Blob, work: (url: string) => Promise<Result>) {
  const url = URL.createObjectURL(content)
  return work(url).finally(() => URL.revokeObjectURL(url))
}

function appleHost(): FileHost | undefined {
  const handler = appleHandler('riridaSavedFiles')
  if (!handler) return undefined
  const ask = async (message: Parameters<typeof handler.postMessage>[0]) =>
    (await handler.postMessage(message)) === true
  return {
    record: { mac: true },
    save: (id, content, name) =>
      withAddress(content, url => ask({ method: 'save', id, url, name: safeFileName(name) })),
    exists: id => ask({ method: 'exists', id }),
    async open(id) {
      await handler.postMessage({ method: 'open', id })
      return true
    },
    rememberOriginal: (id, { name, size, lastModified }) =>
      ask({ method: 'rememberOriginal', id, name, size, modified: lastModified }),
  }
}

const TYPE = 'ririda-saved-chat-file'
const PATIENCE_MS = 15_000
/** So long somebody may look for a place. */
const SAVING_MS = 10 * 60_000

interface WindowsRequest {
  method: string
  id: string
  url?: string
  name?: string
  size?: string
}

interface WindowsAnswer {
  type?: string
  requestId?: string
  /** It waits for the download. */
  ready?: boolean
  error?: string
  result?: unknown
}

/** `onReady`: the application waits for a download that the page begins. */
function askWindows(
  host: WindowsHost,
  request: WindowsRequest,
  { file, onReady }: { file?: File; onReady?: () => void } = {},
) {
  return new Promise<boolean>((resolve, reject) => {
    const requestId = crypto.randomUUID()
    const watching = new AbortController()
    let isReady = false
    const finish = (settle: () => void) => {
      clearTimeout(timer)
      watching.abort()
      settle()
    }
    const fail = (error: unknown) => finish(() => reject(error as Error))
    const timer = setTimeout(fail, onReady ? SAVING_MS : PATIENCE_MS, new Error('File request timed out'))
    const hear = (event: Event) => {
      const answer = Object((event as MessageEvent).data) as WindowsAnswer
      if (answer.type !== TYPE || answer.requestId !== requestId) return
      if (!answer.ready)
        return answer.error ? fail(new Error(answer.error)) : finish(() => resolve(answer.result === true))
      if (isReady) return
      isReady = true
      try {
        onReady?.()
      } catch (error) {
        fail(error)
      }
    }
    host.addEventListener('message', hear, { signal: watching.signal })
    try {
      const message = JSON.stringify({ type: TYPE, requestId, ...request })
      if (file) host.postMessageWithAdditionalObjects!(message, [file])
      else host.postMessage(message)
    } catch (error) {
      fail(error)
    }
  })
}

function windowsFileHost(): FileHost | undefined {
  const host = window.chrome?.webview
  const version = /\bRiridaSavedFiles\/([12])\b/.exec(navigator.userAgent)?.[1]
  if (!host || !version) return undefined
  return {
    record: { windows: true },
    save: (id, content, name) =>
      withAddress(content, url =>
        askWindows(host, { method: 'save', id, url, name }, { onReady: () => clickDownloadLink(url, name) }),
      ),
    exists: id => askWindows(host, { method: 'exists', id }),
    open: id => askWindows(host, { method: 'open', id }),
    rememberOriginal: async (id, file) =>
      version === '2' &&
      !!host.postMessageWithAdditionalObjects &&
      askWindows(host, { method: 'rememberOriginal', id, size: String(file.size) }, { file }),
  }
}

/** Null in a browser and on a phone. */
export const fileHost = () => appleHost() ?? windowsFileHost() ?? null
