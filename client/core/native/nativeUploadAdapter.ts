import axios, {
  AxiosError,
  AxiosHeaders,
  type AxiosProgressEvent,
  type AxiosResponse,
  CanceledError,
  type InternalAxiosRequestConfig,
  isAxiosError,
} from 'axios'
import { nativeTransfer } from '#client/core/native/nativeTransfer.ts'
import { requireShellPlugin } from '#client/core/native/shell.ts'
import { writeNativeFile } from '#client/core/native/writeNativeFile.ts'

declare module 'axios' {
  interface AxiosProgressEvent {
    /** The shell is still taking the file over from the page. */
    uploadPreparing?: boolean
  }
}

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
  return new Blob([...pieces, `--${boundary}--\r\n`])
}

/** Hands a form over to the shell piece by piece, and has it sent from there. */
async function stageNativeUpload(config: InternalAxiosRequestConfig<FormData>, url: string) {
  const files = requireShellPlugin('RiridaFiles')
  const signal = config.signal as AbortSignal | undefined
  const folder = `ririda-transfers/${crypto.randomUUID()}`
  const path = `${folder}/body`
  const boundary = `Ririda${crypto.randomUUID().replaceAll('-', '')}`
  const body = buildMultipartBody(config.data!, boundary)
  const report = (event: Omit<AxiosProgressEvent, 'bytes'>) => config.onUploadProgress?.({ bytes: 0, ...event })
  const reportPreparing = (uploadPreparing: boolean) =>
    report({ loaded: 0, total: body.size, lengthComputable: true, uploadPreparing })

  await files.createFolder({ path: folder })
  try {
    reportPreparing(true)
    await writeNativeFile(path, body, { signal })
    signal?.throwIfAborted()
    reportPreparing(false)
    const headers = AxiosHeaders.from(config.headers).setContentType(`multipart/form-data; boundary=${boundary}`)
    const request = {
      url,
      method: (config.method ?? 'post').toUpperCase(),
      uploadPath: (await files.addressOf({ path })).address,
      headers: headers.toJSON(true) as Record<string, string>,
      timeout: config.timeout ?? 0,
    }
    const onProgress = (loaded: number, total: number) => report({ loaded, total, lengthComputable: total > 0 })
    return await nativeTransfer(request, { signal, onProgress })
  } finally {
    await files.removeFolder({ path: folder }).catch(() => {})
  }
}

/** Sends a form in the place of the browser. Its answers and errors are those of any other request. */
export async function nativeUploadAdapter(config: InternalAxiosRequestConfig): Promise<AxiosResponse> {
  try {
    const url = new URL(axios.getUri(config), window.location.href).href
    const { status, data, headers } = await stageNativeUpload(config, url)
    const response = { data, status, statusText: '', headers: AxiosHeaders.from(headers), config }
    if (!config.validateStatus || config.validateStatus(status)) return response
    const code = status >= 500 ? AxiosError.ERR_BAD_RESPONSE : AxiosError.ERR_BAD_REQUEST
    throw new AxiosError(`Request failed with status code ${status}`, code, config, undefined, response)
  } catch (error) {
    if (isAxiosError(error)) throw error
    const isCancelled = config.signal?.aborted || (error as { code?: string }).code === 'CANCELLED'
    if (isCancelled) throw new CanceledError(undefined, config)
    throw Object.assign(new AxiosError('Network Error', AxiosError.ERR_NETWORK, config), { cause: error })
  }
}
