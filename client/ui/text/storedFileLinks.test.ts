import { expect, test } from 'vitest'
import { apiFilePreviewUrl, isLocalTaskAttachment } from '#client/ui/text/storedFileLinks.ts'

const key = 'ab12'.repeat(16)
const here = window.location.origin

test.each([
  [`/api/uploads/platform/${key}?download=1&grant=g`, `${here}/api/uploads/platform/${key}?grant=g&preview=1`],
  [`${here}/api/uploads/task-attachments/t1/plan.pdf`, `${here}/api/uploads/task-attachments/t1/plan.pdf?preview=1`],
  [`https://elsewhere.example/api/uploads/platform/${key}`, ''],
  [`/api/uploads/platform/${key.toUpperCase()}`, ''],
  ['/api/uploads/google-drive/short', ''],
  ['https://', ''],
  [null, ''],
])('%s is shown from "%s"', (address, preview) => {
  expect(apiFilePreviewUrl(address)).toBe(preview)
})

test.each([
  [{ file_url: `/api/uploads/platform/${key}`, storage_provider: 'local' }, false],
  [{ file_url: 'https://files.example/a.pdf', metadata: { storageProvider: 'Local' } }, true],
  [{ file_url: 'Task-Attachment://t1/a.pdf' }, true],
  [{ file_url: '/uploads/a.pdf' }, true],
  [{ file_url: '/uploads/a/b.pdf' }, false],
  [{ file_url: 'https://' }, false],
  [{}, false],
])('%j lies beside the server: %s', (file, isLocal) => {
  expect(isLocalTaskAttachment(file)).toBe(isLocal)
})
