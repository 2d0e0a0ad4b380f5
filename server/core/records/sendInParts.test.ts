import { expect, test } from 'vitest'
import { MOST_AT_ONCE, sendInParts } from '#server/core/records/sendInParts.ts'

test('records as long as books are read a few at a time, and others have their turn while they are written', async () => {
  const book = (id: string) => ({ id, text: 'x'.repeat(300_000) })
  const unread = Array.from({ length: 7 }, (_, at) => ({ id: `unread-${at}`, length: MOST_AT_ONCE / 3 }))
  const asked: number[] = []
  const sent = sendInParts(undefined, [book('first')], unread, async ids => {
    asked.push(ids.length)
    return ids.map(book)
  })
  const pieces: string[] = []
  let turns = 0
  let isOver = false
  const turn = () => isOver || (turns++, setImmediate(turn))
  turn()
  for await (const piece of sent) pieces.push(piece as string)
  isOver = true
  expect(JSON.parse(pieces.join(''))).toEqual(['first', ...unread.map(({ id }) => id)].map(book))
  expect(asked).toEqual([3, 3, 1])
  expect(Math.max(...pieces.map(piece => piece.length))).toBeLessThan(1_500_000)
  expect(turns).toBeGreaterThanOrEqual(pieces.length)
})
