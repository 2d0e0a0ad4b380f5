import { expect, test } from 'vitest'
import { writtenText } from '#client/tasks/refused/writtenText.ts'

test.for([
  ['a title', { title: 'Old' }, { title: 'New' }, 'New'],
  ['a new task', {}, { title: 'Tent', description: 'For two', list_id: 'camp' }, 'Tent\nFor two'],
  [
    'one more item of a checklist',
    { action_items: [{ id: 'c', name: 'Pack', items: [{ id: 'i', text: 'Rope', done: false }] }] },
    {
      action_items: [
        {
          id: 'c',
          name: 'Pack',
          items: [
            { id: 'i', text: 'Rope', done: false },
            { id: 'j', text: 'Lamp', done: false, assignee_email: 'bea@example.com' },
          ],
        },
      ],
    },
    'Lamp',
  ],
  [
    'a custom field',
    { custom_fields_values: { size: 'M' } },
    { custom_fields_values: { size: 'M', color: 'red' } },
    'red',
  ],
] as const)('of %s only what somebody wrote is shown', ([, base_snapshot, patch, text]) => {
  expect(writtenText({ base_snapshot, patch })).toBe(text)
})
