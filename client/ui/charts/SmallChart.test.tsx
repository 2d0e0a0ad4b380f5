import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { SmallChart } from '#client/ui/charts/SmallChart.tsx'

test.each([
  [4, ['Demo', 'Offer', 'Won', 'Lost']],
  [3, ['Demo', 'Offer', '+2 more']],
  [1, ['Demo']], // there is no room to say it
])('with room for %i lines, four stages are shown as %j', (lines, expected) => {
  const rows = ['Demo', 'Offer', 'Won', 'Lost'].map(name => ({ name, value: 2 }))
  const series = [{ key: 'value' as const, name: 'Deals', color: 'gray' }]
  render(<SmallChart form="bars" label="Deals" rows={rows} series={series} lines={lines} />)
  expect(screen.getAllByRole('listitem').map(({ textContent }) => textContent!.replace(/2$/, ''))).toEqual(expected)
})
