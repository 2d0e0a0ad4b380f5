import { useState } from 'react'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { chooseContact } from '#client/crm/messaging/campaigns/data.ts'
import { Radio, RadioGroup } from '#client/ui/kit/RadioGroup.tsx'
import type { CampaignRecipient, ContactOption } from '#common/crm/messaging/campaigns/recipients.ts'
import type { QualificationReason } from '#common/crm/messaging/campaigns/records.ts'

interface CampaignContactChoiceProps {
  run_id: string
  row: CampaignRecipient
  options: readonly ContactOption[]
  disabled: boolean
  reasonOf: (reason: QualificationReason) => string
  choose: (work: () => Promise<unknown>) => Promise<void>
}

const keyOf = ({ customer_id, contact_key, relationship }: ContactOption) =>
  `${customer_id} ${contact_key} ${relationship?.id ?? ''}`

/** The exact numbers or addresses of one customer. What may not be written to can not be chosen, and says why. */
export function CampaignContactChoice({
  run_id,
  row,
  options,
  disabled,
  reasonOf,
  choose,
}: CampaignContactChoiceProps) {
  const t = useText()
  const chosen = options.find(
    ({ value, contactOwner, relationship }) =>
      // What keeps them may be the very number that the run has found.
      !row.reason &&
      value === row.destination &&
      (relationship ? contactOwner === row.contactOwner : !row.contactOwner),
  )
  /** Until the server has it. */
  const [picked, setPicked] = useState<string>()
  async function pick(key: string) {
    const option = options.find(each => keyOf(each) === key)
    if (!option) return
    const { customer_id, contact_key, relationship } = option
    const relationship_id = relationship?.id
    setPicked(key)
    await choose(() =>
      chooseContact({
        run_id,
        recipient_id: row.id,
        customer_id,
        contact_key,
        ...(relationship_id && { relationship_id }),
      }),
    )
    setPicked(undefined)
  }
  return (
    <RadioGroup
      aria-label={t('Choose an exact contact')}
      value={picked ?? (chosen && keyOf(chosen))}
      onValueChange={key => void pick(key)}
      className="campaign-options"
    >
      {options.map(option => {
        const { value, label, contactOwner, relationship, qualificationReason } = option
        return (
          <Radio key={keyOf(option)} value={keyOf(option)} disabled={disabled || !!qualificationReason}>
            <bdi dir="ltr">{value}</bdi>{' '}
            <span className="text-muted">
              {relationship && (
                <>
                  <bdi>{contactOwner}</bdi> ·{' '}
                  {relationship.role === 'EMPLOYEE_OF' ? t('Employee of this company') : t('Contact for this company')}
                </>
              )}
              {!relationship && label && <bdi>{label}</bdi>}
              {qualificationReason && ` ${reasonOf(qualificationReason)}`}
            </span>
          </Radio>
        )
      })}
    </RadioGroup>
  )
}
