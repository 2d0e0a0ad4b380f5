import { useState } from 'react'
import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import { HealthBars } from '#client/automations/overview/HealthBars.tsx'
import { RuleMenu } from '#client/automations/overview/RuleMenu.tsx'
import { RuleWords } from '#client/automations/overview/RuleWords.tsx'
import { useRuleActions } from '#client/automations/overview/useRuleActions.ts'
import { useRuleQuestions } from '#client/automations/overview/useRuleQuestions.tsx'
import { UnseenField } from '#client/automations/shared/UnseenField.tsx'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaPause } from '#client/ui/icons/RiridaPause.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { AlertGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { useDesktopPointer } from '#client/ui/viewport/useDesktopPointer.ts'
import { automationRunStatusLabel } from '#common/automations/advice/automationRunStatusLabel.ts'
import { ruleAdviceNotes } from '#common/automations/advice/ruleAdviceNotes.ts'
import { ruleHealthScore, ruleRunState } from '#common/automations/advice/ruleHealth.ts'
import { isCrmEvent } from '#common/automations/catalogue/events.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import { describeAutomationRule, describeRuleScope } from '#common/automations/sentences/describeAutomationRule.ts'
import { type AutomationNameMaps, personIn } from '#common/automations/sentences/nameMaps.ts'
import { languages } from '#common/core/text/language.ts'
import { toSmallLetters } from '#common/core/words.ts'

/** A name says more only if it is not just the sentence, in whichever language somebody has written it. */
function ownName(rule: AutomationRuleItem, names: AutomationNameMaps) {
  const name = toSmallLetters(rule.name).replace(/\.$/, '')
  const isSentence = languages.some(each => toSmallLetters(describeAutomationRule(rule, each, names)).includes(name))
  return isSentence ? '' : rule.name
}

/** A rule among others. The whole row opens it. */
export function RuleRow({ rule }: { rule: AutomationRuleItem }) {
  const { chosen, choose } = useAutomationsPage()
  const { edit } = useRuleActions()
  const { id, name, is_active } = rule
  const isChosen = chosen?.has(id)
  // Hundreds of menus that nobody looks for would hold the page up.
  const [isNear, setNear] = useState(false)
  const hasPointer = useDesktopPointer()
  const comeNear = () => setNear(true)

  function toggle() {
    const next = new Set(chosen)
    if (!next.delete(id)) next.add(id)
    choose?.(next)
  }
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- nothing is done, only got ready
    <li
      className={classNames('automation-rule', !is_active && 'is-paused', isChosen && 'is-chosen')}
      onPointerEnter={comeNear}
      onFocus={comeNear}
    >
      <div className="automation-rule-text">
        {chosen && <Checkbox checked={isChosen} aria-label={name} onChange={toggle} />}
        <button type="button" className="automation-rule-says" onClick={chosen ? toggle : () => edit(rule)}>
          <RuleWords rule={rule} />
        </button>
        <RuleNote rule={rule} />
      </div>
      <RuleHealth rule={rule} />
      <RuleTools rule={rule} hasMenu={!chosen && (isNear || !hasPointer)} />
    </li>
  )
}

/** Its name, and why it needs somebody or else where it listens. */
function RuleNote({ rule }: { rule: AutomationRuleItem }) {
  const t = useText()
  const { language } = useLanguage()
  const { names, attention, governance, outdated } = useAutomationsPage()
  const run = rule.is_active ? attention.get(rule.id) : undefined
  const name = ownName(rule, names)
  const trouble =
    rule.approval_status === 'PENDING' ? (
      <ApprovalNote rule={rule} />
    ) : run?.message || run?.unseen ? (
      <small className="automation-rule-why">
        <AlertGlyph aria-hidden />
        {run.unseen ? (
          <UnseenField {...run.unseen} names={names} />
        ) : run.run_id && ruleRunState(rule) === 'healthy' ? (
          t('It works again, but what had failed before is still to be done.')
        ) : (
          run.message?.[language]
        )}
      </small>
    ) : outdated?.has(rule.id) ? (
      <small className="automation-rule-why">
        <AlertGlyph aria-hidden />
        {t('It names a stage or queue that nobody uses any more.')}
      </small>
    ) : undefined
  if (trouble)
    return (
      <>
        {name && (
          <small>
            <bdi>{name}</bdi>
          </small>
        )}
        {trouble}
      </>
    )
  return (
    <small>
      {name && <bdi>{name}</bdi>}
      {rule.draft_json && <span>{t('Has a draft that nobody has published')}</span>}
      {rule.approval_status === 'REJECTED' && <span>{ruleAdviceNotes(rule, governance, language)[0]?.text}</span>}
      <span>{describeRuleScope(rule, names, language)}</span>
    </small>
  )
}

function ApprovalNote({ rule: { last_edited_by } }: { rule: AutomationRuleItem }) {
  const t = useText()
  const { names, governance } = useAutomationsPage()
  const { everybody } = useMemberDirectory()
  return (
    <small className="automation-rule-ask">
      <PersonAvatar profile={findProfiles(everybody, [last_edited_by])[0]!} size={16} />
      {governance.canManageWorkspaceRules
        ? t('{0} made this. It waits for your approval.', personIn(names, last_edited_by))
        : t('It waits for approval.')}
    </small>
  )
}

function RuleHealth({ rule }: { rule: AutomationRuleItem }) {
  const t = useText()
  const { language } = useLanguage()
  const { attention } = useAutomationsPage()
  const ageLabel = useAgeLabel()
  const health = ruleHealthScore(rule, language)
  const run = rule.is_active ? attention.get(rule.id) : undefined
  const { label, tone } = run ? automationRunStatusLabel(run.status, language) : health
  const failed = run && run.count > 1 && t('{0} failed', run.count)
  return (
    <>
      <span className={`automation-rule-health is-${rule.run_count ? tone : 'muted'}`} title={health.reasons.join(' ')}>
        <HealthBars runs={rule.recent_runs} />
        <span>{failed || label}</span>
      </span>
      <span className="automation-rule-last">{ageLabel(rule.last_run_at)}</span>
    </>
  )
}

/** Whose it is, and in the same place what can be done with it at once. */
function RuleTools({ rule, hasMenu }: { rule: AutomationRuleItem; hasMenu: boolean }) {
  const t = useText()
  const { names, attention, governance, openRuns } = useAutomationsPage()
  const { everybody } = useMemberDirectory()
  const { toggle, toggleLabel } = useRuleActions()
  const { review, start, questions } = useRuleQuestions(rule)
  const failed = rule.is_active ? attention.get(rule.id)?.run_id : undefined
  const isReviewed = governance.canManageWorkspaceRules && rule.approval_status === 'PENDING'
  return (
    <span className="automation-rule-by">
      {isReviewed ? (
        <Button size="sm" variant="secondary" onClick={review}>
          {t('Review')}
        </Button>
      ) : failed ? (
        <Button size="sm" variant="secondary" onClick={() => openRuns(rule, failed)}>
          {t('See run')}
        </Button>
      ) : (
        <PersonAvatar
          profile={findProfiles(everybody, [rule.owner_email])[0]!}
          size={20}
          title={personIn(names, rule.owner_email)}
        />
      )}
      {hasMenu && (
        <span className="automation-rule-quick">
          {!isReviewed && !failed && (
            <>
              {rule.is_active && rule.approval_status === 'APPROVED' && !isCrmEvent(rule.event) && (
                <RiridaIconButton label={t('Run now')} onClick={start}>
                  <RiridaPlay size={16} />
                </RiridaIconButton>
              )}
              <RiridaIconButton label={toggleLabel(rule)} onClick={() => void toggle(rule)}>
                {rule.is_active ? <RiridaPause size={16} /> : <RiridaPlay size={16} />}
              </RiridaIconButton>
            </>
          )}
          <RuleMenu rule={rule} onRun={start} onReview={review} />
        </span>
      )}
      {questions}
    </span>
  )
}
