import { act, fireEvent, render, screen } from '@testing-library/react'
import { type ComponentProps, useState } from 'react'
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

/** Shows this, and then asks the server for so long whether they may see it. Answers how time passes. */
async function askFor(ms: number, children: ComponentProps<typeof CrmPrivate>['children']) {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  let pause = 0
  vi.spyOn(httpClient, 'request').mockImplementation(async () => {
    await new Promise(resolve => setTimeout(resolve, pause))
    return { data: { data: { capabilities: {}, closedFields: { read: [], write: [], export: [] }, isSetUp: true } } }
  })
  const pass = (time: number) => act(() => vi.advanceTimersByTimeAsync(time))
  render(<CrmPrivate>{children}</CrmPrivate>)
  await pass(10)
  pause = ms
  await act(async () => window.dispatchEvent(new Event('focus')))
  return pass
}

function click(target: Element, keys?: MouseEventInit) {
  const event = new MouseEvent('click', { bubbles: true, cancelable: true, ...keys })
  fireEvent(target, Object.defineProperty(event, 'isTrusted', { value: true }))
}

test.for([
  ['is ticked when it answers', 100, true],
  ['is ticked although all was out of sight for a moment', 1_000, true],
  ['stays as it was when nobody thinks of it any more', 10_000, false],
] as const)('what people tick while the server is asked whether they may %s', async ([, ms, isTicked]) => {
  const pass = await askFor(ms, <Rights />)
  const boxes = screen.getAllByRole<HTMLInputElement>('checkbox')
  for (const box of boxes) click(box)
  expect(boxes.map(({ checked }) => checked)).toEqual([false, false])
  await pass(ms + 10)
  expect(boxes.map(({ checked }) => checked)).toEqual([isTicked, isTicked])
})

test('whoever sees no tick yet, and clicks the box after its name, has ticked it once', async () => {
  const pass = await askFor(500, <Checkbox>I reviewed this</Checkbox>)
  const box = screen.getByRole<HTMLInputElement>('checkbox')
  click(screen.getByText('I reviewed this'))
  click(box)
  await pass(510)
  expect(box.checked).toBe(true)
})

test('a link that is clicked with a key meanwhile opens beside the page, as it does otherwise', async () => {
  const open = vi.fn<(isBeside: boolean) => void>()
  const pass = await askFor(500, <button onClick={({ ctrlKey }) => open(ctrlKey)}>Passes</button>)
  click(screen.getByText('Passes'), { ctrlKey: true })
  await pass(510)
  expect(open.mock.calls).toEqual([[true]])
})
