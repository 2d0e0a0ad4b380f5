/*
 * Finds an invoice with something left to pay and reserves a payment order for it. The search text
 * drives `findInvoiceBalances`, the picked row is matched against the newest answer, and `save`
 * sends its id and revision and goes to the new order. No sum is sent: it is shown for checking,
 * and the revision says which balance was seen. If an order stands in the way, the dialog can lead
 * to that one instead.
 */
import { useState } from 'react'
import { Link, useNavigate } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { isRequestError } from '#client/core/http/RequestError.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useUnitName } from '#client/crm/foundation/shared/useUnitName.ts'
import { useText } from '#client/crm/payments/copy.ts'
import { findInvoiceBalances, reservePayment } from '#client/crm/payments/data.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import type { InvoiceBalance } from '#common/crm/payments/functions.ts'

interface ReserveDialogProps {
  /** The invoice from which somebody comes. */
  resourceId?: string
  onClose: () => void
}

/**
 * Both ways out of the dialog use this address: the order that was just made, and one that a
 * refusal names.
 */
const placeOf = (record: string) => createPageUrl('CRM', { section: 'market', record })

/** Asks a customer for what is left to pay of an invoice. Accounting says how much that is. */
export default function ReserveDialog({ resourceId, onClose }: ReserveDialogProps) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const nameOf = useUnitName()
  const navigate = useNavigate()
  const request = useRequest('PAYMENT_ORDER')
  const { text, isOpen, close, select } = useFinding()
  // Asked again when the text changes, as that is the key, and told to follow changes of
  // CrmAccountingResource. A new balance from accounting can so reach an open dialog.
  const found = useAnswer(
    () => findInvoiceBalances({ text, resourceId }),
    ({ entity }) => entity === 'CrmAccountingResource',
    text,
  )
  // Empty while the answer is on its way or has failed. The code below must do without a match
  // then.
  const invoices = found.answer ?? []
  const [chosen, setChosen] = useState<InvoiceBalance>()
  // Looks for the picked invoice, or else the one somebody came from, in the newest answer. If it
  // was picked at revision 3 and the list now holds revision 4, then 4 is shown and sent. `chosen`
  // at the end keeps the pick when a new search no longer lists it. An invoice from `resourceId`
  // that isn't found leaves this undefined, and nothing can be saved.
  const invoice = invoices.find(each => each.resourceId === (chosen?.resourceId ?? resourceId)) ?? chosen
  const sumOf = ({ outstanding, amountUnit }: InvoiceBalance) => `${decimal(outstanding)} ${nameOf({ amountUnit })}`
  async function save() {
    // The `!` relies on `canSave`, which holds the save back until there is an invoice. This
    // `resourceId` is the one of the invoice and hides the prop, which may name a different one
    // after another pick.
    const { resourceId, resourceRevision, label } = invoice!
    const order = await request.send(reservePayment, { resourceId, resourceRevision }, label)
    // Reached only when the request went through. A refusal throws at the line before, and the
    // dialog stays open with it.
    void navigate(placeOf(order.id))
  }
  return (
    <FormDialog
      title={t('Reserve payment')}
      description={t('The customer pays all that is left of it. Nothing is sent yet.')}
      saveLabel={t('Reserve reviewed payment')}
      canSave={!!invoice}
      request={request}
      save={save}
      onClose={onClose}
      wayOn={problem => {
        // A refusal can carry the id of an order in its data. With one, the person gets a link to
        // that payment, which also closes the dialog; without one, this is falsy and no button is
        // drawn.
        const order_id = isRequestError<{ order_id?: string }>(problem) && problem.response?.data?.order_id
        return (
          order_id && (
            <Button size="sm" variant="secondary" asChild>
              <Link to={placeOf(order_id)} onClick={onClose}>
                {t('Open that payment')}
              </Link>
            </Button>
          )
        )
      }}
    >
      <FoundSelect
        {...select}
        from={{ isLoading: isOpen && found.isLoading, error: found.error, reload: found.reload }}
        label={t('Original invoice balance')}
        chosen={invoice?.label}
        placeholder="—"
        words={{ search: t('Number of the invoice'), none: t('No invoice that can be paid online.') }}
      >
        <CommandGroup>
          {invoices.map(each => (
            <CommandItem
              key={each.resourceId}
              value={each.resourceId}
              onSelect={() => {
                // Keeps the whole row and not just its id, so label, sum and revision are still at
                // hand when the next search brings other invoices.
                setChosen(each)
                close()
              }}
            >
              <bdi className="truncate">{each.label}</bdi>
              <span className="ms-auto flex-none text-muted">{sumOf(each)}</span>
              {each.resourceId === invoice?.resourceId && <CheckGlyph className="rd-menu-mark" />}
            </CommandItem>
          ))}
        </CommandGroup>
      </FoundSelect>
      {invoice && (
        <p className="payment-sum">
          <b>{sumOf(invoice)}</b>
        </p>
      )}
    </FormDialog>
  )
}
