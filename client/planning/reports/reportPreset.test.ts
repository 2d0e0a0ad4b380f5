/*
 * Checks that a report question comes out the same after being made a preset, turned to JSON and
 * read back, and that a preset with wrong types falls back on defaults.
 */
import { expect, test } from 'vitest'
import { readReportAddress } from '#client/planning/reports/reportAddress.ts'
import { presetOf, questionOfPreset } from '#client/planning/reports/reportPreset.ts'

test.for([
  '',
  'status=overdue&project=pier&search=lamp&subtasks=0',
  'report_scope=member&report_id=bea@example.com&subject=bea@example.com&compare=cem@example.com&relation=owned&target=5',
  'planning=1&report_scope=space&report_id=studio&p_view=workload&p_from=2025-12-01&p_threshold=3&p_chart={"lists":["a"]}',
])('a pin asks the same as the report “%s”', address => {
  const question = readReportAddress(new URLSearchParams(address))
  // JSON drops undefined fields, such as a compare_email that nobody gave, just as storage would.
  const stored = JSON.parse(JSON.stringify(presetOf(question))) as object
  expect(questionOfPreset(stored)).toEqual(question)
})

test('a pin that others have written asks for no more than a report can', () => {
  // The object and the array are left out, and 5 is no known scope, so that planning=1 alone has
  // an effect.
  expect(questionOfPreset({ kind: 5, status: { a: 1 }, planning: ['p_view=flow'], focus: 'planning' })).toEqual(
    readReportAddress(new URLSearchParams('planning=1')),
  )
})
