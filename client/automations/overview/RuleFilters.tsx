/*
 * Draws the controls that search, narrow and sort the list of rules, without filtering anything
 * itself. The filters belong to the parent: each control builds a new filters object and passes it
 * to `onChange`, and the new values come back as props. Choices of people and facets are derived
 * from the rules given, so they offer what occurs there. Wide layouts show state, owner and sort
 * as chips, phones show the same three as fields inside the popover, and the remaining filters lie
 * in the popover on both.
 */
import { type ReactNode, useMemo } from 'react'
import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import {
  automationRuleInventory,
  type Facet,
  noFilters,
  type RuleFilters as Filters,
  type RuleSort,
  type StatusFilter,
} from '#client/automations/overview/visibleRules.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { RiridaFilter } from '#client/ui/icons/RiridaFilter.ts'
import { RiridaGauge } from '#client/ui/icons/RiridaGauge.ts'
import { RiridaSort } from '#client/ui/icons/RiridaSort.ts'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { automationTokenLabel } from '#common/automations/catalogue/labels.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import { personIn } from '#common/automations/sentences/nameMaps.ts'

interface RuleFiltersProps {
  rules: readonly AutomationRuleItem[]
  /**
   * The complete current state, never a part of it; `onChange` likewise expects a complete object
   * back.
   */
  filters: Filters
  onChange: (filters: Filters) => void
}
/**
 * Pairs in the order in which they are shown. The value goes into the filters, the label is what
 * people read.
 */
type Options = readonly (readonly [value: string, label: string])[]

/** What stands above the rules: a search, and what narrows and sorts them. On phones all but the search lies behind one button. */
export function RuleFilters({ rules, filters, onChange }: RuleFiltersProps) {
  const t = useText()
  const isPhone = usePhoneLayout()
  const { names } = useAutomationsPage()
  // Lays one changed field over the current filters, so that a control need not know the others.
  // With search "x" and sort "alpha", a patch of sort "recent" gives search "x" and sort "recent".
  const change = (patch: Partial<Filters>) => onChange({ ...filters, ...patch })

  // Makes the choices for a filter by person: first the blank value that stands for everyone, then
  // each address once, in order of first appearance, under the name `personIn` finds. Blank
  // addresses are dropped, since they would clash with that first entry. From a, b, a come three
  // options: everyone, a and b.
  const people = (emails: string[], all: string): Options => [
    ['', all],
    ...[...new Set(emails)].filter(Boolean).map(email => [email, personIn(names, email)] as const),
  ]
  // `satisfies` checks each value against `StatusFilter` while `as const` keeps the exact strings,
  // so a misspelt state fails to compile. The sorts below are held to `RuleSort` in the same way.
  const states = [
    ['all', t('All')],
    ['active', t('Active')],
    ['paused', t('Paused')],
    ['attention', t('Needs attention')],
    ['waiting', t('Waiting')],
    ['healthy', t('Healthy')],
    ['skipped', t('Skipped')],
    ['recently-run', t('Has run')],
    ['never-run', t('Never run')],
  ] as const satisfies readonly (readonly [StatusFilter, string])[]
  const sorts = [
    ['recent', t('Last run')],
    ['alpha', t('Name')],
    ['owner', t('Owner')],
    ['health', t('Health')],
  ] as const satisfies readonly (readonly [RuleSort, string])[]
  const owners = people(
    rules.map(rule => rule.owner_email),
    t('Everyone'),
  )
  // Gathered apart from the owners, because whoever edited a rule last need not be its owner.
  const editors = people(
    rules.map(rule => rule.last_edited_by),
    t('Everyone'),
  )
  const { status, owner, editor, sort, facets } = filters
  // Makes the filter button look pressed when an editor or at least one facet key is chosen.
  // Clearing resets to `noFilters` but keeps the search and the sorting.
  const isNarrowed = !!editor || Object.values(facets).some(keys => keys.length)
  return (
    <div className="automation-commands">
      <RiridaSearchInput
        value={filters.search}
        aria-label={t('Search automations')}
        placeholder={t('Search automations')}
        onChange={event => change({ search: event.target.value })}
      />
      {!isPhone && (
        <>
          <Choice
            icon={<RiridaGauge />}
            label={t('State')}
            value={status}
            options={states}
            onChange={status => change({ status: status as StatusFilter })}
          />
          <Choice
            icon={<RiridaUser />}
            label={t('Owner')}
            value={owner}
            options={owners}
            onChange={owner => change({ owner })}
          />
          <Choice
            icon={<RiridaSort />}
            label={t('Sort')}
            value={sort}
            options={sorts}
            onChange={sort => change({ sort: sort as RuleSort })}
          />
        </>
      )}
      <Popover>
        <PopoverTrigger>
          <RiridaIconButton label={t('More filters')} aria-pressed={isNarrowed}>
            <RiridaFilter size={16} />
          </RiridaIconButton>
        </PopoverTrigger>
        <PopoverContent align="end" className="automation-filters">
          {isPhone && (
            <>
              <ChoiceField label={t('State')} value={status} options={states} onChange={status => change({ status })} />
              <PersonChoice label={t('Owner')} value={owner} options={owners} onChange={owner => change({ owner })} />
              <ChoiceField label={t('Sort')} value={sort} options={sorts} onChange={sort => change({ sort })} />
            </>
          )}
          <PersonChoice
            label={t('Last edited by')}
            value={editor}
            options={editors}
            onChange={editor => change({ editor })}
          />
          <Facets rules={rules} filters={filters} onChange={onChange} />
          <Button
            variant="ghost"
            size="sm"
            onClick={() => onChange({ ...noFilters, search: filters.search, sort: filters.sort })}
          >
            {t('Clear filters')}
          </Button>
        </PopoverContent>
      </Popover>
    </div>
  )
}

interface ChoiceProps {
  label: string
  value: string
  options: Options
  onChange: (value: string) => void
}

/**
 * The chip form of a choice, which shows its current value without being opened. Its `onChange`
 * hands back a plain string, which is why the callers cast to `StatusFilter` and `RuleSort`.
 */
function Choice({ icon, label, value, options, onChange }: ChoiceProps & { icon: ReactNode }) {
  // A value that is no longer among the options, such as an owner whose last rule has gone, is
  // shown as it stands rather than as nothing.
  const chosen = options.find(([option]) => option === value)?.[1] ?? value
  return (
    <ChoiceMenu
      value={value}
      options={options.map(([value, look]) => ({ value, look, name: look }))}
      onChange={onChange}
    >
      <Chip>
        {icon}
        <span>
          {label}: <b>{chosen}</b>
        </span>
      </Chip>
    </ChoiceMenu>
  )
}

/** A field has no empty value of its own. */
const everybody = 'EVERYBODY'
const PersonChoice = ({ value, options, onChange, label }: ChoiceProps) => (
  <ChoiceField
    label={label}
    value={value || everybody}
    options={options.map(([value, name]) => [value || everybody, name])}
    onChange={value => onChange(value === everybody ? '' : value)}
  />
)

/** By what rules hear, look at and do: only what some rule has is there. */
function Facets({ rules, filters, onChange }: RuleFiltersProps) {
  const t = useText()
  const { language } = useLanguage()
  // Taking the inventory of every rule is repeated only when the rules or the language change, not
  // on each keystroke in the search field. The language counts because it decides both labels and
  // order.
  const used = useMemo(() => {
    const inventories = rules.map(automationRuleInventory)
    // Merges one facet of all inventories, drops duplicates, and sorts by the label people see
    // rather than by the key, following the rules of their language.
    const keysOf = (facet: Facet) =>
      [...new Set(inventories.flatMap(inventory => [...inventory[facet]]))]
        .map(key => [key, automationTokenLabel(key, language)] as const)
        .toSorted((one, other) => one[1].localeCompare(other[1], language))
    return { triggers: keysOf('triggers'), conditions: keysOf('conditions'), actions: keysOf('actions') }
  }, [rules, language])
  const titles = { triggers: t('Triggers'), conditions: t('Conditions'), actions: t('Actions') }
  // Adds the key if it is missing and removes it if it is there: with a and b chosen, toggling a
  // leaves b, and toggling c gives a, b, c. New arrays and objects are built throughout, because
  // the current filters are the parent's state and must not be altered in place.
  const toggle = (facet: Facet, key: string) => {
    const chosen = filters.facets[facet]
    const next = chosen.includes(key) ? chosen.filter(other => other !== key) : [...chosen, key]
    onChange({ ...filters, facets: { ...filters.facets, [facet]: next } })
  }
  // The order of the keys in `titles` is the order of the sections. A facet that no rule uses
  // yields false, which React does not draw, so no empty section appears.
  return (Object.keys(titles) as Facet[]).map(
    facet =>
      used[facet].length > 0 && (
        <fieldset key={facet}>
          <legend>{titles[facet]}</legend>
          {used[facet].map(([key, label]) => (
            <Checkbox key={key} checked={filters.facets[facet].includes(key)} onChange={() => toggle(facet, key)}>
              {label}
            </Checkbox>
          ))}
        </fieldset>
      ),
  )
}
