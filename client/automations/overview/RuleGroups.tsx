/*
 * Sorts rules into named sections that can be folded and that grow on demand. `groupRules` decides
 * on the sections and their order from the rules, the chosen sorting and two values of the page
 * context. Each `Group` then keeps its own state, so folding or extending one leaves the others
 * alone.
 */
import { useState } from 'react'
import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import { RuleRow } from '#client/automations/overview/RuleRow.tsx'
import { groupRules, type RuleGroup, type RuleSort } from '#client/automations/overview/visibleRules.ts'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

/** So many stand there at first, and so many more come with each press. */
const FIRST = 15
/**
 * Larger than the first portion, so that long groups open up in a few presses while the page still
 * starts with few rows.
 */
const MORE = 100

interface RuleGroupsProps {
  rules: readonly AutomationRuleItem[]
  sort: RuleSort
}

/** Rules under the names by which people look for them. */
export function RuleGroups({ rules, sort }: RuleGroupsProps) {
  const t = useText()
  const { attention, outdated } = useAutomationsPage()
  return (
    <div className="automation-rules">
      <div aria-hidden className="automation-rule-head">
        <span />
        <span>{t('Health')}</span>
        <span>{t('Last run')}</span>
        <span>{t('Owner')}</span>
      </div>
      {groupRules(rules, sort, attention, outdated).map(({ group, rules }) => (
        <Group key={group} group={group} rules={rules} />
      ))}
    </div>
  )
}

function Group({ group, rules }: { group: RuleGroup; rules: readonly AutomationRuleItem[] }) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(true)
  // Counts how many rows may show, not how many exist. It lives here and not in the list, so a
  // folded group opens again at the same length.
  const [most, setMost] = useState(FIRST)
  // Has a name for each `RuleGroup`; a new group needs an entry here too.
  const name = {
    attention: t('Needs attention'),
    progress: t('Status & progress'),
    ownership: t('Assignment & ownership'),
    dates: t('Dates & urgency'),
    comments: t('Comments & collaboration'),
    other: t('Other automations'),
  }[group]
  // Can turn negative, which merely hides the button. With 130 rules 115 are left at first and the
  // button offers 100; after one press 15 are left and it offers 15; after the next, `most` is 215
  // and the button is gone.
  const left = rules.length - most
  return (
    <section className="automation-group">
      <h2>
        <button type="button" aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
          <ChevronDownGlyph className={isOpen ? '' : '-rotate-90 rtl:rotate-90'} />
          {name}
          <BadgeNumber>{rules.length}</BadgeNumber>
        </button>
      </h2>
      {isOpen && (
        <ul>
          {rules.slice(0, most).map(rule => (
            <RuleRow key={rule.id} rule={rule} />
          ))}
        </ul>
      )}
      {isOpen && left > 0 && (
        <button type="button" className="automation-more" onClick={() => setMost(most + MORE)}>
          {t('Show {0} more', Math.min(left, MORE))}
        </button>
      )}
    </section>
  )
}
