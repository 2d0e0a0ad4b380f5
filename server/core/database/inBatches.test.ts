import { expect, test } from 'vitest'
import { inBatches } from '#server/core/database/inBatches.ts'

test('what is asked while an answer is awaited goes together, and gets a newer answer', async () => {
  const batches: string[][] = []
  let version = 1
  const ask = inBatches(async (questions: string[]) => {
    batches.push(questions)
    const answers = questions.map(question => `${question}${version}`)
    await new Promise(resolve => setTimeout(resolve, 5))
    if (questions.includes('broken')) throw new Error('No answer')
    return answers
  })
  const first = ask('a')
  await Promise.resolve() // it is on its way now
  version = 2
  expect(await Promise.all([first, ask('b'), ask('a')])).toEqual(['a1', 'b2', 'a2'])
  expect(batches).toEqual([['a'], ['b', 'a']])

  await expect(ask('broken')).rejects.toThrow('No answer')
  expect(await ask('c')).toBe('c2')
})
