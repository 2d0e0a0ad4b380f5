/*
 * Sends a form through the phone's shell instead of the browser. The form becomes one multipart
 * body, which is written to a folder of its own in the cache and sent from there by
 * `nativeTransfer`; the folder goes afterwards, whatever the outcome. The adapter then turns the
 * shell's answer or error into the one that callers of a request expect.
 */
import { gaveUp, isRequestError, unanswered } from '#client/core/http/RequestError.ts'
import {
  addressOf,
  type PreparedRequest,
  type SendingProgress,
  takeAnswer,
  type Transport,
} from '#client/core/http/sendByBrowser.ts'
import { nativeTransfer } from '#client/core/native/nativeTransfer.ts'
import { requireShellPlugin } from '#client/core/native/shell.ts'
import { writeNativeFile } from '#client/core/native/writeNativeFile.ts'

/**
 * A line break would end the header early and a quote would end the name, so `a"b` travels as
 * `"a%22b"`.
 */
const quote = (name: string) => `"${name.replace(/[\r\n]/g, ' ').replaceAll('"', '%22')}"`

/** A form as it travels. Files are part of it by reference, and are not copied. */
export function buildMultipartBody(form: FormData, boundary: string) {
  const pieces: BlobPart[] = []
  for (const [name, value] of form) {
    pieces.push(`--${boundary}\r\nContent-Disposition: form-data; name=${quote(name)}`)
    if (typeof value === 'string') pieces.push(`\r\n\r\n${value}\r\n`)
    else {
      const type = value.type || 'application/octet-stream'
      pieces.push(`; filename=${quote(value.name || 'attachment')}\r\nContent-Type: ${type}\r\n\r\n`, value, '\r\n')
    }
  }
  // The closing line has two more dashes at its end. A form without fields consists of this line
  // alone.
  return new Blob([...pieces, `--${boundary}--\r\n`])
}

/** Hands a form over to the shell piece by piece, and has it sent from there. */
async function stageNativeUpload(config: PreparedRequest) {
  const files = requireShellPlugin('RiridaFiles')
  const { signal, method, timeout = 0 } = config
  const folder = `ririda-transfers/${crypto.randomUUID()}`
  const path = `${folder}/body`
  const boundary = `Ririda${crypto.randomUUID().replaceAll('-', '')}`
  const body = buildMultipartBody(config.data, boundary)
  const report = (event: SendingProgress) => config.onUploadProgress?.(event)
  const reportPreparing = (uploadPreparing: boolean) =>
    report({ loaded: 0, total: body.size, lengthComputable: true, uploadPreparing })

  // Stands before the `try`: if it fails, there is no folder to remove.
  await files.createFolder({ path: folder })
  try {
    reportPreparing(true)
    await writeNativeFile(path, body, { signal })
    signal?.throwIfAborted()
    reportPreparing(false)
    // The shell gets a full address, resolved against the page, and the header must name the same
    // boundary that divides the body.
    const request = {
      url: new URL(addressOf(config), window.location.href).href,
      method,
      uploadPath: (await files.addressOf({ path })).address,
      headers: { ...Object.fromEntries(config.headers), 'Content-Type': `multipart/form-data; boundary=${boundary}` },
      timeout,
    }
    const onProgress = (loaded: number, total: number) => report({ loaded, total, lengthComputable: total > 0 })
    // The `await` matters: without it `finally` would remove the folder while the shell still
    // reads the body from it.
    return await nativeTransfer(request, { signal, onProgress })
  } finally {
    await files.removeFolder({ path: folder }).catch(() => {})
  }
}

/** Sends a form in the place of the browser. Its answers and errors are those of any other request. */
export const nativeUploadAdapter: Transport = async config => {
  try {
    const { status, data } = await stageNativeUpload(config)
    return takeAnswer(config, status, data)
  } catch (error) {
    if (isRequestError(error)) throw error
    // A cancellation shows in the page's own signal or in the shell's error code; either one
    // counts as given up, and not as a missing answer.
    const isCancelled = config.signal?.aborted || (error as { code?: string }).code === 'CANCELLED'
    if (isCancelled) throw gaveUp(undefined, config)
    throw Object.assign(unanswered(config), { cause: error })
  }
}
