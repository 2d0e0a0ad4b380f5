import { expect, test } from 'vitest'
import { drawField, equipField, isTidy, readField } from '#client/chat/shared/composer/mentionField.ts'
import { showMentions } from '#common/people/mentions.ts'

const open = (html: string) => {
  const field = document.createElement('div')
  field.innerHTML = html
  return field
}

// Browsers and keyboards of phones begin lines in many ways.
test.each([
  ['<br>', ''],
  ['one<br>', 'one'],
  ['one<br><br>', 'one\n'],
  ['one<br>two', 'one\ntwo'],
  ['<div>one</div><div>two</div>', 'one\ntwo'],
  ['one<div><br></div><div>two</div>', 'one\n\ntwo'],
  ['one\n<br data-rich-mention-tail="true">two', 'one\ntwo'],
])('%s is read as the person sees it', (html, text) => {
  const field = open(html)
  expect(readField(field).text).toBe(text)
  drawField(field, readField(field))
  expect([readField(field).text, isTidy(field)]).toEqual([text, true])
})

test('the caret is beside a mention, never within', () => {
  document.body.replaceChildren(open(''))
  const field = equipField(document.body.firstElementChild as HTMLElement)
  field.tabIndex = 0
  drawField(field, showMentions('Hi @[Ada](mention:people:ada@x.org)\nBye'))
  field.focus()
  const places = [2, 3, 5, 6, 9, 10, 13].map(offset => {
    field.setSelectionRange(offset)
    return field.selectionStart
  })
  expect(places).toEqual([2, 3, 3, 9, 9, 10, 13])
})
