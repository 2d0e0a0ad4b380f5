import { renderHook, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { languageStore } from '#client/core/text/languageStore.ts'
import { useClosingDays } from '#client/crm/records/shared/filters/useClosingDays.ts'

test.each([
  ['nobody has chosen a calendar', {}, ['2026-05-01', '2026-05-31']],
  ['the workspace counts by the Persian one', { default_calendar: 'jalali' }, ['2026-04-21', '2026-05-21']],
  ['the week begins on Saturday', { work_days: ['Sat', 'Sun', 'Mon'] }, ['2026-04-21', '2026-05-21']],
])('"This month" is the same for all readers and the server: %s', async (what, schedule, days) => {
  setActiveWorkspaceId(what)
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: [{ id: what, ...schedule }] })
  for (const language of ['fa', 'en'] as const) {
    languageStore.setLanguage(language)
    const { result } = renderHook(() => useClosingDays('THIS_MONTH', '2026-05-10'))
    await waitFor(() => expect(result.current).toEqual(days))
  }
})
