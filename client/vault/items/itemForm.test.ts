/*
 * Runs one three-way merge in which both sides have changed the same item, and checks the merged
 * form as well as the clashes reported beside it.
 */
import { expect, test } from 'vitest'
import { type ItemForm, mergeForms, toForm } from '#client/vault/items/itemForm.ts'

const field = (label: string, value: string) => ({ type: 'text', label, value })

test('what two people have written in one item at once comes together, and nothing of either is lost', () => {
  const base: ItemForm = {
    ...toForm(),
    fields: { title: 'Bank', username: 'ada', password: 'old', notes: '' },
    tags: ['money', 'old'],
    customFields: [field('Branch', 'North'), field('Code', '1')],
  }
  const mine = {
    ...base,
    fields: { ...base.fields, password: 'mine', notes: 'Ask Bea' },
    tags: ['money', 'old', 'urgent'],
    customFields: [field('Branch', 'North'), field('Code', '2')],
  }
  const newer = {
    ...base,
    fields: { ...base.fields, password: 'theirs', username: 'bea' },
    tags: ['money'],
    customFields: [field('Branch', 'South'), field('Code', '3')],
  }
  const { form, theirs } = mergeForms(base, mine, newer)
  // The empty website comes from the merge, which fills in each field of the type that none of the
  // versions has.
  expect(form.fields).toEqual({ title: 'Bank', username: 'bea', password: 'mine', notes: 'Ask Bea', website: '' })
  expect(theirs).toEqual({ password: 'theirs' })
  // "old" goes although mine still has it: it was in the base and is missing from the newer
  // version.
  expect(form.tags).toEqual(['money', 'urgent'])
  expect(form.customFields.map(({ label, value }) => [label, value])).toEqual([
    ['Code', '2'],
    ['Branch', 'South'],
    ['Code', '3'],
  ])
})
