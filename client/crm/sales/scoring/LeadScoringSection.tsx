/*
 * Shows the score of a lead, the evaluation behind it and the earlier ones, and lets people
 * evaluate it by a rule. Two sources meet here: the rules in use, and the pages of saved
 * evaluations, which live in a store outside React. The rule somebody chooses decides both which
 * evaluation is shown and what the button evaluates. Until somebody chooses, the first evaluation
 * decides, and without one the first rule.
 */
import '#client/crm/sales/scoring/scoring.css'
import { useMemo, useState, useSyncExternalStore } from 'react'
import { createLivePages } from '#client/core/data/createLivePages.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useText } from '#client/crm/sales/scoring/copy.ts'
import { evaluateLead, readLeadScores } from '#client/crm/sales/scoring/data.ts'
import { LeadEvaluationPanel } from '#client/crm/sales/scoring/LeadEvaluationPanel.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { definitionLabel } from '#common/crm/configuration/definitions.ts'

/**
 * Stands outside the component, so useRecords gets the same object on each render.
 */
const rulesInUse = { query: { archived: false }, sort: 'created_date', limit: 200 } as const

/** What a lead is worth by the rules of the workspace, why, and who should have it. */
export default function LeadScoringSection({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { language } = useLanguage()
  const format = useCrmFormatters()
  const { id: record_id, customer_id } = record
  const from = useRecords('CrmScoringRule', rulesInUse)
  // A rule without a current content cannot be chosen here.
  const rules = from.records.filter(({ current }) => current)
  // The store is kept for as long as the lead and its customer are the same. A new one on each
  // render would drop the pages loaded so far and make React subscribe again each time. The second
  // function says which changes concern these scores: those of the lead, of its customer and of
  // scoring rules.
  const pages = useMemo(
    () =>
      createLivePages(
        after => readLeadScores({ record_id, after, __fresh: true }),
        ({ id, entity }) => id === record_id || id === customer_id || entity === 'CrmScoringRule',
      ),
    [record_id, customer_id],
  )
  // subscribe and getState are handed over without their object, so they must not depend on this.
  // The same goes for reload and loadMore below.
  const { records: known, hasMore, isLoading, error } = useSyncExternalStore(pages.subscribe, pages.getState)
  const [chosen, setChosen] = useState('')
  const evaluation = useGovernanceWrite('SCORING_EVALUATION', record_id)
  // Each source counts as waiting only while it has nothing yet, so loading older evaluations does
  // not hide those in sight.
  const isWaiting = (from.isLoading && !rules.length) || (isLoading && !known.length)
  if (!isWaiting && !error && !rules.length && !known.length) return null

  // Takes the chosen rule, else that of the first evaluation. If that one is not among the rules
  // in use, for example because it is archived, the first rule takes its place.
  const rule = rules.find(({ id }) => id === (chosen || known[0]?.definition_id)) ?? rules[0]
  // A chosen rule that the loaded evaluations do not include shows none, even if there are some of
  // other rules. Those all move to the earlier ones, since nothing is left out of that list then.
  const shown = chosen ? known.find(({ definition_id }) => definition_id === chosen) : known[0]
  const earlier = known.filter(each => each !== shown)
  // False when the evaluation shown is of a rule no longer in use, because rule has then fallen
  // back to another one. The button offers a first evaluation by that rule in this case, and not
  // to evaluate again.
  const isOfRule = !!shown && shown.definition_id === rule?.id
  // As long as all is the same, only time can change a score.
  const isFresh = isOfRule && shown.current && !shown.result?.engagement
  // A lead that is converted keeps its scores in sight but gets no new ones.
  const canEvaluate = canEdit && record.status !== 'CONVERTED' && !!rule
  // The button is gone while the score is fresh. With engagement it stays, since the score can
  // change with time alone. Older evaluations are loaded from inside the list of earlier ones, so
  // that button appears only once there is an earlier one.
  return (
    <RecordBlock
      title={t('Score')}
      isWaiting={isWaiting}
      count={
        canEvaluate && (
          <span className="flex items-center gap-sm">
            {rules.length > 1 && (
              <Select value={rule.id} onValueChange={setChosen}>
                <SelectTrigger aria-label={t('Scoring rule')}>
                  <SelectValue />
                </SelectTrigger>
                <SelectContent>
                  {rules.map(each => (
                    <SelectItem key={each.id} value={each.id}>
                      {definitionLabel(each, language)}
                    </SelectItem>
                  ))}
                </SelectContent>
              </Select>
            )}
            {!isFresh && (
              <Button
                size="sm"
                variant="outline"
                disabled={evaluation.isLocked}
                onClick={() => void evaluation.run(evaluateLead, { record_id, definition_id: rule.id }, record.title)}
              >
                {isOfRule ? t('Evaluate again') : t('Evaluate')}
              </Button>
            )}
          </span>
        )
      }
      actions={shown?.result && <b className="lead-score">{format.count(shown.result.score)}</b>}
    >
      <GovernanceStatus write={evaluation} />
      <ErrorNotice error={error} onRetry={pages.reload} />
      {shown ? (
        <LeadEvaluationPanel key={shown.id} record={record} evaluation={shown} />
      ) : (
        !isWaiting && <p className="text-muted">{t('No evaluations have been saved.')}</p>
      )}
      {earlier.length > 0 && (
        <details className="mt-md">
          <summary className="text-muted">{t('Earlier evaluations')}</summary>
          {earlier.map(each => (
            <details key={each.id} className="py-xs ps-lg">
              <summary>
                {definitionLabel({ name: each.rule.name, current: each.rule }, language)} ·{' '}
                <CrmTime value={each.created_date} />
                {each.result && <b> · {format.count(each.result.score)}</b>}
              </summary>
              <LeadEvaluationPanel record={record} evaluation={each} />
            </details>
          ))}
          {hasMore && (
            <Button variant="ghost" size="sm" busy={isLoading} onClick={pages.loadMore}>
              {t('Older evaluations')}
            </Button>
          )}
        </details>
      )}
    </RecordBlock>
  )
}
