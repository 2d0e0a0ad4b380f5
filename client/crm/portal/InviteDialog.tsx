/*
 * Collects the address, label and lifetime of an invitation to a customer's page and sends it.
 * Saving is possible only when the review is ticked and neither text is blank. The request made
 * here is shared with FormDialog, and the token from its answer goes to the parent through
 * onInvited.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/portal/copy.ts'
import { invitePortalCustomer } from '#client/crm/portal/data.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import { INVITE_HOURS, type InviteHours } from '#common/crm/portal/lifetimes.ts'

interface InviteDialogProps {
  customer: RecordOf<'CrmCustomer'>
  /** An address that is known already. */
  email: string
  /** Hears of the token, unless nobody can say any more what it was. */
  onInvited: (token?: string) => void
  onClose: () => void
}

/** Invites the owner of one address to the page of a customer. */
export function InviteDialog({ customer, email: known, onInvited, onClose }: InviteDialogProps) {
  const t = useText()
  const request = useRequest('PORTAL_INVITE', customer.id)
  const [email, setEmail] = useState(known)
  // Cut to the 120 characters the field allows, because maxLength limits typing but does not
  // shorten a value set by code. A name of 150 characters loses its last 30.
  const [label, setLabel] = useState(customer.name.slice(0, 120))
  const [hours, setHours] = useState<InviteHours>(24)
  // Takes every value that can be edited here, as the tick stands for exactly what will be sent.
  const [isReviewed, setIsReviewed] = useReview(email, label, hours)
  // Needs a name for each entry of INVITE_HOURS, as the options are looked up here. ChoiceField
  // works with strings, so a chosen "72" is searched in INVITE_HOURS to get the number 72 back.
  const hourNames = { 24: t('24 hours'), 72: t('3 days'), 168: t('7 days') }
  async function save() {
    const fields = { customer_id: customer.id, email: email.trim(), label: label.trim(), hours }
    // onInvited runs only after the request has come through; if sending throws, the parent hears
    // nothing and the error goes on to whoever called save.
    onInvited((await request.send(invitePortalCustomer, fields, label)).token)
  }
  return (
    <FormDialog
      title={t('Reviewed invitation')}
      description={<bdi>{customer.name}</bdi>}
      saveLabel={t('Create customer invitation')}
      canSave={isReviewed && !!email.trim() && !!label.trim()}
      save={save}
      request={request}
      onClose={onClose}
    >
      <FormField label={t('Intended account email')}>
        <Input
          type="email"
          dir="ltr"
          autoComplete="off"
          maxLength={320}
          value={email}
          onChange={event => setEmail(event.target.value)}
        />
      </FormField>
      <FormField label={t('Customer-facing label')}>
        <Input dir="auto" maxLength={120} value={label} onChange={event => setLabel(event.target.value)} />
      </FormField>
      <ChoiceField
        label={t('Invitation lifetime')}
        value={String(hours)}
        onChange={next => setHours(INVITE_HOURS.find(each => String(each) === next)!)}
        options={INVITE_HOURS.map(each => [String(each), hourNames[each]] as const)}
      />
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed the original customer, account email and outward label. Case access is not automatic.')}
      </Checkbox>
    </FormDialog>
  )
}
