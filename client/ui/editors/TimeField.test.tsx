import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { TimeField } from '#client/ui/editors/TimeField.tsx'

const save = vi.fn<(time: string) => void>()

function Departure() {
  const [time, setTime] = useState('17:45')
  return (
    <TimeField
      label="Departure"
      value={time}
      onChange={next => {
        save(next)
        setTime(next)
      }}
    />
  )
}

test('a time is typed, chosen from the half hours or moved with the arrows, and what is none is taken back', () => {
  render(<Departure />)
  const field = screen.getByLabelText<HTMLInputElement>('Departure')
  const shows = () => field.value.replace(/\s/g, ' ') // platforms write different spaces
  expect(shows()).toBe('5:45 PM')

  fireEvent.change(field, { target: { value: '8 pm' } })
  fireEvent.blur(field)
  expect(shows()).toBe('8:00 PM')
  fireEvent.change(field, { target: { value: 'late' } })
  expect(field.getAttribute('aria-invalid')).toBe('true')
  fireEvent.blur(field)
  expect(shows()).toBe('8:00 PM')

  fireEvent.keyDown(field, { key: 'ArrowDown' })
  expect(shows()).toBe('8:30 PM')
  fireEvent.click(screen.getByRole('option', { name: /^9:00.AM/ }))
  expect(shows()).toBe('9:00 AM')
  expect(save.mock.calls).toEqual([['20:00'], ['20:30'], ['09:00']])
})
