import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { LongList } from '#client/ui/table/LongList.tsx'

test('on paper stands the whole list', () => {
  const rows = Array.from({ length: 450 }, (_, at) => at)
  render(<LongList rows={rows}>{row => <p key={row}>{row}</p>}</LongList>)
  const count = () => screen.queryAllByText(/^\d+$/).length
  const near = count()
  window.dispatchEvent(new Event('beforeprint'))
  expect(count()).toBe(rows.length)
  window.dispatchEvent(new Event('afterprint'))
  expect(count()).toBe(near)
  expect(near).toBeLessThan(rows.length)
})
