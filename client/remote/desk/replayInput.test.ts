import { expect, test } from 'vitest'
import { applyKey, replayInput } from '#client/remote/desk/replayInput.ts'

function show<Name extends keyof HTMLElementTagNameMap>(name: Name, value = '', start = value.length, end = start) {
  const field = document.createElement(name)
  document.body.replaceChildren(field)
  if (field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) {
    field.value = value
    field.setSelectionRange(start, end)
  }
  const events: string[] = []
  for (const type of ['keydown', 'input', 'change', 'keyup'])
    field.addEventListener(type, event => events.push([type, (event as InputEvent).data].filter(Boolean).join(' ')))
  return { field: field as unknown as HTMLTextAreaElement, events }
}

test.each([
  ['a letter replaces what is chosen', 'textarea', 'one two', 4, 7, 'x', 'one x', 5],
  ['Backspace deletes before the caret', 'input', 'abc', 2, 2, 'Backspace', 'ac', 1],
  ['Backspace at the start changes nothing', 'input', 'abc', 0, 0, 'Backspace', 'abc', 0],
  ['Delete deletes after the caret', 'input', 'abc', 1, 1, 'Delete', 'ac', 1],
  ['Enter breaks a line', 'textarea', 'ab', 1, 1, 'Enter', 'a\nb', 2],
] as const)('%s', (_, name, value, start, end, key, next, caret) => {
  const { field, events } = show(name, value, start, end)
  expect(applyKey(field, key)).toBe(true)
  expect([field.value, field.selectionStart, field.selectionEnd]).toEqual([next, caret, caret])
  expect(events.map(event => event.split(' ')[0])).toEqual(['input', 'change'])
})

test.each([
  ['Enter in a line of its own', { key: 'Enter' }],
  ['Ctrl with a letter', { key: 'a', ctrlKey: true }],
  ['a key of two units', { key: '🙂' }],
])('%s is pressed, and writes nothing', (_, keys) => {
  const { field, events } = show('input', 'abc')
  field.focus()
  replayInput({ type: 'key', ...keys })
  expect([field.value, events]).toEqual(['abc', ['keydown', 'keyup']])
})

test('a key that the page takes for itself is not written as well', () => {
  const { field } = show('textarea', 'Sent')
  field.focus()
  field.addEventListener('keydown', event => event.preventDefault())
  replayInput({ type: 'key', key: 'Enter' })
  expect(field.value).toBe('Sent')
})

test('a click goes through all steps that controls listen to', () => {
  const { field } = show('button')
  document.elementFromPoint = (x, y) => {
    expect([x, y]).toEqual([window.innerWidth, 0]) // beyond the edge is the edge, and no number is none
    return field
  }
  const heard: string[] = []
  for (const type of ['pointerdown', 'mousedown', 'focus', 'pointerup', 'mouseup', 'click'])
    field.addEventListener(type, () => heard.push(type))
  replayInput({ type: 'click', x: 1.5, y: Number.NaN })
  expect(heard).toEqual(['pointerdown', 'mousedown', 'focus', 'pointerup', 'mouseup', 'click'])
})
