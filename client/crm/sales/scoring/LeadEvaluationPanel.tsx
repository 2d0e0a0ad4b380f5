/*
 * Explains one evaluation of a lead: which conditions matched, what engagement added, and whom the
 * result recommends as owner. The explanation is read from the rule that is kept with the
 * evaluation. A recommendation is shown only for an evaluation that is current and has a route,
 * and it disappears when the lead already has that owner and team. To apply it, somebody has to
 * tick that they reviewed it, and the request then names both the evaluation and the revision of
 * the lead.
 */
import { useState } from 'react'
import { useCrmNames } from '#client/automations/shared/useCrmNames.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { useText } from '#client/crm/sales/scoring/copy.ts'
import { applyLeadRoute } from '#client/crm/sales/scoring/data.ts'
import { useCustomerDefinitions } from '#client/crm/sales/shared/useCustomerDefinitions.ts'
import { RiridaStatusCheck } from '#client/ui/icons/RiridaStatusCheck.ts'
import { RiridaStatusMinus } from '#client/ui/icons/RiridaStatusMinus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { describeAutomationCondition } from '#common/automations/sentences/describeAutomationCondition.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ScoringEvaluation } from '#common/crm/sales/scoring/functions.ts'
import type { OwnerRoute } from '#common/crm/sales/scoring/records.ts'

interface LeadEvaluationPanelProps {
  record: RecordOf<'CrmRecord'>
  evaluation: ScoringEvaluation
}

/** What a lead got points for, and whom that recommends as its owner. */
export function LeadEvaluationPanel({ record, evaluation }: LeadEvaluationPanelProps) {
  const t = useText()
  const { language } = useLanguage()
  const format = useCrmFormatters()
  const { names } = useCrmNames(useActiveWorkspaceId())
  // The rule comes from the evaluation itself, so an older evaluation is explained by its own
  // conditions even if the rule has changed since. Without a result there are no points to
  // explain, and a sentence about hidden fields stands there instead.
  const { current, recordRevision, rule, ruleVersion, result } = evaluation
  // Gives points their sign, but not a zero: 5 becomes +5, -3 keeps its minus and 0 stays 0. Where
  // they are shown, dir="ltr" keeps the sign in front of the number in Persian too.
  const signed = (points: number) => format.count(points, { signDisplay: 'exceptZero' })
  return (
    <>
      <p className="type-caption text-muted">
        {t('Version {0}', ruleVersion)} · {t('Lead version')} <CrmTime value={recordRevision} /> ·{' '}
        {current ? t('Current source') : t('Historical evaluation; later changes do not rewrite it.')}
      </p>
      {!result && <p className="text-muted">{t('This rule asks for fields that your role does not see.')}</p>}
      {result && (
        <ul className="lead-points" aria-label={t('Points for')}>
          {result.explanation.map(({ conditionId, matched, points }) => {
            // The result knows a condition only by its id. If the rule has none with that id, the
            // line still shows its mark and its points, but no sentence.
            const condition = rule.conditions.find(({ id }) => id === conditionId)
            const Mark = matched ? RiridaStatusCheck : RiridaStatusMinus
            // undefined leaves the attribute out. A plain false would be written by React as
            // data-missed="false", which a selector for the bare attribute would still match. The
            // lines for engagement do the same, and count as missed when nothing contributed.
            return (
              <li key={conditionId} data-missed={!matched || undefined}>
                <Mark size={14} />
                <bdi>{condition && describeAutomationCondition(condition, language, names)}</bdi>
                {matched ? <b dir="ltr">{signed(points)}</b> : <span>{t('Not matched')}</span>}
              </li>
            )
          })}
          {result.engagement?.explanation.map(({ event, halfLifeDays, contributions, points }) => (
            <li key={event} data-missed={!contributions.length || undefined}>
              {contributions.length ? <RiridaStatusCheck size={14} /> : <RiridaStatusMinus size={14} />}
              <span>
                {event === 'CREATED'
                  ? t('Record created, halved every {0} days', halfLifeDays)
                  : t('Customer replies, halved every {0} days', halfLifeDays)}
              </span>
              {contributions.length ? <b dir="ltr">{signed(points)}</b> : <span>{t('Too long ago')}</span>}
            </li>
          ))}
        </ul>
      )}
      {result?.engagement && (
        <p className="type-caption text-muted">
          {t('Fit score')}: {format.count(result.scalarScore)} · {t('Engagement score')}:{' '}
          {format.count(result.engagement.score)}
        </p>
      )}
      {current && result?.route && (
        <RecommendedOwner record={record} evaluation_id={evaluation.id} route={result.route} />
      )}
    </>
  )
}

interface RecommendedOwnerProps {
  record: RecordOf<'CrmRecord'>
  /**
   * Sent along when the owner is applied, so the request names the evaluation that was reviewed.
   */
  evaluation_id: string
  route: OwnerRoute
}

/** Whoever has the lead looks at this first, and then hands it on. */
function RecommendedOwner({ record, evaluation_id, route }: RecommendedOwnerProps) {
  const t = useText()
  const { person, teamName } = useRecordWords()
  const { nameOf } = useCustomerDefinitions('CrmTerritory')
  // Whoever may not share the lead does not see the recommendation at all.
  const { canShare } = useRecordLevel(record)
  // Belongs to this one panel. LeadScoringSection gives the panel the id of the evaluation as its
  // key, so a tick does not carry over to the next evaluation.
  const [isReviewed, setIsReviewed] = useState(false)
  // A missing team becomes null, so that no team compares equal to no team below.
  const { id: record_id, record_revision: revision, title, owner_email, team_id = null } = record
  // The callback takes the tick away, after which the button stays off until somebody reviews
  // again.
  const routing = useGovernanceWrite('SCORING_ROUTE', record_id, () => setIsReviewed(false))
  // A route without a team leaves the team out of the question: the team of the lead is then
  // compared with itself, and only the owner decides. If the owner is the same but the route names
  // another team, the recommendation is still shown. This stands after the hooks, which have to
  // run on each render.
  if (!canShare || (owner_email === route.owner_email && (route.team_id ?? team_id) === team_id)) return null
  const owner = person(route.owner_email)
  // Dates are shown if the assignment has at least one, and an open side becomes an ellipsis. The
  // button needs the tick and a write that is not locked. The request carries the revision of the
  // lead as it is on screen.
  return (
    <section className="lead-advice" aria-label={t('Recommended owner')}>
      <div className="flex flex-wrap items-center gap-md">
        <PersonAvatar profile={owner} size={36} />
        <div className="min-w-0 flex-1">
          <p className="type-caption text-muted">{t('Recommended owner')}</p>
          <p className="font-medium">
            <bdi>{owner.name}</bdi>
            {route.team_id && <bdi> · {teamName(route.team_id)}</bdi>}
          </p>
        </div>
        <div>
          <bdi>{nameOf(route.territory_id)}</bdi>
          {(route.startsOn || route.endsOn) && (
            <p className="type-caption text-muted">
              {route.startsOn ? <CrmTime value={route.startsOn} dateOnly /> : '…'} –{' '}
              {route.endsOn ? <CrmTime value={route.endsOn} dateOnly /> : '…'}
            </p>
          )}
        </div>
      </div>
      <p className="type-caption text-muted">
        {t(
          'The recommended owner follows the customer’s active territory. Review its assignment dates before applying.',
        )}
      </p>
      <GovernanceStatus write={routing} />
      <div className="flex flex-wrap items-center gap-md">
        <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
          {t('I reviewed this evaluation and the current territory assignment.')}
        </Checkbox>
        <Button
          className="ms-auto"
          disabled={!isReviewed || routing.isLocked}
          onClick={() =>
            void routing.run(applyLeadRoute, { record_id, revision, evaluation_id, reviewed: true as const }, title)
          }
        >
          {t('Apply reviewed assignment')}
        </Button>
      </div>
    </section>
  )
}
