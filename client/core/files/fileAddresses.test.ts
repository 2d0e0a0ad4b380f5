import { afterEach, expect, test } from 'vitest'
import {
  apiFetchOptions,
  apiOrigins,
  isFetchableFileUrl,
  normalizeMediaUrl,
  serverDownloadUrl,
} from '#client/core/files/fileAddresses.ts'
import { fileCacheKey, savedFileId } from '#client/core/files/fileIdentity.ts'
import { safeFileName } from '#client/core/files/safeFileName.ts'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'

const { origin } = window.location
const key = 'a'.repeat(64)
const hosts = ['https://api.one.example', 'https://api.two.example']
const one = { base: 'https://api.one.example/api', hosts }

afterEach(() => accessTokenStore.set(''))

test.each([
  ['a/b\\c:d*e?f"g<h>i|j\u0007.txt', 'a_b_c_d_e_f_g_h_i_j_.txt'],
  [' ... ', 'download'],
  ['', 'download'],
  [`${'ن'.repeat(150)}.pdf`, `${'ن'.repeat(98)}.pdf`],
  [`${'x'.repeat(195)}😀.pdf`, `${'x'.repeat(195)}.pdf`],
])('the file name %j is saved as %j', (name, safe) => {
  expect(safeFileName(name)).toBe(safe)
})

test.each([
  [' /api/uploads/a ', '/api/uploads/a'],
  ['#', ''],
  [undefined, ''],
  ['java\tscript:alert(1)', ''],
  ['data:text/html,<script>', ''],
  ['http://[', ''],
  ['https://api.two.example/uploads/a?b=1#c', 'https://api.one.example/uploads/a?b=1#c'],
  ['https://api.two.example/pages/a', 'https://api.two.example/pages/a'],
  ['https://elsewhere.example/uploads/a', 'https://elsewhere.example/uploads/a'],
])('the address %j is followed as %j', (address, followed) => {
  expect(normalizeMediaUrl(address, one)).toBe(followed)
})

test('the session goes to the product alone', async () => {
  expect([...apiOrigins(one)]).toEqual([origin, ...hosts])
  expect([...apiOrigins({ base: '/api', hosts })]).toEqual([origin])
  await accessTokenStore.set('secret')
  expect(apiFetchOptions('/api/uploads/a', 'w')).toEqual({
    cache: 'no-store',
    credentials: 'include',
    headers: { authorization: 'Bearer secret', 'x-workspace-id': 'w' },
  })
  for (const address of ['https://elsewhere.example/api/uploads/a', '//elsewhere.example/a', `blob:${origin}/1`])
    expect(apiFetchOptions(address, 'w')).toEqual({ cache: 'no-store', credentials: 'omit', headers: {} })
  expect(['/a', `blob:${origin}/1`, 'https://elsewhere.example/a', ''].map(isFetchableFileUrl)).toEqual([
    true,
    true,
    false,
    false,
  ])
})

test.each([
  [`/api/uploads/platform/${key}`, `${origin}/api/uploads/platform/${key}?download=1`],
  ['/uploads/face.png', `${origin}/uploads/face.png?download=1&name=a_b`],
  ['/uploads/more/face.png', ''],
  ['https://elsewhere.example/uploads/face.png', ''],
])('the server gives %s to be saved at %j', (address, expected) => {
  expect(serverDownloadUrl(address, 'a/b')).toBe(expected)
})

test('a saved copy is known by its address without the token, and belongs to one person in one workspace', async () => {
  const owner = { account: 'ada', workspace: 'w' }
  const address = `${origin}/api/uploads/google-drive/1`
  const ids = await Promise.all([
    savedFileId(`${address}?token=1`, 'a.pdf', owner),
    savedFileId(`${address}?token=2`, 'a.pdf', owner),
    savedFileId(`${address}?token=1`, 'a.pdf', { ...owner, account: 'bea' }),
  ])
  expect(ids[0]).toMatch(/^[\da-f]{64}$/)
  expect([ids[1] === ids[0], ids[2] === ids[0]]).toEqual([true, false])
  expect(fileCacheKey('/a', 'b', owner)).toBe('["ada","w","/a","b"]')
})
