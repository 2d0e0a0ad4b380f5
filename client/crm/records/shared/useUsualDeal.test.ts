import { renderHook, waitFor } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { languageStore } from '#client/core/text/languageStore.ts'
import { useUsualDeal } from '#client/crm/records/shared/useUsualDeal.ts'

test.each([
  ['tr', {}, 'TRY'],
  ['fa', {}, 'IRR'],
  ['tr', { CrmProduct: [{ id: 'tile', currency: 'USD' }] }, 'USD'],
  [
    'tr',
    { CrmProduct: [{ id: 'tile', currency: 'USD' }], CrmRecord: [{ id: 'roof', kind: 'DEAL', currency: 'EUR' }] },
    'EUR',
  ],
  [
    'tr',
    {
      CrmRecord: [
        { id: 'wish', kind: 'DEAL', currency: 'IRR', amount: '0' },
        { id: 'roof', kind: 'DEAL', currency: 'USD', amount: '7000' },
      ],
    },
    'USD',
  ],
] as const)(
  'a deal of somebody who reads in "%s", where there is %j, begins in %3$s',
  async (language, known, currency) => {
    vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
      data: Object.entries(known).find(([kind]) => url.includes(`/${kind}/`))?.[1] ?? [],
    }))
    recordStore.clear()
    languageStore.setLanguage(language)
    onTestFinished(() => languageStore.setLanguage('en'))
    const { result } = renderHook(useUsualDeal)
    await waitFor(() => expect(result.current.currency).toBe(currency), { timeout: 2000 })
  },
)
