/*
 * Checks the count beside a widget's title for none, one and several late tasks.
 */
import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import type { Figures } from '#client/dashboards/work/FiguresContext.ts'
import { WidgetFrame } from '#client/dashboards/work/WidgetFrame.tsx'
import { widgetKinds } from '#client/dashboards/work/widgetKinds.tsx'

test.each([
  [0, undefined],
  [1, '1 is late'],
  [2, '2 are late'],
])('of %i late tasks the most urgent ones say: %s', (overdue, said) => {
  // Drawing is replaced by nothing, so the few figures given here are enough and the only text
  // ending in "late" can come from the header.
  const kind = { ...widgetKinds.find(({ id }) => id === 'priority-now')!, draw: () => null }
  const figures = { isWide: true, rows: { signalCounts: { overdue } } } as Figures
  render(
    <MemoryRouter>
      <WidgetFrame widget={{ instanceId: 'one', size: 'large' } as never} kind={kind} figures={figures} />
    </MemoryRouter>,
  )
  // For 0 the query finds nothing, and the optional chain turns that null into the expected
  // undefined.
  expect(screen.queryByText(/late$/)?.textContent).toBe(said)
})
