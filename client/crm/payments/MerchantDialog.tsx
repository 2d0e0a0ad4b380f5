/*
 * Connects a gateway account or changes the one passed in as `merchant`. The typed values live in
 * the state of this component, and `saveMerchant` gets them all in one request, together with the
 * revision of the record being changed. Whether there is a `merchant` decides what may stay empty,
 * and saving waits for the review box in both cases.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/payments/copy.ts'
import { saveMerchant } from '#client/crm/payments/data.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface MerchantDialogProps {
  /**
   * Left out for a first connection. The identifier is then required, and `revision` goes out as
   * undefined.
   */
  merchant?: RecordOf<'MerchantConnection'>
  onClose: () => void
}

/** Asks for what opens the account at the gateway. It lives only as long as this is open, and nobody reads it again. */
export default function MerchantDialog({ merchant, onClose }: MerchantDialogProps) {
  const t = useText()
  const request = useRequest('PAYMENT_CONNECTION')
  // Starts empty for an existing merchant too, as do the two refund fields. An empty field
  // therefore means "not changed" in this form, not "remove it", and the description tells people
  // so.
  const [merchantId, setMerchantId] = useState('')
  const [refundAccessToken, setToken] = useState('')
  const [refundTerminalId, setTerminal] = useState('')
  // `??` and not `||`: a merchant that is switched off has false here, and must not be switched on
  // by opening the dialog. Only a new one starts as on.
  const [enabled, setEnabled] = useState(merchant?.enabled ?? true)
  // Starts unticked at each opening and is not sent along. It does nothing but hold back the save
  // button.
  const [isReviewed, setIsReviewed] = useState(false)
  // Shared by the two fields that hide what is typed. 'new-password' asks the browser not to fill
  // in a saved password, and `as const` keeps the literal types which the props of an input need.
  const secret = { dir: 'ltr', type: 'password', autoComplete: 'new-password', maxLength: 2000 } as const
  // Spaces alone are no identifier: for a new merchant '   ' trims to '' and can't be saved. The
  // trimming serves this test only, and `merchantId` is sent as it was typed. An existing merchant
  // can be saved with all three fields empty, for instance to change just `enabled`.
  return (
    <FormDialog
      title={t('Zarinpal merchant')}
      description={merchant && t('What you leave empty stays as it is.')}
      saveLabel={t('Save merchant')}
      canSave={isReviewed && (!!merchant || !!merchantId.trim())}
      request={request}
      save={() =>
        request.send(saveMerchant, {
          revision: merchant?.record_revision,
          merchantId,
          enabled,
          refundAccessToken,
          refundTerminalId,
        })
      }
      onClose={onClose}
    >
      <p className="text-muted">
        {t(
          'Create a hosted Zarinpal payment link for the current original invoice balance. Verify the provider result here. Card details are entered at the payment gateway. Early reversals use the provider’s 30-minute window. Full refund requests require the original merchant’s refund token and terminal. A refund request or provider status does not prove receipt in the customer’s bank.',
        )}
      </p>
      <FormField label={t('Merchant identifier')}>
        <Input {...secret} value={merchantId} onChange={({ target }) => setMerchantId(target.value)} />
      </FormField>
      <FormField label={t('Refund access token (optional)')}>
        <Input {...secret} value={refundAccessToken} onChange={({ target }) => setToken(target.value)} />
      </FormField>
      <FormField label={t('Refund terminal identifier (optional)')}>
        <Input
          dir="ltr"
          inputMode="numeric"
          autoComplete="off"
          maxLength={200}
          value={refundTerminalId}
          onChange={({ target }) => setTerminal(target.value)}
        />
      </FormField>
      <Checkbox checked={enabled} onCheckedChange={setEnabled}>
        {t('Enable payment requests')}
      </Checkbox>
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed this merchant and policy')}
      </Checkbox>
    </FormDialog>
  )
}
