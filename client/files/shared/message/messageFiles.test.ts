import { expect, test } from 'vitest'
import { formatPlayTime } from '#client/core/text/formatPlayTime.ts'
import { chatImageWidth, splitMessageAttachments } from '#client/files/shared/message/splitMessageAttachments.ts'
import { splitTrackName } from '#client/files/shared/player/splitTrackName.ts'

test('pictures and films are looked at, unless they were sent as files, and no more than ten files show', () => {
  const files = [
    { file_name: 'lake.jpg' },
    { file_name: 'walk.mp4', send_as_file: true },
    { file_name: 'song.mp3' },
    ...Array.from({ length: 9 }, () => ({ file_name: 'forest', file_type: 'video/mp4' })),
  ]
  const { media, other } = splitMessageAttachments(files)
  expect([media.length, other]).toEqual([8, files.slice(1, 3)])
})

test.each([
  [1000, 500, 360],
  [300, 900, 133.33],
  [40, 40, 40],
])('a picture of %i by %i points is %f wide in a message', (width, height, expected) => {
  expect(chatImageWidth(width, height)).toBeCloseTo(expected)
})

test.each([
  ['The Band - A Song.mp3', 'The Band', 'A Song'],
  ['Half-way.mp3', '', 'Half-way'],
  [' - Song.mp3', '', ' - Song'],
  ['recording', '', 'recording'],
])('%j is by %j and called %j', (name, artist, title) => {
  expect(splitTrackName(name)).toEqual({ artist, title })
})

test('a player tells the time in the digits of its reader', () => {
  const times = [59.9, 605, 3725, NaN].map(seconds => formatPlayTime(seconds, 'en'))
  expect(times).toEqual(['0:59', '10:05', '1:02:05', '0:00'])
  expect(formatPlayTime(65, 'fa')).toBe('۱:۰۵')
})
