import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ReviseAnswersDialog } from '#client/forms/workflow/ReviseAnswersDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { FormElement } from '#common/forms/schema.ts'
import type { FormResponseDetails } from '#common/forms/workflow/functions.ts'

const elements: FormElement[] = [{ id: 'price', type: 'MONEY', label: 'Price' }]

function open(more: Partial<FormResponseDetails>) {
  const schema_json = {
    title: 'Order',
    pages: [{ id: 'page', title: '', elements }],
    settings: { payment: { field: 'price' } },
  }
  const response = { id: 'order', content_revision: 1, submitted_data: { price: { amount: 1000, currency: 'IRR' } } }
  const details: Partial<FormResponseDetails> = {
    response: response as unknown as RecordOf<'FormResponse'>,
    version: { schema_json } as RecordOf<'FormVersion'>,
    form: { id: 'form', name: 'Order', workspace_id: 'workspace', target_list_id: 'list' },
    access: { can_manage: true, can_route: true, can_make_task: false, editable_field_ids: ['price'] },
    ...more,
  }
  render(<ReviseAnswersDialog details={details as FormResponseDetails} onClose={vi.fn<() => void>()} />)
}

test('whoever puts a price right reads what was paid', () => {
  open({ payment_request: { status: 'PAID', amount: '1000', checkout_url: '' } })
  expect(screen.getByText('Payment').parentElement!.textContent).toMatch(/1,000.*Paid/)
  screen.getByText('What was paid stays as it is, whatever you change here.')
})
