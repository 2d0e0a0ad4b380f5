import { render, screen } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { CrmConventions } from '#client/crm/foundation/shared/CrmConventions.tsx'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { CrmConventionsContext } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { usualConventions } from '#common/crm/foundation/display.ts'

test('a page for somebody outside says how it writes days, and asks for no access to the CRM', () => {
  const request = vi.spyOn(httpClient, 'request')
  render(
    <>
      <CrmTime value="2026-03-21" dateOnly />
      <CrmConventionsContext value={usualConventions('fa', 'jalali', 'Asia/Tehran')}>
        <CrmTime value="2026-03-21" dateOnly />
      </CrmConventionsContext>
    </>,
  )
  expect(screen.getAllByRole('time').map(({ textContent }) => textContent)).toEqual(['21 Mar 2026', '۱ فروردین ۱۴۰۵'])
  expect(request).not.toHaveBeenCalled()
})

test('a form of the CRM asks for days in the calendar, and for times in the time zone, that somebody has chosen for it', () => {
  const Place = () => useTimeZone()
  render(
    <AuthContext value={{ user: { timezone: 'Europe/Berlin' } } as never}>
      <CrmConventions value={{ ...usualConventions('en', 'jalali', 'Asia/Tehran') }}>
        <DayField label="Not before" value="2026-03-21" onChange={() => {}} />
        <Place />
      </CrmConventions>
    </AuthContext>,
  )
  expect(screen.getByRole('button', { name: 'Not before' }).textContent).toBe('1 Farvardin 1405')
  screen.getByText('Asia/Tehran')
})

test('the day of the CRM is that of the person, wherever their device is', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-21T22:00:00Z') })
  onTestFinished(() => void vi.useRealTimers())
  const Today = () => useCrmToday()
  for (const timeZone of ['Asia/Tehran', 'America/New_York'])
    render(
      <CrmConventionsContext value={usualConventions('en', 'gregorian', timeZone)}>
        <Today />
      </CrmConventionsContext>,
    )
  expect(document.body.textContent).toBe('2026-03-222026-03-21')
})
