import axios, { isAxiosError, type Method } from 'axios'
import { accessTokenStore, getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'

declare module 'axios' {
  interface AxiosRequestConfig {
    /** A 401 reaches the caller and does not end the session. */
    skipAuthRedirect?: boolean
    /** The workspace to name instead of the tab's own. */
    requestWorkspaceId?: string
  }
}

// PROVISIONAL: there is no time-out, and nothing happens when the session ends.

/** Every call to the server goes through this: it names the session and the workspace. */
export const httpClient = axios.create({ baseURL: '/api' })

httpClient.interceptors.request.use(config => {
  const token = accessTokenStore.get()
  const workspace = config.requestWorkspaceId ?? getActiveWorkspaceId()
  if (token) config.headers.set('authorization', `Bearer ${token}`)
  if (workspace) config.headers.set('x-workspace-id', workspace)
  return config
})

export async function request<Answer>(
  method: Method,
  url: string,
  data?: object,
  mutationId?: string,
): Promise<Answer> {
  try {
    return (await httpClient.request<Answer>({ method, url, data, headers: { 'x-mutation-id': mutationId } })).data
  } catch (error) {
    const answer: unknown = isAxiosError(error) && error.response?.data
    throw answer ? Object.assign(new Error(), answer) : error
  }
}
