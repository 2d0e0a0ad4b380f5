import { expect, test } from 'vitest'
import { buildClipLink, clipLinkAttachment, clipPlayerUrl, findClipLinks } from '#client/core/files/clipLinks.ts'

const { origin } = window.location
const clips = 'https://clips.example'
const token = 'Ab_-'.repeat(8)
const film = `${origin}/api/uploads/platform/1`
const player = `${origin}/ClipMediaPlayer?src=${encodeURIComponent(film)}`

test.each([
  [{ clipId: ' 1 ', messageId: 'm', attachmentIndex: 2.9 }, '/?clip=1&message=m&attachment=2'],
  [{ attachment: { metadata: { sourceClipId: 7 } } }, '/?clip=7'],
  [{ messageId: 'm', attachmentIndex: -1 }, '/?message=m&attachment=0'],
  [{ clipId: ' ' }, ''],
])('%j is found at "%s"', (place, link) => {
  expect(buildClipLink(place, '')).toBe(link && `/Clips${link.slice(1)}`)
  expect(buildClipLink(place, clips)).toBe(link && clips + link)
})

test.each([
  [{ source: '/api/uploads/platform/1', fileName: 'a b' }, `/ClipMediaPlayer?src=${encodeURIComponent(film)}&name=a+b`],
  [{ source: { file_url: player } }, player],
  [{ source: film, shareUrl: `${clips}/${token}` }, `${clips}/${token}`],
  [{ source: `blob:${origin}/1` }, ''],
  [{ source: null }, ''],
])('%j plays at %s', (clip, address) => {
  expect(clipPlayerUrl(clip, clips)).toBe(address.startsWith('/') ? clips + address : address)
})

test('a text gives its clips in their order, and no film of a host that nobody knows', () => {
  const links = [
    `<p>Look: ${origin}/c/${token}.`,
    `(${player.replace('?', '?name=a&amp;')})`,
    `${origin}/c/short https://elsewhere.example/c/${token}`,
    `${origin}/ClipMediaPlayer?src=https://elsewhere.example/pixel</p>`,
  ]
  expect(findClipLinks(links.join(' '), clips)).toEqual([
    expect.objectContaining({
      kind: 'public-share',
      shareToken: token,
      cleanedUrl: `${origin}/c/${token}`,
      mediaUrl: '',
    }),
    expect.objectContaining({
      kind: 'media',
      shareToken: '',
      mediaUrl: film,
      playerUrl: player.replace('?', '?name=a&'),
    }),
  ])
  expect(findClipLinks('No clip at https://elsewhere.example.')).toEqual([])
})

test('a linked film is a file that plays', () => {
  expect(clipLinkAttachment(player, { fileName: 'Ririda clip 1.webm' })).toMatchObject({
    media_url: film,
    file_name: 'Ririda clip 1.webm',
    mime_type: 'video/webm',
    metadata: { source: 'clip-share-link', player_url: player },
  })
  expect(clipLinkAttachment(`${origin}/c/${token}`)).toBeNull()
  const drive = `${origin}/ClipMediaPlayer?src=https://drive.google.com/file/d/1`
  expect(clipLinkAttachment(drive, { storageLabel: 'Disk' })).toMatchObject({
    storage_provider: 'google_drive',
    storage_label: '',
  })
})
