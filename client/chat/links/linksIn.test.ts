import { expect, test } from 'vitest'
import { linksIn } from '#client/chat/links/linksIn.ts'

test.for<[string, string[]]>([
  [
    'See https://a.example/b_c_d, and www.b.example. Again: https://a.example/b_c_d',
    ['https://a.example/b_c_d', 'https://www.b.example'],
  ],
  ['**https://a.example/?q=1*2*3** @[Ada](mention:people:ada@example.com)', ['https://a.example/?q=1*2*3']],
  ['It ends so: ||https://a.example/end||', []],
  ['https://ada:secret@a.example/', []],
])('%s has cards for %o', ([body, expected]) => {
  expect(linksIn(body)).toEqual(expected)
})
