import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { gaveUp, isRequestError } from '#client/core/http/RequestError.ts'
import {
  type Method,
  type PreparedRequest,
  type RequestOptions,
  sendByBrowser,
  type ServerAnswer,
  type Transport,
} from '#client/core/http/sendByBrowser.ts'
import { hasNativeTransfer } from '#client/core/native/shell.ts'
import { accessTokenStore, getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { countRequest } from '#client/core/session/workspaceSwitch.ts'
import { REQUEST_KEY_HEADER, REQUEST_SUBJECT_HEADER } from '#common/core/requests.ts'

declare global {
  interface WindowEventMap {
    /** The server no longer knows the session, or says why not. */
    'ririda:auth-expired': CustomEvent<{ code?: string }>
    /** The account lets the person do one thing only, such as choosing a new password. */
    'ririda:account-restricted': CustomEvent<null>
  }
}

const DEFAULT_TIMEOUT_MS = 60_000

/** A phone's shell sends files by itself, so that they go on while the page sleeps. */
async function findTransport({ data, responseType }: PreparedRequest) {
  const isUpload = data instanceof FormData && !responseType
  if (!isUpload || !hasNativeTransfer()) return sendByBrowser
  return (await import('#client/core/native/nativeUploadAdapter.ts')).nativeUploadAdapter
}

const transport: Transport = async config => {
  const noteEnd = countRequest()
  try {
    const send = await findTransport(config)
    return await send(config)
  } finally {
    noteEnd()
  }
}

const bearer = (token: string) => `Bearer ${token}`

/** Names the session and the workspace. The session is in no cookie, so no token guards one. */
function prepare({ method, url, data, headers: given = {}, ...options }: Sending): PreparedRequest {
  const { requestName, requestWorkspaceId, responseType, withoutSession } = options
  const headers = new Headers()
  for (const [name, value] of given instanceof Headers ? given : Object.entries(given))
    if (value !== undefined) headers.set(name, value)
  const isFile = data instanceof FormData || responseType
  const token = accessTokenStore.get()
  const workspace = requestWorkspaceId ?? getActiveWorkspaceId()
  if (data && !(data instanceof FormData)) headers.set('content-type', 'application/json')
  if (token && !withoutSession && !headers.has('authorization')) headers.set('authorization', bearer(token))
  if (workspace) headers.set('x-workspace-id', workspace.replace(/[^!-~]/g, '')) // an address may name anything
  if (requestName) {
    headers.set(REQUEST_KEY_HEADER, requestName.key)
    headers.set(REQUEST_SUBJECT_HEADER, encodeURIComponent(requestName.subject))
  }
  const body = data instanceof FormData || typeof data === 'string' ? data : data && JSON.stringify(data)
  // Files take as long as they take; whoever knows better sets a time-out, or 0 for none.
  const timeout = options.timeout ?? (isFile ? 0 : DEFAULT_TIMEOUT_MS)
  return { ...options, timeout, method, url, data: body, headers }
}

type Answered<Data = any> = Pick<ServerAnswer<Data>, 'data'>
type Mender = (error: unknown) => Promise<Answered>

/** Those who can do something about a refusal answer in its place, or throw it again. */
const menders = new Set<Mender>()

export function mendRefusals(mend: Mender) {
  menders.add(mend)
  return () => void menders.delete(mend)
}

function noteRefusal(error: unknown) {
  if (!isRequestError<{ code?: string }>(error)) return
  const { config, response } = error
  const token = accessTokenStore.get()
  // A late refusal of an earlier session says nothing about this one.
  if (!token || config?.headers.get('authorization') !== bearer(token)) return
  const code = response?.data?.code
  if (response?.status === 401 && !config.skipAuthRedirect) dispatchAppEvent('ririda:auth-expired', { code })
  if (code === 'ACCOUNT_RESTRICTED') dispatchAppEvent('ririda:account-restricted', null)
}

interface Sending extends Omit<RequestOptions, 'headers'> {
  method: Method
  url: string
  /** A form, or what becomes JSON. */
  data?: object | string | null
  headers?: RequestOptions['headers'] | Headers
}

/** Every call to the server goes through this. */
export const httpClient = {
  transport,

  async request<Data = any>(sending: Sending): Promise<Answered<Data>> {
    const config = prepare(sending)
    if (config.signal?.aborted) throw gaveUp(undefined, config)
    let answer: Promise<Answered> = httpClient.transport(config).catch((error: unknown) => {
      noteRefusal(error)
      throw error
    })
    for (const mend of menders) answer = answer.catch(mend)
    return answer
  },

  get: <Data = any>(url: string, options?: RequestOptions) =>
    httpClient.request<Data>({ ...options, method: 'GET', url }),
  post: <Data = any>(url: string, data?: object, options?: RequestOptions) =>
    httpClient.request<Data>({ ...options, method: 'POST', url, data }),
  delete: (url: string, options?: RequestOptions) => httpClient.request({ ...options, method: 'DELETE', url }),
}

/** A call's answer. Its error has the server's own words, and its code if the server gave one. */
export async function request<Answer>(
  method: Method,
  url: string,
  data?: object,
  mutationId?: string,
  options: Omit<RequestOptions, 'headers'> = {},
): Promise<Answer> {
  const headers = { 'x-mutation-id': mutationId }
  try {
    return (await httpClient.request<Answer>({ ...options, method, url, data, headers })).data
  } catch (error) {
    const refusal = isRequestError<{ message?: string | string[]; code?: string }>(error) && error.response?.data
    if (!refusal || !refusal.message) throw error
    const { message, code = (error as { code?: string }).code } = refusal
    throw Object.assign(error as Error, { message: [message].flat()[0], code })
  }
}
