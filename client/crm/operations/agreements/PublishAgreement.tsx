/*
 * Prepares the next version of an agreement and publishes it in two steps within one dialog. The
 * draft starts from the version the account has now, and each render builds from it `input`, the
 * very request that would be sent. The first press on Save only shows that input through
 * AgreementFacts, and the second sends it. Without a valid period there is no `input`, so neither
 * step is possible.
 */
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { AgreementFacts } from '#client/crm/operations/agreements/AgreementFacts.tsx'
import { useText } from '#client/crm/operations/agreements/copy.ts'
import { publishAgreement } from '#client/crm/operations/agreements/data.ts'
import { EvidenceField } from '#client/crm/operations/agreements/EvidenceField.tsx'
import { MomentField } from '#client/crm/operations/agreements/MomentField.tsx'
import { ServiceCalendarEditor } from '#client/crm/operations/shared/ServiceCalendarEditor.tsx'
import { TargetField } from '#client/crm/operations/shared/TargetField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import { bringIntoSight } from '#client/ui/viewport/bringIntoSight.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone, clockIn } from '#common/core/text/timeZones.ts'
import { parseAgreementValidity } from '#common/crm/operations/agreements/coverage.ts'
import type { AgreementGoals } from '#common/crm/operations/agreements/records.ts'
import { hasHours, type ServiceCalendar } from '#common/crm/operations/serviceGoals.ts'

interface PublishAgreementProps {
  account: RecordOf<'CrmServiceAccount'>
  onClose: () => void
}

/**
 * The start for an account without a version: the workspace's hours and no targets. It also fills
 * in while the last version is still loading, which is why the form must not be saved or its
 * targets typed before then.
 */
const noGoals: AgreementGoals = {
  serviceCalendar: { mode: 'WORKSPACE' },
  responseGoalMinutes: null,
  resolutionGoalMinutes: null,
}

/** What is agreed from now on. Whoever publishes it has read first how it then stands there for good. */
export function PublishAgreement({ account, onClose }: PublishAgreementProps) {
  const t = useText()
  const { id: account_id, record_revision: revision, name, version } = account
  // Asks for exactly the version the account names. An account that has none yet finds nothing,
  // and `last` stays undefined for good, not just for a moment.
  const before = useRecords('CrmServiceAccountVersion', { query: { definition_id: account_id, version }, limit: 1 })
  const [last] = before.records
  // Kept in state so that the proposed start stays at the moment of opening. A new date on each
  // render would move the draft's starting value while people type.
  const [opened] = useState(() => new Date())
  // The zone of the last version goes before that of the browser, and the proposed start is the
  // clock time there. Opened at 12:00 UTC with a last version in Europe/Istanbul, the form
  // proposes 15:00.
  const serviceTimezone = last?.serviceTimezone ?? browserTimeZone()
  const begin = clockIn(serviceTimezone, opened)
  const { serviceCalendar, responseGoalMinutes, resolutionGoalMinutes } = last ?? noGoals
  // Hours, targets and terms carry over from the last version. The end and the reason start empty,
  // as they belong to the new version alone.
  const draft = useCrmDraft(
    'SERVICE_AGREEMENT',
    {
      validFrom: `${begin.day}T${begin.time}`,
      validUntil: '',
      serviceTimezone,
      serviceCalendar: serviceCalendar as ServiceCalendar,
      responseGoalMinutes,
      resolutionGoalMinutes,
      terms: last?.terms ?? '',
      evidence: '',
    },
    `PUBLISH ${account_id}`,
  )
  const { fields, update, request } = draft
  // The two local times and the calendar are taken out because the request carries them in another
  // form. What remains in `agreed` goes along as it is, the time zone included.
  const { validFrom, validUntil, serviceCalendar: hours, ...agreed } = fields
  const timezone = fields.serviceTimezone
  // A falsy result means the period cannot be used. That leaves `input` falsy as well, while the
  // notice about it appears only once an end has been entered.
  const validity = parseAgreementValidity(fields)
  const evidence = fields.evidence.trim()
  // The order counts: the trimmed `evidence` must follow `agreed`, which still holds the untrimmed
  // one. A calendar with hours of its own gets the zone chosen in the form, so a zone picked after
  // the hours still applies to them. One in mode WORKSPACE goes unchanged.
  const input = validity && {
    account_id,
    revision,
    ...agreed,
    ...validity,
    evidence,
    serviceCalendar: hours.mode === 'WORKSPACE' ? hours : { ...hours, timezone },
  }
  // useReview gets the whole input, so the review belongs to what would be sent and not just to
  // the open dialog.
  const [isReviewed, setIsReviewed] = useReview(input)

  // Saving needs a usable period, a reason, a calendar that passes `hasHours` and, for an account
  // that has a version, that version loaded. If the account is at version 3 and it has not
  // arrived, Save stays off, as the draft would otherwise start from `noGoals`. Once it has, the
  // button reads Review first and then offers version 4.
  return (
    <DraftDialog
      title={t('Publish agreement version')}
      description={t('A published version never changes. Earlier tickets keep theirs.')}
      saveLabel={isReviewed ? t('Publish version {0}', version + 1) : t('Review')}
      canSave={!!input && !!evidence && hasHours(hours) && (!version || !!last)}
      draft={draft}
      save={() => {
        // Only a reviewed input is sent. Otherwise the press sets the flag, which brings the
        // review into view, and returns false in place of a request.
        if (isReviewed && input) return request.send(publishAgreement, input, name)
        setIsReviewed(true)
        return false
      }}
      onClose={onClose}
      className="rd-dialog--long md:w-[560px]"
    >
      <FormField label={t('Time zone')} hint={t('Dates and hours are those of this place.')}>
        <TimeZonePicker value={timezone} onChange={zone => update('serviceTimezone', zone)} />
      </FormField>
      <div className="flex flex-wrap gap-lg">
        <MomentField label={t('Valid from')} value={validFrom} onChange={moment => update('validFrom', moment)} />
        <MomentField
          label={t('Valid until')}
          value={validUntil}
          min={validFrom.split('T')[0]}
          onChange={moment => update('validUntil', moment)}
        />
      </div>
      {!!validUntil && !validity && <Notice tone="danger">{t('Invalid agreement validity')}</Notice>}
      {/* What holds until now is where people begin: typed before it has come, the two would run into one another. */}
      <fieldset disabled={!!version && !last} className="flex flex-wrap gap-lg">
        <TargetField
          label={t('First response target (minutes)')}
          value={fields.responseGoalMinutes}
          onChange={minutes => update('responseGoalMinutes', minutes)}
        />
        <TargetField
          label={t('Resolution target (minutes)')}
          value={fields.resolutionGoalMinutes}
          onChange={minutes => update('resolutionGoalMinutes', minutes)}
        />
      </fieldset>
      <ServiceCalendarEditor
        value={hours}
        timezone={timezone}
        onChange={calendar => update('serviceCalendar', calendar)}
      />
      <FormField label={t('Terms')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={20_000}
          value={fields.terms}
          onChange={event => update('terms', event.target.value)}
        />
      </FormField>
      <EvidenceField value={fields.evidence} onChange={text => update('evidence', text)} />
      {isReviewed && input && (
        <section ref={bringIntoSight} className="agreement-review" aria-label={t('Review')}>
          <AgreementFacts agreement={{ ...input, version: version + 1 }} />
        </section>
      )}
    </DraftDialog>
  )
}
