import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, onTestFinished, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import CustomerEditor from '#client/crm/customers/CustomerEditor.tsx'
import HandOnDialog from '#client/crm/customers/identity/HandOnDialog.tsx'
import OwnershipTransferDialog from '#client/crm/customers/identity/OwnershipTransferDialog.tsx'
import { crmDrafts, draftKey } from '#client/ui/requests/crmDrafts.ts'
import type { RecordOf } from '#common/core/records.ts'

test('a stranger is added by their own name and number, whoever was begun before', async () => {
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: [] })
  const open = (name: string, phone: string) =>
    render(
      <AuthContext value={{ isLoadingAuth: false } as Auth}>
        <CustomerEditor name={name} phone={phone} onClose={() => {}} />
      </AuthContext>,
      { wrapper: MemoryRouter },
    )
  const first = open('Sara', '+48601234567')
  fireEvent.change(screen.getByDisplayValue('Sara'), { target: { value: 'Sara Nowak' } })
  expect(screen.getByRole('button', { name: 'Close and keep draft' })).toBeTruthy()
  first.unmount()
  open('Mara', '+48607654321')
  expect(screen.getByDisplayValue('Mara')).toBeTruthy()
  expect(screen.getByDisplayValue('+48607654321')).toBeTruthy()
})

const sara = {
  id: 'sara',
  kind: 'PERSON',
  name: 'Sara',
  owner_email: 'cem@example.com',
  record_revision: 'second',
  retired_contacts: [
    { kind: 'PHONE', value: '+48600000000', normalized_value: '+48600000000', retired_at: '2026-07-01', reason: 'Old' },
  ],
  contact_points: [{ kind: 'PHONE', value: '+48601234567', normalized_value: '+48601234567' }],
}
const asked: object[] = []
/** Sara is there. `answer` is what becomes of what is saved. */
function openServer(answer: (input: object) => object) {
  recordStore.clear()
  asked.length = 0
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    if (!url.includes('/functions/')) return { data: url.includes('/CrmCustomer/') ? [sara] : [] }
    asked.push(data as object)
    return { data: { data: answer(data as object) } }
  })
}
const signedIn = (content: React.ReactNode) =>
  render(<AuthContext value={{ isLoadingAuth: false } as Auth}>{content}</AuthContext>, { wrapper: MemoryRouter })

test('somebody says why a number is taken out once the server asks that, and not before', async () => {
  openServer(input => {
    if ('retirement_reason' in input) return sara
    const response = { status: 400, data: { code: 'CRM_RETIREMENT_UNEXPLAINED', taken: ['+48601234567'] } }
    throw new RequestError('Say why', undefined, undefined, response as never)
  })
  signedIn(<CustomerEditor customer_id="sara" onClose={() => {}} />)
  fireEvent.change(await screen.findByDisplayValue('+48601234567'), { target: { value: '+48607654321' } })
  expect(screen.queryByLabelText(/^Why is this taken out/)).toBeNull()
  const save = () => fireEvent.click(screen.getByRole('button', { name: 'Save' }))
  save()
  const reason = await screen.findByLabelText('Why is this taken out? +48601234567')
  fireEvent.change(reason, { target: { value: 'She has moved' } })
  save()
  await vi.waitFor(() => expect(asked.at(-1)).toMatchObject({ retirement_reason: 'She has moved' }))
})

test('what others have made of the same field is taken over before it can be saved, and added numbers stay', async () => {
  openServer(() => sara)
  const before = { kind: 'PHONE', value: '+48600000000' }
  const mine = { kind: 'EMAIL', value: 'sara@example.com' }
  crmDrafts.set(draftKey('CRM_CUSTOMER', 'sara'), {
    name: { from: 'Sahra', to: 'Sarah' },
    contact_points: { from: [before], to: [before, mine] },
  })
  signedIn(<CustomerEditor customer_id="sara" onClose={() => {}} />)
  const save = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Save' })
  for (const _ of ['name', 'contact_points']) {
    const [take] = await screen.findAllByRole('button', { name: 'Use this' })
    expect(save().disabled).toBe(true)
    fireEvent.click(take!)
  }
  expect(screen.getByDisplayValue('Sara')).toBeTruthy()
  fireEvent.click(save())
  const contact_points = [{ value: '+48601234567' }, mine]
  await vi.waitFor(() => expect(asked.at(-1)).toMatchObject({ revision: 'second', contact_points }))
  expect(asked.at(-1)).not.toHaveProperty('name')
})

test('somebody who has not heard yet of a change is not let over it, and sees it then', async () => {
  openServer(() => {
    Object.assign(sara, { name: 'Sara Lund', record_revision: 'third' })
    const response = { status: 409, data: { code: 'STALE' } }
    throw new RequestError('Somebody has changed this', undefined, undefined, response as never)
  })
  onTestFinished(() => void Object.assign(sara, { name: 'Sara', record_revision: 'second' }))
  signedIn(<CustomerEditor customer_id="sara" onClose={() => {}} />)
  fireEvent.change(await screen.findByDisplayValue('Sara'), { target: { value: 'Sarah' } })
  fireEvent.click(screen.getByRole('button', { name: 'Save' }))
  await screen.findByText('Sara Lund')
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Save' }).disabled).toBe(true)
})

test('whoever hands a customer on sees that somebody else has done so meanwhile', async () => {
  openServer(() => ({ customer_id: 'sara' }))
  crmDrafts.set(draftKey('CRM_CUSTOMER', 'owner sara'), {
    owner_email: { from: 'ada@example.com', to: 'bea@example.com' },
    evidence: { from: '', to: 'She knows her' },
  })
  const seen = { ...sara, owner_email: 'ada@example.com', record_revision: 'first' } as RecordOf<'CrmCustomer'>
  signedIn(
    <WorkspaceAccessContext value={{} as CurrentAccess}>
      <OwnershipTransferDialog customer={seen} onClose={() => {}} />
    </WorkspaceAccessContext>,
  )
  await screen.findByText(/^Somebody has changed this since you began/)
  fireEvent.click(screen.getByRole('button', { name: 'Transfer ownership' }))
  await vi.waitFor(() => expect(asked.at(-1)).toMatchObject({ revision: 'second', owner_email: 'bea@example.com' }))
})

test('all customers of somebody who has left are handed on by one reason', async () => {
  openServer(() => ({ count: 12 }))
  const customers = { owner: 'cem@example.com' }
  crmDrafts.set(draftKey('CRM_CUSTOMER', 'customers of cem@example.com'), {
    owner_email: { from: 'cem@example.com', to: 'bea@example.com' },
  })
  signedIn(
    <WorkspaceAccessContext value={{} as CurrentAccess}>
      <HandOnDialog customers={customers} scope="Phone book" onClose={() => {}} />
    </WorkspaceAccessContext>,
  )
  const save = screen.getByRole<HTMLButtonElement>('button', { name: 'Hand on' })
  expect(save.disabled).toBe(true)
  fireEvent.change(screen.getByLabelText('Handoff reason and evidence'), { target: { value: 'Cem has left' } })
  fireEvent.click(save)
  const handed = { customers, owner_email: 'bea@example.com', evidence: 'Cem has left' }
  await vi.waitFor(() => expect(asked).toContainEqual(expect.objectContaining(handed)))
})
