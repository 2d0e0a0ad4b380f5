import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/market/copy.ts'
import { redeemPoints } from '#client/crm/market/loyalty/data.ts'
import { useReviewTick } from '#client/crm/market/useReviewTick.tsx'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { CustomerLoyalty } from '#common/crm/market/loyalty/functions.ts'

interface RedeemDialogProps {
  customer_id: string
  /** As it was when the person decided. */
  loyalty: CustomerLoyalty
  onClose: () => void
}

/** Holds points of a customer for a reward that is to be delivered. */
export default function RedeemDialog({ customer_id, loyalty, onClose }: RedeemDialogProps) {
  const t = useText()
  const { availablePoints, policyVersion = '' } = loyalty
  const request = useRequest('LOYALTY_REDEEM', customer_id)
  const [points, setPoints] = useState<number | null>(1)
  const [typed, setTyped] = useState('')
  const reward = typed.trim()
  const [isReviewed, tick] = useReviewTick(points, reward)
  return (
    <FormDialog
      title={t('Redeem reward points')}
      saveLabel={t('Reserve reward')}
      canSave={isReviewed && !!points && !!reward}
      save={() => request.send(redeemPoints, { customer_id, points: points ?? 0, reward, policyVersion }, reward)}
      request={request}
      onClose={onClose}
    >
      <FormField label={t('Reward to fulfill')}>
        <Input
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the dialog asks for this
          autoFocus
          dir="auto"
          maxLength={500}
          value={typed}
          onChange={event => setTyped(event.target.value)}
        />
      </FormField>
      <FormField label={t('Points')} hint={t('Available points: {0}', availablePoints)}>
        <WholeNumberInput isField max={availablePoints} value={points} onChange={setPoints} />
      </FormField>
      {tick}
    </FormDialog>
  )
}
