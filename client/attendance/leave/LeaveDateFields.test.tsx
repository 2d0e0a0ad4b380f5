import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { LeaveDateFields } from '#client/attendance/leave/LeaveDateFields.tsx'
import { emptyLeaveForm } from '#client/attendance/leave/leaveForm.ts'

test('leave until 24:00 ends with its day, also once 00:00 was no end, and an earlier time is one of that day again', () => {
  let ends = ''
  function Dates() {
    const [form, setForm] = useState({ ...emptyLeaveForm, startDay: '2030-01-31', endDay: '2030-01-31' })
    ends = `${form.endDay} ${form.endTime}`
    return <LeaveDateFields form={form} onChange={setForm} />
  }
  render(<Dates />)
  const seen = ['00:00', '24:00', '24:00', '17:00'].map(value => {
    const field = screen.getByLabelText('To time')
    fireEvent.change(field, { target: { value } })
    fireEvent.blur(field)
    return ends
  })
  expect(seen).toEqual(['2030-01-31 00:00', '2030-02-01 00:00', '2030-02-01 00:00', '2030-01-31 17:00'])
})
