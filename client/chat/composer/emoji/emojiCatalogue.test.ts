import { expect, test } from 'vitest'
import {
  findEmojis,
  hasSkinTones,
  loadEmojiCatalogue,
  withSkinTone,
} from '#client/chat/composer/emoji/emojiCatalogue.ts'

test('every emoji has a name in each language', async () => {
  for (const language of ['en', 'fa', 'tr'] as const)
    expect((await loadEmojiCatalogue(language)).filter(({ name }) => !name.trim())).toEqual([])
})

test.each([
  ['fa', 'برنامه نویس', '🧑‍💻'],
  ['fa', 'پسنديدن', '👍'], // with an Arabic letter
  ['fa', 'thumb', '👍'],
  ['en', 'عشق', '🩵'],
  ['tr', 'KALP', '❤️'],
  ['en', '🎉', '🎉'],
] as const)('in %s, %s finds %s', async (language, search, emoji) => {
  const found = findEmojis(await loadEmojiCatalogue(language), search)
  expect(found.map(each => each.emoji)).toContain(emoji)
})

test.each([
  ['en', 'heart', '❤️'],
  ['en', 'fire', '🔥'],
  ['en', 'thumb', '👍'],
  ['en', 'rocket', '🚀'],
  ['fa', 'قلب', '❤️'],
  ['tr', 'ateş', '🔥'],
] as const)('in %s, %s finds %s first', async (language, search, emoji) => {
  expect(findEmojis(await loadEmojiCatalogue(language), search)[0]?.emoji).toBe(emoji)
})

test('people take a skin tone, families and things do not', () => {
  const all = ['👍', '✌️', '👩‍❤️‍👨', '🧑‍🤝‍🧑', '👨‍👩‍👧', '🚀']
  expect(all.filter(hasSkinTones)).toEqual(all.slice(0, 4))
  const toned = all.map(emoji => withSkinTone(emoji, '1f3fd'))
  expect(toned).toEqual(['👍🏽', '✌🏽', '👩🏽‍❤️‍👨🏽', '🧑🏽‍🤝‍🧑🏽', '👨‍👩‍👧', '🚀'])
  // Once more changes nothing, and another tone takes the place of the first.
  expect(toned.map(emoji => withSkinTone(emoji, '1f3fd'))).toEqual(toned)
  expect(toned.map(emoji => withSkinTone(emoji, ''))).toEqual(all)
})
