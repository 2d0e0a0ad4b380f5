import { expect, test } from 'vitest'
import { parseCsvHeaderRow } from '#common/crm/accounting/importFormat.ts'

const names = (count: number) => Array.from({ length: count }, (_, at) => `c${at}`)

test.for([
  ['\uFEFFid,"a ""b"", c"\r\n1,2', ['id', 'a "b", c']],
  ['Id,id', ['Id', 'id']],
  [names(32).join(), names(32)],
  ['"two\nlines",b', ['two\nlines', 'b']],
  // What could bring a cell into another column.
  [names(33).join(), undefined],
  ['a,a', undefined],
  ['a,', undefined],
  ['""', undefined],
  ['a"b",c', undefined],
  ['"a"b,c', undefined],
  ['"a,b', undefined],
  ['a'.repeat(101), undefined],
] as const)('the head %j', ([text, expected]) => {
  const read = () => parseCsvHeaderRow(text)
  if (expected) expect(read()).toEqual(expected)
  else expect(read).toThrow('ACCOUNTING_INPUT')
})
