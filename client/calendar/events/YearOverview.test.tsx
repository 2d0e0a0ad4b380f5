import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import type { EventEntry } from '#client/calendar/events/toEntry.ts'
import { YearOverview } from '#client/calendar/events/YearOverview.tsx'

test('events that last for ten thousand years stand on each day of the year that is shown', () => {
  const event = { day: '0001-01-01', lastDay: '9999-12-30', event: { title: 'Rent' } }
  const entries = Array.from({ length: 100 }, (_, at) => ({ ...event, id: `${at}` })) as unknown as EventEntry[]
  render(<YearOverview day="2026-03-10" today="2026-03-10" entries={entries} onShowDay={() => {}} />)
  expect(screen.getAllByTitle(/Rent/)).toHaveLength(12 * 42)
})
