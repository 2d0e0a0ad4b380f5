import type { ReactNode } from 'react'
import { useText } from '#client/automations/editor/copy.ts'
import { CustomFieldChangeFilter } from '#client/automations/editor/CustomFieldChangeFilter.tsx'
import { CustomFieldPicker } from '#client/automations/editor/CustomFieldPicker.tsx'
import { RelativeDateEditor } from '#client/automations/editor/RelativeDateEditor.tsx'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { AutomationChoice, type AutomationOption } from '#client/automations/shared/AutomationChoice.tsx'
import { AutomationPeoplePicker } from '#client/automations/shared/AutomationPeoplePicker.tsx'
import { TextWord } from '#client/automations/shared/Words.tsx'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { personName } from '#client/ui/people/personProfile.ts'
import { eventOf, type TriggerFilters as Filters } from '#common/automations/catalogue/events.ts'
import type { RuleFilter } from '#common/automations/catalogue/featureRules.ts'
import { withUnavailableStatus } from '#common/automations/catalogue/options.ts'
import { filterValue } from '#common/automations/model/filterValue.ts'
import { labelNameOf } from '#common/automations/sentences/describeTriggerFilters.ts'
import { sayWords } from '#common/core/text/words.ts'
import { creationSources } from '#common/tasks/rules/events.ts'

/** What narrows the event down. Whatever is left open lets everything through. */
export function TriggerFilters(): ReactNode {
  const t = useText()
  const { language } = useLanguage()
  const { choices, draft } = useRuleEditing()
  const { eventType, filtersJson: filters } = draft.trigger
  const narrow = useNarrow()
  const nameOf = useNameOf()

  switch (eventType) {
    case 'task.created':
      return (
        <span className="rule-pair">
          <span className="rule-join">{t('by')}</span>
          <AutomationChoice
            look="word"
            label={t('Created by')}
            value={filters.creationSources ?? []}
            options={Object.entries(creationSources).map(([value, words]) => ({
              value,
              label: sayWords(words, language),
            }))}
            triggerContent={filters.creationSources?.length ? undefined : t('any way')}
            onChange={sources => narrow({ creationSources: sources as Filters['creationSources'] })}
          />
        </span>
      )
    case 'task.assignee_added':
    case 'task.assignee_removed':
      return (
        <AutomationPeoplePicker
          look="word"
          isOptional
          label={t('Choose people')}
          emptyLabel={t('anybody')}
          members={choices.members}
          value={filters.memberEmails ?? (filters.memberEmail ? [filters.memberEmail] : [])}
          onChange={memberEmails =>
            narrow({ memberEmails, memberLabels: memberEmails.map(nameOf), memberEmail: '', memberLabel: '' })
          }
        />
      )
    case 'task.custom_field_changed': {
      const field = choices.fieldChoices.find(({ value }) => value === filters.fieldKey)
      return (
        <>
          <CustomFieldPicker
            canBeAny
            value={filters.fieldKey ?? ''}
            onChange={fieldKey =>
              narrow({ fieldKey, fieldLabel: labelIn(choices.fieldChoices, fieldKey), fromValue: '', toValue: '' })
            }
          />
          {field && <CustomFieldChangeFilter field={field} filters={filters} onChange={narrow} />}
        </>
      )
    }
    case 'task.assignee_changed': {
      // Nobody, anybody, or one person: the states and the addresses are stored apart.
      const states = [
        { value: 'empty', label: t('Unassigned') },
        { value: 'set', label: t('Assigned') },
      ]
      const people = choices.members.map(member => ({ value: member.email, label: personName(member) }))
      const side = (join: string, label: string, from: 'from' | 'to') => {
        const [state, email] = [`${from}AssigneeState`, `${from}AssigneeEmail`] as const
        return (
          <Optional
            join={join}
            label={label}
            value={filters[email] || filters[state]}
            options={[...states, ...people]}
            onChange={value => {
              const isState = value === 'empty' || value === 'set'
              narrow({ [state]: isState ? value : '', [email]: isState ? '' : value })
            }}
          />
        )
      }
      return (
        <>
          {side(t('from'), t('Previous assignee'), 'from')}
          {side(t('to'), t('New assignee'), 'to')}
        </>
      )
    }
    case 'task.tag_changed':
      return (
        <>
          <span className="rule-join">{t('added')}</span>
          <TextWord
            label={t('any')}
            value={filters.addedTag ?? ''}
            onChange={addedTag => narrow({ addedTag })}
            className="automation-word is-optional"
          />
          <span className="rule-join">{t('removed')}</span>
          <TextWord
            label={t('any')}
            value={filters.removedTag ?? ''}
            onChange={removedTag => narrow({ removedTag })}
            className="automation-word is-optional"
          />
        </>
      )
    case 'task.date_offset':
      return <RelativeDateEditor value={filters} onChange={date => narrow(date as Filters)} />
    default:
  }
  return Object.entries(eventOf(eventType)?.filters ?? {}).map(([name, filter]) => (
    <OneFilter key={name} name={name} filter={filter} />
  ))
}

/** Changes some of the filters. */
function useNarrow() {
  const { draft, change } = useRuleEditing()
  const { eventType, filtersJson } = draft.trigger
  return (patch: Filters) => change({ trigger: { eventType, filtersJson: { ...filtersJson, ...patch } } })
}

function useNameOf() {
  const { members } = useRuleEditing().choices
  return (email: string) => {
    const member = members.find(member => member.email === email)
    return member ? personName(member) : email
  }
}

const labelIn = (options: readonly AutomationOption[], id: string) =>
  options.find(({ value }) => value === id)?.label ?? ''

interface OptionalProps {
  /** What stands before it. */
  join: string
  label: string
  value: string | undefined
  options: readonly AutomationOption[]
  onChange: (value: string) => void
}

function Optional({ join, label, value = '', options, onChange }: OptionalProps) {
  const t = useText()
  return (
    <span className="rule-pair">
      <span className="rule-join">{join}</span>
      <AutomationChoice
        look="word"
        label={label}
        value={value}
        options={[{ value: '', label: t('any') }, ...options]}
        onChange={onChange}
      />
    </span>
  )
}

/** One choice that narrows the event down. */
function OneFilter({ name, filter }: { name: string; filter: RuleFilter }) {
  const t = useText()
  const { language } = useLanguage()
  const { choices, draft, optionsByKind, statusOptions } = useRuleEditing()
  const narrow = useNarrow()
  const nameOf = useNameOf()
  const { scope_id, trigger } = draft
  const { kind } = filter
  const value = filterValue(trigger.filtersJson, name)
  const join = sayWords(filter.join, language)
  const label = sayWords(filter.name, language)
  /** Some filters keep what their value is called, too. */
  const choose = (value: string, called: string) =>
    narrow({ [name]: value, ...(labelNameOf(name) !== name && { [labelNameOf(name)]: called }) })

  if (kind === 'person')
    return (
      <span className="rule-pair">
        <span className="rule-join">{join}</span>
        <AutomationPeoplePicker
          look="word"
          isOptional
          label={label}
          emptyLabel={t('anybody')}
          members={choices.members}
          value={value}
          onChange={email => choose(email, nameOf(email))}
        />
      </span>
    )
  // Rules listen in one channel or form. Those that come from elsewhere may name it here.
  if ((kind === 'channel' || kind === 'form') && (!value || value === scope_id)) return null
  const known = filter.choices
    ? Object.entries(filter.choices).map(([value, words]) => ({ value, label: sayWords(words, language) }))
    : (optionsByKind[kind] ?? [])
  const options = kind === 'status' ? withUnavailableStatus(statusOptions, value, language) : known
  return (
    <Optional
      join={join}
      label={label}
      value={value}
      options={options}
      onChange={value => choose(value, labelIn(options, value))}
    />
  )
}
