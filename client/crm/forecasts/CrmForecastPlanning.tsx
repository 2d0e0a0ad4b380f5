import '#client/crm/forecasts/forecasts.css'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/forecasts/copy.ts'
import { ForecastSubmissionForm } from '#client/crm/forecasts/ForecastSubmissionForm.tsx'
import { ForecastSubmissionView } from '#client/crm/forecasts/ForecastSubmissionView.tsx'
import { SalesTargetEditor } from '#client/crm/forecasts/SalesTargetEditor.tsx'
import { useTargetWords } from '#client/crm/forecasts/useTargetWords.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { findCurrentTarget } from '#common/crm/forecasts/findCurrentTarget.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

const NOW = 'now'

/** The targets of submissions, the newest first: each once, as it was submitted last. */
const targetsOf = (submissions: readonly RecordOf<'CrmForecastSubmission'>[]) =>
  submissions.flatMap(({ target, target_id, targetVersion, ...others }, at): RecordOf<'CrmSalesTarget'> | [] =>
    submissions.findIndex(each => each.target_id === target_id) === at
      ? { ...others, ...target, id: target_id, record_revision: targetVersion }
      : [],
  )

/** What a period will bring, measured by a target: as it stands now, or as somebody has answered for it. */
export default function CrmForecastPlanning() {
  const t = useText()
  const { language } = useLanguage()
  const { section, open } = useCrmPage()
  const { whose, daysOf } = useTargetWords()
  const today = useCrmToday()
  const { access } = useCrmGate()
  const canManage = !!access?.capabilities.revenue
  const { user } = useAuth()
  const { instant } = useCrmFormatters()
  const [address] = useSearchParams()
  const [isAdding, setIsAdding] = useState(false)
  const [isSubmitting, setIsSubmitting] = useState(false)
  const managed = useRecords('CrmSalesTarget', canManage ? { query: { measure: 'WON_VALUE' }, sort: '-endsOn' } : null)
  // All others read what they have submitted themselves, with the targets as they were then.
  const own = useRecords('CrmForecastSubmission', canManage ? null : { sort: '-created_date' })
  const from = canManage ? managed : own
  const targets = canManage ? managed.records : targetsOf(own.records)
  const isClosed = !canManage && !own.isLoading && !own.error && !own.records.length
  const target =
    targets.find(({ id }) => id === address.get('target')) ?? findCurrentTarget(targets, today, user?.email)
  const { records: submissions } = useRecords(
    'CrmForecastSubmission',
    target ? { query: { target_id: target.id }, sort: '-created_date' } : null,
  )
  const submission =
    submissions.find(({ id }) => id === address.get('submission')) ?? (canManage ? undefined : submissions[0])
  const title = pickLanguageText(language, ...titleOfCrmSection(section))
  const choose = (target?: string, submission?: string) => open({ section, target, submission }, { replace: true })
  if (!target || isClosed)
    return (
      <main className="forecast-page" data-empty="">
        <div className="forecast-main">
          <CrmPageHeader
            title={title}
            description={t('Categories, immutable submissions, manager adjustments, movement and target coverage.')}
          />
          {isClosed ? (
            <AppEmptyState
              illustration={<EmptyListDrawing />}
              title={t('This is for people who manage forecasts')}
              description={t('Your own targets, and how far you are, stand under “Sales targets”.')}
              action={
                <Button onClick={() => open({ section: 'sales-targets' })}>
                  {pickLanguageText(language, ...titleOfCrmSection('sales-targets'))}
                </Button>
              }
            />
          ) : from.isLoading || from.error ? (
            <UnreadRecords error={from.error} reload={from.reload} />
          ) : (
            <AppEmptyState
              illustration={<EmptyListDrawing />}
              title={t('A forecast needs a target')}
              description={t('Say first what somebody should win, and until when.')}
              action={<Button onClick={() => setIsAdding(true)}>{t('New target')}</Button>}
            />
          )}
          {isAdding && <SalesTargetEditor onSaved={id => choose(id)} onClose={() => setIsAdding(false)} />}
        </div>
      </main>
    )
  const header = (
    <CrmPageHeader
      eyebrow={
        <ChoiceMenu
          value={target.id}
          options={targets.map(each => ({
            value: each.id,
            name: each.label,
            look: `${each.label} · ${whose(each)} · ${daysOf(each)}`,
          }))}
          onChange={id => choose(id)}
        >
          <button type="button" className="forecast-switch" aria-label={`${t('Forecast target')}: ${target.label}`}>
            <bdi>{target.label}</bdi>
            <ChevronDownGlyph />
          </button>
        </ChoiceMenu>
      }
      title={title}
      actions={
        <>
          <ChoiceMenu
            value={submission?.id ?? NOW}
            options={[
              ...(canManage ? [{ value: NOW, look: t('As it stands now') }] : []),
              ...submissions.map(({ id, label, created_date }) => ({
                value: id,
                look: `${label} · ${instant(created_date)}`,
              })),
            ]}
            onChange={id => choose(target.id, id === NOW ? undefined : id)}
          >
            <Button
              variant="ghost"
              disabled={!submissions.length}
              aria-label={`${t('Saved submission')}: ${submission?.label ?? t('As it stands now')}`}
            >
              <bdi className="max-w-[180px] truncate">{submission?.label ?? t('As it stands now')}</bdi>
              <ChevronDownGlyph />
            </Button>
          </ChoiceMenu>
          {canManage && <Button onClick={() => setIsSubmitting(true)}>{t('Submit forecast')}</Button>}
        </>
      }
    />
  )
  return (
    <main className="forecast-page">
      {canManage || submission ? (
        <ForecastSubmissionView target={target} submission={submission} submissions={submissions} header={header} />
      ) : (
        <div className="forecast-main">{header}</div>
      )}
      {isSubmitting && (
        <ForecastSubmissionForm
          target={target}
          onSaved={id => choose(target.id, id)}
          onClose={() => setIsSubmitting(false)}
        />
      )}
    </main>
  )
}
