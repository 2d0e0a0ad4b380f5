/*
 * Checks what people read about those left out of a run, and that noted consent is reported even
 * if the review after it fails. Requests are mocked on httpClient, so the components run with
 * their real hooks and words. The rights of the user come from one shared object that a test
 * changes before it renders.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import AudienceConsentDialog from '#client/crm/messaging/campaigns/AudienceConsentDialog.tsx'
import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { LeftOut } from '#client/crm/messaging/campaigns/LeftOut.tsx'
import { useReasonWords } from '#client/crm/messaging/campaigns/useReasonWords.ts'
import { Toaster } from '#client/ui/feedback/Toaster.tsx'
import type { RecordOf } from '#common/core/records.ts'

const access = { capabilities: { configure: false } }
// The mock is hoisted above the imports, so access may be read in the inner function alone, which
// runs at render. Read directly in the factory, it would not be initialised yet.
vi.mock('#client/crm/foundation/shared/useCrmGate.ts', () => ({ useCrmGate: () => ({ access }) }))

const run = { id: 'run', campaign_id: 'winter', counts: { CONSENT_REQUIRED: 2 } } as RecordOf<'CrmCampaignRun'>
/**
 * Has just what LeftOut takes from a view. useReasonWords is a hook, and may stand here because
 * useWords is called while LeftOut renders.
 */
const view = { channel: 'SMS', useWords: () => ({ reasonOf: useReasonWords() }) } as unknown as CampaignView
const show = (content: ReactNode) =>
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>{content}</AuthContext>
    </MemoryRouter>,
  )

test.each([true, false])('who configures the CRM (%s) notes consent for all, and others read who does', configure => {
  access.capabilities.configure = configure
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: { data: { rows: [] } } })
  show(<LeftOut run={run} canEdit view={view} />)
  fireEvent.click(screen.getByRole('button', { name: /consent required/ }))
  // Compared with configure in both directions, so exactly one of button and explanation may show.
  expect(!!screen.queryByRole('button', { name: 'Note that they have agreed' })).toBe(configure)
  expect(!!screen.queryByText(/Whoever configures the CRM/)).toBe(!configure)
})

test('it says of whom no number is known', () => {
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: { data: { rows: [] } } })
  // The counts are replaced, not merged, so a single reason is left and its button can be found by
  // the number 20.
  show(<LeftOut run={{ ...run, counts: { CONTACT_REQUIRED: 20 } }} canEdit view={view} />)
  fireEvent.click(screen.getByRole('button', { name: /20/ }))
  expect(screen.getByText('These customers have no phone number.')).toBeTruthy()
})

test('consent that is noted counts as noted, also where the audience can not be reviewed again', async () => {
  // Fails the audience review alone; other requests succeed with two people noted.
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url?.includes('reviewAudience')) throw new Error('Only its maker sees the segment.')
    return { data: { data: { noted: 2 } } }
  })
  const onClose = vi.fn<() => void>()
  // The Toaster is rendered too, since the message outlives the dialog and is looked for after
  // onClose.
  show(
    <>
      <AudienceConsentDialog run={run} onClose={onClose} />
      <Toaster />
    </>,
  )
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'By phone' } })
  fireEvent.click(screen.getByRole('button', { name: 'Save' }))
  await vi.waitFor(() => expect(onClose).toHaveBeenCalled())
  expect(await screen.findByText(/Their consent is noted/)).toBeTruthy()
})
