import { expect, test } from 'vitest'
import { readMusicTags } from '#client/voice/tags/chatMusicTags.worker.ts'

const bytesOf = (text: string) => Uint8Array.from(text, letter => letter.charCodeAt(0))
const frame = (id: string, content: string) =>
  `${id}\0\0${String.fromCharCode(content.length >> 8, content.length & 255)}\0\0${content}`

/** A file of music as it begins: with its tags. */
function song(...frames: string[]) {
  const body = frames.join('')
  const size = String.fromCharCode(body.length >> 7, body.length & 127)
  return bytesOf(`ID3\x03\0\0\0\0${size}${body}${'\0'.repeat(2000)}`).buffer
}

test('a piece of music says what it is called, by whom it is, and how it looks', async () => {
  const cover = frame('APIC', `\0image/PNG\0\x03\0${'x'.repeat(40)}`)
  const tags = await readMusicTags(song(frame('TIT2', `\0${'A'.repeat(300)}`), frame('TPE1', '\0The band'), cover))
  expect([tags?.title, tags?.artist]).toEqual(['A'.repeat(240), 'The band'])
  expect([tags?.picture?.type, tags?.picture?.size]).toEqual(['image/png', 40])
})

test('of a picture that browsers do not show only the words are left, and of anything else nothing', async () => {
  const tags = await readMusicTags(song(frame('TIT2', '\0A song'), frame('APIC', `\0image/gif\0\x03\0xx`)))
  expect(tags).toEqual({ title: 'A song', artist: '' })
  expect(await readMusicTags(bytesOf('Bread and butter').buffer)).toBeUndefined()
})
