import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { CrmConventionsContext } from '#client/crm/foundation/shared/useCrmFormatters.ts'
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
