import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { daysLeft } from '#client/trash/daysLeft.ts'
import { TrashRetentionSetting } from '#client/trash/TrashRetentionSetting.tsx'

test.each([
  [-3, 0],
  [0.5, 1],
  [1.2, 2],
])('what expires in %s days can be restored for %s', (days, left) => {
  const now = Date.parse('2026-12-23T12:00:00Z')
  expect(daysLeft(new Date(now + days * 86_400_000).toISOString(), now)).toBe(left)
})

test('only another whole number from 1 to 365 is saved, and what was typed stays if that fails', async () => {
  const onSave = vi.fn<(days: number) => Promise<void>>().mockRejectedValue(new Error('Down'))
  render(<TrashRetentionSetting days={366} canEdit onSave={onSave} />)
  const field = screen.getByRole<HTMLInputElement>('textbox')
  const save = screen.getByRole<HTMLButtonElement>('button')
  expect(field.value).toBe('30')
  const isOffered = (value: string) => {
    fireEvent.change(field, { target: { value } })
    return !save.disabled
  }
  expect(['', '0', '366', '12.5', '30', '60'].filter(isOffered)).toEqual(['60'])
  fireEvent.click(save)
  await screen.findByRole('alert')
  expect([onSave.mock.calls, field.value]).toEqual([[[60]], '60'])
})
