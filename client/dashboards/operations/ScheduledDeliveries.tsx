import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/dashboards/operations/copy.ts'
import { endDelivery, scheduleDelivery } from '#client/dashboards/operations/data.ts'
import { OperationCard } from '#client/dashboards/operations/OperationCard.tsx'
import { RemoveButton } from '#client/dashboards/operations/RemoveButton.tsx'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { DeliveryFrequency } from '#common/dashboards/deliveries/records.ts'
import { isEmailAddress, parseInviteEmailList } from '#common/people/memberEmails.ts'

const useFrequencies = () => {
  const t = useText()
  return { DAILY: t('Daily'), WEEKLY: t('Weekly'), MONTHLY: t('Monthly') }
}

/** Who gets figures by email, and how often. */
export function ScheduledDeliveries() {
  const t = useText()
  const { formatDate } = useDates()
  const frequencies = useFrequencies()
  const deliveries = useRecords('DashboardDeliverySchedule', {
    query: { is_active: true },
    sort: '-created_date',
    limit: 100,
  })
  const [isAdding, setIsAdding] = useState(false)
  const outcomes = { SENT: t('Sent'), FAILED: t('Failed') }
  return (
    <OperationCard
      title={t('Scheduled delivery')}
      add={{ label: t('Schedule'), name: t('Schedule a delivery'), onClick: () => setIsAdding(true) }}
      list={deliveries}
    >
      {!deliveries.records.length && !deliveries.isLoading && !deliveries.error && (
        <p className="text-muted">{t('No report deliveries yet.')}</p>
      )}
      <ul>
        {deliveries.records.map(delivery => {
          const { id, frequency, recipient_emails, last_delivery_status: status, next_delivery_at } = delivery
          return (
            <li key={id}>
              <span>
                {frequencies[frequency]} · <bdi>{recipient_emails.join(', ')}</bdi>
                <br />
                <small>
                  {status ? outcomes[status] : t('Scheduled')}
                  {' · '}
                  {t('Next: {0}', formatDate(next_delivery_at, { dateStyle: 'medium', timeStyle: 'short' }))}
                </small>
              </span>
              <RemoveButton
                label={t('End this delivery')}
                author={delivery.created_by}
                onClick={() =>
                  void attempt(() => endDelivery({ delivery_id: id }), { failed: t('It could not be ended.') })
                }
              />
            </li>
          )
        })}
      </ul>
      {isAdding && <NewDelivery onClose={() => setIsAdding(false)} />}
    </OperationCard>
  )
}

function NewDelivery({ onClose }: { onClose: () => void }) {
  const t = useText()
  const frequencies = useFrequencies()
  const request = useRequest('DASHBOARD_DELIVERY')
  const [recipients, setRecipients] = useState(useAuth().user?.email ?? '')
  const [frequency, setFrequency] = useState<DeliveryFrequency>('WEEKLY')
  const [hour, setHour] = useState<number | null>(8)
  const recipient_emails = parseInviteEmailList(recipients).map(({ email }) => email)
  const wrong = recipient_emails.find(email => !isEmailAddress(email))
  const [isChecked, setIsChecked] = useState(false)
  async function save() {
    setIsChecked(true)
    if (wrong) return false
    await request.send(scheduleDelivery, { recipient_emails, frequency, delivery_hour: hour ?? 8 }, recipients)
    toast({ title: t('Scheduled dashboard delivery is active.') })
    return true
  }
  return (
    <FormDialog
      title={t('Schedule a delivery')}
      description={t('Your figures go out by email as you see them.')}
      saveLabel={t('Schedule')}
      canSave={recipient_emails.length > 0}
      save={save}
      request={request}
      onClose={onClose}
    >
      <FormField
        label={t('Recipients')}
        hint={t('Email addresses, with commas between them')}
        error={isChecked && wrong ? t('“{0}” is no email address.', wrong) : undefined}
      >
        <Input dir="ltr" maxLength={4000} value={recipients} onChange={event => setRecipients(event.target.value)} />
      </FormField>
      <ChoiceField
        label={t('Frequency')}
        value={frequency}
        onChange={setFrequency}
        options={[
          ['DAILY', frequencies.DAILY],
          ['WEEKLY', frequencies.WEEKLY],
          ['MONTHLY', frequencies.MONTHLY],
        ]}
      />
      <FormField label={t('Hour')}>
        <WholeNumberInput isField max={23} value={hour} onChange={setHour} />
      </FormField>
    </FormDialog>
  )
}
