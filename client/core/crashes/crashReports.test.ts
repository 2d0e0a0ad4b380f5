/*
 * Checks what a crash report may contain and how often it is sent. Addresses are stripped of
 * secrets first on their own, then inside a whole report built from an error that quotes the
 * page's address. The last test sends reports through a mocked `fetch`, and relies on signatures
 * being remembered in the module between calls.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { buildCrashReport, reportCrash } from '#client/core/crashes/crashReports.ts'
import { keepErrorsSecret } from '#client/core/crashes/secrecy.ts'
import { withoutSecrets } from '#client/core/crashes/withoutSecrets.ts'

afterEach(() => {
  vi.restoreAllMocks()
  window.history.replaceState(null, '', '/')
})

const secret = 'Yk3vJx0pQm7ZsT1wLd9RbN4hGc2Fu8aE5iKoVy6XqPM'
// A fragment is dropped whole, while a hidden parameter keeps its name. Ordinary values such as
// `form=7` and the list's id stay readable.
test.for([
  [`https://ririda.example.com/invite/${secret}`, 'https://ririda.example.com/invite/…'],
  [`/?reset=${secret}#${secret}`, '/?reset=…'],
  ['/abc-defg-hij', '/…'],
  ['/FormSubmission?signToken=abc&form=7', '/FormSubmission?signToken=…&form=7'],
  [
    '/ListView?list_id=0b0b2f9c-6f0c-4b60-8f0e-0d5a3a3b7c11&view=board',
    '/ListView?list_id=0b0b2f9c-6f0c-4b60-8f0e-0d5a3a3b7c11&view=board',
  ],
  ['', ''],
] as const)('%s leaves the device as %s', ([address, shown]) => {
  expect(withoutSecrets(address)).toBe(shown)
})

test('no part of a report holds the secret of the page', () => {
  window.history.replaceState(null, '', `/invite/${secret}?token=${secret}#${secret}`)
  const error = new Error(`x is undefined at ${window.location.href} and ${window.location.pathname}`)
  // Here the address lacks its fragment, so replacing only the full `href` would miss it. Longer
  // forms are replaced before the bare path, which would otherwise break them up and leave the
  // token.
  error.stack = `Error: x\n at ${window.location.href.split('#')[0]}:12:5`
  const report = buildCrashReport({ error, extra: { filename: window.location.href.split('#')[0] } })
  expect(report.stack).toContain('/invite/…?token=…:12:5')
  expect(JSON.stringify(report)).not.toContain(secret)
})

test('what an error quotes of an open vault stays on the device', () => {
  keepErrorsSecret('vault', true)
  const report = buildCrashReport({ error: new SyntaxError(`Unexpected token, "${secret}" is not valid JSON`) })
  // The switch outlives the test, so it is turned back before the expectations, which may throw.
  keepErrorsSecret('vault', false)
  expect(report).toMatchObject({ errorName: 'SyntaxError', stack: '' })
  expect(JSON.stringify(report)).not.toContain(secret)
})

const circular: Record<string, unknown> = {}
circular.self = circular
test.for([
  ['a text', 'broken', { errorName: 'Error', errorMessage: 'broken', stack: '' }],
  ['nothing', undefined, { errorMessage: 'Unknown frontend error' }],
  ['a record', { code: 5 }, { errorName: 'Error', errorMessage: '{"code":5}' }],
  ['a long stack', { message: 'x', stack: 's'.repeat(20_000) }, { stack: 's'.repeat(16_000) }],
  ['a record that holds itself', circular, { errorName: 'Error' }],
] as const)('whoever throws %s is reported too', ([, error, expected]) => {
  // `extra` holds itself in every row, so it can't be written as JSON and becomes null instead of
  // making the report fail.
  expect(buildCrashReport({ error, extra: circular })).toMatchObject({ ...expected, extra: null })
})

test('an error is reported once on each page, also when the server refuses it', async () => {
  // One response can serve both sends, because a refused status throws before the body is read.
  const send = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('', { status: 403 }))
  const crash = (pathname: string) =>
    reportCrash(buildCrashReport({ error: 'again', location: { pathname, search: '' } }))
  await expect(crash('/Inbox')).rejects.toThrow('Crash report failed with 403')
  // The signature was noted before the first send, so the refusal doesn't lead to a second try.
  // Another page gives another signature, which makes two requests in all.
  expect(await crash('/Inbox')).toBeNull()
  await expect(crash('/Chat')).rejects.toThrow('403')
  expect(send).toHaveBeenCalledTimes(2)
})
