import { Fragment } from 'react'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/foundation/copy.ts'
import CrmOfflineRecords from '#client/crm/foundation/offline/CrmOfflineRecords.tsx'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import VisitJournal from '#client/crm/visits/shared/VisitJournal.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import { DraftFooter } from '#client/ui/requests/DraftFooter.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { type CrmDisplayConventions, createCrmFormatters, displayChoices } from '#common/crm/foundation/display.ts'
import * as functions from '#common/crm/foundation/functions.ts'

const { saveCrmConventions } = callable(functions, {})

const sample = { date: '2026-03-21', instant: '2026-03-21T00:30:00Z', amount: '1234567890123456.1250' }

/** How the person sees dates, times and amounts in this workspace's CRM. */
export default function CrmLocaleOfflineSettings() {
  const t = useText()
  const { language: pageLanguage } = useLanguage()
  const { conventions } = useCrmFormatters()
  const revision = useCrmGate().access?.conventions?.updated_date
  const { language, formatLocale, numberingSystem, calendar, timeZone, hourCycle } = conventions
  const draft = useCrmDraft<CrmDisplayConventions>('LOCALE_PREFERENCE', {
    language,
    formatLocale,
    numberingSystem,
    calendar,
    timeZone,
    hourCycle,
  })
  const { fields, update } = draft
  const format = createCrmFormatters(fields, pageLanguage)

  const labels = {
    INHERIT: t('Platform language'),
    en: t('English'),
    fa: t('Persian'),
    tr: t('Turkish'),
    'en-GB': t('English (UK)'),
    'fa-IR': t('Persian (Iran)'),
    'tr-TR': t('Turkish (Türkiye)'),
    latn: t('Latin digits'),
    arabext: t('Persian digits'),
    gregory: t('Gregorian'),
    persian: t('Persian calendar'),
    h23: t('24 hour'),
    h12: t('12 hour'),
  }
  const choice = (part: keyof typeof displayChoices, label: string) => (
    <ChoiceField
      label={label}
      value={fields[part]}
      onChange={value => update(part, value)}
      options={displayChoices[part].map(value => [value, labels[value]] as const)}
    />
  )
  const previews = [
    [t('Original date'), sample.date, format.dateOnly(sample.date)],
    [t('Original instant'), sample.instant, format.instant(sample.instant)],
    [t('Exact amount'), `${sample.amount} IRR`, format.money(sample.amount, 'IRR')],
  ] as const

  return (
    <AppPage size="narrow">
      <CrmPageHeader
        title={t('Language and display')}
        description={t(
          'Choose display conventions independently. Your original dates, amounts and currencies stay exact.',
        )}
      />
      <form
        className="flex flex-col gap-xl"
        onSubmit={event => {
          event.preventDefault()
          void draft.run(saveCrmConventions, { revision, conventions: fields })
        }}
      >
        <fieldset disabled={draft.isLocked} className="grid gap-lg md:grid-cols-2">
          {choice('language', t('Interface language'))}
          {choice('formatLocale', t('Formatting locale'))}
          {choice('numberingSystem', t('Digits'))}
          {choice('calendar', t('Display calendar'))}
          <FormField label={t('Display timezone')}>
            <TimeZonePicker value={fields.timeZone} onChange={zone => update('timeZone', zone)} />
          </FormField>
          {choice('hourCycle', t('Clock'))}
        </fieldset>
        <section className="flex flex-col gap-sm">
          <h2 className="type-h3">{t('Display preview')}</h2>
          <dl className="grid grid-cols-[auto_minmax(0,1fr)] items-baseline gap-x-xl gap-y-sm">
            {previews.map(([label, stored, shown]) => (
              <Fragment key={label}>
                <dt className="text-muted">{label}</dt>
                <dd className="flex flex-wrap items-baseline gap-x-md">
                  <bdi>{shown}</bdi>
                  <bdi dir="ltr" className="type-caption text-muted">
                    {stored}
                  </bdi>
                </dd>
              </Fragment>
            ))}
          </dl>
        </section>
        <DraftFooter draft={draft} saveLabel={t('Save display preferences')} />
      </form>
      <section className="flex flex-col gap-sm">
        <h2 className="type-h3">{t('Disconnected use')}</h2>
        <p className="text-muted">
          {t(
            'The installed shell and this guidance are available offline. Selected records can be exported as an encrypted, expiring pack below; all other customer data needs a fresh connection.',
          )}
        </p>
        <p className="text-muted">
          {t(
            'No offline send, write or automatic retry is queued. Original request references remain available for checking after reconnecting.',
          )}
        </p>
      </section>
      <CrmOfflineRecords online />
      <VisitJournal />
    </AppPage>
  )
}
