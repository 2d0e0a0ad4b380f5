import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ReviseAnswersDialog } from '#client/forms/workflow/ReviseAnswersDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { FormElement } from '#common/forms/schema.ts'
import type { FormResponseDetails } from '#common/forms/workflow/functions.ts'

const elements: FormElement[] = [
  { id: 'price', type: 'MONEY', label: 'Price' },
  { id: 'name', type: 'TEXT', label: 'Name' },
  { id: 'sign', type: 'SIGNATURE', label: 'Signature' },
]
const pages = [{ id: 'page', title: '', elements }]
const submitted_data = { price: { amount: 1000, currency: 'IRR' }, sign: { type: 'typed', typedName: 'Sara K' } }

function open(more: Partial<FormResponseDetails> = {}) {
  const schema_json = { title: 'Order', pages, settings: { payment: { field: 'price' } } }
  const response = { id: 'order', content_revision: 1, submitted_data }
  const details: Partial<FormResponseDetails> = {
    response: response as unknown as RecordOf<'FormResponse'>,
    version: { schema_json } as RecordOf<'FormVersion'>,
    form: { id: 'form', name: 'Order', workspace_id: 'workspace', target_list_id: 'list' },
    access: {
      can_manage: true,
      can_route: true,
      can_make_task: false,
      editable_field_ids: ['price', 'name'],
      final_signature_ids: ['sign'],
    },
    ...more,
  }
  const does = vi.fn<() => void>()
  render(<ReviseAnswersDialog details={details as FormResponseDetails} onClose={does} inviteSigner={does} />)
}

test('whoever puts a price right reads what was paid, and stays with what can be paid', async () => {
  await import('#client/forms/shared/controls/MoneyControl.tsx') // which the dialog loads when it is there
  await act(async () => open({ payment_request: { status: 'PAID', amount: '1000', checkout_url: '' } }))
  expect(screen.getByText('Payment').parentElement!.textContent).toMatch(/1,000.*Paid/)
  screen.getByText('What was paid stays as it is, whatever you change here.')
  const currencies = await screen.findAllByRole('option')
  expect(currencies.map(({ textContent }) => textContent)).toEqual(['toman', 'Rial'])
})

test('before a visitor loses their signature, whoever corrects a typo reads whose it is', () => {
  open()
  expect(screen.queryByText(/signature of/)).toBeNull()
  expect(screen.queryByText(/are asked for again/)).toBeNull()
  fireEvent.change(screen.getByRole('textbox', { name: 'Name' }), { target: { value: 'Sara' } })
  screen.getByText(/^The signature of Sara K goes/)
})

test('a reason alone is a postscript: the answers may stay as they are', () => {
  open()
  const save = screen.getByRole('button', { name: 'Save' })
  expect(save).toHaveProperty('disabled', true)
  fireEvent.change(screen.getByRole('textbox', { name: 'Reason' }), { target: { value: 'She has called again.' } })
  expect(save).toHaveProperty('disabled', false)
})
