import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { useProfiles } from '#client/crm/customers/shared/useProfiles.ts'
import { useText } from '#client/crm/messaging/copy.ts'
import { savePortalIntake } from '#client/crm/messaging/data.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { useQueues } from '#client/crm/records/shared/useQueues.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

/** Whether a customer may open requests of their own, and who gets them. */
export default function PortalIntakePanel({ customer, canEdit }: CustomerSectionProps) {
  const t = useText()
  const customer_id = useProfiles(customer).profiles.map(({ id }) => id)
  const { records, isLoading, error, reload } = useRecords(
    'PortalIntakePolicy',
    canEdit ? { query: { customer_id }, sort: '-updated_date', limit: 1 } : null,
  )
  const stopping = useGovernanceWrite('PORTAL_INTAKE', customer.id)
  const [isOpen, setIsOpen] = useState(false)
  if (!canEdit) return null
  const [policy] = records
  function stop({ queue_id, owner_email, record_revision: revision }: RecordOf<'PortalIntakePolicy'>) {
    const choice = { customer_id: customer.id, queue_id, owner_email, enabled: false, revision }
    void stopping.run(savePortalIntake, choice, customer.name)
  }
  return (
    <RecordBlock
      title={t('Customer portal intake')}
      isWaiting={!policy && isLoading}
      count={joinFacts([policy?.enabled && t('Requests allowed'), policy?.referrals && t('Referrals allowed')])}
      actions={
        <>
          {policy?.enabled && (
            <Button size="sm" variant="outline" disabled={stopping.isLocked} onClick={() => stop(policy)}>
              {t('Stop new requests for this customer')}
            </Button>
          )}
          <Button size="sm" variant="ghost" disabled={isLoading} onClick={() => setIsOpen(true)}>
            {t('Edit')}
          </Button>
        </>
      }
    >
      <ErrorNotice error={error} onRetry={reload} />
      {!isOpen && <GovernanceStatus write={stopping} />}
      {isOpen && <IntakeDialog customer={customer} policy={policy} write={stopping} onClose={() => setIsOpen(false)} />}
    </RecordBlock>
  )
}

interface IntakeDialogProps {
  customer: RecordOf<'CrmCustomer'>
  policy?: RecordOf<'PortalIntakePolicy'>
  write: ReturnType<typeof useGovernanceWrite>
  onClose: () => void
}

function IntakeDialog({ customer, policy, write: { request }, onClose }: IntakeDialogProps) {
  const t = useText()
  const { user } = useAuth()
  const { queues, from } = useQueues()
  const { people } = useCrmPeople()
  const [queue, setQueue] = useState(policy?.queue_id)
  const [owner_email, setOwner] = useState(policy?.owner_email ?? user?.email ?? '')
  const [enabled, setEnabled] = useState(policy?.enabled ?? false)
  const [referrals, setReferrals] = useState(policy?.referrals ?? false)
  const queue_id = queues.find(({ id }) => id === queue)?.id ?? queues[0]?.id
  const [isReviewed, setIsReviewed] = useReview(queue_id, owner_email, enabled, referrals)
  const choice = {
    customer_id: customer.id,
    queue_id,
    owner_email,
    enabled,
    referrals,
    revision: policy?.record_revision,
  }
  return (
    <FormDialog
      title={t('Review queue and internal owner')}
      description={<bdi>{customer.name}</bdi>}
      saveLabel={t('Save request intake')}
      canSave={isReviewed && (!enabled || !!queue_id) && people.some(({ email }) => email === owner_email)}
      save={() => request.send(savePortalIntake, choice, customer.name)}
      request={request}
      onClose={onClose}
    >
      <ErrorNotice error={from.error} onRetry={from.reload} />
      <ChoiceField
        label={t('Internal owner')}
        placeholder={t('Choose active owner')}
        value={owner_email}
        onChange={setOwner}
        options={people.map(({ email, full_name }) => [email, full_name || email] as const)}
      />
      <Checkbox checked={enabled} onCheckedChange={setEnabled}>
        {t('This customer can create new support requests.')}
      </Checkbox>
      {enabled && (
        <ChoiceField
          label={t('Support queue')}
          value={queue_id ?? ''}
          onChange={setQueue}
          options={queues.map(({ id, name }) => [id, name] as const)}
        />
      )}
      <Checkbox checked={referrals} onCheckedChange={setReferrals}>
        {t('This customer can refer others, who become leads of this owner.')}
      </Checkbox>
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed the original customer, queue and internal owner.')}
      </Checkbox>
    </FormDialog>
  )
}
