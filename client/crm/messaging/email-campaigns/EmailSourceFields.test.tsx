import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { EmailSourceFields } from '#client/crm/messaging/email-campaigns/EmailSourceFields.tsx'
import { Dialog, DialogContent } from '#client/ui/kit/Dialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

const experiment = { variantA: 'warm', variantB: 'cold', percentA: 50 }

test.for([
  ['one text', null, 'MARKETING', 'Original email version'],
  ['two texts', experiment, 'MARKETING', 'Two versions are sent. Choose them here:'],
  ['another purpose', experiment, 'SERVICE', 'With another purpose, one version is sent to all again.'],
] as const)('a campaign with %s says what it sends', async ([, experiment, purpose, words]) => {
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: [] })
  const source = { purpose, template_version_id: 'warm', connection_id: 'box' }
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
        <Dialog open>
          <DialogContent>
            <EmailSourceFields
              value={source}
              campaign={{ id: 'winter', purpose: 'MARKETING', experiment } as RecordOf<'CrmCampaign'>}
              onChange={() => {}}
            />
          </DialogContent>
        </Dialog>
      </AuthContext>
    </MemoryRouter>,
  )
  expect(await screen.findByText(words, { exact: false })).toBeTruthy()
  const chooses = !!screen.queryByRole('combobox', { name: 'Original email version' })
  expect(chooses).toBe(!experiment || purpose === 'SERVICE')
})
