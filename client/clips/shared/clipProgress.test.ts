import { expect, test } from 'vitest'
import { readClipProgress, saveClipProgress } from '#client/clips/shared/clipProgress.ts'

const save = (clip: string, at: number) => saveClipProgress('ada', 'home', clip, at, 60)
const read = () => readClipProgress('ada', 'home').map(({ id, seconds }) => `${id} ${seconds}`)

test('a clip goes on where somebody left it, unless that was at its beginning or end', () => {
  save('one', 12.7)
  save('two', 30)
  expect(read()).toEqual(['two 30', 'one 12'])
  save('one', 59.5)
  save('two', 1.9)
  expect(read()).toEqual([])
  for (let clip = 0; clip < 81; clip++) save(`clip-${clip}`, 10)
  expect(read()).toHaveLength(80)
  expect(read()[0]).toBe('clip-80 10')
  localStorage.setItem('ririda.clip-progress:ada:home', '{"no": "list"')
  expect(read()).toEqual([])
})
