import { renderHook, waitFor } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { languageStore } from '#client/core/text/languageStore.ts'
import { useUsualDeal } from '#client/crm/records/editor/useUsualDeal.ts'

test.each([
  ['tr', [], 'TRY'],
  ['fa', [], 'IRR'],
  ['tr', [{ id: 'roof', kind: 'DEAL', currency: 'EUR' }], 'EUR'],
] as const)(
  'a deal begins in the currency of whoever reads in "%s" after %j: %s',
  async (language, deals, currency) => {
    vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
      data: url.includes('/CrmRecord/') ? deals : [],
    }))
    recordStore.clear()
    languageStore.setLanguage(language)
    onTestFinished(() => languageStore.setLanguage('en'))
    const { result } = renderHook(useUsualDeal)
    await waitFor(() => expect(result.current.currency).toBe(currency), { timeout: 2000 })
  },
)
