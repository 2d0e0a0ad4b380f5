import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { EmailDeliveryOptions } from '#client/email/shared/compose/EmailDeliveryOptions.tsx'

test.for([
  ['2027-01-15T08:00:00.000Z', 'UTC+01:00'],
  ['2027-07-15T08:00:00.000Z', 'UTC+02:00'],
] as const)('the time zone of a mail that goes out at %s is %s away by then', ([at, offset]) => {
  render(<EmailDeliveryOptions delivery={{ mode: 'SCHEDULED', at, timeZone: 'Europe/Berlin' }} onChange={() => {}} />)
  expect(screen.getByRole('combobox', { name: 'Schedule time zone' }).textContent).toContain(offset)
})
