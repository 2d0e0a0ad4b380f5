/*
 * Checks what people see of online payments on the card, beside an invoice, on the page of one
 * payment and at the checkout. The tests render real components and replace only the HTTP client,
 * so access, records and merchants all come from the answers set up in each test. Mostly answer()
 * sets these by kind of record and shown() reads back which buttons and links stand there; the
 * checkout test answers by itself because its amount changes on the way.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import { InvoicePaymentsCard } from '#client/crm/payments/InvoicePaymentsCard.tsx'
import CrmCheckout from '#client/crm/payments/pages/CrmCheckout.tsx'
import { InvoicePayment } from '#client/crm/payments/shared/InvoicePayment.tsx'
import PaymentPage from '#client/crm/payments/shared/PaymentPage.tsx'

/**
 * Its label, Workshop, is the text the first test waits for before it looks at buttons.
 */
const order = {
  id: 'order',
  label: 'Workshop',
  state: 'PENDING',
  state_at: '2026-03-01T09:00:00Z',
  amount: '1000',
  customer_id: 'linden',
}
/**
 * With 600 outstanding there is something to ask for, so InvoicePayment can offer a reservation.
 * Tests that need a settled invoice override these facts.
 */
const invoice = { id: 'boat', resourceType: 'INVOICE', is_open: true, outstanding: '600', currency: 'IRR' } as const

const customer = { id: 'linden', kind: 'COMPANY', name: 'Linden' }

/** The buttons that stand there, and where links lead. */
const shown = () =>
  screen.queryAllByText(/^(Reserve payment|Connect Zarinpal)$/).map(name => {
    // The element is a button or a link, and what it lacks is undefined and filtered out. A
    // disabled button gives "Reserve payment off", a link to the section gives "Reserve payment
    // ?section=market".
    const { disabled, href } = name as Partial<HTMLButtonElement & HTMLAnchorElement>
    return [name.textContent, disabled && 'off', href && new URL(href).search].filter(Boolean).join(' ')
  })

/** As if the server knew these records, and the person looked after payments or not. */
function answer(known: { [kind: string]: object[] }, configure = true) {
  // Access is matched first, then the first kind that stands in the URL between slashes. A kind
  // that is not listed is answered with undefined data.
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url.includes('getCrmAccess')
      ? { data: { capabilities: { configure } } }
      : Object.entries(known).find(([kind]) => url.includes(`/${kind}/`))?.[1],
  }))
  // Records kept from an earlier case would otherwise hide the new answers.
  recordStore.clear()
}

// Each row expects two entries: the first from the card, the second from InvoicePayment. With no
// merchant the second is a link to the section, otherwise a button that follows enabled.
test.each([
  ['leads to the gateway while none is connected', [], ['Connect Zarinpal', 'Reserve payment ?section=market']],
  ['is off while payments are', [{ id: 'a', enabled: false }], ['Reserve payment off', 'Reserve payment off']],
  ['is on once they are', [{ id: 'a', enabled: true }], ['Reserve payment', 'Reserve payment']],
])('"Reserve payment" %s', async (_, merchants, expected) => {
  answer({ MerchantConnection: merchants, PaymentOrder: [order], CrmCustomer: [customer] })
  render(
    <CrmPageContext value={{ section: 'market', open: () => {}, sections: null }}>
      <InvoicePaymentsCard />
      <InvoicePayment invoice={invoice} />
    </CrmPageContext>,
    { wrapper: MemoryRouter },
  )
  await screen.findByText('Workshop')
  // Orders and merchants arrive in separate answers, so the buttons may still change after
  // Workshop is there.
  await vi.waitFor(() => expect(shown()).toEqual(expected))
})

test('whoever does not look after payments reads that an invoice was paid online, and can ask for nothing', async () => {
  answer({ MerchantConnection: [{ id: 'a', enabled: true }] }, false)
  // An order that is paid while its 600 still stands as outstanding: the state is shown, not an
  // offer to pay the rest.
  const paid = { id: 'order', state: 'PAID', amount: '600', booked_before: '0' } as const
  render(
    <>
      <InvoicePayment invoice={invoice} order={paid} />
      <InvoicePayment invoice={invoice} />
    </>,
    { wrapper: MemoryRouter },
  )
  await screen.findByText('Verified payment')
  expect(screen.queryByRole('link')).toBeNull()
  expect(shown()).toEqual([])
})

// In the first row nothing is owed, so the refund is still shown. In the second, 600 is owed
// again, the refund counts as over, and without configure nothing is rendered.
test.each([
  [{ is_open: false, outstanding: '0', paid: '600' }, 1],
  [{}, 0], // it is booked, and can be asked for again
])('an invoice that was refunded online says so as long as accounting counts it as paid', async (facts, count) => {
  answer({ MerchantConnection: [{ id: 'a', enabled: true }] }, false)
  const order = { id: 'order', state: 'REFUND_REQUESTED', amount: '600', booked_before: '0' } as const
  render(<InvoicePayment invoice={{ ...invoice, ...facts }} order={order} />, { wrapper: MemoryRouter })
  expect(screen.queryAllByText('Refund requested')).toHaveLength(count)
})

// PaymentPage renders its usual layout until access is known, so the test waits for the missing
// notice before it counts buttons.
test('whoever does not look after payments is offered no gateway where a colleague has sent them one', async () => {
  answer({ PaymentOrder: [] }, false)
  render(
    <CrmPageContext value={{ section: 'market', open: () => {}, sections: null }}>
      <PaymentPage id="order" />
    </CrmPageContext>,
    { wrapper: MemoryRouter },
  )
  await screen.findByText('This is not here')
  expect(shown()).toEqual([])
})

test('whoever goes to pay an amount that was put right meanwhile sees the new one first', async () => {
  let amount = '500'
  const opened: unknown[] = []
  // Reads give whatever amount holds at that moment, while opening the checkout is refused each
  // time with a 409, after what was sent is noted down.
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    if (!url.includes('openCheckout'))
      return { data: { data: { workspace: 'Linden', purpose: 'FORM', label: 'Workshop', amount, state: 'OPEN' } } }
    opened.push(data)
    const problem = { code: 'PAYMENT_CHANGED', message: 'The amount has changed' }
    throw new RequestError(problem.message, undefined, undefined, { status: 409, data: problem } as never)
  })
  render(<CrmCheckout token="changed" />, { wrapper: MemoryRouter })
  await screen.findByText('500')
  // Changed after 500 is on screen and before the click, so the page sends an amount the server no
  // longer has.
  amount = '7000'
  fireEvent.click(screen.getByRole('button', { name: 'Go to payment' }))
  await screen.findByText('7,000')
  await screen.findByText('The amount has changed')
  // One request only, with the amount the person had seen: the page does not retry with 7000 by
  // itself.
  expect(opened).toMatchObject([{ amount: '500' }])
})
