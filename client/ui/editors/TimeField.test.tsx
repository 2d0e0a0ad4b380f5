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
  expect(field.value).toBe('17:45')

  fireEvent.change(field, { target: { value: '8 pm' } })
  fireEvent.blur(field)
  expect(field.value).toBe('20:00')
  fireEvent.change(field, { target: { value: 'late' } })
  expect(field.getAttribute('aria-invalid')).toBe('true')
  fireEvent.blur(field)
  expect(field.value).toBe('20:00')

  fireEvent.keyDown(field, { key: 'ArrowDown' })
  expect(field.value).toBe('20:30')
  fireEvent.click(screen.getByRole('option', { name: '09:00' }))
  expect(field.value).toBe('09:00')
  expect(save.mock.calls).toEqual([['20:00'], ['20:30'], ['09:00']])
})

test('what ends with the day may end at 24:00, which is the start of the next one, and nothing else is at that time', () => {
  const end = vi.fn<(time: string) => void>()
  const start = vi.fn<(time: string) => void>()
  function Times() {
    const [until, setUntil] = useState('17:00')
    end.mockImplementation(setUntil)
    return (
      <>
        <TimeField label="Start" value="16:00" onChange={start} />
        <TimeField label="End" value={until} onChange={end} isEnd />
      </>
    )
  }
  render(<Times />)
  for (const label of ['Start', 'End', 'End']) {
    fireEvent.change(screen.getByLabelText(label), { target: { value: '24.00' } })
    fireEvent.blur(screen.getByLabelText(label))
  }
  expect(end).toHaveBeenCalledExactlyOnceWith('00:00', true)
  expect(start).not.toHaveBeenCalled()
})
