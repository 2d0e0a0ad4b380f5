import { useState } from 'react'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { ForConfigurers } from '#client/crm/foundation/shared/ForConfigurers.tsx'
import { ServiceCalendarEditor } from '#client/crm/operations/shared/ServiceCalendarEditor.tsx'
import { NoColleagues } from '#client/crm/records/shared/NoColleagues.tsx'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { useText } from '#client/crm/sales/distribution/copy.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftFooter } from '#client/ui/requests/DraftFooter.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'
import { hasHours, MOST_GOAL_MINUTES } from '#common/crm/operations/serviceGoals.ts'
import * as functions from '#common/crm/sales/distribution/functions.ts'
import { type LeadDistribution, MOST_IN_TURN } from '#common/crm/sales/distribution/records.ts'

const { saveLeadDistribution } = callable(functions)

/** Who gets new leads, and how soon somebody answers them. */
export default function LeadDistributionScreen() {
  const t = useText()
  const { records, isLoading, error, reload } = useRecords('CrmLeadDistribution', { limit: 1 })
  return (
    <AppPage size="narrow">
      <CrmPageHeader
        title={t('Lead distribution and response deadlines')}
        description={t('New leads go to these colleagues in turn. Whoever has added one goes on reading it.')}
      />
      <ForConfigurers>
        {!records.length && (isLoading || error) ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <DistributionRule rule={records[0]} />
        )}
      </ForConfigurers>
    </AppPage>
  )
}

const none = (timezone: string): LeadDistribution => ({
  user_emails: [],
  responseMinutes: null,
  serviceCalendar: { mode: 'WORKSPACE' },
  timezone,
})

function DistributionRule({ rule }: { rule?: RecordOf<'CrmLeadDistribution'> }) {
  const t = useText()
  const { people, error, reload } = useCrmPeople()
  const { everybody } = useMemberDirectory()
  const [begun] = useState(() => none(browserTimeZone()))
  const { user_emails, responseMinutes, serviceCalendar, timezone } = rule ?? begun
  const draft = useCrmDraft('LEAD_DISTRIBUTION', { user_emails, responseMinutes, serviceCalendar, timezone })
  const { fields, update } = draft
  const { serviceCalendar: hours } = fields
  // Whoever has left the CRM since is there to be seen, and taken out.
  const offered = everybody.filter(each => people.includes(each) || fields.user_emails.includes(each.email))
  return (
    <form
      className="flex flex-col gap-xl"
      onSubmit={event => {
        event.preventDefault()
        const serviceCalendar =
          hours.mode === 'WORKSPACE' || !fields.responseMinutes
            ? begun.serviceCalendar
            : { ...hours, timezone: fields.timezone }
        void draft.run(saveLeadDistribution, { ...fields, serviceCalendar, revision: rule?.record_revision })
      }}
    >
      <CrmCurrentVersionNotice draft={draft} />
      <NoColleagues />
      <fieldset disabled={draft.isLocked} className="grid gap-lg">
        <FormField
          label={t('In turn')}
          hint={t(
            'Whoever is away or has left the CRM is passed over. If nobody is there, a lead stays with whoever adds it.',
          )}
        >
          <PeopleMultiPicker
            fitTrigger
            showSelectedNames
            maxSelected={MOST_IN_TURN}
            members={offered}
            selectedEmails={fields.user_emails}
            ariaLabel={t('In turn')}
            onClear={() => update('user_emails', [])}
            onToggle={(email, isSelected) => {
              const others = fields.user_emails.filter(each => each !== email)
              update('user_emails', isSelected ? [...others, email] : others)
            }}
          />
        </FormField>
        <ErrorNotice error={error} onRetry={reload} />
        <FormField
          label={t('Response deadline (minutes)')}
          hint={t('It is met once the lead is no longer new. Whoever has it hears if it is late.')}
        >
          <WholeNumberInput
            isField
            placeholder={t('No deadline')}
            max={MOST_GOAL_MINUTES}
            value={fields.responseMinutes}
            onChange={minutes => update('responseMinutes', minutes || null)}
          />
        </FormField>
        {fields.responseMinutes && (
          <>
            <ServiceCalendarEditor
              value={hours}
              timezone={fields.timezone}
              onChange={calendar => update('serviceCalendar', calendar)}
            />
            {hours.mode === 'WEEKLY' && (
              <FormField label={t('Time zone')}>
                <TimeZonePicker value={fields.timezone} onChange={zone => update('timezone', zone)} />
              </FormField>
            )}
          </>
        )}
      </fieldset>
      <DraftFooter draft={draft} canSave={draft.isChanged && (!fields.responseMinutes || hasHours(hours))} />
    </form>
  )
}
