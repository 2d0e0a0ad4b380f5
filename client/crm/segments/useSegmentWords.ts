import { useCrmNames } from '#client/automations/shared/useCrmNames.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useOwnFields, useRetiredFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { useClosingNames } from '#client/crm/records/shared/filters/useClosingDays.ts'
import { useText } from '#client/crm/segments/copy.ts'
import { personName } from '#client/ui/people/personProfile.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { flattenConditions, isConditionGroup } from '#common/automations/model/conditionGroups.ts'
import type { ConditionMember } from '#common/automations/model/rule.ts'
import {
  conditionClause,
  describeAutomationCondition,
} from '#common/automations/sentences/describeAutomationCondition.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { factPrefix } from '#common/crm/automations/fieldFacts.ts'
import { readMark } from '#common/crm/properties/ownField.ts'
import { fieldsOf } from '#common/crm/records/fields.ts'
import type { SegmentDefinition, SegmentRecordCondition } from '#common/crm/segments/records.ts'

const before = factPrefix('CUSTOMER')
/** What people read of a segment: a line for each of its conditions. */
export function useSegmentWords() {
  const t = useText()
  const { language } = useLanguage()
  const { names } = useCrmNames(useActiveWorkspaceId())
  const { titleOf, textOf } = useFieldWords()
  const ofRecords = useOwnFields('RECORD')
  const retired = useRetiredFields('RECORD')
  const ofCustomers = useOwnFields('CUSTOMER')
  const closing = useClosingNames()
  const personOf = usePersonOf()
  const customerFields = fieldsOf('CUSTOMER', { own: ofCustomers })
  /** With the names by which rules ask for the same, whose words are known. */
  function asInRules(member: ConditionMember): ConditionMember {
    if (isConditionGroup(member)) return { ...member, conditions: member.conditions.map(asInRules) }
    const { field, value } = member
    const flag = customerFields.find(({ name, type }) => name === field && type === 'flag')
    return { ...member, field: before + field, ...(flag && { valueLabel: textOf(flag, value) }) }
  }
  const atLeastOne = {
    LEAD: t('At least one lead'),
    DEAL: t('At least one deal'),
    TICKET: t('At least one ticket'),
    QUOTE: t('At least one quotation'),
  }

  function describeRecord({ kind, filters: { owner, closing: period, archived, ...others } }: SegmentRecordCondition) {
    const fields = fieldsOf(kind, { own: ofRecords })
    const said = Object.entries(others).flatMap(([name, value]) => {
      const field = fields.find(each => each.name === name)
      if (!value) return []
      const former = retired.find(each => each.name === name)
      if (former) return `${titleOf(former)}: ${textOf(former, readMark(value).option)}`
      return (field && textOf(field, field.own ? readMark(value).option : value)) || t('Archived configuration')
    })
    return joinFacts([
      atLeastOne[kind],
      ...said,
      owner && (owner === 'ME' ? t('of your own') : personName(personOf(owner))),
      period && closing[period],
      archived && t('also archived ones'),
    ])
  }
  return {
    atLeastOne,
    describe: ({ customers, records }: SegmentDefinition): string[] => {
      const conditions = flattenConditions(customers)
      const people = conditions.flatMap(({ value }) => (String(value).includes('@') ? [String(value)] : []))
      const all = {
        ...names,
        memberLabelByEmail: Object.fromEntries(people.map(email => [email, personName(personOf(email))])),
        propertyNameByKey: {
          ...names.propertyNameByKey,
          ...Object.fromEntries(customerFields.map(field => [before + field.name, titleOf(field)])),
        },
      }
      const group = customers && (asInRules(customers) as typeof customers)
      const lines = !group?.conditions.length
        ? []
        : group.operator === 'AND'
          ? group.conditions.map(each => describeAutomationCondition(each, language, all))
          : [conditionClause(group, language, all)]
      return [...lines, ...records.map(describeRecord)]
    },
  }
}
