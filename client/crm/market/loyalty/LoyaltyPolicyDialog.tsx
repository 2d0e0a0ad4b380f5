import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/market/copy.ts'
import { saveLoyaltyPolicy } from '#client/crm/market/loyalty/data.ts'
import { useReviewTick } from '#client/crm/market/useReviewTick.tsx'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { POLICY_NUMBERS } from '#common/crm/market/loyalty/records.ts'

interface LoyaltyPolicyDialogProps {
  policy?: RecordOf<'CrmLoyaltyPolicy'>
  onClose: () => void
}

/** How a workspace thanks its customers. */
export default function LoyaltyPolicyDialog({ policy: opened, onClose }: LoyaltyPolicyDialogProps) {
  const t = useText()
  const { record: policy = opened } = useRecord('CrmLoyaltyPolicy', opened?.id)
  const { pointsPerWonDeal, referralPoints, cap } = POLICY_NUMBERS
  const draft = useCrmDraft('LOYALTY_POLICY', {
    label: policy?.label ?? '',
    enabled: policy?.enabled ?? false,
    pointsPerWonDeal: (policy?.pointsPerWonDeal ?? pointsPerWonDeal.first) as number | null,
    referralPoints: (policy?.referralPoints ?? referralPoints.first) as number | null,
    cap: (policy?.cap ?? cap.first) as number | null,
  })
  const { fields, update, request } = draft
  const label = fields.label.trim()
  const numbers = Object.fromEntries(
    (['pointsPerWonDeal', 'referralPoints', 'cap'] as const).map(name => [name, fields[name] ?? -1]),
  ) as Record<keyof typeof POLICY_NUMBERS, number>
  const isWhole = Object.entries(POLICY_NUMBERS).every(([name, { least }]) => numbers[name as 'cap'] >= least)
  const numberField = (title: string, name: keyof typeof POLICY_NUMBERS) => (
    <FormField label={title}>
      <WholeNumberInput
        isField
        max={POLICY_NUMBERS[name].most}
        value={fields[name]}
        onChange={number => update(name, number)}
      />
    </FormField>
  )
  const [isReviewed, tick] = useReviewTick(fields)
  return (
    <DraftDialog
      title={t('Loyalty and referral policy')}
      saveLabel={t('Save')}
      canSave={isReviewed && !!label && isWhole}
      draft={draft}
      save={() =>
        request.send(
          saveLoyaltyPolicy,
          { label, enabled: fields.enabled, ...numbers, revision: policy?.record_revision },
          label,
        )
      }
      onClose={onClose}
      className="md:w-[560px]"
    >
      <CrmCurrentVersionNotice draft={draft} />
      <FormField label={t('Program label')}>
        <Input
          dir="auto"
          maxLength={160}
          value={fields.label}
          onChange={event => update('label', event.target.value)}
        />
      </FormField>
      <div className="grid items-end gap-lg md:grid-cols-3">
        {numberField(t('Points per won deal'), 'pointsPerWonDeal')}
        {numberField(t('Points per won referral'), 'referralPoints')}
        {numberField(t('Customer points cap'), 'cap')}
      </div>
      <Checkbox checked={fields.enabled} onCheckedChange={isOn => update('enabled', isOn)}>
        {t('Enable reviewed reward proposals')}
      </Checkbox>
      {tick}
    </DraftDialog>
  )
}
