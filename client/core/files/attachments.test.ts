/*
 * Checks how differently named facts about a file become one address, one record and one storage
 * label. All three depend on the order in which names are tried, with empty texts counting as
 * missing.
 */
import { expect, test } from 'vitest'
import {
  attachmentDownloadUrl,
  attachmentMediaUrl,
  attachmentPreviewUrl,
  attachmentStorageLabel,
  normalizeAttachment,
} from '#client/core/files/attachments.ts'

// Showing prefers the proxy address, downloading the download address, and a preview the local
// one. In the second row the empty `file_url` is passed over.
test.each([
  [{ metadata: { downloadUrl: '/d' } }, ['/d', '/d', '/d']],
  [
    { url: '/u', file_url: '', proxyUrl: '/p', download_url: '/d', local_preview_url: 'blob:1' },
    ['/p', '/d', 'blob:1'],
  ],
  [{ url: '/u', download_url: '/d' }, ['/u', '/d', '/d']],
  [null, ['#', '#', '']],
])('%j is shown, downloaded and previewed from %j', (file, addresses) => {
  expect([attachmentMediaUrl(file), attachmentDownloadUrl(file), attachmentPreviewUrl(file)]).toEqual(addresses)
})

test('a file is the same whichever names its facts came under, and what the upload says wins', () => {
  // The size is a text and the duration lies in `metadata`: they become 7 and 1500 / 1000 = 1.5
  // seconds.
  const stored = { fileName: 'old.webm', mime_type: 'audio/webm', file_size: '7', metadata: { durationMs: 1500 } }
  expect(normalizeAttachment({ ...stored, attachment_kind: 'voice_note' }, { file_url: '/f', name: 'a.webm' })).toEqual(
    expect.objectContaining({
      file_url: '/f',
      url: '/f',
      name: 'a.webm',
      fileName: 'a.webm',
      mimeType: 'audio/webm',
      sizeBytes: 7,
      duration_seconds: 1.5,
      durationMs: 1500,
      media_kind: 'voice_note',
    }),
  )
  // The heights run from -1 to 198. The first 128 are kept and limited to 0 to 1, so -1, 0, 1, 2
  // become 0, 0, 1, 1.
  const waveform = Array.from({ length: 200 }, (_, at) => at - 1)
  const { voice_waveform, ...other } = normalizeAttachment({ voice_waveform: waveform, attachment_kind: 'song' })
  expect([voice_waveform?.length, ...voice_waveform!.slice(0, 4)]).toEqual([128, 0, 0, 1, 1])
  expect(other).not.toHaveProperty('attachment_kind')
  expect(other).toMatchObject({ name: 'attachment', type: 'application/octet-stream', size: 0, file_url: '' })
})

// A storage id decides before the workspace's label does, so `platform` gives an empty text
// despite `Our disk`.
test.each([
  [{ storage_provider: 'platform' }, { label: 'Our disk' }, ''],
  [{ storage_label: ' Archive ', storage_provider: 'platform' }, {}, 'Archive'],
  [{ metadata: { storage_provider: 'google_drive' } }, {}, 'Google Drive'],
  [{}, { provider: 'north_wing-nas' }, 'North Wing Nas'],
  [{}, { label: 'Our disk' }, 'Our disk'],
])('%j with the storage %j lies on "%s"', (file, provider, label) => {
  expect(attachmentStorageLabel(file, provider)).toBe(label)
})
