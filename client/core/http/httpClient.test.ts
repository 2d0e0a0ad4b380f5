import { AxiosError, type InternalAxiosRequestConfig } from 'axios'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { httpClient, request } from '#client/core/http/httpClient.ts'
import { isAbortError, isNetworkError } from '#client/core/http/requestErrors.ts'
import { accessTokenStore, setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'

const { adapter } = httpClient.defaults
let sent: InternalAxiosRequestConfig[] = []
let expired = 0
const noteExpiry = () => {
  expired++
}

/** Answers every request in this way. */
function serve(status: number, data: object = {}) {
  httpClient.defaults.adapter = async config => {
    sent.push(config)
    const response = { status, data, statusText: '', headers: {}, config }
    if (status < 400) return response
    throw new AxiosError(`Request failed with status code ${status}`, 'ERR_BAD_REQUEST', config, null, response)
  }
}

beforeEach(async () => {
  sent = []
  expired = 0
  await accessTokenStore.set('ada-1')
  setActiveWorkspaceId('studio')
  window.addEventListener('ririda:auth-expired', noteExpiry)
})
afterEach(() => {
  httpClient.defaults.adapter = adapter
  localStorage.clear()
  sessionStorage.clear()
  window.removeEventListener('ririda:auth-expired', noteExpiry)
})

test('a request names the session and the workspace, and ends in good time', async () => {
  serve(200)
  await httpClient.get('/tasks')
  await httpClient.get('/tasks', { requestWorkspaceId: 'partner', timeout: 5 })
  await httpClient.post('/uploads', new FormData())
  const named = sent.map(({ headers, timeout }) => [headers['x-workspace-id'], timeout])
  expect(named).toEqual([
    ['studio', 60_000],
    ['partner', 5],
    ['studio', 0],
  ])
  expect(sent[0]!.headers.get('authorization')).toBe('Bearer ada-1')
})

test('a 401 ends the session that the request was made in, and no other', async () => {
  serve(401)
  await expect(httpClient.get('/tasks', { skipAuthRedirect: true })).rejects.toThrow('401')
  const late = httpClient.get('/tasks')
  await Promise.resolve().then(() => {}) // the request has left
  await accessTokenStore.set('ada-2')
  await expect(late).rejects.toThrow('401')
  expect(expired).toBe(0)
  await expect(httpClient.get('/tasks')).rejects.toThrow('401')
  expect(expired).toBe(1)
})

test("a refusal has the server's words, and keeps its status", async () => {
  serve(409, { code: 'STALE', message: ['Somebody else has changed it.'] })
  await expect(request('POST', '/tasks')).rejects.toMatchObject({
    code: 'STALE',
    message: 'Somebody else has changed it.',
    response: { status: 409 },
  })
})

test('failures tell whether an answer came, and whether anybody still wants it', async () => {
  const given = { lost: new AxiosError('Network Error', 'ERR_NETWORK'), left: new AbortController() }
  given.left.abort()
  const cancelled = await httpClient.get('/tasks', { signal: given.left.signal }).catch((error: unknown) => error)
  expect([isNetworkError(given.lost), isAbortError(given.lost)]).toEqual([true, false])
  expect([isNetworkError(cancelled), isAbortError(cancelled)]).toEqual([false, true])
})
