import { afterEach, expect, test, vi } from 'vitest'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { loadDocumentPreview } from '#client/files/loadDocumentPreview.ts'

const server = vi.spyOn(globalThis, 'fetch')
afterEach(() => server.mockReset())
const load = (kind: Parameters<typeof loadDocumentPreview>[1]) =>
  loadDocumentPreview('/api/documents/drive-files/plan', kind, new AbortController().signal)

test('whoever looks at a file whose drive is gone reads why they can not', async () => {
  const refusal = { code: 'DOCUMENT_SOURCE_UNAVAILABLE', message: 'The source of this file is unavailable.' }
  server.mockImplementation(async () => Response.json(refusal, { status: 409 }))
  expect(await load('pdf').catch(localizeUiError)).toBe('The source of this file is unavailable.')
})
