import axios, {
  getAdapter,
  isAxiosError,
  type AxiosRequestConfig,
  type InternalAxiosRequestConfig,
  type Method,
} from 'axios'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { apiBase } from '#client/core/http/resolveApiUrl.ts'
import { hasNativeTransfer } from '#client/core/native/shell.ts'
import { accessTokenStore, getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { countRequest } from '#client/core/session/workspaceSwitch.ts'
import { REQUEST_KEY_HEADER, REQUEST_SUBJECT_HEADER } from '#common/core/requests.ts'

declare module 'axios' {
  interface AxiosRequestConfig {
    /** A 401 reaches the caller and does not end the session. */
    skipAuthRedirect?: boolean
    /** Somebody signs in: whoever was signed in before has nothing to do with it. */
    withoutSession?: boolean
    /** The workspace to name instead of the tab's own. */
    requestWorkspaceId?: string
    /** Names what must happen once, and what it is about. */
    requestName?: { key: string; subject: string }
  }
}

declare global {
  interface WindowEventMap {
    /** The server no longer knows the session. */
    'ririda:auth-expired': CustomEvent<null>
    /** The account lets the person do one thing only, such as choosing a new password. */
    'ririda:account-restricted': CustomEvent<null>
  }
}

const DEFAULT_TIMEOUT_MS = 60_000

/**
 * Every call to the server goes through this: it names the session and the workspace. The session is in no cookie, so no token
 * guards one. To look for that, each request would first wait for an answer from the browser.
 */
export const httpClient = axios.create({ baseURL: apiBase, withXSRFToken: false })

// Files take as long as they take; whoever knows better sets a time-out, or 0 for none.
httpClient.defaults.timeout = undefined

const send = getAdapter(axios.defaults.adapter)

/** A phone's shell sends files by itself, so that they go on while the page sleeps. */
async function findTransport({ data, responseType }: InternalAxiosRequestConfig) {
  const isUpload = data instanceof FormData && responseType !== 'blob' && responseType !== 'arraybuffer'
  if (!isUpload || !hasNativeTransfer()) return send
  return (await import('#client/core/native/nativeUploadAdapter.ts')).nativeUploadAdapter
}

httpClient.defaults.adapter = async config => {
  const noteEnd = countRequest()
  try {
    const transport = await findTransport(config)
    return await transport(config)
  } finally {
    noteEnd()
  }
}

const bearer = (token: string) => `Bearer ${token}`

httpClient.interceptors.request.use(config => {
  const { data, headers, requestName, requestWorkspaceId, responseType, withoutSession } = config
  const isFile = data instanceof FormData || responseType === 'blob' || responseType === 'arraybuffer'
  config.timeout ??= isFile ? 0 : DEFAULT_TIMEOUT_MS
  const token = accessTokenStore.get()
  const workspace = requestWorkspaceId ?? getActiveWorkspaceId()
  if (token && !withoutSession && !headers.has('authorization')) headers.set('authorization', bearer(token))
  if (workspace) headers.set('x-workspace-id', workspace)
  if (requestName) {
    headers.set(REQUEST_KEY_HEADER, requestName.key)
    headers.set(REQUEST_SUBJECT_HEADER, encodeURIComponent(requestName.subject))
  }
  return config
})

httpClient.interceptors.response.use(undefined, error => {
  const { config, response } = error
  const token = accessTokenStore.get()
  // A late refusal of an earlier session says nothing about this one.
  const isCurrent = !!token && config?.headers.get('authorization') === bearer(token)
  if (response?.status === 401 && isCurrent && !config.skipAuthRedirect) dispatchAppEvent('ririda:auth-expired', null)
  if (response?.data?.code === 'ACCOUNT_RESTRICTED' && isCurrent) dispatchAppEvent('ririda:account-restricted', null)
  throw error
})

/** A call's answer. Its error has the server's own words, and its code if the server gave one. */
export async function request<Answer>(
  method: Method,
  url: string,
  data?: object,
  mutationId?: string,
  options: Omit<AxiosRequestConfig, 'headers'> = {},
): Promise<Answer> {
  const headers = { 'x-mutation-id': mutationId }
  try {
    return (await httpClient.request<Answer>({ ...options, method, url, data, headers })).data
  } catch (error) {
    const refusal = isAxiosError<{ message?: string | string[]; code?: string }>(error) && error.response?.data
    if (!refusal || !refusal.message) throw error
    const { message, code = (error as { code?: string }).code } = refusal
    throw Object.assign(error as Error, { message: [message].flat()[0], code })
  }
}
