import { execFileSync } from 'node:child_process'
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, afterEach, expect, test, vi } from 'vitest'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { loadDocumentPreview } from '#client/files/loadDocumentPreview.ts'

const server = vi.spyOn(globalThis, 'fetch')
afterEach(() => server.mockReset())
const load = (kind: Parameters<typeof loadDocumentPreview>[1], more = {}) =>
  loadDocumentPreview('/api/documents/drive-files/plan', kind, new AbortController().signal, more)

test('whoever looks at a file whose drive is gone reads why they can not', async () => {
  const refusal = { code: 'DOCUMENT_SOURCE_UNAVAILABLE', message: 'The source of this file is unavailable.' }
  server.mockImplementation(async () => Response.json(refusal, { status: 409 }))
  expect(await load('pdf').catch(localizeUiError)).toBe('The source of this file is unavailable.')
})

test('a presentation shows as a PDF where the server can make one', async () => {
  let printed = Response.json({ code: 'NOT_PRINTABLE' }, { status: 400 })
  server.mockImplementation(async (address, { method } = {}) =>
    method === 'POST' && (address as string).endsWith('/uploads/previews') ? printed : new Response('\xd0\xcf slides'),
  )
  expect([await load('office'), await load('office', { canPrint: true })]).toEqual([null, null])
  printed = new Response('%PDF-1.7')
  expect(await load('office', { canPrint: true })).toEqual({ kind: 'pdf', bytes: new TextEncoder().encode('%PDF-1.7') })
})

const folder = mkdtempSync(join(tmpdir(), 'ririda-'))
afterAll(() => rmSync(folder, { recursive: true }))
const long = 'a'.repeat(120)
mkdirSync(join(folder, 'plans'))
writeFileSync(join(folder, 'plans', `${long}.txt`), 'Plant trees')
execFileSync('gzip', ['-k', join(folder, 'plans', `${long}.txt`)])

test.each([
  ['cf', 'gnu'],
  ['cf', 'pax'],
  ['czf', 'gnu'],
])('people see what lies in an archive (tar %s, %s)', async (how, format) => {
  const path = join(folder, `${how}-${format}`)
  execFileSync('tar', [how, path, `--format=${format}`, '-C', folder, '--exclude=*.gz', 'plans'])
  server.mockImplementation(async () => new Response(readFileSync(path)))
  expect(await load('archive')).toEqual({
    kind: 'archive',
    entries: [
      { name: 'plans/', size: 0, directory: true },
      { name: `plans/${long}.txt`, size: 11, directory: false },
    ],
    truncated: false,
  })
})

test('a single packed file has its own name', async () => {
  server.mockImplementation(async () => new Response(readFileSync(join(folder, 'plans', `${long}.txt.gz`))))
  expect(await load('archive', { name: 'plan.txt.gz' })).toMatchObject({ entries: [{ name: 'plan.txt', size: 11 }] })
})
