import { expect, test } from 'vitest'
import { readCapture } from '#server/tasks/shared/readCapture.ts'

const today = '2026-03-12' // a Thursday
const lists = [
  { id: 'release', name: 'Winter release' },
  { id: 'ideas', name: 'Ideas' },
  { id: 'one', name: 'Twin' },
  { id: 'other', name: 'twin' },
]

test.each([
  ['Call Ben tomorrow urgent', { title: 'Call Ben', dueDate: '2026-03-13', priority: 'urgent' }],
  [
    'Design new landing page by Friday with high priority',
    { title: 'Design new landing page', dueDate: '2026-03-13', priority: 'high' },
  ],
  ['Urgent: answer the harbour master', { title: 'answer the harbour master', priority: 'urgent' }],
  ['Fix the urgent letter for the Monday meeting', { title: 'Fix the urgent letter for the Monday meeting' }],
  ['Call Ben on Monday about the tent', { title: 'Call Ben about the tent', dueDate: '2026-03-16' }],
  ['Read tomorrow’s paper', { title: 'Read tomorrow’s paper' }],
  ['Lunch next Friday', { title: 'Lunch', dueDate: '2026-03-20' }],
  ['Pay the rent, 1 April', { title: 'Pay the rent', dueDate: '2026-04-01' }],
  ['Water the plants in two weeks', { title: 'Water the plants', dueDate: '2026-03-26' }],
  ['Send the list on 2026-05-02.', { title: 'Send the list.', dueDate: '2026-05-02' }],
  ['Paint the buoys in Winter release', { title: 'Paint the buoys', listId: 'release' }],
  ['Draw both in twin', { title: 'Draw both in twin' }],
  ['Call Ben tomorrow at 3 pm', { title: 'Call Ben at 3 pm', dueDate: '2026-03-13' }],
  ['Water the plants every Monday', { title: 'Water the plants every Monday' }],
  ['Call Ben on Friday after lunch', { title: 'Call Ben on Friday after lunch' }],
  ['Meet on the 5th floor', { title: 'Meet on the 5th floor' }],
  ['tomorrow', { title: 'tomorrow', dueDate: '2026-03-13' }],
  ['  Buy rope\nTen metres\n', { title: 'Buy rope', description: 'Ten metres' }],
  ['فردا به بهار زنگ بزن فوری', { title: 'به بهار زنگ بزن', dueDate: '2026-03-13', priority: 'urgent' }],
  ['گزارش را تا ۱۰ فروردین بفرست', { title: 'گزارش را بفرست', dueDate: '2026-03-30' }],
  ['گزارش را بفرست تا پنج شنبه', { title: 'گزارش را بفرست', dueDate: '2026-03-19' }],
  ['Yüksek öncelikli: afişi cumaya kadar bitir', { title: 'afişi bitir', dueDate: '2026-03-13', priority: 'high' }],
  ['Elif’i yarın ara', { title: 'Elif’i ara', dueDate: '2026-03-13' }],
])('"%s" is understood', (text, proposal) => {
  expect(readCapture(text, { today, lists })).toEqual(proposal)
})

test('what is too long for a title stands in the description whole', () => {
  const text = `Tell them ${'again and '.repeat(60)}again tomorrow`
  const { title, ...proposal } = readCapture(text, { today, lists })
  expect(proposal).toEqual({ description: text, dueDate: '2026-03-13' })
  expect(title.length).toBeLessThanOrEqual(500)
})
