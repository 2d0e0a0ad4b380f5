import { expect, test } from 'vitest'
import { docBody } from '#server/documents/shared/docPage.ts'

test.each([
  ['rtl', '<p>۱۴۰۵/۱۰/۱۳</p><p dir="auto">زنان <b>Kadıköy</b></p>'],
  ['ltr', '<h1 dir="auto">&nbsp;Ferry</h1><p dir="auto">کشتی</p>'],
  ['auto', '<p>27,50</p>'],
])('on paper a line without letters runs as the first words of its document (%s)', (direction, html) => {
  expect(docBody(html)).toBe(`<div dir="${direction}">${html}</div>`)
})
