import { expect, test } from 'vitest'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'

test.each([
  ['/uploads/a.png', '/api', 'https://app.example/uploads/a.png'],
  [' /uploads/a.png ', 'https://api.example/v1/api/', 'https://api.example/v1/uploads/a.png'],
  ['/branding/logo.svg', '/api', '/branding/logo.svg'],
  ['//cdn.example/a.png', '/api', '//cdn.example/a.png'],
  ['data:image/png;base64,', '/api', 'data:image/png;base64,'],
  ['a.png', '/api', 'a.png'],
  [null, '/api', ''],
])('%j is found with the server at %s', (path, base, address) => {
  expect(resolveApiUrl(path, base, 'https://app.example')).toBe(address)
})
