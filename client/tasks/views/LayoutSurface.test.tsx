import { act, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { LayoutSurface } from '#client/tasks/views/LayoutSurface.tsx'

test('without a connection a layout may not arrive, and people choose another one', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const load = () => Promise.reject<{ default: () => null }>(new Error('Failed to fetch dynamically imported module'))
  const Chart = lazyPage(load, 'Chart')
  const page = (layout: string) => (
    <LayoutSurface layout={layout}>{layout === 'chart' ? <Chart /> : 'The tasks as a list'}</LayoutSurface>
  )
  const { rerender } = await act(async () => render(page('chart')))
  expect(screen.getByText('This view could not be loaded.')).toBeTruthy()
  rerender(page('list'))
  expect(screen.getByText('The tasks as a list')).toBeTruthy()
})
