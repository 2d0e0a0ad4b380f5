import {
  type NativeTransferRequest,
  type NativeTransferResult,
  requireShellPlugin,
  type TransferNotice,
} from '#client/core/native/shell.ts'

interface TransferOptions {
  signal?: AbortSignal
  onProgress?: (bytes: number, total: number) => void
}

/** Sends or fetches one file through the shell, which goes on with it while the page sleeps in the background. */
export async function nativeTransfer(
  request: NativeTransferRequest,
  { signal, onProgress }: TransferOptions = {},
): Promise<NativeTransferResult> {
  const transfers = requireShellPlugin('RiridaTransfers')
  const id = crypto.randomUUID()
  signal?.throwIfAborted()

  const note = (notice: TransferNotice) => {
    if (notice.id === id && !signal?.aborted) onProgress?.(notice.bytes, notice.total)
  }
  /** A page that comes back has missed what went on meanwhile. */
  const catchUp = () => {
    if (document.visibilityState !== 'hidden') transfers.status({ id }).then(note, () => {})
  }
  const cancel = () => void transfers.cancel({ id }).catch(() => {})
  const stopListening = await transfers.on('progress', note)
  document.addEventListener('visibilitychange', catchUp)
  signal?.addEventListener('abort', cancel)
  try {
    signal?.throwIfAborted()
    const result = await transfers.start({ ...request, id })
    signal?.throwIfAborted()
    return result
  } finally {
    signal?.removeEventListener('abort', cancel)
    document.removeEventListener('visibilitychange', catchUp)
    await stopListening()
  }
}
