import { expect, test } from 'vitest'
import { readContact } from '#server/crm/customers/shared/saveCustomer.ts'

test('an extension is a number, in whichever digits somebody writes it', () => {
  const read = (extension: string) => readContact({ kind: 'PHONE', value: '+49 30 901820', extension }).extension
  expect(read(' ۱۲ ')).toBe('12')
  expect(() => read('ask for Sara')).toThrow('is no extension')
})
