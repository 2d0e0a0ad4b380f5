/*
 * Shows the content of one agreement: its validity, its targets, the hours in which time counts,
 * its terms and the reason given. ServiceAccountDetail uses it for published versions and
 * PublishAgreement for the one about to be published, so it must cope with both a stored record
 * and a plain request.
 */
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/operations/agreements/copy.ts'
import { useAgreementWords } from '#client/crm/operations/agreements/useAgreementWords.ts'
import { ServiceHours } from '#client/crm/operations/ServiceHours.tsx'
import { useServiceWords } from '#client/crm/operations/useServiceWords.ts'
import type { Agreement } from '#common/crm/operations/agreements/records.ts'
import { captureCalendar } from '#common/crm/operations/serviceGoals.ts'

/** What an agreement promises, in which hours that counts, and from when until when. */
export function AgreementFacts({ agreement }: { agreement: Agreement & { version?: number } }) {
  const t = useText()
  const { duration } = useServiceWords()
  const { validity } = useAgreementWords()
  // Until the workspace's schedule has loaded this is undefined, and the calendar below is worked
  // out without it.
  const [schedule] = useRecords('WorkspaceSchedule', { limit: 1 }).records
  const { version, valid_from, valid_until, serviceTimezone, serviceCalendar, terms, evidence } = agreement
  // The agreement may only say that the workspace's hours hold, with mode WORKSPACE, and
  // ServiceHours needs a calendar it can draw. So the stored one goes through captureCalendar with
  // the schedule, the agreement's time zone and its start. The zone shown below is that of the
  // result.
  const calendar = captureCalendar(serviceCalendar, schedule, { timezone: serviceTimezone, at: valid_from })
  // Null and 0 both read as unspecified; 90 goes to `duration` to be put into words.
  const target = (minutes: number | null) => (minutes ? duration(minutes) : t('Unspecified'))
  return (
    <div className="agreement-facts">
      <p className="type-caption text-muted">
        {!!version && <>{t('Version {0}', version)} · </>}
        {validity(valid_from, valid_until, serviceTimezone)}
      </p>
      <dl>
        <div>
          <dt>{t('Response')}</dt>
          <dd>{target(agreement.responseGoalMinutes)}</dd>
        </div>
        <div>
          <dt>{t('Resolution')}</dt>
          <dd>{target(agreement.resolutionGoalMinutes)}</dd>
        </div>
        <div>
          <dt>{t('Time zone of these hours')}</dt>
          <dd>
            <bdi>{calendar.timezone}</bdi>
          </dd>
        </div>
      </dl>
      <ServiceHours calendar={calendar} />
      {!!terms && (
        <p className="whitespace-pre-wrap" dir="auto">
          {terms}
        </p>
      )}
      {!!evidence && (
        <p className="type-caption whitespace-pre-wrap text-muted" dir="auto">
          {evidence}
        </p>
      )}
    </div>
  )
}
