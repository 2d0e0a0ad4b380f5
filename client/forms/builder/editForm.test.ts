import { expect, test } from 'vitest'
import {
  addField,
  changeField,
  changeWorkflow,
  duplicateField,
  moveField,
  nameAmount,
  newField,
  removeField,
  renameOption,
  restoreField,
  stepField,
} from '#client/forms/builder/editForm.ts'
import { type FormSchema, formSchemaElements } from '#common/forms/schema.ts'

const form: FormSchema = {
  title: 'Boats',
  pages: [{ id: 'page_1', title: '', elements: ['a', 'b', 'c', 'd'].map(id => ({ id, type: 'TEXT', label: id })) }],
  settings: {},
}
const order = (schema: FormSchema) =>
  formSchemaElements(schema)
    .map(({ id }) => id)
    .join('')

test.each([
  ['before another', () => moveField(form, 'd', 'b'), 'adbc'],
  ['after another', () => moveField(form, 'a', 'c', 'after'), 'bcad'],
  ['to the end', () => moveField(form, 'b'), 'acdb'],
  ['onto its own place', () => moveField(form, 'b', 'a', 'after'), 'abcd'],
  ['onto itself', () => moveField(form, 'b', 'b'), 'abcd'],
  ['beside one that is gone', () => moveField(form, 'b', 'x'), 'abcd'],
  ['that is gone itself', () => moveField(form, 'x', 'b'), 'abcd'],
  ['up', () => stepField(form, 'c', -1), 'acbd'],
  ['down', () => stepField(form, 'c', 1), 'abdc'],
  ['up from the top', () => stepField(form, 'a', -1), 'abcd'],
  ['down from the bottom', () => stepField(form, 'd', 1), 'abcd'],
])('a field moves %s', (_, move, expected) => expect(order(move())).toBe(expected))

test('a new field speaks the language of its form', () => {
  expect(newField('DROPDOWN', 'fa')).toMatchObject({
    label: 'کشویی',
    alignment: 'right',
    options: ['گزینه ۱', 'گزینه ۲'],
  })
  expect(newField('RADIO', 'tr').options).toEqual(['Seçenek 1', 'Seçenek 2'])
})

test('the options of a copy are its own', () => {
  const field = newField('RADIO', 'en')
  const { schema, copy } = duplicateField(addField(form, field, 1), field.id)
  copy.options!.push('Other')
  expect(formSchemaElements(schema)[1]!.options).toHaveLength(2)
  expect(order(schema)).toBe(`a${field.id}${copy.id}bcd`)
})

test('what depends on an option follows its new name, and the amount goes and comes with its field', () => {
  const radio = { ...newField('RADIO', 'en'), id: 'size', options: ['Small', 'Large'] }
  const rules = ['Small', 'Large'].map(value => ({ targetFieldId: 'a', sourceFieldId: 'size', value }))
  const before = changeWorkflow(nameAmount(addField(form, radio), 'size'), { conditionalRules: rules })
  const renamed = renameOption(changeField(before, 'size', { options: ['Tiny', 'Large'] }), 'size', 'Small', 'Tiny')
  expect(renamed.settings.workflow?.conditionalRules?.map(({ value }) => value)).toEqual(['Tiny', 'Large'])
  const without = removeField(before, 'size')
  expect(without.settings.automationAmountField).toBeUndefined()
  expect(restoreField(without, before, 'size').settings.automationAmountField).toBe('size')
})

test('conditions go with the field that they ask about, and come back with it', () => {
  const rules = [
    { targetFieldId: 'a', sourceFieldId: 'b' },
    { targetFieldId: 'c', sourceFieldId: 'd' },
  ]
  const before = changeWorkflow(form, { conditionalRules: rules })
  const after = removeField(before, 'b')
  expect(after.settings.workflow?.conditionalRules).toEqual([rules[1]])
  const restored = restoreField(stepField(after, 'd', -1), before, 'b')
  expect(order(restored)).toBe('abdc')
  expect(restored.settings.workflow?.conditionalRules).toHaveLength(2)
})
