/*
 * Keeps every read of a `useAnswer` hook open until the test settles it, and so lets an answer
 * arrive after the hook has gone on to another key.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useAnswer } from '#client/core/data/useAnswer.ts'

test('whoever asks something else never sees what was asked before, and can ask again', async () => {
  const questions: { plant: string; give: (answer: string) => void; refuse: (error: Error) => void }[] = []
  const { result, rerender } = renderHook(
    ({ plant }) =>
      useAnswer(() => new Promise<string>((give, refuse) => questions.push({ plant, give, refuse })), undefined, plant),
    { initialProps: { plant: 'fern' } },
  )
  const seen = () => [result.current.isLoading, result.current.answer ?? result.current.error]
  await act(async () => questions[0]!.give('green'))
  expect(seen()).toEqual([false, 'green'])
  act(() => result.current.refresh())
  rerender({ plant: 'rose' })
  expect(seen()).toEqual([true, undefined])
  // This settles the second question about the fern after the key has become `rose`, so it reaches
  // a live answer that the hook no longer reads.
  await act(async () => questions[1]!.give('greener'))
  expect(seen()).toEqual([true, undefined])

  const error = new Error('Too far')
  await act(async () => questions[2]!.refuse(error))
  expect(seen()).toEqual([false, error])
  // `reload` remembers the state it was called in, so `isLoading` is true while that error still
  // shows. The error alone would make it false.
  act(() => result.current.reload())
  expect(seen()).toEqual([true, error])
  await act(async () => questions[3]!.give('red'))
  expect(seen()).toEqual([false, 'red'])
  expect(questions.map(({ plant }) => plant)).toEqual(['fern', 'fern', 'rose', 'rose'])
})
