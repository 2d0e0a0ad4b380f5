import { expect, test } from 'vitest'
import { buildProcessGraph } from '#client/automations/diagram/processGraph.ts'

test('the drawing of a rule names what its steps and decisions are about', () => {
  const stage = { field: 'deal.stage_id', op: 'is', value: 'won' }
  const actions = [
    { type: 'branch', params: { conditions: { operator: 'AND', conditions: [stage] } } },
    { type: 'add_comment', params: { comment: 'Sold' } },
    { type: 'move_to_list', params: { listId: 'orders' } },
  ]
  const names = { stageNameById: { won: 'Sold' }, listNameById: { orders: 'Orders' } }
  const context = { language: 'en', measure: (text: string) => text.length, lists: [], begin: 'A deal moves' } as const
  const labels = buildProcessGraph(actions as never, { ...context, names }).nodes.map(({ label }) => label)
  expect(labels).toContainEqual(expect.stringMatching(/Stage is .*Sold/))
  expect(labels).toContainEqual(expect.stringContaining('Orders'))
})
