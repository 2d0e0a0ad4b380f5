/*
 * Settles one reward as delivered or cancelled, with the evidence typed here. The caller fixes the
 * outcome through `state`, which picks title, button and tone and then goes out unchanged with the
 * reward's id and revision. Nothing but the evidence and the tick can be changed in the dialog.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/market/copy.ts'
import { settleReward } from '#client/crm/market/loyalty/data.ts'
import { useReviewTick } from '#client/crm/market/useReviewTick.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface RewardStateDialogProps {
  reward: RecordOf<'CrmReward'>
  /**
   * RESERVED is left out, so a reward cannot be put back to it from here.
   */
  state: 'FULFILLED' | 'CANCELLED'
  onClose: () => void
}

/** Says what has become of a reward, for good. */
export default function RewardStateDialog({ reward, state, onClose }: RewardStateDialogProps) {
  const t = useText()
  // The record has a field that is also called `reward`, its name, hence the renaming. The
  // revision is that of the record handed in, so the request names the version this dialog was
  // opened with.
  const { id: reward_id, record_revision: revision, reward: name, points } = reward
  const request = useRequest('LOYALTY_FULFILL', reward_id)
  const [evidence, setEvidence] = useState('')
  const isDelivered = state === 'FULFILLED'
  // The evidence is the one value that can change while the dialog is open; reward and outcome
  // come from the caller.
  const [isReviewed, tick] = useReviewTick(evidence)
  return (
    <FormDialog
      title={isDelivered ? t('Confirm reward delivered') : t('Cancel reserved reward')}
      description={
        <>
          <bdi>{name}</bdi> · {points === 1 ? t('1 point') : t('{0} points', points)}
        </>
      }
      saveLabel={isDelivered ? t('Delivered') : t('Cancel reward')}
      tone={isDelivered ? undefined : 'danger'}
      canSave={isReviewed}
      closeLabel={t('Close')}
      save={() => request.send(settleReward, { reward_id, revision, state, evidence }, name)}
      request={request}
      onClose={onClose}
    >
      <FormField label={t('Original fulfillment or cancellation evidence')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={2000}
          value={evidence}
          onChange={event => setEvidence(event.target.value)}
        />
      </FormField>
      {tick}
    </FormDialog>
  )
}
