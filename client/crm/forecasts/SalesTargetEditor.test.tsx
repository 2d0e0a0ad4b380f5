import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, onTestFinished, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { languageStore } from '#client/core/text/languageStore.ts'
import { SalesTargetEditor } from '#client/crm/forecasts/SalesTargetEditor.tsx'

test.each([
  ['en', {}, 'IRR'],
  ['tr', {}, 'TRY'],
  ['en', { CrmProduct: [{ id: 'tile', currency: 'USD' }] }, 'USD'],
  ['en', { CrmRecord: [{ id: 'roof', kind: 'DEAL', amount: '7000', currency: 'USD' }] }, 'USD'],
  ['en', { CrmRecord: [{ id: 'roof', kind: 'DEAL', currency: 'USD' }] }, 'USD'], // who sees no amounts
] as const)(
  'a target of somebody who reads in "%s", where there is %j, begins in %s',
  async (language, known, currency) => {
    vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
      data: Object.entries(known).find(([kind]) => url.includes(`/${kind}/`))?.[1] ?? [],
    }))
    recordStore.clear()
    languageStore.setLanguage(language)
    onTestFinished(() => languageStore.setLanguage('en'))
    render(
      <AuthContext value={{ isLoadingAuth: false } as Auth}>
        <SalesTargetEditor onSaved={() => {}} onClose={() => {}} />
      </AuthContext>,
      { wrapper: MemoryRouter },
    )
    expect(await screen.findByText(new RegExp(`\\b${currency}\\b`))).toBeTruthy()
  },
)
