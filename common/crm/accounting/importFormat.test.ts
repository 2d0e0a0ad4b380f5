import { expect, test } from 'vitest'
import { parseCsvHeaderRow } from '#common/crm/accounting/importFormat.ts'

const names = (count: number) => Array.from({ length: count }, (_, at) => `c${at}`)

test.for([
  ['\uFEFFid,"a ""b"", c"\r\n1,2', ['id', 'a "b", c']],
  ['Id,id', ['Id', 'id']],
  [names(32).join(), names(32)],
  ['"two\nlines",b', ['two\nlines', 'b']],
] as const)('the head %j', ([text, expected]) => {
  expect(parseCsvHeaderRow(text)).toEqual(expected)
})

// What could bring a cell into another column.
test.for([names(33).join(), 'a,a', 'a,', '""', 'a"b",c', '"a"b,c', '"a,b', 'a'.repeat(101)])(
  'the head %j is refused',
  text => {
    expect(() => parseCsvHeaderRow(text)).toThrow('ACCOUNTING_INPUT')
  },
)
