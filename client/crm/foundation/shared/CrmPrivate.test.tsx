import { act, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { CrmPrivate } from '#client/crm/foundation/shared/CrmPrivate.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'

function Rights() {
  const [chosen, setChosen] = useState<string[]>([])
  return ['Read', 'Write'].map(right => (
    <Checkbox key={right} checked={chosen.includes(right)} onCheckedChange={() => setChosen([...chosen, right])}>
      {right}
    </Checkbox>
  ))
}

test.for([
  ['is ticked when it answers', 100, true],
  ['is ticked although all was out of sight for a moment', 1_000, true],
  ['stays as it was when nobody thinks of it any more', 10_000, false],
] as const)('what people tick while the server is asked whether they may %s', async ([, ms, isTicked]) => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  let pause = 0
  vi.spyOn(httpClient, 'request').mockImplementation(async () => {
    await new Promise(resolve => setTimeout(resolve, pause))
    return { data: { data: { capabilities: {}, closedFields: { read: [], write: [], export: [] }, isSetUp: true } } }
  })
  const pass = (time: number) => act(() => vi.advanceTimersByTimeAsync(time))
  render(
    <CrmPrivate>
      <Rights />
    </CrmPrivate>,
  )
  await pass(10)
  pause = ms
  await act(async () => window.dispatchEvent(new Event('focus')))
  const boxes = screen.getAllByRole<HTMLInputElement>('checkbox')
  for (const box of boxes) {
    const click = new MouseEvent('click', { bubbles: true, cancelable: true })
    fireEvent(box, Object.defineProperty(click, 'isTrusted', { value: true }))
  }
  expect(boxes.map(({ checked }) => checked)).toEqual([false, false])
  await pass(ms + 10)
  expect(boxes.map(({ checked }) => checked)).toEqual([isTicked, isTicked])
})
