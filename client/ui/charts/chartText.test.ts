import { expect, test } from 'vitest'
import { chartValueFormatter, truncateChartLabel } from '#client/ui/charts/chartText.ts'

test('a chart writes missing values, nothing, fractions and shares apart', () => {
  const number = chartValueFormatter('en')
  expect([null, 0, 1234.567].map(number)).toEqual(['—', '0', '1,234.57'])
  expect(chartValueFormatter('en', true)(42.5)).toBe('42.5%')
  expect(chartValueFormatter('fa')(1.5)).toBe('۱٫۵')
})

test.each([
  ['Quarterly!', 60, 'Quarter…'],
  ['Quarterly!', 10, 'Qu…'],
  ['🌱🌿🌳🍂', 10, '🌱🌿…'],
  ['Plan', 60, 'Plan'],
])('the label %s in %i px', (label, width, shown) => {
  expect(truncateChartLabel(label, width)).toBe(shown)
})
