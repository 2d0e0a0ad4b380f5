import type { ReactNode } from 'react'
import { useText } from '#client/automations/editor/copy.ts'
import { CustomFieldChangeFilter } from '#client/automations/editor/CustomFieldChangeFilter.tsx'
import { CustomFieldPicker } from '#client/automations/editor/CustomFieldPicker.tsx'
import { RelativeDateEditor } from '#client/automations/editor/RelativeDateEditor.tsx'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { TextWord } from '#client/automations/editor/Words.tsx'
import { AutomationChoice, type AutomationOption } from '#client/automations/shared/AutomationChoice.tsx'
import { AutomationPeoplePicker } from '#client/automations/shared/AutomationPeoplePicker.tsx'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { personName } from '#client/ui/people/personProfile.ts'
import type { TriggerFilters as Filters } from '#common/automations/catalogue/events.ts'
import { creationSourceLabel } from '#common/automations/catalogue/labels.ts'
import { withUnavailableStatus } from '#common/automations/catalogue/options.ts'
import { CREATION_SOURCES } from '#common/automations/model/event.ts'

/** What narrows the event down. Whatever is left open lets everything through. */
export function TriggerFilters(): ReactNode {
  const t = useText()
  const { language } = useLanguage()
  const { choices, draft, change, statusOptions, priorityOptions } = useRuleEditing()
  const { scope_id, trigger } = draft
  const { eventType, filtersJson: filters } = trigger
  const narrow = (patch: Filters) => change({ trigger: { eventType, filtersJson: { ...filters, ...patch } } })

  const optional = (
    join: string,
    label: string,
    value: string | undefined,
    options: readonly AutomationOption[],
    onChange: (value: string) => void,
  ) => (
    <span className="rule-pair">
      <span className="rule-join">{join}</span>
      <AutomationChoice
        look="word"
        label={label}
        value={value ?? ''}
        options={[{ value: '', label: t('any') }, ...options]}
        onChange={onChange}
      />
    </span>
  )
  const named = (options: readonly AutomationOption[], id: string) =>
    options.find(({ value }) => value === id)?.label ?? ''
  const person = (join: string, email: string | undefined, onChange: (email: string, name: string) => void) => (
    <span className="rule-pair">
      <span className="rule-join">{join}</span>
      <AutomationPeoplePicker
        look="word"
        isOptional
        label={t('Choose person')}
        emptyLabel={t('anybody')}
        members={choices.members}
        value={email ?? ''}
        onChange={email => onChange(email, nameOf(email))}
      />
    </span>
  )
  const nameOf = (email: string) => {
    const member = choices.members.find(member => member.email === email)
    return member ? personName(member) : email
  }

  switch (eventType) {
    case 'task.created':
      return (
        <span className="rule-pair">
          <span className="rule-join">{t('by')}</span>
          <AutomationChoice
            look="word"
            label={t('Created by')}
            value={filters.creationSources ?? []}
            options={CREATION_SOURCES.map(value => ({ value, label: creationSourceLabel(value, language) }))}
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
              narrow({ fieldKey, fieldLabel: named(choices.fieldChoices, fieldKey), fromValue: '', toValue: '' })
            }
          />
          {field && <CustomFieldChangeFilter field={field} filters={filters} onChange={narrow} />}
        </>
      )
    }
    case 'task.status_changed': {
      const status = (join: string, name: 'fromStatus' | 'toStatus', label: string) =>
        optional(join, label, filters[name], withUnavailableStatus(statusOptions, filters[name], language), value =>
          narrow({ [name]: value }),
        )
      return (
        <>
          {status(t('from'), 'fromStatus', t('Previous status'))}
          {status(t('to'), 'toStatus', t('New status'))}
        </>
      )
    }
    case 'task.priority_changed':
      return (
        <>
          {optional(t('from'), t('Previous priority'), filters.fromPriority, priorityOptions, fromPriority =>
            narrow({ fromPriority }),
          )}
          {optional(t('to'), t('New priority'), filters.toPriority, priorityOptions, toPriority =>
            narrow({ toPriority }),
          )}
        </>
      )
    case 'task.due_date_changed': {
      const states: { value: NonNullable<Filters['toDueState']>; label: string }[] = [
        { value: 'empty', label: t('Empty') },
        { value: 'set', label: t('Set') },
        { value: 'today', label: t('Today') },
        { value: 'tomorrow', label: t('Tomorrow') },
        { value: 'overdue', label: t('Overdue') },
      ]
      return (
        <>
          {optional(t('from'), t('Previous value'), filters.fromDueState, states, state =>
            narrow({ fromDueState: state as Filters['fromDueState'] }),
          )}
          {optional(t('to'), t('New value'), filters.toDueState, states, state =>
            narrow({ toDueState: state as Filters['toDueState'] }),
          )}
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
        return optional(join, label, filters[email] || filters[state], [...states, ...people], value => {
          const isState = value === 'empty' || value === 'set'
          narrow({ [state]: isState ? value : '', [email]: isState ? '' : value })
        })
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
  // Rules listen in one channel or form. Those that come from elsewhere may name it here.
  const [family] = eventType.split('.')
  switch (family) {
    case 'form':
      return (
        <>
          {!!filters.formId &&
            filters.formId !== scope_id &&
            optional(t('for form'), t('Form'), filters.formId, choices.formOptions, formId =>
              narrow({ formId, formLabel: named(choices.formOptions, formId) }),
            )}
          {person(t('for'), filters.assigneeEmail, (assigneeEmail, assigneeLabel) =>
            narrow({ assigneeEmail, assigneeLabel }),
          )}
        </>
      )
    case 'member':
      return (
        <>
          {person(t('for'), filters.memberEmail, (memberEmail, memberLabel) => narrow({ memberEmail, memberLabel }))}
          {optional(t('with role'), t('Role'), filters.roleId, choices.roleOptions, roleId =>
            narrow({ roleId, roleLabel: named(choices.roleOptions, roleId) }),
          )}
        </>
      )
    case 'chat':
      return (
        !!filters.channelId &&
        filters.channelId !== scope_id &&
        optional(t('in channel'), t('Channel'), filters.channelId, choices.channelOptions, channelId =>
          narrow({ channelId, channelLabel: named(choices.channelOptions, channelId) }),
        )
      )
    case 'vault':
    case 'rollcall':
      return person(t('for'), filters.memberEmail, (memberEmail, memberLabel) => narrow({ memberEmail, memberLabel }))
    default:
      return null
  }
}
