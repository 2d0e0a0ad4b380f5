import { type ReactNode, useState } from 'react'
import { useText } from '#client/crm/forecasts/copy.ts'
import { readForecastPlan } from '#client/crm/forecasts/data.ts'
import { ForecastDeals } from '#client/crm/forecasts/ForecastDeals.tsx'
import { ForecastFigures } from '#client/crm/forecasts/ForecastFigures.tsx'
import { ForecastMovements } from '#client/crm/forecasts/ForecastMovements.tsx'
import { ManagerEstimate } from '#client/crm/forecasts/ManagerEstimate.tsx'
import { useFigures } from '#client/crm/forecasts/shared/useFigures.ts'
import { useIsOpened } from '#client/crm/forecasts/shared/useIsOpened.ts'
import { useForecastDeals } from '#client/crm/forecasts/useForecastDeals.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface ForecastSubmissionViewProps {
  target: RecordOf<'CrmSalesTarget'>
  /** Missing for what there is now. */
  submission?: RecordOf<'CrmForecastSubmission'>
  /** All of the target, the newest first. */
  submissions: readonly RecordOf<'CrmForecastSubmission'>[]
  header: ReactNode
}

/** What a forecast comes to and which deals it stands on, and beside it what has moved, and what a manager makes of it. */
export function ForecastSubmissionView({ target, submission, submissions, header }: ForecastSubmissionViewProps) {
  const t = useText()
  const [wanted, setWanted] = useState<string>()
  const version = submission?.targetVersion ?? target.record_revision
  // Another version of the target was about other deals.
  const others = submissions.filter(each => each !== submission && each.targetVersion === version)
  const compared =
    wanted === '' ? undefined : (others.find(({ id }) => id === wanted) ?? (submission ? undefined : others[0]))
  const asked = { target_id: target.id, submission_id: submission?.id, compareId: compared?.id }
  const { figures, error, reload } = useFigures(
    JSON.stringify([asked, target.record_revision]),
    () => readForecastPlan(asked),
    ['CrmRecord'],
  )
  const deals = useForecastDeals(asked)
  const isOpened = useIsOpened(!!figures && (!deals.isLoading || deals.records.length > 0))
  const judged = submission ?? submissions[0]
  const shown = submission?.target ?? target
  return (
    <>
      <div className="forecast-main">
        {header}
        <ErrorNotice error={error} onRetry={reload} />
        {isOpened && figures ? (
          <ForecastFigures plan={figures} target={shown} isSubmitted={!!submission} />
        ) : (
          !error && <WaitingRows className="h-row" />
        )}
        {isOpened && (
          <>
            {submission?.commentary && <p dir="auto">{submission.commentary}</p>}
            <ForecastDeals
              deals={deals}
              currency={shown.currency}
              canChange={!submission}
              hasHidden={!!figures?.hidden}
            />
            <p className="text-muted">
              {t('Amounts cover currently visible original cases and are separate from collected revenue.')}
            </p>
          </>
        )}
      </div>
      {/* On a phone it stands below all that. */}
      <aside className="forecast-aside" hidden={!isOpened}>
        {others.length > 0 && (
          <section aria-label={t('Movement from compared submission')}>
            <div className="forecast-aside-title">
              <h2>{t('Movement')}</h2>
              <ChoiceMenu
                value={compared?.id ?? ''}
                options={[{ value: '', look: '—' }, ...others.map(({ id, label }) => ({ value: id, look: label }))]}
                onChange={setWanted}
              >
                <Chip aria-label={`${t('Compare with submission')}: ${compared?.label ?? '—'}`}>
                  <bdi>{compared?.label ?? '—'}</bdi>
                  <ChevronDownGlyph />
                </Chip>
              </ChoiceMenu>
            </div>
            {figures?.movement && <ForecastMovements {...figures.movement} />}
          </section>
        )}
        {judged ? (
          <ManagerEstimate key={judged.id} submission={judged} />
        ) : (
          <p className="text-muted">
            {t('Submit a forecast to see later what has moved since, and to note what you expect yourself.')}
          </p>
        )}
      </aside>
    </>
  )
}
